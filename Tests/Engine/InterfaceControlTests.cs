/*
 * Tests how buttons, toggles, sliders, scroll lists and keyboard focus react to a simulated
 * player. A test places controls on the canvas, lets the player point, drag, scroll or press keys,
 * then compares the calls that arrived and the places and values that result. Boxes are placed
 * from the middle of the canvas, but pointer positions count from the lower left of a 1600 by 900
 * screen, so a box at 0, 0 is hit at 800, 450. Layout, fading and scrolling need frames to pass,
 * which is why waits stand between an act and its check. Several tests share one helper that
 * builds a list with a bar beside it.
 */
using System.Numerics;
using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Engine;

public sealed class InterfaceControlTests : InterfaceTests
{
    /// <summary>
    /// Handlers write here in the order in which they run, so one comparison checks number and
    /// order. xUnit makes a new instance for each test case, so it starts out empty.
    /// </summary>
    readonly List<string> calls = [];

    [Fact]
    public void A_disabled_button_explains_why_and_does_nothing()
    {
        // Three presses give two entries: the disabled button reports a refusal, the enabled one a
        // click. With the group on the canvas disabled the third press stays silent, without even
        // a refusal.
        var button = new Button(() => calls.Add("click")) { interactable = false };
        button.onRefused.Add(() => calls.Add("refused"));
        var box = Box("Button", 0, 0, 200, 100, button);
        var group = new CanvasGroup();
        canvas.Add(group);
        canvas.Add(box);
        player.Press(box);
        button.interactable = true;
        player.Press(box);
        group.interactable = false;
        player.Press(box);
        Assert.Equal(["refused", "click"], calls);
    }

    [Fact]
    public void A_button_looks_as_it_reacts()
    {
        // The name is what the test compares later; the other values just make a complete sprite.
        static Sprite Look(string name) =>
            new()
            {
                name = name,
                texture = Texture.White,
                source = new(0, 0, 1, 1),
                size = Vector2.One,
            };
        var (group, middle) = (canvas.Add(new CanvasGroup()), new Vector2(800, 450));
        var button = new Button
        {
            hoverSprite = Look("hover"),
            pressedSprite = Look("pressed"),
            offSprite = Look("off"),
        };
        var box = Box("Button", 0, 0, 200, 100, button);
        canvas.Add(box);
        // Each step starts from the state the one before has left, so their order matters. A null
        // look means that no sprite replaces the button's own. The box covers 700 to 900 by 400 to
        // 500, so the point 5, 5 is well outside it.
        foreach (
            var (act, look) in ((Action, string?)[])
                [
                    (() => player.Point(middle, false), "hover"),
                    (() => player.Point(middle, true), "pressed"),
                    (() => player.Up(), "hover"),
                    (() => player.Point(new(5, 5), false), null),
                    (() => button.interactable = false, "off"),
                    (() => button.interactable = true, null),
                    (() => group.interactable = false, "off"),
                    (() => group.interactable = true, null),
                ]
        )
        {
            // The look is read after a short wait, so that a frame has passed since the act.
            act();
            player.Wait(0.02f);
            Assert.Equal(look, box.Get<Image>()!.overrideSprite?.name);
        }
        // A button that was hidden under the finger is at rest when it comes back.
        player.Down(middle);
        // No frame passes between hiding and showing, so the pressed state has to be cleared by
        // the change of Active itself and not by a later update.
        box.Active = false;
        box.Active = true;
        Assert.False(button.IsPressed);
    }

    /// <summary>
    /// The clock stands still here, yet the button must shrink and recover, so its movement may not
    /// depend on the scaled game time.
    /// </summary>
    [Fact]
    public void A_pressed_button_shrinks_around_its_middle_and_recovers_while_the_game_is_paused()
    {
        Clock.Scale = 0;
        var box = Box("Button", 0, 0, 200, 100, new Button());
        // With the pivot in a corner, plain scaling would shrink the box towards that corner. The
        // box now reaches from 800, 450 to 1000, 550, and the press at 850, 480 hits it away from
        // its middle.
        box.rect!.pivot = Vector2.Zero;
        canvas.Add(box);
        World.Frame(0.02f);
        var rest = Place(box);
        player.Down(new(850, 480)).Wait(0.1f);
        // At a scale of 0.96 the box loses 2 percent on each side: 200 by 100 becomes 192 by 96,
        // moved in by 4 and 2.
        Near(new(rest.Min + rest.Size * 0.02f, rest.Size * 0.96f), Place(box));
        player.Up().Wait(0.3f);
        // Compared without tolerance: the button must come back exactly, or small errors would add
        // up over many presses.
        Assert.Equal(rest, Place(box));
        Assert.Equal(Vector2.One, box.localScale);
    }

    [Fact]
    public void One_toggle_of_a_group_is_on()
    {
        var group = canvas.Add(new ToggleGroup());
        var toggles = Enumerable.Range(0, 3).Select(i => new Toggle { group = group }).ToList();
        for (var i = 0; i < 3; i++)
            canvas.Add(Box($"{i}", i * 200, 0, 100, 100, toggles[i]));
        // The first toggle is switched on before there are handlers and without a notice, so the
        // log begins with the press below.
        toggles[0].SetWithoutNotify(true);
        toggles[0].onValueChanged.Add(on => calls.Add($"0 {on}"));
        toggles[2].onValueChanged.Add(on => calls.Add($"2 {on}"));
        // The first press turns toggle 0 off and then toggle 2 on, and the handlers hear it in
        // that order. The second press on the chosen toggle changes nothing, since one of the
        // group has to stay on.
        player.Press(toggles[2].owner).Press(toggles[2].owner);
        Assert.Equal(["0 False", "2 True"], calls);
        Assert.Same(toggles[2], group.Chosen);
    }

    [Fact]
    public void The_mark_of_a_toggle_follows_changes_by_the_game()
    {
        var mark = new Image();
        var toggle = new Toggle { mark = mark };
        canvas.Add(Box("Toggle", 0, 0, 100, 100, toggle));
        canvas.Add(new SceneObject("Mark", mark));
        // Begins with false, so a mark that is visible from the start would be noticed as well.
        // The wait gives the mark time to fade fully, as its alpha must be exactly 0 or 1.
        foreach (var on in (bool[])[false, true, false])
        {
            toggle.SetWithoutNotify(on);
            player.Wait(0.3f);
            Assert.Equal(on ? 1 : 0, mark.tint.A);
        }
    }

    [Fact]
    public void A_slider_follows_finger_and_arrow_keys_in_whole_steps()
    {
        var slider = new Slider
        {
            minValue = 0,
            maxValue = 10,
            wholeNumbers = true,
        };
        slider.onValueChanged.Add(v => calls.Add($"{v}"));
        canvas.Add(Box("Slider", 0, 0, 1000, 40, slider));
        // The slider reaches from 300 to 1300 on the screen. At 500 the finger is at 200 of 1000,
        // which is 2 of 10; at 720 it is at 4.2, rounded to 4. On the way it passes 3, and a
        // handler is called once per new whole value.
        player.Drag(new Vector2(500, 450), new Vector2(720, 450), 0.1f).Point(new(0, 0), false);
        Assert.Equal(["2", "3", "4"], calls);
        // A value beyond the range is cut to the maximum, and no handler hears of it: the log
        // keeps its three entries.
        slider.SetWithoutNotify(99);
        Assert.Equal(10, slider.value);
        Assert.Equal(3, calls.Count);
        slider.OnArrow(new(-1, 0));
        Assert.Equal(9, slider.value);
        // A disabled slider ignores the finger. The same drag would otherwise have set it to 4.
        slider.interactable = false;
        player.Drag(new Vector2(500, 450), new Vector2(720, 450), 0.1f);
        Assert.Equal(9, slider.value);
    }

    /// <summary>
    /// Builds a list 300 wide and 400 high with a bar to its right, and hands out the window for
    /// tests that scroll or hide it. With 20 cells of 100 the content is 2000 high and can move by
    /// 1600; with 3 cells everything fits.
    /// </summary>
    ScrollView List(int cells, out SceneObject window)
    {
        // Content hangs from the upper edge of the window and grows downwards with its cells. Its
        // anchored Y is therefore the distance scrolled: 0 at the top, 1600 at the end of 20
        // cells.
        var content = new SceneObject(
            "Content",
            new RectTransform
            {
                anchorMin = new(0, 1),
                anchorMax = new(1, 1),
                pivot = new(0.5f, 1),
                sizeDelta = Vector2.Zero,
            },
            new Column(),
            new SizeFitter { verticalFit = FitMode.PreferredSize }
        );
        for (var i = 0; i < cells; i++)
            content.Add(Box($"Cell {i}", 0, 0, 300, 100, new Button(() => calls.Add("cell"))));
        var bar = Box("Bar", 200, 0, 20, 400, new Scrollbar());
        var view = new ScrollView { content = content.rect!, verticalScrollbar = bar.Get<Scrollbar>() };
        window = Box("List", 0, 0, 300, 400, view, new RectMask());
        window.Add(content);
        canvas.Add(window);
        canvas.Add(bar);
        // One frame runs the layout. Before it the content has no height from its cells, and
        // positions read by a test would mean nothing.
        World.Frame(0.02f);
        return view;
    }

    [Fact]
    public void The_bar_beside_a_list_is_pressed_dragged_and_moved_with_keys()
    {
        var view = List(20, out _);
        var bar = view.verticalScrollbar!;
        List<float> places = [view.verticalNormalizedPosition];
        // Rounded to two digits, so the places can be compared with plain numbers.
        void Note() => places.Add(MathF.Round(view.verticalNormalizedPosition, 2));
        // The bar reaches from 250 to 650 on the screen, so a press at 450 asks for the middle.
        // Its handle takes 400 of 2000, a fifth of the bar, and then covers 410 to 490. That is
        // why the next press at 470 moves nothing.
        player.Press(new Vector2(1000, 450)).Wait(0.1f);
        Note();
        // A press on the handle only takes hold of it.
        player.Press(new Vector2(1000, 470)).Wait(0.1f);
        Note();
        // The handle has 320 of the bar left to travel. Pulling it down by 160 is half of that and
        // takes the place from 0.5 to 0, the end of the list.
        player.Drag(new Vector2(1000, 450), new Vector2(1000, 290), 0.1f).Wait(0.1f);
        Note();
        bar.OnArrow(new(0, 1));
        player.Wait(0.1f);
        Note();
        Assert.Equal([1, 0.5f, 0.5f, 0, 0.1f], places);
    }

    [Fact]
    public void A_list_keeps_scrolling_and_moves_back_from_beyond_its_ends()
    {
        var view = List(20, out var window);
        view.onValueChanged.Add(p => calls.Add("moved"));
        Assert.Equal(1, view.verticalNormalizedPosition);
        // The finger moves up by 160 and the content follows roughly that far. It goes on by
        // itself after the release, and the cell under the finger is not clicked, because the drag
        // has taken over the press.
        player.Drag(new Vector2(800, 400), new Vector2(800, 560), 0.1f);
        var released = view.content.anchoredPosition.Y;
        Assert.InRange(released, 120, 190);
        player.Wait(3);
        Assert.True(view.content.anchoredPosition.Y > released + 100, "the list did not go on by itself");
        Assert.DoesNotContain("cell", calls);
        // Setting the place it already has must not call the handlers again, or two controls that
        // follow each other could call back and forth without end.
        view.verticalNormalizedPosition = 0;
        calls.Clear();
        view.verticalNormalizedPosition = 0;
        Assert.Empty(calls);
        // The list is at its end, 1600. Pulling 200 further would give 1800, but the content
        // follows less than the finger beyond its end. After the release it returns to 1600.
        player.Down(new(800, 300)).Point(new(800, 500), true);
        Assert.InRange(view.content.anchoredPosition.Y, 1610, 1790);
        player.Up().Wait(2);
        Assert.Equal(1600, view.content.anchoredPosition.Y, 0.5f);
        // One notch of the wheel goes back by 100 to 160.
        player.Scroll(window, 1).Wait(1);
        Assert.InRange(view.content.anchoredPosition.Y, 1440, 1500);
    }

    [Fact]
    public void A_finger_stops_a_list_and_lets_it_go_where_it_rests()
    {
        var view = List(20, out var window);
        float Place() => view.content.anchoredPosition.Y;
        // The drag leaves the list moving, and the new touch must hold it at once. Its place is
        // then compared exactly after 0.3 seconds.
        player.Drag(new Vector2(800, 400), new Vector2(800, 560), 0.1f).Wait(0.1f).Down(new(800, 400));
        var stopped = Place();
        player.Wait(0.3f);
        Assert.Equal(stopped, Place());
        // Moves the finger by 80 in steps, then rests it for half a second. The speed of the
        // movement must be forgotten by then, so the release leaves the list where it is, within
        // 6.
        for (var y = 400; y < 500; y += 20)
            player.Point(new(800, y), true);
        player.Wait(0.5f);
        var rested = Place();
        player.Up().Wait(1);
        Assert.Equal(rested, Place(), 6f);
        // A list that was left while it was held can be scrolled when it is seen again, also while it is on its way.
        player.Down(new(800, 400)).Point(new(800, 440), true);
        (window.Active, window.Active) = (false, true);
        player.Up();
        // Centring cell 18 would end at 1600, the furthest place. The wheel turns after 0.1 of the
        // 1 second this takes and must end that movement, so the list stays near where it rested.
        view.CenterOn(view.content.owner.Children[18].rect!, 1);
        player.Wait(0.1f).Scroll(window, -1).Wait(2);
        Assert.InRange(Place(), rested + 50, rested + 300);
    }

    [Fact]
    public void A_plain_wheel_also_moves_a_list_that_goes_sideways()
    {
        var strip = Box("Strip", 0, 0, 2000, 100);
        // The pivot at the left edge makes the strip begin at the left. It is 2000 wide in a
        // window of 400, so 0.1 to 0.3 of its 1600 means 160 to 480 for two notches.
        strip.rect!.pivot = new(0, 0.5f);
        var row = new ScrollView
        {
            content = strip.rect,
            horizontal = true,
            vertical = false,
        };
        var window = Box("Row", 0, 0, 400, 100, row);
        window.Add(strip);
        canvas.Add(window);
        row.horizontalNormalizedPosition = 0;
        player.Scroll(window, -2).Wait(1);
        Assert.InRange(row.horizontalNormalizedPosition, 0.1f, 0.3f);
        // It leaves what is not to be scrolled.
        row.horizontal = false;
        var place = strip.rect.anchoredPosition;
        player.Scroll(window, -2).Wait(1);
        Assert.Equal(place, strip.rect.anchoredPosition);
    }

    [Fact]
    public void A_row_inside_a_list_leaves_other_directions_to_the_list()
    {
        var list = List(10, out _);
        var strip = Box("Strip", 0, 0, 900, 100);
        var row = new ScrollView
        {
            content = strip.rect!,
            horizontal = true,
            vertical = false,
        };
        var cell = list.content.owner.Children[1];
        // The row fills cell 1, which covers 450 to 550 on the screen, so the first drag begins
        // inside it. Dragged straight up, the strip must stay at 0 while the list around it moves.
        cell.Add(new SceneObject("Row", RectTransform.Fill(), new Image(), row) { strip });
        World.Frame(0.02f);
        player.Drag(new Vector2(800, 500), new Vector2(800, 580), 0.2f);
        Assert.Equal(0, strip.rect!.anchoredPosition.X);
        Assert.InRange(list.content.anchoredPosition.Y, 60, 100);
        // Without this the list would go on moving by itself, and its place could not be compared
        // exactly after the second drag.
        list.Stop();
        var place = list.content.anchoredPosition.Y;
        // The cell has moved up by about 80, so this drag begins at 580 to hit the row again. It
        // goes 80 sideways and just 5 up, so the strip follows and the list keeps its place.
        player.Drag(new Vector2(800, 580), new Vector2(720, 585), 0.2f);
        Assert.InRange(strip.rect!.anchoredPosition.X, -100, -60);
        Assert.Equal(place, list.content.anchoredPosition.Y);
    }

    [Fact]
    public void A_text_that_fits_into_its_own_view_leaves_all_drags_to_the_list_around_it()
    {
        var list = List(10, out _);
        var text = Box("Text", 0, 0, 300, 80);
        var cell = list.content.owner.Children[1];
        // The text is 80 high in a cell of 100. Its view has nothing to scroll and must not
        // swallow the drag, although it lies on top.
        cell.Add(new SceneObject("View", RectTransform.Fill(), new Image(), new ScrollView { content = text.rect! }) { text });
        World.Frame(0.02f);
        player.Drag(new Vector2(800, 500), new Vector2(800, 580), 0.2f);
        Assert.InRange(list.content.anchoredPosition.Y, 60, 100);
    }

    [Fact]
    public void The_bar_shows_only_while_there_is_more_than_fits()
    {
        var view = List(3, out _);
        var bar = view.verticalScrollbar!;
        Assert.False(bar.owner.Active);
        // Eight cells are 800 high in a window of 400, so the bar comes back and its handle takes
        // half of it.
        for (var i = 0; i < 5; i++)
            view.content.owner.Add(Box("More", 0, 0, 300, 100));
        player.Wait(0.05f);
        Assert.True(bar.owner.Active);
        Assert.Equal(0.5f, bar.size, 0.01f);
        // A bar value of 1 is the top. At 0.25 three quarters of the 400 that can be scrolled are
        // passed, which is 300.
        bar.value = 0.25f;
        Assert.Equal(300, view.content.anchoredPosition.Y, 0.5f);
        // Cell 4 reaches from 400 to 500. Its middle at 450 less half the window, 200, gives 250.
        view.CenterOn(view.content.owner.Children[4].rect!, 0.3f);
        player.Wait(0.5f);
        Assert.Equal(250, view.content.anchoredPosition.Y, 0.5f);
        // What does not fit is shown from its beginning.
        view.content.owner.Children[4].rect!.sizeDelta = new(300, 1000);
        player.Wait(0.05f);
        // The cell is now 1000 high and starts at 400. Centring would hide its beginning, so the
        // list goes to 400, or to 370 once a margin of 30 is kept above it.
        view.CenterOn(view.content.owner.Children[4].rect!);
        Assert.Equal(400, view.content.anchoredPosition.Y, 0.5f);
        view.margin = 30;
        view.CenterOn(view.content.owner.Children[4].rect!);
        Assert.Equal(370, view.content.anchoredPosition.Y, 0.5f);
    }

    [Fact]
    public void The_keyboard_reaches_what_a_finger_reaches()
    {
        // A button that logs its own name, so the log tells where the focus was at each press.
        SceneObject Control(string name, float x, float y) => Box(name, x, y, 100, 60, new Button(() => calls.Add(name)));
        canvas.Add(Control("lower", 0, -200));
        canvas.Add(Control("right", 200, 100));
        canvas.Add(Control("left", -200, 100));
        canvas.Add(Control("covered", 0, 300));
        canvas.Add(Box("Cover", 0, 300, 200, 200));
        // Tab starts with the upper row at its left, and Shift+Tab goes back from "lower" to
        // "right". The button "covered" is never reached, since a finger could not press it
        // through the box above it either.
        player
            .Press(Key.Tab)
            .Press(Key.Enter)
            .Press(Key.Right)
            .Press(Key.Enter)
            .Press(Key.Down)
            .Press(Key.Space)
            .Press(Key.Tab, shift: true)
            .Press(Key.Enter);
        Assert.Equal(["left", "right", "lower", "right"], calls);
        var withRing = Compose().Quads;
        player.Press(new Vector2(5, 5));
        // A press on an empty place hides the ring around the focus, which was drawn with 8 quads.
        Assert.Equal(withRing - 8, Compose().Quads);
    }

    [Fact]
    public void Arrows_and_page_keys_scroll_a_list_to_what_it_hides()
    {
        var view = List(20, out _);
        // It is nearer than the next row.
        canvas.Add(Box("Below the list", 0, -235, 300, 60, new Button()));
        string Chosen() => Focus.Current!.owner.name;
        // Tab takes cell 0 and four steps down lead to cell 4, which was hidden at first. The list
        // has to scroll so that it is visible.
        player.Press(Key.Tab).Press(Key.Down).Press(Key.Down).Press(Key.Down).Press(Key.Down).Wait(0.3f);
        Assert.Equal("Cell 4", Chosen());
        Assert.True(view.View.ContainsScreenPoint(Focus.Current!.owner.rect!.LocalToScreen(default)));
        player.Press(Key.PageDown).Wait(0.3f).Press(Key.Enter);
        Assert.Equal(("Cell 7", 1), (Chosen(), calls.Count));
        // Twelve steps lead from cell 7 to cell 19, the last one. The thirteenth leaves the list,
        // which is then at its end.
        for (var i = 0; i < 13; i++)
            player.Press(Key.Down).Wait(0.3f);
        Assert.Equal((0, "Below the list"), (view.verticalNormalizedPosition, Chosen()));
        // From outside only its visible part can be reached.
        view.verticalNormalizedPosition = 1;
        // With the list back at its top, hidden cells would lie below this button if the window
        // did not cut them off. Down must not lead to them.
        player.Press(Key.Down);
        Assert.Equal("Below the list", Chosen());
    }

    [Fact]
    public void The_focus_returns_when_what_has_covered_it_closes_even_to_a_control_made_anew()
    {
        // Makes a control equal in name, place and effect but not the same object, as a screen
        // does that builds its buttons anew.
        SceneObject Fresh() => Box("Errand", 0, -200, 100, 60, new Button(() => calls.Add("errand")));
        var errand = Fresh();
        canvas.Add(errand);
        canvas.Add(Box("Other", 0, 200, 100, 60, new Button()));
        player.Press(Key.Tab).Press(Key.Tab);
        Assert.Same(errand, Focus.Current!.owner);
        var popup = Box("Popup", 0, 0, 1600, 900, new Image());
        popup.Add(Box("OK", 0, 0, 100, 60, new Button(() => calls.Add("ok"))));
        canvas.Add(popup);
        // It is the only one that can be pressed.
        player.Press(Key.Enter).Press(Key.Tab);
        // The focused control is gone and its successor exists before the popup closes. The focus
        // therefore has to be found again by what the control looked like, not by the object
        // itself.
        errand.Destroy();
        canvas.Add(Fresh());
        popup.Destroy();
        player.Wait(0.6f).Press(Key.Enter);
        Assert.Equal(["ok", "errand"], calls);

        // The same after a field that has taken the focus by itself.
        var words = new Label("Tilda");
        var field = new InputField { textComponent = words };
        var letter = Box("Letter", 0, 0, 1600, 900, new Image());
        letter.Add(Box("Field", 0, 0, 400, 60, field));
        field.owner.Add(Box("Words", 0, 0, 380, 40, words));
        canvas.Add(letter);
        // The field takes the focus without a key or a press by the player. What had it before
        // must still be remembered and get it back.
        field.Activate();
        player.Wait(0.1f);
        letter.Destroy();
        player.Wait(0.1f).Press(Key.Enter);
        Assert.Equal(["ok", "errand", "errand"], calls);
    }
}
