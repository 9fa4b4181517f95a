/*
 * Builds interface widgets in code, drives them and checks what the player would see or what the
 * callbacks are told. A test makes its widget with a Create method or a constructor, mostly hangs
 * it below root, lets time run with Pass or a Robot, and then compares words, colours, sprites or
 * recorded calls. Texts are compared by their keys, such as SHOP_FREE, and not by translations.
 * The player and the sprite atlas are reached through static members, so they outlive a test
 * unless they are put back: Dispose clears the player, and the one test that loads an atlas clears
 * it itself.
 */
using System.Numerics;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Events;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.UI;

public sealed class WidgetTests : WidgetFixture
{
    /// <summary>
    /// The internalId of coin below, 2, is also the key under which the price test puts event items
    /// in the player's bag. Change both together, or the player will seem to own none.
    /// </summary>
    static readonly CurrencyItemData gold = new() { currencyType = CurrencyEnum.GOLD, internalId = 1 };
    static readonly EventItemData coin = new() { internalId = 2, nameLoca = "COIN" };

    /// <summary>
    /// xUnit makes a new instance for every test case and disposes of it afterwards, so a player
    /// set by one case is gone before the next begins.
    /// </summary>
    public override void Dispose()
    {
        PlayerFacts.Current = null;
        base.Dispose();
    }

    /// <summary>
    /// Puts the component on a new object below root, after its RectTransform and the other
    /// components, and lets 0.02 seconds pass before handing it back. A test that needs the state
    /// before the first frame cannot use this.
    /// </summary>
    T Show<T>(T component, params Component[] more)
        where T : Component
    {
        root.Add(new SceneObject("Widget", [new RectTransform(), .. more, component]));
        Pass(0.02f);
        return component;
    }

    /// <summary>
    /// The field judges one char at a time. The emoji is two chars in UTF-16, and both halves have
    /// to be refused, as is the Chinese letter, while the space and the digit stay.
    /// </summary>
    [Fact]
    public void Only_letters_that_can_be_shown_can_be_written()
    {
        TextInput.Create(new RectTransform(), out var name);
        Assert.Equal("Zoë 2", string.Concat("Zoë😀 2你".Where(letter => name.accepts!(letter))));
    }

    /// <summary>
    /// Gives the PopupManager a node for its notifications and returns that node, so that a test
    /// can read the messages as words. Call it before the step that is expected to say something.
    /// </summary>
    SceneObject Toasts()
    {
        var toasts = new SceneObject("Toasts", new RectTransform());
        root.Add(new SceneObject("Messages", new PopupManager { notificationNode = toasts }) { toasts });
        return toasts;
    }

    /// <summary>
    /// With a limit of 8, the five letters of "Zoë 2" fit and "Zoë the Second" with its 14 does
    /// not. An unknown letter has a message of its own, although there is still room for it.
    /// </summary>
    [Theory]
    [InlineData("Zoë 2", "")]
    [InlineData("Zoë😀", "LETTER_IS_UNKNOWN")]
    [InlineData("Zoë the Second", "NAME_IS_FULL")]
    public void A_field_says_what_it_leaves_out(string typed, string said)
    {
        var toasts = Toasts();
        var field = TextInput.Create(Skin.Middle(500, 80), out var name);
        name.characterLimit = 8;
        root.Add(new SceneObject("Screen", new Canvas()) { field });
        // The field has to be active before the robot types, because the robot is not told which
        // field is meant.
        name.Activate();
        new Robot().Type(typed);
        Assert.Equal(said, toasts.Words());
    }

    /// <summary>
    /// Two equal cards stand in one row, and only the second one rises, so the first shows where
    /// the layout wants them both.
    /// </summary>
    [Fact]
    public void A_rising_card_ends_where_the_layout_wants_it()
    {
        static SceneObject Card(params Component[] more) => new("Card", [RectTransform.At(0, 0, 100, 100), .. more]);
        var (still, rising, row) = (Card(), Card(new RisesInTurn(1)), new Row());
        root.Add(new SceneObject("Stall", RectTransform.At(0, 0, 500, 400), row) { still, rising });
        Pass(0.1f);
        Assert.NotEqual(still.rect!.anchoredPosition.Y, rising.rect!.anchoredPosition.Y);
        // The alignment changes while the card is still on its way. It can only end level with its
        // neighbour if it follows the layout's present wish and not a goal noted when the rise
        // began.
        row.childAlignment = Anchor.LowerLeft;
        Pass(0.1f);
        Pass(1);
        Assert.Equal(still.rect.anchoredPosition.Y, rising.rect.anchoredPosition.Y, 2);
    }

    /// <summary>
    /// The first string holds the price, the player's gold and the player's coins. The price is
    /// only compared with "free"; otherwise it is 100 gold and 3 coins. In "100 100 1" the gold is
    /// just enough, so the coins are named. A block of "-" forbids buying even when both suffice,
    /// and gives no reason in Notif.
    /// </summary>
    [Theory]
    [InlineData("100 1000 3", "", CostButton.State.CAN_BUY, null)]
    [InlineData("100 50 1", "", CostButton.State.CAN_NOT_BUY, "NOT_ENOUGH_RESOURCE_GOLD")] // both are missing: the first one is reported
    [InlineData("100 100 1", "", CostButton.State.CAN_NOT_BUY, "NOT_ENOUGH_ITEM")]
    [InlineData("100 1000 3", "-", CostButton.State.CAN_NOT_BUY, null)]
    [InlineData("free 0 0", "", CostButton.State.CUSTOM_FREE, null)]
    public void A_price_enables_its_button_or_names_what_is_missing(string case_, string block, CostButton.State state, string? why)
    {
        var words = case_.Split(' ');
        PlayerFacts.Current = new TestPlayer
        {
            purse = { [CurrencyEnum.GOLD] = long.Parse(words[1]) },
            items = { [(ItemType.EVENT, 2)] = long.Parse(words[2]) },
        };
        root.Add(CostButton.Create("", Tone.Green, () => { }, Skin.Middle(300, 100), out var button, places: 1));
        // This is on in all the cases, yet only the one with an empty list of costs becomes
        // CUSTOM_FREE. It must not change a button that has a price.
        button.customFreeState = true;
        button.ButtonUpdateUI(words[0] == "free" ? [] : new Cost[] { new(gold, 100), new(coin, 3) }, block);
        Assert.Equal((state, why), (button.CurrentState, button.Notif));
        // If there is room for one of two costs, the first one is shown.
        Assert.Equal(words[0] != "free", button.uiCosts[0].owner.Active);
        // Without a list of costs the place for the price has to be hidden again, also when a cost
        // was shown there just before.
        button.ButtonUpdateUI(null);
        Assert.False(button.uiCosts[0].owner.Active);
    }

    /// <summary>
    /// The player has 100 gold. A price of 101 is red, and one of exactly 100 is not, so the
    /// comparison must be strict.
    /// </summary>
    [Fact]
    public void A_price_is_red_only_when_it_is_higher_than_what_the_player_has()
    {
        PlayerFacts.Current = new TestPlayer { purse = { [CurrencyEnum.GOLD] = 100 } };
        var cost = UICost.Create(30, gold);
        root.Add(cost.owner);
        (string, bool) Look(int price)
        {
            // A price of 0 stands for no cost at all: Init gets null, shows SHOP_FREE and hides
            // the icon. The free look comes between two prices, which proves that the icon
            // returns.
            cost.Init(price > 0 ? new Cost(gold, price) : null);
            return (cost.owner.Words(), cost.text.color == cost.ressourceMissingColor);
        }
        Assert.Equal(("101", true), Look(101));
        Assert.Equal(("SHOP_FREE", false), Look(0));
        Assert.False(cost.icon!.owner.Active);
        Assert.Equal(("100", false), Look(100));
        Assert.True(cost.icon.owner.Active);
    }

    /// <summary>
    /// Loads a small atlas with one sprite for each look, then reads which of them the button shows
    /// after each step.
    /// </summary>
    [Fact]
    public void A_button_looks_different_below_the_mouse_when_it_is_pressed_and_when_it_is_off()
    {
        const string place = "[0, 0, 0, 1, 1, 1, 1]";
        var sprites = string.Join(", ", new[] { "honey", "honey-hover", "honey-pressed", "off" }.Select(s => $"\"button-{s}\": {place}"));
        var atlas = System.Text.Encoding.UTF8.GetBytes($$"""{ "pages": ["page"], "sprites": { {{sprites}} } }""");
        // The atlas list is shared by the whole program. It is emptied first so that only these
        // four sprites can be found, and again in the finally block, so that a failed assertion
        // does not leave them to later tests.
        Pieces.Clear();
        Pieces.Add(AtlasData.Read(atlas, _ => Texture.White));
        try
        {
            var button = ButtonBase.Create("", Tone.Honey, () => { }, () => { }, Skin.Middle(200, 100), out var states);
            root.Add(new SceneObject("Screen", new Canvas()) { button });
            var (picture, robot) = (button.Need<Piece>(), new Robot());
            // The override wins if there is one. Otherwise the piece shows the sprite it was made
            // with, which is the look at rest.
            string Look() => picture.overrideSprite?.name ?? picture.Name;
            robot.Wait(0.1f);
            List<string> seen = [Look()];
            robot.Point(Screen.Size / 2, false);
            seen.Add(Look());
            robot.Point(Screen.Size / 2, true);
            seen.Add(Look());
            // The button is switched off while the pointer still holds it down, and only then let
            // go. The off look must win over the pressed and the hover look.
            button.Need<Button>().interactable = false;
            robot.Up();
            seen.Add(Look());
            // Going back to the BASIC state must not bring the honey sprite back as long as
            // interactable is false. That is why "button-off" is expected twice.
            states.ChangeState(MultiStateButton.CommonState.BASIC);
            seen.Add(Look());
            Assert.Equal(["button-honey", "button-honey-hover", "button-honey-pressed", "button-off", "button-off"], seen);
        }
        finally
        {
            Pieces.Clear();
        }
    }

    /// Distances from the middle of the switch, in units.
    [Theory]
    [InlineData("Switch", 0, 0, true)]
    [InlineData("Switch", -5, 5, true)] // A hand that trembles.
    [InlineData("Switch", -30, 30, true)]
    [InlineData("Switch", 30, -30, false)]
    [InlineData("Words", 0, 0, true)]
    public void A_switch_is_pressed_slid_or_pressed_at_its_words(string place, float from, float to, bool isOn)
    {
        var row = SettingRows.Switch("", "MUSIC", Skin.Middle(600, 100), false, _ => { }, out var toggle);
        root.Add(new SceneObject("Screen", new Canvas()) { row });
        var robot = new Robot().Wait(0.1f);
        // The part is found by its object name among the direct children of the row, and exactly
        // one child may bear it. Its own coordinates are turned into screen coordinates, which the
        // robot needs.
        var part = row.Children.Single(c => c.name == place).rect!;
        robot.Drag(part.LocalToScreen(part.Area.Center + new Vector2(from, 0)), part.LocalToScreen(part.Area.Center + new Vector2(to, 0)));
        Assert.Equal(isOn, toggle.isOn);
    }

    /// <summary>
    /// Enter is never let go here. It acts 3 to 5 times in the first second, and then a picture
    /// that fills the screen is laid over the button. The count must stand still for another second
    /// although the key is still down.
    /// </summary>
    [Fact]
    public void A_held_key_acts_like_a_held_finger_until_something_opens_over_the_button()
    {
        var acts = 0;
        var button = new RepeatButton { onButtonActionCallback = _ => acts++ };
        var screen = new SceneObject("Screen", new Canvas()) { new SceneObject("Level up", new Image(), new Button(), button) };
        root.Add(screen);
        var robot = new Robot().Wait(0.1f);
        Input.SetKey(Key.Enter, true);
        robot.Wait(1);
        var held = acts;
        Assert.InRange(held, 3, 5);
        screen.Add(new SceneObject("New skill", RectTransform.Fill(), new Image()));
        robot.Wait(1);
        Assert.Equal(held, acts);
    }

    /// <summary>
    /// Follows one button through a long hold, a pointer that strays, hiding, an interruption, a
    /// fresh hold, quick presses and being switched off. The list of acts is never emptied, so each
    /// count below builds on the one before it.
    /// </summary>
    [Fact]
    public void A_held_button_acts_faster_and_faster_and_stops_when_it_is_hidden()
    {
        var now = 0f;
        var acts = new List<(float, bool)>();
        var button = Show(new RepeatButton { spends = true }, new Button());
        var opensWindow = false;
        button.onButtonActionCallback = repeated =>
        {
            // Notes when the act came and whether it was a repeat. The first act of a press
            // reports false, the later ones true.
            acts.Add((MathF.Round(now, 2), repeated));
            if (opensWindow)
                button.Interrupt();
        };
        var middle = button.owner.rect!.LocalToScreen(button.owner.rect.Area.Center);
        Input.SetPointer(middle, true);
        button.OnPointerDown(new());
        // Short frames of 0.01 seconds are needed to measure the pauses, which shrink from 0.3 to
        // 0.28 and 0.26 seconds. The tolerance of 0.045 covers several frames.
        for (; now < 1; now += 0.01f)
            World.Frame(0.01f);
        Assert.Equal([0, 0.3f, 0.58f, 0.84f], acts.Select(a => a.Item1), (a, b) => MathF.Abs(a - b) < 0.045f);
        Assert.Equal([false, true, true, true], acts.Select(a => a.Item2));

        // While the pointer is elsewhere it rests.
        Input.SetPointer(new(-99), true);
        Pass(2);
        Assert.Equal(4, acts.Count);
        Input.SetPointer(middle, true);

        // Hiding ends the hold. The pointer is back on the button and was not let go, yet showing
        // the button again must not resume the acts.
        button.owner.Active = false;
        button.owner.Active = true;
        Pass(2);
        Assert.Equal(4, acts.Count);

        // The callback now calls Interrupt during the act itself. The submit therefore counts
        // once, from 4 to 5, and nothing repeats in the two seconds after it.
        opensWindow = true;
        button.ButtonComp!.OnSubmit();
        opensWindow = false;
        Pass(2);
        Assert.Equal(5, acts.Count);

        // The next time it begins as slowly as the first.
        button.OnPointerDown(new());
        // In 0.7 seconds there are acts at about 0, 0.3 and 0.58, which makes 8. Had the button
        // kept its earlier speed, there would be more.
        Pass(0.7f, 0.01f);
        Assert.Equal(8, acts.Count);
        button.OnPointerUp(new());

        // Quick presses do not add up to a long one.
        for (var i = 0; i < 3; i++)
        {
            button.OnPointerDown(new());
            // Three presses of 0.2 seconds last 0.6 together, longer than the first pause of 0.3.
            // Only the three acts of the presses themselves may be added, from 8 to 11.
            Pass(0.2f, 0.01f);
            button.OnPointerUp(new());
        }
        Assert.Equal(11, acts.Count);
        button.ButtonComp.interactable = false;
        button.OnPointerDown(new());
        Pass(1);
        Assert.Equal(11, acts.Count);
    }

    /// <summary>
    /// Button 0 is "all", 1 is gear and 2 is shard. Traced from the start: 1 and 2 light up
    /// together, pressing each again puts it out, and when the last one goes out "all" lights by
    /// itself. Pressing "all" while it is lit changes nothing.
    /// </summary>
    [Fact]
    public void Several_filters_can_be_on_and_a_press_on_all_ends_them()
    {
        var all = FilterButton.Create("FILTER_ALL");
        ItemFilterData[] types = [new() { itemType = ItemType.GEAR }, new() { itemType = ItemType.SHARD }];
        var filter = new CrushFilter { filterButtonAll = all, itemFiltersData = [.. types] };
        root.Add(
            new SceneObject("Filters", Skin.Middle(900, 88)) { all.owner }
                .Add(filter)
                .owner
        );
        List<Enum?> told = [];
        filter.Init(told.Add);
        // Only the button for "all" is made by the test; the others come from the filter, so they
        // are looked up after Init. The marks in Lit follow this order.
        var buttons = root.GetAllBelow<FilterButton>();
        string Lit() => string.Concat(buttons.Select(b => b.IsOn ? 'x' : '-'));
        List<string> seen = [Lit()];
        foreach (var pressed in (int[])[1, 2, 1, 2, 0, 1, 2, 0])
        {
            buttons[pressed].owner.GetBelow<Button>()!.Click();
            seen.Add(Lit());
        }
        Assert.Equal(["x--", "-x-", "-xx", "--x", "x--", "x--", "-x-", "-xx", "x--"], seen);
        // No filter is told as null, not as some value that means everything.
        Assert.Null(told[^1]);

        // The filters of the last visit.
        var earlier = new FilterList();
        earlier.UpdateFilter(ItemType.SHARD);
        filter.Show(earlier);
        Assert.Equal("--x", Lit());
        // Pressing the shard button must put it out. This shows that Show took the earlier filter
        // as its state and did not merely light the button.
        buttons[2].owner.GetBelow<Button>()!.Click();
        Assert.Equal("x--", Lit());
    }

    /// <summary>
    /// OnArrow returns false when it cannot go further, which ends the loop; the limit of 100 keeps
    /// a field without an edge from running forever. After 16 steps the colour is at the right
    /// edge, halfway up.
    /// </summary>
    [Fact]
    public void Arrow_keys_choose_a_colour_and_leave_the_list_at_its_edge()
    {
        root.Add(ColorField.Create(Skin.Middle(440, 140), out var field));
        var taken = new List<Color>();
        field.onValueChanged.Add(taken.Add);
        var steps = 0;
        while (steps < 100 && field.OnArrow(new(1, 0)))
            steps++;
        // 16 steps and 16 reports: the refused step at the edge must not report a colour.
        Assert.Equal((16, 16, ColorField.At(new(1, 0.5f))), (steps, taken.Count, taken[^1]));
        // At the right edge the field still takes an arrow upwards. One such step moves the marker
        // from 0.5 to 0.6 of the height.
        Assert.True(field.OnArrow(new(0, 1)));
        Assert.Equal(new(1, 0.6f), field.owner.GetBelow<RoundImage>()!.owner.rect!.anchorMin);
    }

    /// <summary>
    /// Zero and less hide the picture, and the highest value itself is still written plainly. One
    /// more gives that value with a plus: 10 becomes "9+" if the most is 9, but stays "10" if it is
    /// 99.
    /// </summary>
    [Theory]
    [InlineData(-1, null)]
    [InlineData(0, null)]
    [InlineData(9, "9")]
    [InlineData(10, "9+")]
    [InlineData(10, "10", 99)]
    public void A_badge_counts_to_nine_or_further(int value, string? shown, int most = 9)
    {
        var badge = new Badge { maxValue = most };
        root.Add(Badge.Create(Skin.Middle(0, 0), badge));
        // The badge shows a 3 first, so that the cases without a number have something to take
        // away.
        badge.UpdateText(3);
        badge.UpdateText(value);
        Assert.Equal((shown != null, shown ?? ""), (badge.BadgeImage!.Enabled, badge.owner.Words()));
    }

    /// <summary>
    /// Its value can be changed between two counts, so a test can tell whether the badge has asked
    /// again.
    /// </summary>
    sealed class Counter : BadgeUpdaterBase
    {
        public int value = 2;

        public override int ComputeValue() => value;
    }

    /// <summary>
    /// The number is read three times: when the badge is made, a moment after a notification of the
    /// type listed in notifs, and as soon as the badge is shown again. The value changes before
    /// each new count, so an old number would be noticed.
    /// </summary>
    [Fact]
    public void A_badge_counts_again_when_something_happens_and_when_it_is_shown_again()
    {
        var news = new Counter();
        ButtonBadge Make(int battle) =>
            new()
            {
                badge = new() { battleID = battle, updater = news },
                notifs = [Notification.Type.SHOP_UPDATE],
            };
        ButtonBadge open = Make(-1),
            locked = Make(3);
        root.With(Badge.Create(Skin.Middle(0, 0), open), Badge.Create(Skin.Middle(0, 0), locked));
        List<string> seen = [open.owner.Words()];
        news.value = 3;
        NotificationManager.Post(new(Notification.Type.SHOP_UPDATE));
        Pass(0.1f);
        seen.Add(open.owner.Words());
        open.owner.Active = false;
        news.value = 4;
        open.owner.Active = true;
        seen.Add(open.owner.Words());
        Assert.Equal(["2", "3", "4"], seen);
        // What it counts opens after a battle.
        Assert.Equal("", locked.owner.Words());
    }

    /// <summary>
    /// The same button gets a price above the 50 gold and then one of exactly 50. The hidden price
    /// must come back, and having just enough counts as being able to pay.
    /// </summary>
    [Fact]
    public void A_price_that_cannot_be_paid_can_be_hidden()
    {
        PlayerFacts.Current = new TestPlayer { purse = { [CurrencyEnum.GOLD] = 50 } };
        root.Add(CostButton.Create("", Tone.Green, () => { }, Skin.Middle(300, 100), out var button));
        button.hideCostIfCantBuy = true;
        button.ButtonUpdateUI([new Cost(gold, 100)]);
        Assert.Equal("", button.owner.Words());
        button.ButtonUpdateUI([new Cost(gold, 50)]);
        Assert.Equal("50", button.owner.Words());
    }

    /// <summary>
    /// Init hides the strip; Reset both sets the words and shows it again, with no frame needed in
    /// between.
    /// </summary>
    [Fact]
    public void A_strip_without_words_is_hidden()
    {
        var strip = Show(new UiStrip { text = new("", 30) });
        strip.Init();
        Assert.False(strip.owner.Active);
        strip.Reset("TITLE");
        Assert.Equal((true, "TITLE"), (strip.owner.Active, strip.text.text));
    }

    /// <summary>
    /// The count falls from 3 to 1 and rises to 2, so the row has to give up icons and then gain
    /// one, without leftovers from the first round.
    /// </summary>
    [Fact]
    public void A_row_hides_the_icons_that_it_no_longer_needs()
    {
        root.Add(IconRow.Create(Skin.Middle(300, 60), out var row));
        foreach (var count in (int[])[3, 1, 2])
        {
            row.Show([.. Enumerable.Repeat(new AssetReference("star"), count)]);
            Assert.Equal(count, row.owner.GetAllBelow<LoadedImage>().Count);
        }
    }

    /// <summary>
    /// GoBack is static and finds the open menu by itself. It returns true if it closed one and
    /// false if there was nothing to close, so a caller can tell whether the key is still free for
    /// something else.
    /// </summary>
    [Fact]
    public void The_back_key_closes_a_small_menu_once()
    {
        var closed = 0;
        var menu = Show(new FloatingMenu { container = new("Menu", new RectTransform()) });
        menu.Open(new(10, 10), default, () => closed++);
        Assert.True(FloatingMenu.GoBack());
        Assert.Equal((false, 1), (menu.owner.Active, closed));
        Assert.False(FloatingMenu.GoBack());
    }

    /// <summary>
    /// Each state notes its beginning and its end. The first has none to leave, and changing to
    /// null leaves the last without beginning another.
    /// </summary>
    [Fact]
    public void A_state_is_left_before_the_next_one_begins()
    {
        List<string> told = [];
        MultiStateUI.State Named(string name) => new() { changes = () => told.Add(name), onStateLeave = () => told.Add("not " + name) };
        var widget = new MultiStateUI();
        widget.ChangeState(Named("open"));
        widget.ChangeState(Named("shut"));
        widget.ChangeState(null);
        Assert.Equal(["open", "not open", "shut", "not shut"], told);
    }

    /// <summary>
    /// Lets the test read the text of DescribeEffects without opening the tooltip.
    /// </summary>
    sealed class Card(Label text) : SkillToolTipOpener(text)
    {
        public string Lines => DescribeEffects();
    }

    /// <summary>
    /// Four effects give three parts: the one without a description is left out together with its
    /// separator, even though it has a name. Two turns add _PLURAL to the key, and equal effects
    /// are not merged. The separator is itself a key, which is replaced by a bar to keep the line
    /// readable.
    /// </summary>
    [Fact]
    public void A_skill_explains_each_effect_and_counts_its_turns()
    {
        SkillEffectDataWithChance Effect(string text, int turns) =>
            new()
            {
                skillEffectData = new() { nameLoca = "STING", duration = turns },
                simplifiedDescription = text,
            };
        var card = Show(
            new Card(new("", 30)) { skillEffects = [Effect("POISONS", 1), Effect("", 1), Effect("HEALS", 2), Effect("POISONS", 1)] }
        );
        Assert.Equal("POISONS|HEALS_PLURAL|POISONS", card.Lines.Replace("SKILL_EFFECT_CONCATENATION", "|"));
    }

    /// <summary>
    /// GetText colours the goal and GetInverseText the value as long as the goal is not reached. At
    /// 10 of 10 both colour everything. A value of -1 is written as "???", and there the inverse
    /// text colours the whole.
    /// </summary>
    [Theory]
    [InlineData(3, "3<color=#FF0000>/10</color>", "<color=#FF0000>3</color>/10")]
    [InlineData(10, "<color=#FF0000>10/10</color>", "<color=#FF0000>10/10</color>")]
    [InlineData(-1, "???<color=#FF0000>/10</color>", "<color=#FF0000>???/10</color>")]
    public void Progress_is_coloured_by_what_is_missing(long value, string text, string inverse)
    {
        var red = new Color(1, 0, 0);
        Assert.Equal((text, inverse), (ProgressUtils.GetText(value, 10, red), ProgressUtils.GetInverseText(value, 10, red)));
    }

    /// <summary>
    /// The first run goes to its end, the second is cut short. Both counters run on through the
    /// two.
    /// </summary>
    [Fact]
    public void Rewards_appear_one_by_one_and_a_skip_shows_them_all()
    {
        var (appeared, ended) = (0, 0);
        var controller = Show(new UIRewardAnimationController { appearSpeedCurve = new((0, 1), (1, 0)) });
        var cells = Enumerable.Range(0, 8).Select(_ => UIReward.Create()).ToList();
        foreach (var cell in cells)
        {
            root.Add(cell.owner);
            controller.AddReward(cell);
        }
        controller.callbackReward += () => appeared++;
        controller.callbackEnd += () => ended++;
        controller.StartAnim();
        // StartAnim hides the cells at once, before any time has passed.
        Assert.DoesNotContain(cells, c => c.owner.Active);
        Pass(10);
        Assert.Equal((8, 1), (appeared, ended));

        controller.StartAnim();
        Pass(1.5f);
        var seen = cells.Count(c => c.owner.Active);
        Assert.InRange(seen, 1, 7);
        controller.SkipAnim();
        // A skip reports all eight rewards, also those already seen. If 3 had appeared, the count
        // would be 8 + 3 + 8 = 19. The end is not reported for a skip, so it stays at 1, and a
        // second skip does nothing.
        Assert.Equal((8 + seen + 8, 1), (appeared, ended));
        controller.SkipAnim();
        Assert.Equal(8 + seen + 8, appeared);
        Assert.All(cells, c => Assert.True(c.owner.Active));
    }

    /// <summary>
    /// The end of the animation and IsSeen are two moments. The callback comes first, and IsSeen
    /// follows within 0.6 seconds, so the last reward does not count as read in the frame in which
    /// it appears.
    /// </summary>
    [Fact]
    public void The_last_reward_is_seen_for_a_moment_before_they_count_as_read()
    {
        var controller = Show(new UIRewardAnimationController());
        for (var i = 0; i < 4; i++)
        {
            var cell = UIReward.Create();
            root.Add(cell.owner);
            controller.AddReward(cell);
        }
        var isComplete = false;
        controller.callbackEnd += () => isComplete = true;
        controller.StartAnim();
        while (!isComplete)
            Pass(0.02f);
        Assert.False(controller.IsSeen);
        Pass(0.6f);
        Assert.True(controller.IsSeen);
    }

    /// <summary>
    /// The text is sampled 60 times over 3 seconds, and the set keeps each different text once.
    /// Both amounts must turn up, and nothing else.
    /// </summary>
    [Fact]
    public void Two_amounts_are_shown_in_turn()
    {
        var cell = UIReward.Create();
        root.Add(cell.owner);
        cell.Init(gold, 2, swapQuantity: 480);
        var shown = new HashSet<string>();
        for (var i = 0; i < 60; i++)
        {
            Pass(0.05f);
            shown.Add(cell.amountText!.text);
        }
        Assert.Equal(["2", "480"], shown.Order());
        // An amount of 0 hides the text, even though there is a second amount to swap with.
        cell.Init(gold, 0, swapQuantity: 480);
        Assert.False(cell.amountText!.owner.Active);
    }

    /// <summary>
    /// The share is counted from the floor: (60 - 10) / (110 - 10) = 0.5. For 120 it would be 1.1,
    /// but the bar stops at 1 and its full mark appears.
    /// </summary>
    [Theory]
    [InlineData(60, 0.5f, false)]
    [InlineData(120, 1, true)]
    public void A_bar_may_begin_above_zero_and_marks_its_goal(int value, float share, bool isFull)
    {
        root.Add(UIProgressBar.Create(Skin.Middle(400, 40), out var bar));
        bar.Refresh(value, 110, floor: 10);
        Assert.Equal((share, isFull), (bar.fill.Value, bar.fullAnimation!.Active));
    }

    /// Two levels of 100: the bar fills the first and continues in the second.
    [Fact]
    public void A_bar_runs_through_all_gained_levels()
    {
        root.Add(UIProgressAnimatedBar.Create(Skin.Middle(400, 40), out var bar));
        // The bar starts at 40 of 100 in level 7, so 0.4 is there before any time passes.
        bar.RefreshAnimated([0, 0], 40, 150, [100, 100], 7);
        Assert.Equal(("7", 0.4f), (bar.levelText!.text, bar.fill.Value));
        Pass(0.3f);
        Assert.InRange(bar.fill.Value, 0.6f, 0.8f);
        // After 0.7 seconds in all, the first level is full: the label changes to 8 and the bar
        // starts from nothing. It then ends full, and the label stays at 8.
        Pass(0.4f);
        Assert.Equal(("8", 0f), (bar.levelText.text, bar.fill.Value));
        Pass(3);
        Assert.Equal(("8", 1f), (bar.levelText.text, bar.fill.Value));
    }

    /// <summary>
    /// The bounds are 1 and 10, and the start is 3. Numbers outside are moved to the nearer bound,
    /// and a word that is no number leaves the 3. A button that would cross a bound is off.
    /// </summary>
    [Theory]
    [InlineData("7", 7)]
    [InlineData("700", 10)]
    [InlineData("-5", 1)]
    [InlineData("seven", 3)]
    public void A_typed_quantity_stays_within_its_bounds(string typed, int value)
    {
        root.Add(TextSlider.Create(Skin.Middle(600, 170), out var quantity));
        quantity.Init(1, 10, 3);
        quantity.inputQuantity.text = typed;
        Assert.Equal(
            (value, value > 1, value < 10),
            (quantity.Value, quantity.minusButton!.ButtonComp!.interactable, quantity.plusButton!.ButtonComp!.interactable)
        );
        Press(quantity.plusButton);
        Assert.Equal(Math.Min(10, value + 1), quantity.Value);
        Press(quantity.minusButton);
        // One up and one down do not always cancel out. From 7 they give 8 and 7, but from 10 the
        // plus does nothing and the minus gives 9.
        Assert.Equal(Math.Min(9, value), quantity.Value);

        // Down and up with no time between them make the single act of a short press.
        static void Press(RepeatButton button)
        {
            button.OnPointerDown(new());
            button.OnPointerUp(new());
        }
    }

    /// <summary>
    /// While the field is being edited it may be blank, and Value keeps the last good number. Only
    /// OnInput, once the typing is over, writes the 3 back.
    /// </summary>
    [Fact]
    public void A_quantity_can_be_erased_before_another_is_typed()
    {
        root.Add(TextSlider.Create(Skin.Middle(600, 170), out var quantity));
        quantity.Init(1, 10, 3);
        Assert.Equal(["1", "10"], quantity.graduations.Select(g => g.text));
        quantity.inputQuantity.text = "";
        Assert.Equal(("", 3), (quantity.inputQuantity.text, quantity.Value));
        quantity.OnInput("");
        Assert.Equal("3", quantity.inputQuantity.text);
    }

    /// <summary>
    /// The second offer is shorter: the eight views are kept, three are put out of sight, and the
    /// first is the same object as before.
    /// </summary>
    [Fact]
    public void One_of_many_entries_can_be_chosen_and_views_are_reused()
    {
        var list = Show(new ColorSelector { prefab = () => ColorButton.Create(), container = root });
        var told = new List<Color>();
        void Offer(int count, int chosen) =>
            list.Init(Enumerable.Range(0, count).Select(i => new Color(i / 10f, 0, 0)), chosen, (colour, _) => told.Add(colour));
        Offer(8, 2);
        var first = list.Items[0];
        Offer(5, 2);
        Assert.Equal((8, 5, first), (list.Items.Count, list.Items.Count(i => i.owner.Active), list.Items[0]));

        // Entry 2 is chosen already, so pressing it tells nothing. Pressing 4 tells its colour, 4
        // / 10 = 0.4 red, and moves the mark.
        list.Items[2].OnClick();
        list.Items[4].OnClick();
        Assert.Equal([new(0.4f, 0, 0)], told);
        Assert.Equal([4], Enumerable.Range(0, 5).Where(i => list.Items[i].selected.Active));
    }

    /// <summary>
    /// Only a team that is strictly weaker gets the warning; equal power does not.
    /// </summary>
    [Theory]
    [InlineData(10, 20, true)]
    [InlineData(20, 20, false)]
    [InlineData(30, 20, false)]
    public void Stronger_enemies_make_the_teams_power_glow(int ally, int enemy, bool glows)
    {
        var power = new TeamPowerComponent();
        power.SetPowerTeam(ally, enemy);
        Assert.Equal(glows, power.warning.Active);
    }

    /// <summary>
    /// Notes how it was opened. The test sets ScrollValue to act as a player who has scrolled.
    /// </summary>
    sealed class Page(string name, List<string> told) : ITabPanel
    {
        public float ScrollValue { get; set; }

        public void Open(float scrollValue) => told.Add($"{name} {scrollValue}");

        public void Close() { }
    }

    /// <summary>
    /// Ties the opening and closing of a page to its tab, as a real menu would.
    /// </summary>
    sealed class Binder : TabPanelMenu<Tab, Page>
    {
        public Tab Add(string name, Page page) => CreateTab(() => OpenPanel(name, page), ClosePanel, name);
    }

    /// <summary>
    /// A page opens at 1 the first time, although its own ScrollValue is 0. Pressing the open tab
    /// again does nothing. The 0.25 has to be set before the second tab is pressed, because leaving
    /// a page is when its place is remembered.
    /// </summary>
    [Fact]
    public void Each_tab_is_opened_where_it_was_left()
    {
        List<string> told = [];
        var binder = Show(new Binder { tabContainter = root, tabPrefab = () => Tab.Create() });
        Page first = new("first", told),
            second = new("second", told);
        Tab one = binder.Add("ONE", first),
            two = binder.Add("TWO", second);
        one.button.Click();
        one.button.Click();
        first.ScrollValue = 0.25f;
        two.button.Click();
        Assert.Equal(("tab-off", "tab-on"), (one.bg.Name, two.bg.Name));
        one.button.Click();
        Assert.Equal(["first 1", "second 1", "first 0.25"], told);
    }

    /// The server is asked only about texts that can be good.
    [Theory]
    [InlineData("Zoë", "ERR_NAME_SAME")]
    [InlineData("Zo", "ERR_NAME_TOO_SHORT")]
    [InlineData("<b>Zoë", "ERR_NAME_HAS_TAG")]
    [InlineData("Dorabel", "NAME_IS_BEING_READ")]
    public void A_name_that_cannot_be_good_is_refused_at_once(string typed, string why)
    {
        var toasts = Toasts();
        root.Add(ProfanityCheck.Create(Skin.Middle(500, 80), out var name, 8));
        var told = new List<bool>();
        name.Init("Zoë", told.Add);
        name.textField.text = typed;
        // All four are told as false at first. "Dorabel" passes the checks made here but still
        // waits for an answer, so it must not count as good yet, and it shows no error either.
        Assert.Equal([false], told);
        Assert.Equal(why != "NAME_IS_BEING_READ", name.error.Active);
        // Notify says why the name cannot be used now, so a press on a blocked button has an
        // answer.
        name.Notify();
        Assert.Equal(why, toasts.Words());
    }

    [Fact]
    public void Steps_show_the_progress()
    {
        root.Add(StripWithSteps.Create(Skin.Middle(600, 80), out var strip));
        // The first argument marks a step as reached, the second as the last one. Steps 0 and 1
        // get the same arguments, so FIRST comes from the position. The third changes no state:
        // step 2 is still EMPTY.
        for (var i = 0; i < 4; i++)
            strip.Add(i < 2, i == 3, i == 2);
        Assert.Equal(
            [StripStep.StepState.FIRST, StripStep.StepState.VALIDATE, StripStep.StepState.EMPTY, StripStep.StepState.EMPTY_LAST],
            strip.steps.Select(s => s.Step.State)
        );
        // The first step has no path, as there is nothing before it to be joined to.
        Assert.Null(strip.steps[0].Path);
        StripWithSteps.Refresh(strip.steps[3], true, true, true);
        Assert.Equal((StripStep.StepState.VALIDATE_LAST, true), (strip.steps[3].Step.State, strip.steps[3].Step.ring.Active));
    }

    /// <summary>
    /// The number is written for every place. The pieces are read in tree order, medal before
    /// crown, and a fourth place has neither.
    /// </summary>
    [Theory]
    [InlineData(1, "medal-1 gear/Crown")]
    [InlineData(3, "medal-3")]
    [InlineData(4, "")]
    public void The_first_three_places_have_medals_and_the_first_a_crown(int place, string signs)
    {
        var sign = new PlaceSign(Skin.Middle(100, 100));
        root.Add(sign.owner);
        sign.Show(place);
        Assert.Equal((signs, $"{place}"), (string.Join(' ', sign.owner.GetAllBelow<Piece>().Select(p => p.Name)), sign.owner.Words()));
    }
}
