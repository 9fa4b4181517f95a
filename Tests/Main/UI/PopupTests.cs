/*
 * Opens windows, messages and the header as the game does and checks what a player then sees and
 * can press. The constructor puts the input and the screens below the root, and each test opens
 * its window, mostly through Navigation, and lets the robot press, type and wait. The waits are
 * part of what is tested, since a window treats a press just after its opening differently from a
 * later one. Callbacks write into local lists or counters, so that the order and the number of the
 * answers can be compared. Screen is static, so the test that resizes it also restores the size.
 */
using System.Numerics;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.UI;

/// Windows and messages above a screen, as a player finds them.
public sealed class PopupTests : WidgetFixture
{
    readonly Robot robot = new();

    public PopupTests()
    {
        Template.AddAll(typeof(Game).Assembly);
        root.Add(new InputManager());
        root.Add(SceneParts.Screens(out _));
        // Tests read MenuManager.instance, Header.instance and PopupManager.instance without a
        // null check, so the screens need a moment to run before a test begins.
        robot.Wait(0.05f);
    }

    /// <summary>
    /// The text becomes the title, by which OpenPopups tells windows apart further below. The
    /// action may stay null where a test needs only some window.
    /// </summary>
    static ConfirmPopup Ask(string text, Action? confirm = null, bool cancel = true, bool underHeader = false) =>
        Navigation.OpenPopup<ConfirmPopup>(new ConfirmPopupData(text, "", confirm, cancel: cancel, underHeader: underHeader))!;

    /// <summary>
    /// The button is found through the header component of its kind, which must exist already: Find
    /// gives null for a missing kind, and the next access would throw.
    /// </summary>
    static Button Knob(HeaderEnum kind) =>
        Header.instance!.owner.GetAllBelow<HeaderComponent>(true).Find(p => p.type == kind)!.owner.Need<Button>();

    /// <summary>
    /// Two windows lie above each other, and only the lower one asks to be under the header. The
    /// header's layer therefore has to follow whichever window is on top: AboveDefault below the
    /// second, Popup above the first, and AboveDefault again when none is left.
    /// </summary>
    [Fact]
    public void A_press_beside_a_window_closes_only_the_top_one()
    {
        var header = MenuManager.instance!.header!;
        var first = Ask("first", underHeader: true);
        robot.Wait(1);
        Ask("second");
        // The second press of the double click that has opened it.
        robot.Wait(0.2f).Press(new Vector2(20, 20)).Wait(0.5f);
        Assert.True(robot.Sees("second"));
        Assert.Equal((SortingLayer.AboveDefault, true), (header.sortingLayer, Screen.IsDimmed));
        // A higher sibling index puts the overlay over the first window, so that only the top one
        // stays bright.
        Assert.True(MenuManager.instance.popupOverlay!.SiblingIndex > first.owner.SiblingIndex, "the lower window is not dark");
        robot.Press(new Vector2(20, 20)).Wait(0.5f);
        Assert.Equal((SortingLayer.Popup, true, false), (header.sortingLayer, robot.Sees("first"), robot.Sees("second")));
        // The first window is closed by its own button, and with the last window the dimming has
        // to go as well.
        robot.Press("BUTTON_CANCEL").Wait(0.5f);
        Assert.Equal((SortingLayer.AboveDefault, false, false), (header.sortingLayer, robot.Sees("first"), Screen.IsDimmed));
    }

    [Fact]
    public void The_music_is_muffled_until_the_window_has_closed()
    {
        // The snapshot "Popup" lowers the group to -20, while "Default" has no entry for it, so
        // the group must return to 0 once the window is gone.
        var mixer = new AudioMixer(
            new("Master", new AudioGroup("Musics")),
            [new("Default", new Dictionary<string, float>()), new("Popup", new Dictionary<string, float> { ["Musics"] = -20 })]
        );
        SoundManager.instance.UseMixer(mixer);
        var popup = Ask("first");
        // Two seconds leave room for a gradual change, as only the final level is compared.
        robot.Wait(2);
        Assert.Equal(-20, mixer.FindGroups("Musics")[0].decibels);
        popup.Close();
        robot.Wait(2);
        Assert.Equal(0, mixer.FindGroups("Musics")[0].decibels);
    }

    /// <summary>
    /// While the window is open, the back button is the one way out that the header offers. The
    /// settings button must be blocked so that no menu opens behind the window, and must work again
    /// after the closing.
    /// </summary>
    [Fact]
    public void A_visible_header_rests_above_a_window_except_for_the_way_back()
    {
        foreach (var kind in (HeaderEnum[])[HeaderEnum.BACK_BUTTON, HeaderEnum.SETTING_BUTTON])
            Header.instance!.AddComponent(kind, HeaderSide.LEFT);
        Header.instance!.Show();
        var popup = Ask("first", underHeader: true);
        robot.Wait(0.5f);
        Assert.Equal((true, false), (Knob(HeaderEnum.BACK_BUTTON).interactable, Knob(HeaderEnum.SETTING_BUTTON).interactable));
        robot.Press(Knob(HeaderEnum.BACK_BUTTON).owner).Wait(0.5f);
        Assert.Equal((false, true), (popup.IsAlive(), Knob(HeaderEnum.SETTING_BUTTON).interactable));
    }

    /// <summary>
    /// Two confirmations and a closing follow each other without any wait, yet each callback may
    /// run only once. The closing is reported before the confirmation, so an action that opens
    /// another window finds this one already on its way out.
    /// </summary>
    [Fact]
    public void A_question_is_answered_once_and_some_can_only_be_confirmed()
    {
        List<string> told = [];
        var popup = Ask("sure?", () => told.Add("confirmed"), cancel: false);
        popup.AddOnCloseCallback(() => told.Add("closed"));
        robot.Wait(0.5f);
        // With cancel set to false the button is left out altogether.
        Assert.False(robot.Sees("BUTTON_CANCEL"));
        popup.Confirm();
        popup.Confirm();
        popup.Close();
        Assert.Equal(["closed", "confirmed"], told);
    }

    [Fact]
    public void A_question_without_a_cross_can_still_be_refused()
    {
        List<string> told = [];
        GenericErrorPopup Open()
        {
            var popup = GenericErrorPopup.ShowError("TITLE", "TEXT", true, _ => told.Add("yes"))!;
            // This callback is for a window that vanishes without an answer. After a refusal
            // through GoBack it must stay silent, which is why the first list holds "no" alone.
            popup.onDestroyWithoutActionCallback = _ => told.Add("gone");
            return popup;
        }
        var popup = Open();
        var choices = popup.owner.GetAllBelow<Button>().Count;
        popup.AddCancelButton(_ => told.Add("no")).SetCanClickToClose(false);
        // The number of buttons stays the same although an answer was added, because the cross
        // disappears in exchange.
        Assert.Equal(choices, popup.owner.GetAllBelow<Button>().Count);
        // Going back takes the cancelling answer even though a click beside the window is no
        // longer allowed to close it.
        PopupManager.GoBack();
        robot.Wait(0.2f);
        Assert.Equal(["no"], told);

        // The scene ends before the player has answered.
        Open().owner.Destroy();
        robot.Wait(0.2f);
        Assert.Equal(["no", "gone"], told);
    }

    /// <summary>
    /// Each case is a rhythm of pressing Enter: once with patience, a double press, hammering for
    /// 12 times 0.3 = 3.6 seconds, and slow presses 1.4 seconds apart. The slow ones matter because
    /// a protection that lasts only for the first moments would not stop them.
    /// </summary>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(2, 0.3f)]
    [InlineData(12, 0.3f)]
    [InlineData(4, 1.4f)]
    public void Enter_is_never_the_answer_that_loses_something(int presses, float pause)
    {
        List<string> lost = [];
        // Gives an action that records its name when it runs, so a failure shows which question
        // gave way. Where a callback takes an argument, the result has to be invoked at once,
        // hence the second pair of brackets.
        Action Lose(string what) => () => lost.Add(what);
        ConfirmTextPopup.ConfirmTextNavigationLayerData Typed(Action? confirm, Action? cancel, bool isSafe) =>
            new(confirm, cancel, "", "", "WORD") { isSafe = isSafe };
        // Every question puts its losing action where it belongs. With isSafe false that is the
        // confirmation, and with isSafe true confirming is harmless and the refusal loses
        // something.
        Action[] questions =
        [
            () => GenericErrorPopup.ShowError("TITLE", "TEXT", true, _ => Lose("a message")())!.AddCancelButton(null),
            () => new LiveScreens().Ask(new("TITLE", "TEXT") { Ok = Lose("a call"), Cancel = () => { } }),
            () => Ask("TITLE", Lose("a confirmation")),
            () => Navigation.OpenPopup(new ConfirmPopupData("", "", Lose("a warning"), keepKey: "STAY")),
            () => Navigation.OpenPopup(Typed(Lose("a word that loses"), null, false)),
            () => Navigation.OpenPopup(Typed(null, Lose("a word that keeps"), true)),
        ];
        foreach (var ask in questions)
        {
            ask();
            for (var i = 0; i < presses; i++)
                robot.Press(Key.Enter).Wait(pause);
            // Enter may have closed the question already, so there may be nothing left to close.
            // Otherwise it has to go before the next one is asked.
            Navigation.ActivePopup?.Close();
            robot.Wait(0.2f);
        }
        Assert.Empty(lost);
    }

    /// After a won battle "Cancel" gives the victory up.
    [Fact]
    public void Only_its_button_cancels_a_call_that_can_be_repeated()
    {
        // Three ways that close other windows are tried first, namely a press that comes too
        // early, one beside the window and the way back. None may count as cancelling, and the
        // later press on the button must count exactly once.
        var cancelled = 0;
        new LiveScreens().Ask(new("TITLE", "TEXT") { Retry = () => { }, Cancel = () => cancelled++ });
        // Meant for the battle behind.
        robot.Wait(0.1f).Press("BUTTON_CANCEL").Wait(1).Press(new Vector2(20, 20)).Wait(0.5f);
        PopupManager.GoBack();
        robot.Wait(0.5f);
        Assert.Equal(0, cancelled);
        robot.Press("BUTTON_CANCEL").Wait(0.1f);
        Assert.Equal(1, cancelled);
    }

    /// <summary>
    /// The press comes while the typed word is still in its field, and one press beside the window
    /// has to be enough to close it.
    /// </summary>
    [Fact]
    public void A_typed_word_keeps_no_window_open()
    {
        var popup = Navigation.OpenPopup(new ConfirmTextPopup.ConfirmTextNavigationLayerData(null, null, "", "", "WORD"))!;
        robot.Wait(1).Type("WORD").Press(new Vector2(20, 20)).Wait(0.5f);
        Assert.False(popup.IsAlive());
    }

    [Fact]
    public void The_answer_that_loses_nothing_is_at_the_right()
    {
        static BasePopup? Typed(bool isSafe) =>
            Navigation.OpenPopup(new ConfirmTextPopup.ConfirmTextNavigationLayerData(null, null, "", "", "") { isSafe = isSafe });
        (Func<BasePopup?> Ask, string Safe, string Other)[] questions =
        [
            (() => GenericErrorPopup.ShowError("TITLE", "TEXT", true, null)!.AddCancelButton(null), "BUTTON_CANCEL", "BUTTON_OK"),
            (() => Ask("TITLE"), "BUTTON_CANCEL", "BUTTON_OK"),
            (() => Navigation.OpenPopup(new ConfirmPopupData("", "", null, keepKey: "STAY")), "STAY", "BUTTON_OK"),
            (() => Typed(false), "BUTTON_KEEP", "BUTTON_DELETE"),
            (() => Typed(true), "BUTTON_DELETE", "BUTTON_KEEP"),
        ];
        foreach (var (ask, safe, other) in questions)
        {
            var popup = ask()!;
            robot.Wait(0.5f);
            Assert.True(robot.Showing(safe).position.X > robot.Showing(other).position.X, $"{popup.GetType().Name}: {safe}");
            popup.Close();
            robot.Wait(0.2f);
        }
    }

    /// <summary>
    /// Sorting the texts by their horizontal position has to give back the order of the three
    /// calls. Here the caller's order decides, and nothing moves the cancelling answer to the
    /// right.
    /// </summary>
    [Fact]
    public void Answers_stand_in_the_order_in_which_they_were_added()
    {
        GenericErrorPopup.ShowError("TITLE", "TEXT", false, null)!.AddRetryButton(null).AddCancelButton(null).AddOkButton(null);
        robot.Wait(0.5f);
        string[] answers = ["BUTTON_RETRY", "BUTTON_CANCEL", "BUTTON_OK"];
        Assert.Equal(answers, answers.OrderBy(a => robot.Showing(a).position.X));
    }

    /// <summary>
    /// One accepted term of two is not enough: the button then neither closes the window nor calls
    /// the listener. With the second one accepted it does both, once.
    /// </summary>
    [Fact]
    public void All_terms_have_to_be_accepted()
    {
        var left = 0;
        var terms = Navigation.OpenPopup<TermsPopup>(new(SceneType.MENU, ScreenType.TERM_POPUP))!;
        terms.AddLeaveListener(() => left++);
        robot.Wait(0.5f).Press(terms.toggles[0].owner).Wait(0.1f);
        Assert.Equal(["toggle-on", "toggle-off"], terms.toggles.Select(t => t.owner.Need<Piece>().Name));
        Assert.False(robot.Sees("POPUP_TERM_DLC"), "there is nothing to unpack");
        robot.Press("BUTTON_ACCEPT").Wait(0.2f);
        Assert.Equal((0, true), (left, terms.IsAlive()));
        robot.Press(terms.toggles[1].owner).Press("BUTTON_ACCEPT").Wait(0.2f);
        Assert.Equal((1, false), (left, terms.IsAlive()));
    }

    /// <summary>
    /// Coming back to a window closes those above it and returns it, whereas an unknown title gives
    /// null and closes nothing.
    /// </summary>
    [Fact]
    public void A_window_that_is_open_is_found_again_below_others()
    {
        var open = new OpenPopups<ConfirmPopup, string>(p => ((ConfirmPopupData)p.Data!).title);
        foreach (var name in (string[])["first", "second", "third"])
            open.Add(Ask(name));
        Assert.Null(open.ComeBackTo("fourth"));
        Assert.Equal(3, Navigation.Popups.Count());
        // The first argument is evaluated while three windows are still open, so First means the
        // one opened earliest.
        Assert.Same(Navigation.Popups.First(), open.ComeBackTo("first"));
        Assert.Single(Navigation.Popups);
        // The second window was closed on the way down to the first, so it must not be found any
        // more.
        Assert.Null(open.ComeBackTo("second"));
    }

    [Fact]
    public void A_message_replaces_the_last_one_and_leaves_the_purse_visible()
    {
        var node = PopupManager.instance!.notificationNode!;
        // Shows a message and gives its distance from the upper edge. Single proves that the
        // former message is gone, and the sign is turned because the position counts downwards as
        // negative.
        float Show(string message)
        {
            PopupManager.NotifyUser(message);
            robot.Wait(0.5f);
            Assert.Equal(message, node.Words());
            return -Assert.Single(node.Children).rect!.anchoredPosition.Y;
        }
        Assert.InRange(Show("below the purse"), 88, 130);
        Ask("window");
        Assert.InRange(Show("above a window"), 5, 40);
        var edge = new ReservedEdge(200);
        root.Add(new SceneObject("Announcement", edge));
        Assert.InRange(Show("below an announcement"), 200, 240);
        // The message has been there for 0.5 seconds since Show. It is still opaque after 2.0
        // seconds, half faded after 2.8 and removed after 3.5.
        robot.Wait(1.5f);
        Assert.Equal(1, node.Children[0].Need<CanvasGroup>().alpha);
        robot.Wait(0.8f);
        Assert.InRange(node.Children[0].Need<CanvasGroup>().alpha, 0.05f, 0.6f);
        robot.Wait(0.7f);
        Assert.Null(World.First<UiNotification>());
    }

    [Fact]
    public void A_window_is_larger_on_a_high_screen()
    {
        try
        {
            Screen.Resize(1600, 1200);
            var popup = Ask("sure?");
            robot.Wait(0.5f);
            // The height has grown from 900 to 1200, a factor of about 1.33, and the range leaves
            // some room around it.
            Assert.InRange(popup.owner.localScale.X, 1.2f, 1.5f);
            Screen.Resize(1600, 900);
            robot.Wait(0.1f);
            Assert.Equal(1, popup.owner.localScale.X);
        }
        finally
        {
            // The size outlives the test, so it is restored even when an assertion fails.
            Screen.Resize(1600, 900);
        }
    }

    [Fact]
    public void The_back_key_closes_an_explanation()
    {
        var panel = MenuManager.instance!.rewardDetail!.owner;
        panel.Active = true;
        MenuManager.instance.OnReturnButton();
        Assert.False(panel.Active);
    }

    /// <summary>
    /// Leave tells whether there was a purchase to cancel. The first call reports UserCancelled to
    /// the callback, and the second finds no window and must report nothing more.
    /// </summary>
    [Fact]
    public void The_back_key_cancels_a_purchase()
    {
        List<StoreOutcome> chosen = [];
        StoreWindow.Open(new("gems", "1 €", "EUR", 1), "5", true, chosen.Add);
        robot.Wait(0.2f);
        Assert.True(StoreWindow.Leave());
        robot.Wait(0.2f);
        Assert.Equal([new(PurchaseFailureReason.UserCancelled)], chosen);
        Assert.False(StoreWindow.Leave());
    }
}
