/*
 * Tests where the keyboard focus goes and when Enter, Space and a press are taken as meant. The
 * tests place buttons that log their names, mark some as main, first, dear or way out, and let the
 * player press keys with waits in between. Those waits are part of what is tested: the same press
 * counts or does not count depending on how long things have been quiet. The arrow tests build
 * small screens from helpers and name the control where the focus must end.
 */
using System.Numerics;
using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Engine;

/// What the keys reach that belong to no control in particular.
public sealed class InterfaceFocusTests : InterfaceTests
{
    /// <summary>
    /// Names of the buttons in the order in which they were pressed. Presses that were ignored
    /// leave no entry.
    /// </summary>
    readonly List<string> calls = [];

    /// <summary>
    /// Places a button that logs its name. The marks are set before it enters the canvas, so a
    /// button never appears there without them, not even for one frame.
    /// </summary>
    SceneObject Add(string name, float x, float y = 300, Action<Button>? mark = null)
    {
        var button = new Button(() => calls.Add(name));
        mark?.Invoke(button);
        var box = Box(name, x, y, 100, 60, button);
        canvas.Add(box);
        return box;
    }

    [Fact]
    public void Enter_presses_the_main_button_of_a_screen_and_never_the_way_out()
    {
        // A sheet over the whole canvas that is no control. Presses at 5, 5 land on it and take
        // the focus away without pressing a button.
        canvas.Add(Box("Paper", 0, 0, 1600, 900));
        Add("back", -600, mark: b => b.isWayOut = true);
        player.Press(Key.Enter).Press(new Vector2(5, 5));
        Assert.Empty(calls);
        Add("other", 0);
        // Enter finds this button without any focus, because it is marked as the main one. Tab
        // leads to it as well, although "other" stands further left.
        var play = Add("play", 300, mark: b => b.isMain = true);
        // The space bar only presses what the player has chosen.
        player.Press(Key.Space);
        Assert.Empty(calls);
        player.Press(Key.Enter);
        Assert.Equal(["play"], calls);
        player.Press(Key.Tab);
        Assert.Same(play, Focus.Current!.owner);
        play.Destroy();
        // With the main button gone, Tab begins at "other" and not at "back", which stands further
        // left but is the way out.
        player.Press(new Vector2(5, 5)).Press(Key.Tab).Press(Key.Space);
        Assert.Equal(["play", "other"], calls);
    }

    /// A chest at the top right, a list of errands whose buttons stand at the right end of their rows, and a door in the far left corner.
    void AddErrands()
    {
        // The errand buttons stand at 150 + 380 = 530, far to the right of the chest at 100. Down
        // from the chest still has to lead to the first row, and Left from a row to the door,
        // though that stands much lower.
        Add("door", -700, -400);
        Add("chest", 100, 300);
        var column = new Column { spacing = 20 };
        var list = Box("Errands", 150, 0, 900, 400, column);
        foreach (var name in (string[])["first", "second", "third"])
        {
            var row = Box("Row", 0, 0, 900, 100);
            row.Add(Box(name, 380, 0, 100, 60, new Button(() => calls.Add(name))));
            list.Add(row);
        }
        canvas.Add(list);
    }

    /// A list, 400 high, with its content.
    SceneObject List(float height, LayoutGroup layout)
    {
        var content = new SceneObject("Content", RectTransform.At(0, 0, 400, height), layout);
        var list = Box("List", 0, 0, 400, 400, new ScrollView { content = content.rect! }, new RectMask());
        list.Add(content);
        canvas.Add(list);
        return content;
    }

    /// Three in a row, and one more below the first.
    void AddGrid()
    {
        // Three cells of 100 with two gaps of 50 fill the width of 400 exactly, so the fourth
        // starts a new row. The content is 300 high in a window of 400 and does not need to
        // scroll.
        var grid = List(300, new GridLayout { cellSize = new(100, 60), spacing = new(50, 40) });
        for (var i = 0; i < 4; i++)
            grid.Add(Box($"{i + 1}", 0, 0, 100, 60, new Button()));
        // Stands below the first column, outside the list. Down from 1 or 3 must lead to 4 in the
        // next row and not here.
        Add("aside", -150, -400);
    }

    /// A hero who fills the page, a sign on his chest, and one beside him.
    void AddHero()
    {
        // The page of the hero covers 300 to each side, so the sign lies inside it and "beside"
        // outside. Up from the hero leads to the sign, which is above his middle though within his
        // area.
        canvas.Add(Box("hero", 0, 0, 600, 700, new Button()));
        Add("sign", 0, 200);
        Add("beside", 400, 200);
    }

    /// In the world behind the buttons.
    sealed class Tower : Control
    {
        /// <summary>
        /// Makes the focus treat towers differently from buttons: Up from the chest passes the
        /// tower and ends at the castle.
        /// </summary>
        public override bool IsBehindInterface => true;
    }

    /// A castle above a chest, with a tower between them, and another on the way to a far door. A gate stands at the height of the first.
    void AddMap()
    {
        // Castle, tower and chest share one column; chest, far tower and door share one row. From
        // the tower, Right leads to the far tower, although the gate stands at exactly its height.
        Add("castle", -700, 0);
        Add("chest", -700, -400);
        Add("door", 700, -400);
        Add("gate", 700, -200);
        canvas.Add(new SceneObject("tower", RectTransform.At(-700, -200, 100, 60), new Tower()));
        canvas.Add(new SceneObject("far tower", RectTransform.At(-300, -400, 100, 60), new Tower()));
    }

    /// Steps that scroll sideways, and a ticket above the last of them.
    void AddSeason()
    {
        Add("ticket", 650, 300);
        var content = new SceneObject("Content", RectTransform.At(0, 0, 1500, 100), new Row { spacing = 100 });
        var list = Box("List", 0, 0, 1500, 400, new ScrollView { content = content.rect!, vertical = false }, new RectMask());
        list.Add(content);
        canvas.Add(list);
        // Seven steps with six gaps of 100 take 1300. The ticket is far to the right of step 3,
        // yet Up must find it, as nothing else is above the list.
        for (var i = 0; i < 7; i++)
            content.Add(Box($"step {i}", 0, 0, 100, 60, new Button()));
    }

    /// A tab, beside it a slider, and a switch below that.
    void AddSettings()
    {
        Add("tab", -600);
        // The slider has the arrows Left and Right for its own value too. At its start Left must
        // still lead back to the tab, and Up, with nothing above, stays on the slider.
        canvas.Add(Box("volume", 200, 300, 400, 60, new Slider()));
        Add("switch", 100, 200);
    }

    /// <summary>
    /// A space separates presses that follow each other, and a plus joins keys held together.
    /// "Left+Down" from 3 must make one step to 2, not two. "Down Up" from 3 goes to 4 and back to
    /// 3, although 1 stands right above 4.
    /// </summary>
    [Theory]
    [InlineData("Settings", "tab", "Right Left", "tab")]
    [InlineData("Settings", "tab", "Right Up", "volume")]
    [InlineData("Map", "tower", "Right", "far tower")]
    [InlineData("Map", "chest", "Up", "castle")]
    [InlineData("Map", "chest", "Right", "far tower")]
    [InlineData("Season", "step 3", "Up", "ticket")]
    [InlineData("Errands", "chest", "Down", "first")]
    [InlineData("Errands", "chest", "Down Down Up Up", "chest")]
    [InlineData("Errands", "second", "Left", "door")]
    [InlineData("Grid", "1", "Down", "4")]
    [InlineData("Grid", "3", "Down", "4")]
    [InlineData("Grid", "3", "Down Up", "3")]
    [InlineData("Grid", "3", "Left+Down", "2")]
    [InlineData("Hero", "hero", "Up", "sign")]
    [InlineData("Hero", "sign", "Down", "hero")]
    [InlineData("Hero", "sign", "Right Left", "sign")]
    public void An_arrow_leads_to_the_next_row_or_column_and_the_opposite_one_back(string screen, string from, string keys, string end)
    {
        Action add = screen switch
        {
            "Errands" => AddErrands,
            "Grid" => AddGrid,
            "Map" => AddMap,
            "Season" => AddSeason,
            "Settings" => AddSettings,
            _ => AddHero,
        };
        add();
        // Lists and grids place their children during a frame, so the focus is set after the
        // layout is known. Names are unique within a screen, so the first match is the one meant.
        player.Wait(0.1f);
        Focus.Set(World.All<Control>().First(c => c.owner.name == from), true);
        foreach (var press in keys.Split(' '))
        {
            // The keys of one press go down before the frame and up after it, so that the focus
            // sees them together.
            var together = press.Split('+').Select(Enum.Parse<Key>).ToList();
            foreach (var key in together)
                Input.SetKey(key, true);
            player.Wait(0.01f);
            foreach (var key in together)
                Input.SetKey(key, false);
        }
        Assert.Equal(end, Focus.Current!.owner.name);
    }

    /// <summary>
    /// A dear button takes a press after 0.6 seconds but not after 0.3, and the same holds for
    /// finger and keys.
    /// </summary>
    [Theory]
    [InlineData(0.3f, false, 0)]
    [InlineData(0.6f, false, 1)]
    [InlineData(0.3f, true, 0)]
    [InlineData(0.6f, true, 1)]
    public void A_price_takes_no_press_that_was_meant_for_what_was_there_before(float seconds, bool byKey, int bought)
    {
        var price = Add("buy", 0, mark: b => b.isDear = true);
        Add("close", 300, mark: b => b.isWayOut = true);
        // A long frame counts as a short one.
        World.Frame(1);
        // If the long frame before this counted with its full second, the cases of 0.3 would
        // already buy.
        player.Wait(seconds);
        if (byKey)
            player.Press(Key.Left).Press(Key.Enter);
        else
            player.Press(price);
        Assert.Equal(bought, calls.Count);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Presses_that_go_on_over_a_new_window_lose_nothing(bool byKey)
    {
        var lose = Add("lose", 0, mark: b => b.isDear = true);
        Add("keep", 300, mark: b => b.isMain = true);
        // Ten presses, 0.3 seconds apart, take 3 seconds in all, far more than a price has to
        // wait. Still none counts, since each early press starts the wait anew. After 0.6 quiet
        // seconds the next one does.
        for (var i = 0; i < 10; i++)
            Press().Wait(0.3f);
        Assert.Empty(calls);
        player.Wait(0.3f);
        Press();
        Assert.Equal(["lose"], calls);

        // By key the focus first has to be moved to the dear button, since Enter alone would go to
        // "keep", the main one.
        Robot Press() => byKey ? player.Press(Key.Left).Press(Key.Enter) : player.Press(lose);
    }

    [Fact]
    public void A_price_waits_no_longer_on_a_busy_machine()
    {
        var price = Add("buy", 0, mark: b => b.isDear = true);
        // Five slow frames last a second together. Long frames are shortened when the wait is
        // counted, but not so much that a slow machine makes the player wait far longer.
        for (var i = 0; i < 5; i++)
            World.Frame(0.2f);
        player.Press(price);
        Assert.Equal(["buy"], calls);
    }

    [Fact]
    public void Enter_alone_never_pays()
    {
        canvas.Add(Box("Paper", 0, 0, 1600, 900));
        var buy = Add("buy", -300, mark: b => (b.isDear, b.isMain) = (true, true));
        var close = Add("close", 300, mark: b => b.isWayOut = true);
        // Though marked as main, the dear button is not pressed. Of the two presses of Enter, one
        // leads to the way out and the other presses nothing.
        player.Wait(1).Press(Key.Enter).Wait(1).Press(Key.Enter);
        Assert.Equal(["close"], calls);
        // Nor beside what there is to watch, as in an advert.
        close.Destroy();
        // Without a way out, and with the price marked as standing aside, Enter has nothing it may
        // press, however long the player waits.
        buy.Get<Button>()!.isAside = true;
        for (var i = 0; i < 4; i++)
            player.Wait(1).Press(Key.Enter);
        Assert.Equal(["close"], calls);
    }

    /// Two presses a second.
    void Hammer()
    {
        // The gaps of 0.48 seconds are too short for a press to count as considered, so a test can
        // tell hurried presses from one after a pause.
        for (var i = 0; i < 10; i++)
            player.Press(Key.Enter).Wait(0.48f);
    }

    [Fact]
    public void Enter_for_something_that_has_vanished_begins_no_fight()
    {
        canvas.Add(Box("Paper", 0, 0, 1600, 900));
        Add("fight", 300, mark: b => b.isFirst = true);
        var hero = Add("hero", 0);
        // The hero vanishes with his own click. The next nine presses of Enter were meant for him
        // and must not reach the fight, the one button left.
        hero.Get<Button>()!.onClick.Add(hero.Destroy);
        player.Wait(0.1f).Press(Key.Left);
        Hammer();
        Assert.Equal(["hero"], calls);
        // A second of rest ends the hurry, and the same key now begins the fight.
        player.Wait(1).Press(Key.Enter);
        Assert.Equal(["hero", "fight"], calls);
    }

    [Fact]
    public void Hammering_on_Enter_after_a_fight_does_not_begin_the_next_one()
    {
        canvas.Add(Box("Paper", 0, 0, 1600, 900));
        var fight = Add("fight", 300, mark: b => b.isFirst = true);
        // Tells the focus that a new screen begins. Enter right after it presses nothing, and
        // after a second it does, so the log holds one fight.
        Focus.BeginSoon();
        player.Press(Key.Enter).Wait(1).Press(Key.Enter);
        Assert.Equal(["fight"], calls);
        fight.Active = false;
        fight.Destroy();
        // A main button is pressed even while the player hammers, unlike one marked as first. So
        // the log gains "continue" but not the fight that its click puts up.
        var next = Add("continue", 0, mark: b => b.isMain = true);
        next.Get<Button>()!
            .onClick.Add(() =>
            {
                next.Destroy();
                Add("fight", 300, mark: b => b.isFirst = true);
                Focus.BeginSoon();
            });
        Focus.BeginSoon();
        Hammer();
        Assert.Equal(["fight", "continue"], calls);
        player.Wait(1).Press(Key.Enter);
        Assert.Equal(["fight", "continue", "fight"], calls);
    }

    [Fact]
    public void On_a_new_screen_the_ring_comes_by_itself_and_is_meant_once_it_has_been_seen()
    {
        var door = Add("door", 0, mark: b => b.isMain = true);
        door.Get<Button>()!.onClick.Add(Open);
        player.Press(Key.Enter);
        Assert.Null(Focus.Current);
        // Focus is empty right after the opening. The loop ends when the ring is drawn, so what
        // follows starts at the moment the player can first see it.
        while (!Focus.IsVisible)
            player.Wait(0.01f);
        Assert.Equal("first", Focus.Current!.owner.name);
        // The ring stands on "first", but ten hurried presses do not press it. With 0.2 more
        // seconds after the last gap of 0.48 the player has paused, and then even two presses in a
        // row both count.
        Hammer();
        Assert.Equal(["door"], calls);
        player.Wait(0.2f).Press(Key.Enter).Press(Key.Enter).Press(Key.Right).Press(Key.Enter);
        Assert.Equal(["door", "first", "first", "second"], calls);

        void Open()
        {
            // The paper covers the door, so the focus cannot stay on it or return to it.
            canvas.Add(Box("Paper", 0, 0, 1600, 900));
            Add("first", -300);
            Add("second", 300);
            Focus.BeginSoon();
        }
    }

    [Fact]
    public void The_way_back_leads_to_where_the_player_left_and_not_to_what_looks_like_the_other_screens_start()
    {
        // The player leaves from "mirror", while "battle" is the main button and would be the
        // natural start of the screen.
        var (battle, mirror) = (Add("battle", 300, mark: b => b.isMain = true), Add("mirror", -300));
        player.Press(Key.Left).Press(Key.Enter);
        Assert.Equal(["mirror"], calls);
        battle.Active = mirror.Active = false;
        // Equal in name, place and mark to the hidden button. A focus that goes by looks alone
        // would take the first "battle" for this one on the way back.
        var other = Add("battle", 300, mark: b => b.isMain = true);
        Focus.BeginSoon();
        player.Wait(1);
        Assert.Same(other, Focus.Current!.owner);
        other.Active = false;
        other.Destroy();
        // The buttons appear one after the other.
        battle.Active = true;
        player.Wait(0.2f);
        mirror.Active = true;
        player.Wait(0.1f);
        Assert.Same(mirror, Focus.Current!.owner);
    }

    [Fact]
    public void Who_has_gone_back_and_goes_on_does_not_begin_at_the_way_back()
    {
        canvas.Add(Box("Paper", 0, 0, 1600, 900));
        var (back, hero) = (Add("back", -600, mark: b => b.isWayOut = true), Add("hero", 0));
        var battle = Add("battle", 300, mark: b => b.isMain = true);
        battle.Active = false;
        back.Get<Button>()!.onClick.Add(() => Show(false));
        battle.Get<Button>()!.onClick.Add(() => Show(true));
        Focus.BeginSoon();
        // The first Enter comes too early and presses nothing. After the pause Left leads from the
        // hero to "back", Enter goes back, and the next Enter opens the page again. There the
        // focus has to be on the hero, though the player last left by "back".
        player.Press(Key.Enter).Wait(1).Press(Key.Left).Press(Key.Enter).Wait(1).Press(Key.Enter).Wait(1);
        Assert.Equal(["back", "battle"], calls);
        Assert.Same(hero, Focus.Current!.owner);

        void Show(bool isPage)
        {
            (back.Active, hero.Active, battle.Active) = (isPage, isPage, !isPage);
            Focus.BeginSoon();
        }
    }

    [Fact]
    public void The_focus_stays_in_a_list_from_which_the_pressed_one_has_gone()
    {
        // The errands stand in a list and "season" outside it. When the pressed errand removes
        // itself, its neighbour must get the focus, and not the button outside.
        var content = List(300, new Column());
        Add("season", -700);
        for (var i = 0; i < 3; i++)
        {
            SceneObject errand = Box($"errand {i}", 0, 0, 300, 100);
            errand.Add(new Button(() => errand.Destroy()));
            content.Add(errand);
        }
        player.Wait(0.1f).Press(Key.Down).Press(Key.Enter).Wait(0.5f);
        Assert.Equal("errand 1", Focus.Current!.owner.name);
    }

    [Fact]
    public void After_the_last_one_of_a_list_Enter_shows_the_ring_elsewhere()
    {
        Add("season", -700);
        Add("back", -700, -300);
        var errand = Box("errand", 0, 0, 300, 100);
        errand.Add(new Button(errand.Destroy));
        List(300, new Column()).Add(errand);
        player.Wait(0.1f);
        Focus.Set(errand.Get<Button>(), true);
        // The list is empty after the first press, so there is no neighbour to go to. After the
        // second Enter the ring is on "season", the upper of the two buttons that are left.
        player.Press(Key.Enter).Wait(1).Press(Key.Enter).Wait(1);
        Assert.Equal("season", Focus.Current?.owner.name);
    }

    [Fact]
    public void A_hurried_Enter_on_the_main_button_makes_no_other_one_meant()
    {
        canvas.Add(Box("Paper", 0, 0, 1600, 900));
        Add("main", 300, mark: b => b.isMain = true);
        var row = Add("row", -300);
        player.Wait(0.1f).Press(Key.Tab);
        // Puts the focus on "row" without a choice by the player. Two quick presses of Enter still
        // go to the main button, the second one too, and neither presses "row".
        Focus.Lend(row.Get<Button>()!, returns: false);
        player.Press(Key.Enter).Press(Key.Enter);
        Assert.Equal(["main", "main"], calls);
    }

    [Fact]
    public void Arrows_scroll_a_text_in_which_there_is_nothing_to_press()
    {
        var text = Box("Text", 0, 0, 300, 2000);
        // The pivot at the top lets the text begin at the upper edge of its window. It is 2000
        // high in 400, so it can scroll by 1600.
        text.rect!.pivot = new(0.5f, 1);
        var view = new ScrollView { content = text.rect };
        var window = Box("Window", 0, -100, 300, 400, view, new RectMask());
        window.Add(text);
        canvas.Add(window);
        Add("close", 0);
        view.verticalNormalizedPosition = 1;
        // Tab chooses "close", and below it there is no control, so Down scrolls the text instead,
        // by 160 to 480. The focus stays where it was, as Space then shows.
        player.Press(Key.Tab).Press(Key.Down).Wait(1);
        Assert.InRange(view.verticalNormalizedPosition, 0.7f, 0.9f);
        player.Press(Key.Space);
        Assert.Equal(["close"], calls);
    }
}
