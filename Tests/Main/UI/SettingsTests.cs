/*
 * Plays through the settings, signing in and the deletion of an account, with a game that talks to
 * a server. A test usually enters the game or waits at the title, opens a page, presses what the
 * player would press and waits with Until for the outcome. Fault is called before the request that
 * it is to disturb, and Start begins the program anew to show what was really saved. What the
 * player sees is compared with the server's own record of the account, because the two can differ
 * when an answer is lost.
 */
using System.Text.Json.Nodes;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Developer;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Settings;
using Tarnwick.Main.Menus.Start;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Tests.Main.Network;
using Xunit;
using World = Tarnwick.Engine.World;

namespace Tarnwick.Tests.Main.UI;

/// <summary>
/// The robot, the server and helpers such as Until, Start, Fault and Question are inherited from
/// OnlineGame.
/// </summary>
public sealed class SettingsTests : OnlineGame
{
    /// <summary>
    /// Being the current menu is not enough: the fading between two scenes must be over as well, or
    /// the next press could come too early.
    /// </summary>
    static bool Stands<T>()
        where T : BaseMenu => Navigation.CurrentMenu is T && SceneFieldManager.instance.fading!.IsInStandBy();

    /// <summary>
    /// The path grows with each menu and has to shrink again on the way back, so that home is not
    /// entered a second time below the settings.
    /// </summary>
    [Fact]
    public void The_way_back_from_the_settings_leads_home()
    {
        EnterGame();
        SettingButtonComponent.OnSetting();
        Until(Stands<MenuSettings>);
        Assert.Equal("Menu_HOME/Menu_SETTINGS/", Navigation.GetStringNavigation());
        SceneFieldManager.instance.OnReturnButton();
        Until(Stands<Homepage>);
        Assert.Equal("Menu_HOME/", Navigation.GetStringNavigation());
    }

    [Fact]
    public void Another_language_restarts_the_game_and_is_saved()
    {
        Until(() => CanStart);
        // The language is set both in the saved settings and in the texts, so that the test begins
        // in English on any computer.
        UserHelper.SetLang("en");
        TextProvider.instance!.SetLang("en");
        OpenGamePage();
        // The first press opens the choice and the second picks the language that is already in
        // use. That closes the choice but must not restart the game.
        robot.Press("English").Wait(0.5f).Press("English").Wait(0.5f);
        Assert.True(Stands<MenuSettings>() && !Navigation.IsPopupActive);
        robot.Press("English").Wait(0.5f).Press("Français");
        Until(Stands<MenuStart>);
        Assert.Contains("Connexion", robot.Texts);
        // The new start reads the language from what was saved, which shows that the change was
        // more than a change of the visible texts.
        Start();
        Until(() => CanStart);
        Assert.Contains("Connexion", robot.Texts);
        // Enter alone keeps it.
        OpenGamePage();
        robot.Press("Français").Wait(1).Press(Key.Enter).Wait(1);
        Assert.True(Stands<MenuSettings>() && !Navigation.IsPopupActive);
    }

    /// At the title "Sign in" leads a new player to the page of the account first.
    void OpenGamePage()
    {
        // The settings are opened from the title, so this waits for it first. The tab is looked up
        // by its text in the current language, and so it is found in French, too.
        Until(() => CanStart);
        MenuStart.OnSettingButton();
        Until(Stands<MenuSettings>);
        robot.Press(TextProvider.GetText("SETTINGS_TAB_GAME")).Wait(0.2f);
    }

    /// <summary>
    /// With an empty history there is no former menu to return to, and the button must still lead
    /// to the title.
    /// </summary>
    [Fact]
    public void The_back_button_works_after_the_history_was_cleared()
    {
        Until(() => CanStart);
        MenuStart.OnSettingButton();
        Until(Stands<MenuSettings>);
        Navigation.ClearHistory();
        SceneFieldManager.instance.OnReturnButton();
        Until(Stands<MenuStart>);
    }

    /// The message must appear above the sign that the game is waiting.
    [Fact]
    public void The_message_about_a_new_session_can_be_closed_while_the_game_waits()
    {
        EnterGame();
        Start();
        Until(() => CanStart);
        // The fault must be in place before GoToServer, whose loading of the account then fails as
        // locked.
        Fault("Locked", "/accounts/load");
        ServerListManager.instance!.GoToServer();
        Assert.Equal(TextProvider.GetText("LOCKED_OUT_TITLE"), Question().title.text);
        // The question is there before the waiting has ended. Only when the overlay is gone is the
        // button pressed, and the title has to be usable again afterwards.
        Until(() => !NetworkHelper.instance.IsLoadingOverlayActive());
        robot.Wait(0.5f).Press("OK");
        Until(() => Popup<GenericErrorPopup>() == null && CanStart);
    }

    /// <summary>
    /// Nothing is closed or saved between the change and the new start, so the value has to be
    /// written as soon as it is set.
    /// </summary>
    [Fact]
    public void Settings_are_kept_when_the_program_is_killed()
    {
        UserHelper.SetUserKeyValue("lamp", 3);
        Start();
        Assert.Equal(3, UserHelper.GetUserKeyIntValue("lamp"));
    }

    /// <summary>
    /// The third mode was never set and must read as off, so the value of one mode does not serve
    /// as a default for the others.
    /// </summary>
    [Fact]
    public void Auto_battle_is_remembered_for_each_mode()
    {
        UserHelper.SetAutoModeKeepForBattleSave(BattleModeEnum.NORMAL, true);
        UserHelper.SetAutoModeKeepForBattleSave(BattleModeEnum.MIRROR, false);
        Assert.Equal(
            [true, false, false],
            new[] { BattleModeEnum.NORMAL, BattleModeEnum.MIRROR, BattleModeEnum.CASTLE }.Select(UserHelper.GetAutoModeKeepForBattleSave)
        );
    }

    /// <summary>
    /// Finds a switch by the label beside it. The toggle is looked for below the label's parent
    /// and, if it is not there, one level higher.
    /// </summary>
    Toggle Switch(string name)
    {
        var row = robot.Showing(TextProvider.GetText(name)).Parent!;
        return (row.GetBelow<Toggle>() ?? row.Parent!.GetBelow<Toggle>())!;
    }

    [Fact]
    public void Each_reminder_has_a_switch_of_its_own()
    {
        EnterGame();
        // All reminders start switched off, so that afterwards the list of those switched on can
        // be compared as a whole.
        foreach (var reminder in Enum.GetValues<Reminder>())
            UserHelper.SetReminded(reminder, false);
        SettingButtonComponent.OnSetting();
        Until(Stands<MenuSettings>);
        robot.Press(TextProvider.GetText("SETTINGS_TAB_REMINDERS")).Wait(0.5f);
        (string Name, Reminder Reminder)[] switches =
        [
            ("SETTINGS_REMIND_IDLE", Reminder.IdleFull),
            ("SETTINGS_REMIND_WISH", Reminder.FreeWish),
            ("SETTINGS_REMIND_CASTLE", Reminder.CastleReset),
            ("SETTINGS_REMIND_ERRANDS", Reminder.Missions),
            ("SETTINGS_REMIND_CLOSED", Reminder.WhenClosed),
        ];
        foreach (var (name, reminder) in switches)
        foreach (var isOn in new[] { true, false })
        {
            // After the game was closed, only the desktop can remind.
            var isInVain = reminder == Reminder.WhenClosed && !DesktopMessage.IsPossible;
            robot.Wait(0.5f).Press(Switch(name).owner).Wait(0.2f);
            // That the desktop cannot show reminders is only told when one is wanted.
            if ((isOn || isInVain) && !DesktopMessage.IsPossible)
                Question().OnOk();
            Until(() => !Navigation.IsPopupActive);
            // The whole list is compared, so a switch that also changed another reminder would be
            // noticed.
            Assert.Equal(isOn && !isInVain ? [reminder] : [], Enum.GetValues<Reminder>().Where(UserHelper.IsReminded));
        }
    }

    [Fact]
    public void Each_switch_changes_its_own_setting()
    {
        // Staying awake depends on the device, so it is declared possible before the page is
        // opened.
        Screen.CanStayAwake = true;
        OpenGamePage();
        (string Name, Func<bool> IsOn)[] settings =
        [
            ("SETTINGS_AUTO", UserHelper.GetAutoModeKeepForBattleSave),
            ("SETTINGS_AWAKE", UserHelper.GetBattleSaveScreen),
            ("SETTINGS_FULL_SCREEN", () => Screen.FullScreen),
            ("SETTINGS_RESOLUTION", () => Screen.MostLines > 0),
        ];
        foreach (var (name, _) in settings)
        {
            // All values are noted before each press, and exactly the one that belongs to the
            // pressed switch may differ afterwards.
            var before = settings.Select(s => s.IsOn()).ToList();
            robot.Press(Switch(name).owner).Wait(0.2f);
            Assert.Equal([name], settings.Where((s, i) => s.IsOn() != before[i]).Select(s => s.Name));
        }
        // A key of the window changes it, too.
        Screen.FullScreen = !Screen.FullScreen;
        // The page has to notice by itself that the screen has changed, which takes it a moment.
        Frames(2);
        Assert.Equal(Screen.FullScreen, Switch("SETTINGS_FULL_SCREEN").isOn);
        // The values are remembered and then overwritten, since Screen is static and would
        // otherwise carry them over the new start. Only what was saved can bring them back.
        var (isFull, most) = (Screen.FullScreen, Screen.MostLines);
        (Screen.CanStayAwake, Screen.FullScreen, Screen.MostLines) = (false, false, 0);
        Start();
        Until(() => CanStart);
        Assert.Equal((isFull, most), (Screen.FullScreen, Screen.MostLines));
        (Screen.FullScreen, Screen.MostLines) = (false, 0);
    }

    /// The keys belong to the window, and only change the screen.
    [Fact]
    public void Full_screen_that_was_chosen_by_a_key_is_there_at_the_next_start()
    {
        Until(() => CanStart);
        Screen.FullScreen = true;
        // One frame must pass so that the game can notice the change and save it. The reset that
        // follows gets no such frame before the new start, so it is not taken for a choice of the
        // player.
        Frames(1);
        Screen.FullScreen = false;
        Start();
        Until(() => CanStart);
        Assert.True(Screen.FullScreen);
        // The screen is static and must not stay full for the next test.
        Screen.FullScreen = false;
    }

    /// All others come with the download, so a new player would see an empty place.
    [Fact]
    public void The_settings_at_the_start_show_icons_that_come_with_the_program()
    {
        OpenGamePage();
        // The list of icons is read from the source tree, five levels above the folder in which
        // the tests run.
        var sources = Path.GetFullPath("../../../../../Content/Art/Icons/icons.json", AppContext.BaseDirectory);
        var icons = JsonNode.Parse(File.ReadAllText(sources))!;
        var shown = World.All<Piece>().Select(p => p.Name).Where(n => n.Contains('/')).Distinct().ToList();
        // Makes sure that icons were found at all, as the check below would also pass with an
        // empty list.
        Assert.Contains("menus/Music", shown);
        // A name such as "menus/Music" is split into its group and its icon, and an icon without
        // an entry "start" counts as one that comes later.
        var late = shown.Where(n => icons[n.Split('/')[0]]![n.Split('/')[1]]!["start"] == null);
        Assert.True(!late.Any(), $"These need \"start\": true in {sources}: {string.Join(", ", late)}");
    }

    [Fact]
    public void The_developers_drawer_comes_back_to_its_place_however_fast_its_button_is_pressed()
    {
        Until(() => CanStart);
        Scenes.Active.Add(DebugMenu.Create([new("own", "", "")]));
        var drawer = World.All<DebugMenu>().Single();
        var place = drawer.owner.rect!.anchoredPosition;
        // After 2 frames the drawer is still moving when the button is pressed again, and after 50
        // it has had time to arrive. In both cases it must end exactly where it began, so no rest
        // of a movement may add up.
        foreach (var pause in new[] { 2, 50 })
        {
            drawer.OnDrawerButton();
            Frames(pause);
            drawer.OnDrawerButton();
            Frames(50);
            Assert.Equal(place, drawer.owner.rect.anchoredPosition);
        }
    }

    /// <summary>
    /// The order counts: the first step changes the music and leaves the effects at 0.5, and the
    /// second expects the music still at 0.2.
    /// </summary>
    [Fact]
    public void Each_slider_changes_its_own_volume()
    {
        OpenGamePage();
        foreach (var (name, volumes) in ((string, (float, float))[])[("SETTINGS_MUSIC", (0.2f, 0.5f)), ("SETTINGS_EFFECTS", (0.2f, 0.2f))])
        {
            robot.Showing(TextProvider.GetText(name)).Parent!.GetBelow<Slider>()!.value = 0.2f;
            Assert.Equal(volumes, (SoundManager.instance.MusicVolume, SoundManager.instance.SfxVolume));
        }
    }

    [Fact]
    public void An_account_is_deleted_only_after_its_word_was_typed()
    {
        EnterGame();
        MenuAccountSetting.OnDeleteAccountButton();
        Until(() => Popup<ConfirmTextPopup>() != null);
        var popup = Popup<ConfirmTextPopup>()!;
        // The button is taken once, before the loop, because its state has to change while the
        // window stays open.
        var delete = robot.Showing(TextProvider.GetText("BUTTON_DELETE")).GetAbove<Button>()!;
        var word = TextProvider.GetText("DELETE_ACCOUNT_CONFIRM_TEXT");
        // The cases run in one window: nothing, the word without its first letter, the whole word,
        // and nothing again. The last one shows that the button is locked again when the word is
        // removed.
        foreach (var (typed, isFree) in new[] { ("", false), (word[1..], false), (word, true), ("", false) })
        {
            popup.owner.GetBelow<InputField>()!.text = typed;
            // The typed text stands on both sides only so that a failure names its case.
            Assert.Equal((typed, isFree), (typed, delete.interactable));
        }
        robot.Wait(0.5f).Press(TextProvider.GetText("BUTTON_KEEP"));
        Until(() => !Navigation.IsPopupActive);
        // Typing the word alone must not delete anything, so the server is asked after the
        // refusal.
        Assert.False((bool)Account["toDelete"]!);
    }

    /// <summary>
    /// The account is marked for deletion and then kept, once with an undisturbed answer and once
    /// with the answer lost on its way back.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_deletion_of_an_account_can_be_cancelled(bool isAnswerLost)
    {
        EnterGame();
        User.instance.DeleteRequest();
        Until(() => CanStart);
        Assert.True((bool)Account["toDelete"]!);
        // Entering with a marked account does not lead home but to the question whether it is to
        // be kept.
        ServerListManager.instance!.GoToServer();
        Until(() => Popup<ConfirmTextPopup>() != null);
        if (isAnswerLost)
            Fault("DropAnswer", "/api/delete/user/cancel", 2);
        Popup<ConfirmTextPopup>()!.OnConfirm();
        if (isAnswerLost)
        {
            Question().OnCancel();
            Until(() => CanStart);
            // Nobody may play on with an account that is perhaps going to be erased.
            Frames(50);
            Assert.False(User.instance.IsAccountLoaded());
            // The second attempt leads home without the question, because the server had carried
            // out the cancellation although its answer was lost.
            ServerListManager.instance!.GoToServer();
        }
        Until(Stands<Homepage>);
        Assert.False((bool)Account["toDelete"]!);
        Assert.Equal(GoldOnServer, Gold);
    }

    /// The login page of a hotel's network answers every call.
    [Fact]
    public void Only_the_games_own_server_can_confirm_that_an_account_is_deleted_or_kept()
    {
        EnterGame();
        // A page that is not from the game's server must not count as a confirmed deletion, so the
        // player stays at home. The fault is used up by this call, and the next request reaches
        // the server.
        Fault("Stranger", "/api/delete/user", code: "<html>");
        User.instance.DeleteRequest();
        Until(() => NetworkHelper.instance.IsIdle);
        Frames(50);
        Assert.IsType<Homepage>(Navigation.CurrentMenu);
        User.instance.DeleteRequest();
        Until(() => CanStart);
        ServerListManager.instance!.GoToServer();
        Until(() => Popup<ConfirmTextPopup>() != null);
        Fault("Stranger", "/api/delete/user/cancel", code: "<html>");
        Popup<ConfirmTextPopup>()!.OnConfirm();
        Question().OnOk();
        // After the false answer the same question has to come back, as nothing has been settled.
        Until(() => Popup<ConfirmTextPopup>() != null && NetworkHelper.instance.IsIdle);
        Frames(50);
        // The server still holds the account as marked, and the game has not loaded it.
        Assert.Equal((true, false), ((bool)Account["toDelete"]!, User.instance.IsAccountLoaded()));
    }

    [Fact]
    public void Whoever_does_not_keep_a_deleted_account_stays_at_the_title()
    {
        EnterGame();
        // The number is read while the account is in use, so that the server's record can be
        // looked up after the player has been sent back to the title.
        var id = long.Parse(UserHelper.GetAccountId());
        User.instance.DeleteRequest();
        Until(() => CanStart);
        ServerListManager.instance!.GoToServer();
        Until(() => Popup<ConfirmTextPopup>() != null);
        Popup<ConfirmTextPopup>()!.OnCancel();
        Until(() => CanStart && !Navigation.IsPopupActive);
        Assert.True(server.Services.LoadAccount(id)!.toDelete && !User.instance.IsAccountLoaded());
    }

    /// <summary>
    /// The deletion has arrived but the game cannot know it. Giving up the repetition must
    /// therefore lead straight to the offer to keep the account, and accepting it leaves the player
    /// at home without a way over the title.
    /// </summary>
    [Fact]
    public void Whoever_gets_no_answer_to_a_deletion_is_asked_at_once_whether_to_stay()
    {
        EnterGame();
        MenuAccountSetting.OnDeleteAccountButton();
        Until(() => Popup<ConfirmTextPopup>() != null);
        Fault("DropAnswer", "/api/delete/user", 2);
        Popup<ConfirmTextPopup>()!.OnConfirm();
        Question().OnCancel();
        Until(() => robot.Texts.Contains(TextProvider.GetText("CANCEL_ACCOUNT_POPUP_TEXT")));
        // Proves that only the answer was lost and that the server did mark the account.
        Assert.True((bool)Account["toDelete"]!);
        Popup<ConfirmTextPopup>()!.OnConfirm();
        Until(() => !(bool)Account["toDelete"]! && NetworkHelper.instance.IsIdle);
        Assert.True(Navigation.CurrentMenu is Homepage && !Navigation.IsPopupActive);
    }

    /// With the mouse at the title, or with Enter, which may be pressed once too often.
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Enter_keeps_an_account_that_is_to_be_deleted_once_the_word_is_there(bool byKey)
    {
        EnterGame();
        User.instance.DeleteRequest();
        Until(() => CanStart);
        robot.Wait(1);
        if (byKey)
            robot.Press(Key.Enter);
        else
            robot.Press(Screen.Size / 2);
        Until(() => Popup<ConfirmTextPopup>() != null);
        // The first Enter comes 0.1 seconds after the window appeared and must neither confirm nor
        // close it. The word is typed later, and only then does Enter count as the confirmation.
        robot.Wait(0.1f).Press(Key.Enter).Wait(1.5f).Type(TextProvider.GetText("CANCEL_ACCOUNT_CONFIRM_TEXT"));
        robot.Wait(0.5f).Press(Key.Enter);
        Until(() => Navigation.CurrentMenu is Homepage && !(bool)Account["toDelete"]!);
    }

    /// Who types the name and the word of an older story, and hammers on Enter.
    [Theory]
    [InlineData(0.3f)]
    [InlineData(1.5f)]
    public void Enter_leaves_no_guest_behind(float pause)
    {
        EnterGame();
        // The link is refused as already in use as often as it is tried, so the game keeps asking
        // whether to change to the other account.
        Fault("Error", "/identity/link", 99, "CREDENTIAL_ALREADY_IN_USE", 400);
        SettingButtonComponent.OnSetting();
        Until(Stands<MenuSettings>);
        robot.Press(TextProvider.GetText("SETTINGS_TAB_ACCOUNT")).Wait(0.5f).Press(TextProvider.GetText("BUTTON_SIGN_IN")).Wait(1);
        robot.Type("Maren").Press(Key.Enter).Wait(0.5f).Type("lamp oil and soup");
        // Twelve presses take 3.6 seconds with the short pause and 18 with the long one, so a
        // protection that only covers the first moments would be found out.
        for (var i = 0; i < 12; i++)
            robot.Press(Key.Enter).Wait(pause);
        // First it is shown that signing in was tried at all. Then no request may have gone on to
        // the other account, as that would give up the guest's story.
        Assert.Contains(Requests(), r => r.Contains("/identity/link"));
        Assert.DoesNotContain(Requests(), r => r.Contains("/identity/credential"));
    }

    [Fact]
    public void Escape_closes_a_form_that_was_opened_with_keys_at_once()
    {
        EnterGame();
        // A key pressed beforehand puts the game into the use of keys, and one Escape must still
        // be enough to close the form.
        robot.Press(Key.Down);
        ProviderPopup.Ask(null, _ => { });
        robot.Wait(1).Press(Key.Escape).Wait(0.5f);
        Assert.Null(Popup<ProviderPopup>());
    }

    [Fact]
    public void Signing_in_needs_a_name_and_a_password_and_can_be_cancelled()
    {
        Until(() => CanStart);
        List<ProviderAccount?> answers = [];
        ProviderPopup.Ask(null, answers.Add);
        var popup = Popup<ProviderPopup>()!;
        var button = robot.Wait(0.5f).Showing(TextProvider.GetText("BUTTON_SIGN_IN")).GetAbove<Button>()!;
        // The limits are three characters for the name and eight for the password. "ma " has three
        // only with its space, which does not count, and "1234567" is one short.
        foreach (
            var (name, secret, isEnough) in new[]
            {
                ("", "", false),
                ("ma ", "12345678", false),
                ("mar", "1234567", false),
                ("mar", "12345678", true),
            }
        )
        {
            (popup.name.text, popup.secret.text) = (name, secret);
            Assert.Equal((name, secret, isEnough), (name, secret, button.interactable));
        }
        (popup.name.text, popup.secret.text) = ("maren", "lamp oil and soup");
        robot.Press(button.owner);
        Until(() => Popup<ProviderPopup>() == null);
        // The form is opened a second time and closed without signing in, which must be reported
        // as null, so that the caller does not wait for ever.
        ProviderPopup.Ask(null, answers.Add);
        Popup<ProviderPopup>()!.Close();
        // Each form gives exactly one answer, so the two calls make a list of two.
        Assert.Equal([new("maren", "lamp oil and soup"), null], answers);
    }

    /// One slip in a word that nobody sees would lock the player out.
    [Theory]
    [InlineData("lamp oil and soap", "lamp oil and soup", "lamp oil and soup")]
    [InlineData("lamp oil and soup", "lamp oil and soap", "lamp oil and soup")]
    public void The_word_of_a_new_name_counts_once_it_was_typed_twice_in_the_same_way(params string[] words)
    {
        // The words are typed in the order of the data, and the first two always differ. The third
        // equals the second in one case and the first in the other, so a word counts when it
        // matches either of the earlier ones.
        EnterGame();
        SettingButtonComponent.OnSetting();
        Until(Stands<MenuSettings>);
        robot.Press(TextProvider.GetText("SETTINGS_TAB_ACCOUNT")).Wait(0.5f).Press(TextProvider.GetText("BUTTON_SIGN_IN"));
        // Waits until the form shows the given text and no request is running, because a word
        // typed earlier could land in the wrong step.
        void Type(string why, string word)
        {
            Until(() => robot.Sees(TextProvider.GetText(why)) && !NetworkHelper.instance.IsLoadingOverlayActive());
            robot.Wait(0.6f).Type(word).Press(Key.Enter);
        }
        robot.Wait(0.5f).Type("Maren").Press(Key.Enter);
        // The keys stay where something is missing.
        Type("SIGN_IN_TEXT", "lamp");
        robot.WaitFor(TextProvider.GetText("SIGN_IN_TOO_SHORT", "3", "8"));
        Type("SIGN_IN_TEXT", words[0]);
        Type("SIGN_IN_NEW_NAME", words[1]);
        // Two different words must not have created a name on the server yet.
        Assert.Null(server.Services.Store.Scalar("SELECT 1 FROM credentials"));
        Type("SIGN_IN_OTHER_SECRET", words[2]);
        Assert.Equal(TextProvider.GetText("BIND_SUCCESS_TEXT"), Question().description.text);
        // The account has kept its player but is no longer a guest's, and the name is known to the
        // game.
        Assert.Equal(("Maren", false), (FederatedLogin.instance.Name, UserHelper.IsGuest));
    }

    /// <summary>
    /// Either the player closes the form himself, or the server refuses and he declines what is
    /// offered then. Both must leave neither a window nor the waiting sign behind, and the way home
    /// must work.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("BROKEN")]
    [InlineData("CREDENTIAL_ALREADY_IN_USE")]
    public void A_sign_in_that_comes_to_nothing_leaves_the_settings_as_they_were(string refusal)
    {
        EnterGame();
        SettingButtonComponent.OnSetting();
        Until(Stands<MenuSettings>);
        robot.Press(TextProvider.GetText("SETTINGS_TAB_ACCOUNT")).Wait(0.5f);
        Fault("Error", "/identity/link", 1, refusal, 400);
        World.All<MenuAccountSetting>().Single().OnGoogleSigninButton();
        var popup = Popup<ProviderPopup>()!;
        (popup.name.text, popup.secret.text) = ("maren", "lamp oil and soup");
        robot.Wait(0.5f);
        if (refusal.Length == 0)
            popup.Close();
        else
        {
            robot.Press(TextProvider.GetText("BUTTON_SIGN_IN"));
            // The player does not want to leave this account for another one.
            Question().OnCancel();
        }
        Until(() => Popup<BasePopup>() == null && !NetworkHelper.instance.IsLoadingOverlayActive());
        SceneFieldManager.instance.OnReturnButton();
        Until(Stands<Homepage>);
    }

    [Fact]
    public void The_page_of_the_account_at_the_title_does_not_show_a_guest_who_was_signed_out()
    {
        EnterGame();
        Start();
        OpenGamePage();
        robot.Press(TextProvider.GetText("SETTINGS_TAB_ACCOUNT")).Wait(0.2f);
        // The check of the account fails, and this signs the guest out while the page is open. The
        // page has to change by itself to the offer to sign in again.
        Fault("Error", "/auth/v2/mapping", code: "BROKEN", status: 400);
        User.instance.CheckMappingFederated(new(provider: FederatedProvider.Google), false);
        Question().OnOk();
        Until(() => !Navigation.IsPopupActive);
        Assert.True(robot.Sees(TextProvider.GetText("SETTINGS_SIGN_IN_AGAIN")));
    }

    [Fact]
    public void The_page_of_the_account_grows_with_the_story_and_only_who_agrees_begins_anew()
    {
        Until(() => CanStart);
        MenuStart.OnSettingButton();
        Until(Stands<MenuSettings>);
        // Opens the page of the account and compares the texts of its active rows, in their order,
        // with the given ones.
        void Shows(params string[] rows)
        {
            robot.Press(TextProvider.GetText("SETTINGS_TAB_ACCOUNT")).Wait(0.2f);
            var page = Navigation.CurrentMenu!.owner.GetAllBelow<MenuAccountSetting>(true).Single();
            Assert.Equal(rows.Select(r => TextProvider.GetText(r)), page.Rows.Where(r => r.Active).Select(r => r.GetBelow<Label>()!.text));
        }
        // Before any account was used there is just one row, and the tab about the game is
        // missing, too.
        Shows("SETTINGS_SIGN_IN_AGAIN");
        Assert.False(robot.Sees(TextProvider.GetText("SETTINGS_TAB_ABOUT")));
        SceneFieldManager.instance.OnReturnButton();
        Until(Stands<MenuStart>);
        EnterGame();
        var guidance = UserInfo.Get().Guidance;
        // While the player is still being led through the first steps, the row for signing in is
        // absent. Once they are done it stands between the number of the account and the other
        // two.
        foreach (var isLed in new[] { true, false })
        {
            guidance.AreFirstStepsDone = !isLed;
            UserHelper.FinishFtue(!isLed);
            SettingButtonComponent.OnSetting();
            Until(Stands<MenuSettings>);
            string[] always = ["SETTINGS_RESET_GUEST", "SETTINGS_DELETE_ACCOUNT"];
            Shows(["SETTINGS_ACCOUNT_ID", .. isLed ? always : ["SETTINGS_SIGN_IN", .. always]]);
            if (isLed)
                SceneFieldManager.instance.OnReturnButton();
            // The second round stays in the settings, because the reset below is pressed on this
            // page.
            Until(() => !isLed || Stands<Homepage>());
        }
        var former = UserHelper.GetAccountId();
        // Refusing comes first and must keep the number of the account. Agreeing then replaces the
        // account, so the order cannot be turned round.
        foreach (var agrees in new[] { false, true })
        {
            robot.Wait(0.5f).Press(TextProvider.GetText("SPLASH_RESET"));
            var question = Question();
            (agrees ? (Action)question.OnOk : question.OnCancel)();
            Until(() => Popup<GenericErrorPopup>() == null);
            Assert.Equal(agrees, UserHelper.GetAccountId() != former);
        }
    }
}
