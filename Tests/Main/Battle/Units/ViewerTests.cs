/*
 * Checks the viewer that shows a hero's figure on a menu screen, and the stars beside it. Init and
 * SetUnit ask for a figure that arrives some frames later, so most tests change something in
 * between and then look at what has arrived. Shown counts the figures in the whole world, which
 * reveals any that were left behind.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.Fights;

public sealed class ViewerTests : Field
{
    readonly UnitViewerSimple view = new();
    readonly SceneObject screen = new("Screen", new Canvas());

    /// <summary>
    /// The figures have to be registered and the viewer connected before a test calls Init. Each
    /// template gives its figure the name by which the tests recognise it.
    /// </summary>
    public ViewerTests()
    {
        foreach (var name in new[] { "a", "b", "c" })
            Template.Add("figures/" + name, () => UnitTemplates.Create(null, name));
        screen.Add(UnitViewerImage.Create(RectTransform.Fill(), out var viewer));
        view.viewer = viewer;
        Scenes.Active.Add(screen);
    }

    /// <summary>
    /// Only the figure and the skin are set, since these two decide which picture is needed.
    /// </summary>
    static UnitData Hero(string look, string skin = "") =>
        new PlayableUnitData { prefabAssetReference = new("figures/" + look), visualSkin = skin };

    /// <summary>
    /// Hidden figures count too, so one that was merely switched off is still noticed.
    /// </summary>
    static int Shown => World.All<UnitVisualConfig>(inactive: true).Count;

    [Fact]
    public void Paging_quickly_ends_with_the_last_hero_and_no_trace_of_the_others()
    {
        view.Init(Hero("a"), null, 1, 1, 0, false);
        // No frame runs between these calls, so the earlier figures are replaced before the test
        // has seen them arrive.
        view.SetUnit(Hero("b"), 1);
        view.SetUnit(Hero("c"), 1);
        Bench.Until(() => view.viewer!.UnitVisualConfig != null);
        Pass(0.1f);
        Assert.Equal("c", view.viewer!.UnitVisualConfig!.owner.name);
        Assert.Equal(1, Shown);
    }

    [Fact]
    public void Heroes_who_share_a_figure_differ_in_their_skin()
    {
        view.Init(Hero("a", "red"), null, 1, 1, 0, false);
        Bench.Until(() => view.viewer!.UnitVisualConfig != null);
        var first = view.viewer!.UnitVisualConfig;
        // The same figure with the same skin keeps its object. Another skin on that figure needs a
        // new object, and the old one must go.
        view.SetUnit(Hero("a", "red"), 1);
        Assert.Same(first, view.viewer.UnitVisualConfig);
        view.SetUnit(Hero("a", "blue"), 1);
        Pass(0.1f);
        Assert.NotSame(first, view.viewer.UnitVisualConfig);
        Assert.Equal(1, Shown);
    }

    [Fact]
    public void A_hero_who_is_still_loading_later_looks_as_the_screen_wants()
    {
        var viewer = view.viewer!;
        view.Init(Hero("a"), null, 1, 1, 0, false);
        // There is no figure yet. The viewer has to remember the grey look and the side and apply
        // them on arrival, when the right side gives a scale of -1 and the loading icon goes out.
        viewer.ForceGreyout(true);
        viewer.SetTeamSide(BattleSceneManager.TeamSide.Right);
        viewer.loadingIcon.Active = true;
        Bench.Until(() => viewer.UnitVisualConfig != null);
        var figure = viewer.UnitVisualConfig!.skeleton;
        Assert.Equal((true, -1, false), (figure.effect.A > 0, figure.owner.localScale.X, viewer.loadingIcon.Active));
    }

    /// <summary>
    /// Up to five stars are counted with the first sign. Six stars fill that row and begin the next
    /// one, so the count is 6 - 5 = 1 with the second sign.
    /// </summary>
    [Theory]
    [InlineData(1, "1 star-on")]
    [InlineData(5, "5 star-on")]
    [InlineData(6, "1 star-two")]
    public void Five_stars_fill_a_row(int stars, string shown)
    {
        var (stats, hero) = (new StatsUnitViewer(), new PlayableUnitConfig());
        hero.Init(Fighter(), stars, 50, 0, [], 0);
        screen.Add(stats.Build(RectTransform.Fill()));
        stats.Init(hero);
        var signs = screen.Find("Stats")!;
        // Single also fails when signs of both kinds are there at once.
        Assert.Equal(shown, $"{signs.Find("Star")!.Words()} {signs.GetAllBelow<Piece>().Single(p => p.Name.StartsWith("star")).Name}");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_figure_that_loads_too_late_is_not_shown(bool gone)
    {
        view.Init(Hero("a"), null, 1, 1, 0, false);
        if (gone)
            screen.DestroyNow();
        else
            view.viewer!.Deactivate();
        // Nothing is expected to appear, so there is no condition to wait for. The loop gives the
        // figure 50 frames of 0.02, one second of game time, and the sleep lets real time pass as
        // well.
        for (var i = 0; i < 50; i++)
        {
            World.Frame(0.02f);
            Thread.Sleep(1);
        }
        Assert.Equal(0, Shown);
    }
}
