/*
 * Plays finger presses through a Robot against small widget trees and checks when tooltips open,
 * where they appear and when scroll arrows show. The constructor puts an input manager and a
 * canvas into the fixture's root, and the tests add their widgets below that canvas. Layout and
 * input advance only while the robot waits, holds or presses, so a wait usually stands between
 * building a tree and looking at it. Thing and Gear supply the tooltip data: Thing sits on a cell
 * for the opener beside it, while Gear is handed straight to a panel.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.UI;

/// Holding a finger on something.
public sealed class HoldingTests : WidgetFixture
{
    readonly SceneObject screen = new("Screen", new Canvas());
    readonly Robot robot = new();

    public HoldingTests()
    {
        root.Add(new InputManager());
        root.Add(screen);
    }

    /// <summary>
    /// The panel is passed in so that the test can inspect the same object that the opener shows.
    /// The icon rectangle is the cell's own, so the component must be on an object that has one.
    /// </summary>
    sealed class Thing(UIToolTip panel) : Component, IToolTipHandler
    {
        public AssetReference? Icon => null;
        public string NameKey => "SPOON";
        public string DescKey => "";
        public RectTransform IconTransform => owner.rect!;
        public bool ToolTipCondition => true;
        public UIToolTip ToolTip => panel;
    }

    /// The finger stays in its place, or scrolls the list by so many pixels.
    [Theory]
    [InlineData(1.4f, 0, false)]
    [InlineData(1.6f, 0, true)]
    [InlineData(1.6f, 30, false)]
    public void Holding_shows_an_explanation_and_a_shorter_press_goes_to_the_parent(float seconds, float way, bool explained)
    {
        var pressed = 0;
        var panel = UIToolTip.Create();
        SceneObject cell = new("Cell", Skin.Middle(80, 80), new Image(), new Thing(panel), new HoldToolTipOpener());
        screen.Add(new SceneObject("Row", Skin.Middle(400, 100), new Image(), new Button(() => pressed++)) { cell });
        screen.Add(panel.owner);
        robot.Wait(0.1f);
        if (way == 0)
            robot.Hold(cell, seconds);
        else
            robot.Down(Screen.Size / 2).Wait(0.1f).Point(Screen.Size / 2 + new Vector2(way, 0), true).Wait(seconds).Up();
        // The limit lies between 1.4 and 1.6 seconds. A hold that explains must not also press the
        // row's button, so the count is 0; moving 30 pixels prevents the explanation, yet the
        // button still gets its press.
        Assert.Equal((explained, explained ? 0 : 1), (panel.owner.Active, pressed));
        if (explained)
            Assert.Equal("SPOON", panel.owner.Words());
        // The next press anywhere closes it.
        robot.Press(new Vector2(20, 20));
        Assert.False(panel.owner.Active);
    }

    /// It opens towards the middle.
    [Theory]
    [InlineData(-700, -380)]
    [InlineData(700, -380)]
    [InlineData(-700, 380)]
    [InlineData(700, 380)]
    public void An_explanation_is_on_the_screen_and_begins_at_the_press(float x, float y)
    {
        var panel = UIToolTip.Create();
        SceneObject cell = new("Cell", Skin.Middle(80, 80, x, y), new Image(), new Thing(panel), new ClickToolTipOpener());
        screen.With(cell, panel.owner);
        robot.Wait(0.1f).Press(cell).Wait(0.1f);
        var rect = panel.owner.rect!;
        Vector2 min = rect.LocalToScreen(rect.Area.Min),
            max = rect.LocalToScreen(rect.Area.Max);
        var shown = new Area(min, max - min);
        Assert.True(panel.owner.Active);
        // Cutting the panel's area with the screen leaves it unchanged only if no part of it
        // sticks out.
        Assert.Equal(shown, shown.Intersect(new(Vector2.Zero, Screen.Size)));
        // On both axes the centre is half a size away from the pointer exactly when the pointer is
        // at a corner. A panel of 300 by 200 centred on (250, 200) gives (150, 100) for a pointer
        // at (100, 100).
        Assert.Equal(0, Vector2.Distance(shown.Size / 2, Vector2.Abs(shown.Center - Input.Pointer)), 0.1f);
        // A key can close the window around the thing.
        cell.Active = false;
        robot.Wait(0.1f);
        Assert.False(panel.owner.Active);
    }

    /// <summary>
    /// This one is no component, so it brings an icon object of its own. Its sprite exists from the
    /// beginning and needs no loading.
    /// </summary>
    sealed class Gear(bool isGear) : IToolTipHandler
    {
        public AssetReference? Icon => null;
        public Sprite? IconSprite { get; } =
            new()
            {
                name = "spoon",
                texture = Texture.White,
                source = new(0, 0, 1, 1),
                size = new(1),
            };
        public string NameKey => "SPOON";
        public string DescKey => "";
        public RectTransform IconTransform { get; } = new SceneObject("Icon", Skin.Middle(92, 92)).rect!;
        public bool ToolTipCondition => true;
        public bool HasOutline => isGear;
        public Rarity Rarity => Rarity.EPIC;
    }

    [Fact]
    public void Only_gear_is_explained_with_the_frame_of_its_rarity()
    {
        var panel = UIToolTip.Create();
        screen.Add(panel.owner);
        string? Frame(bool isGear)
        {
            panel.Open(default, default, new Gear(isGear));
            return panel.owner.GetAllBelow<Piece>().Find(p => p.Enabled && p.Name.StartsWith("cell-"))?.Name;
        }
        // The same panel is opened three times, from left to right. The last call shows that the
        // frame left by gear does not stay for something that is no gear.
        Assert.Equal((null, UIRarity.FrameOf(Rarity.EPIC), null), (Frame(false), Frame(true), Frame(false)));
    }

    [Fact]
    public void Two_short_presses_are_no_long_one()
    {
        var panel = UIToolTip.Create();
        SceneObject cell = new("Cell", Skin.Middle(80, 80), new Image(), new Thing(panel), new HoldToolTipOpener());
        screen.With(cell, panel.owner);
        // Together the holds last 2 seconds, more than the 1.6 that are enough in one piece, so
        // the time must start again with the second press.
        robot.Wait(0.1f).Hold(cell, 1).Hold(cell, 1);
        Assert.False(panel.owner.Active);
    }

    [Fact]
    public void Arrows_scroll_to_the_ends_of_a_long_list_and_disappear_there()
    {
        var list = Skin.Scroll(Skin.Middle(300, 400), false, new Column(), out var view);
        for (var i = 0; i < 20; i++)
            view.content.owner.Add(new SceneObject("Row", Skin.Middle(300, 100)));
        screen.Add(list);
        var arrows = list.Get<ScrollIndicator>()!;
        (bool, bool) Seen() => (arrows.min.owner.Active, arrows.max.owner.Active);
        // No frame has passed yet, so both arrows are still hidden although 20 rows of 100 cannot
        // fit into 400.
        Assert.Equal((false, false), Seen());
        robot.Wait(0.1f);
        // A vertical position counts from the bottom: at the top of the list there is more towards
        // min, which is the lower arrow.
        Assert.Equal((true, false), Seen());
        robot.Hold(arrows.min.owner, 0.3f);
        Assert.Equal((true, true), Seen());
        robot.Hold(arrows.min.owner, 10);
        Assert.Equal((false, true), Seen());
        // The list is left while the finger is on the arrow.
        var upper = arrows.max.owner.rect!;
        robot.Wait(1).Down(upper.LocalToScreen(upper.Area.Center)).Wait(0.2f);
        var place = view.verticalNormalizedPosition;
        // The list must have left the bottom but be far from the top, or a scroll that wrongly
        // went on would not show below.
        Assert.InRange(place, 0.05f, 0.5f);
        (list.Active, list.Active) = (false, true);
        robot.Wait(0.2f).Up();
        // The finger is still down after the list was switched off and on. The same 0.2 seconds
        // moved it by at least 0.05 before, so a drift below 0.02 means that the hold has ended.
        Assert.Equal(place, view.verticalNormalizedPosition, 0.02f);
        // Three rows of 100 fit into 400, so neither arrow has anywhere to lead. The list is
        // copied first because destroying rows may change the children during the loop.
        foreach (var row in view.content.owner.Children.Skip(3).ToList())
            row.Destroy();
        robot.Wait(0.1f);
        Assert.Equal((false, false), Seen());
    }

    [Fact]
    public void A_held_arrow_leads_to_the_end_of_a_long_row()
    {
        var row = Skin.Scroll(Skin.Middle(600, 200), true, new Row(), out var view);
        for (var i = 0; i < 20; i++)
            view.content.owner.Add(new SceneObject("Card", Skin.Middle(100, 200)));
        screen.Add(row);
        var arrows = row.Get<ScrollIndicator>()!;
        robot.Wait(0.5f);
        // A row begins at its min end, so here the max arrow shows first, the reverse of the
        // vertical list.
        Assert.Equal((false, true), (arrows.min.owner.Active, arrows.max.owner.Active));
        robot.Hold(arrows.max.owner, 3).Wait(0.5f);
        Assert.Equal((true, false), (arrows.min.owner.Active, arrows.max.owner.Active));
    }
}
