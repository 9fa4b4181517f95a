/*
 * Ends or changes sessions in many ways, such as by logout, sign-in, lockout, maintenance, a moved
 * server or a return to the title, and checks which account, messages and requests are left.
 * Unlike the queue tests, each test calls EnterGame itself. After a session ends, most wait for
 * CanStart before they enter again or look at the title. Where nothing may happen, LetServerFinish
 * and extra frames first give late answers their chance, since an assertion made too early would
 * prove nothing.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Guilds;
using Tarnwick.Records.Wire;
using Xunit;

namespace Tarnwick.Tests.Main.Network;

/// Sessions that end while the game runs, and several accounts on one machine.
public sealed class SessionTests : OnlineGame
{
    /// Nothing of the first account may remain; this is checked after the test.
    [Fact]
    public void A_new_guest_begins_with_nothing_of_the_last_one()
    {
        EnterGame();
        Beat(3);
        var first = UserHelper.GetAccountId();
        User.instance.Inbox.LoadNotifications();
        Until(() => User.instance.Inbox.messages.Count > 0 && NetworkHelper.instance.IsIdle);
        // Inbox, guild and finished tutorial are filled so that the reset has something to remove
        // in each place.
        UserInfo.Get().GuildManager.Set(new() { id = 3 }, null, GuildInfo.Role.MEMBER);
        UserHelper.FinishFtue(true);
        User.instance.ResetGuestAccount();
        // Compared before the next EnterGame, because loading a new account could overwrite
        // leftovers and hide them.
        Assert.Equal(
            (0, false, false, ""),
            (
                User.instance.Inbox.messages.Count,
                UserInfo.Get().GuildManager.HasGuild,
                UserHelper.IsFtueFinished(),
                UserHelper.GetAccountId()
            )
        );
        EnterGame();
        Assert.NotEqual(first, UserHelper.GetAccountId());
        Assert.Equal((1000, 1000), (Gold, GoldOnServer));
    }

    [Fact]
    public void An_account_with_a_name_can_be_left_and_opened_again()
    {
        EnterGame();
        Beat(3);
        var (first, gold) = (UserHelper.GetAccountId(), Gold);
        // Guests have no name that leads back to the account, so it stays theirs.
        User.instance.Logout(true);
        EnterGame();
        Assert.Equal(first, UserHelper.GetAccountId());
        // Gives the guest account a name. From here on a logout leads to a new guest, while the
        // same logout above led back to the first account.
        SignIn();
        Question().OnOk();
        Until(() => CanStart);
        Assert.False(UserHelper.IsGuest);

        // The name is known after the next start, too.
        Start();
        EnterGame();
        Assert.Equal(first, UserHelper.GetAccountId());
        User.instance.Logout(true);
        EnterGame();
        Assert.NotEqual(first, UserHelper.GetAccountId());

        // The name belongs to an account, so the player is asked twice whether to leave the new one.
        UserHelper.SetMinigameSeen(8);
        SignIn();
        foreach (var title in new[] { "BIND_ACCOUNT_TITLE", "BIND_ACCOUNT_TITLE", "SNS_LOGIN_TITLE" })
        {
            // Waits for the title and not just for any popup. As the first two titles are equal,
            // the frames after OnOk let the closed popup go before the next wait could match it
            // again.
            Until(() => Popup<GenericErrorPopup>()?.title.text == TextProvider.GetText(title));
            Question().OnOk();
            Frames(5);
        }
        EnterGame();
        Assert.Equal((first, gold, false), (UserHelper.GetAccountId(), Gold, UserHelper.GetMinigameSeen(8)));
    }

    static void SignIn()
    {
        // Replaces the account chooser with one that answers at once. It reports a repeat whenever
        // a new name is passed in, so the same name is offered throughout.
        FederatedLogin.instance.ChooseAccount = (newName, done) => done(new("maren", "lamp oil and soup", IsRepeated: newName != null));
        FederatedLogin.instance.TriggerGoogleLogin();
    }

    [Theory]
    [InlineData("MANTENANCE_ERROR_TITLE")]
    [InlineData("INVALID_GAME_VERSION_ERROR_TITLE")]
    public void The_player_is_told_once_why_the_server_ends_the_session(string title)
    {
        EnterGame();
        server.Services.Faults.Maintenance = title == "MANTENANCE_ERROR_TITLE";
        server.Services.Faults.AllowedVersions = title == "MANTENANCE_ERROR_TITLE" ? [] : ["0.9"];
        // Three calls meet the same refusal, yet there may be one popup only, and no callback may
        // run.
        for (var i = 0; i < 3; i++)
            Calls.CompleteFtue.Send(new(), _ => Assert.Fail("Nobody is called back"));
        var popup = Question();
        Assert.Equal(TextProvider.GetText(title), popup.title.text);
        Frames(50);
        Assert.Same(popup, Popup<GenericErrorPopup>());
        Assert.False(User.instance.IsAccountLoaded());
        // Nobody shall think that the gold is gone.
        Assert.True(robot.Sees("1,000"));

        // The page with the newest version opens for those who need it.
        server.Services.Faults.Clear();
        server.Services.Faults.AllowedVersions = [];
        // This is no web address, so trying to open it leaves a line in the log. The test uses
        // that line to see that the page was requested, which is expected in the version case
        // alone.
        GameManager.instance.storeUrl = "lamp:";
        popup.OnOk();
        Until(() => CanStart);
        Assert.Equal(title != "MANTENANCE_ERROR_TITLE", Logged.Any(l => l.Contains("\"lamp:\" is no web address")));
    }

    /// Between two scenes there is nothing that could show a message, and a message goes with its scene.
    [Theory]
    [InlineData("LOCKED_OUT_TITLE", false)]
    [InlineData("LOCKED_OUT_TITLE", true)]
    [InlineData("LOGIN_ERROR_TITLE", false)]
    public void A_session_that_ends_during_a_change_of_scene_leads_to_the_title_which_tells_why(string title, bool isShownBefore)
    {
        EnterGame();
        if (isShownBefore)
            End();
        SceneFieldManager.instance.OpenMenuScene();
        // The old scene's menu is gone at this point. Ending the session now leaves its message
        // without a place until the title appears.
        Until(() => !MenuManager.instance.IsAlive());
        if (!isShownBefore)
            End();
        Until(() => CanStart);
        Assert.Equal(TextProvider.GetText(title), Question().title.text);
        Question().OnOk();
        Frames(5);
        Assert.Equal((true, false, null), (CanStart, User.instance.IsAccountLoaded(), Popup<GenericErrorPopup>()));

        void End()
        {
            if (title == "LOCKED_OUT_TITLE")
                User.instance.OnLockedOut();
            else
                FederatedLogin.instance.HandleLoginError(IdentityError.Other);
        }
    }

    [Fact]
    public void Calls_go_on_although_the_question_about_their_session_went_with_its_scene()
    {
        EnterGame();
        Fault("Error", "/auth/authorize");
        // A lifetime of "0" makes the next call sign in again first, and that sign-in then meets
        // the planned error.
        UserHelper.SetZQTokenTTL("0");
        string? answer = null;
        // Success has a null error, which would look the same as no answer yet, so it is turned
        // into a text.
        Calls.CompleteFtue.Send(new(), result => answer = result.error ?? "fine");
        Question();
        // The change of scene takes the question away unanswered. The waiting call must still
        // finish, or the queue would stand still for good.
        SceneFieldManager.instance.OpenMenuScene();
        Until(() => answer == "fine");
        Until(() => !SceneFieldManager.IsSceneLoading && NetworkHelper.instance.IsIdle);
    }

    [Fact]
    public void Whoever_leaves_the_question_about_a_failed_sign_in_for_the_title_is_not_signed_in_there()
    {
        EnterGame();
        Fault("Error", "/auth/authorize");
        UserHelper.SetZQTokenTTL("0");
        Calls.CompleteFtue.Send(new());
        // The failed call first, then the sign-in.
        Question().OnCancel();
        Assert.Equal(TextProvider.GetText("LOGIN_ERROR_TITLE"), Question().title.text);
        // The second question is left open on purpose: neither retry nor cancel has been chosen
        // when the session ends.
        User.instance.RedirectToSplashScreen();
        Until(() => CanStart);
        robot.Wait(3);
        LetServerFinish();
        Frames(5);
        Assert.Equal((false, false), (User.instance.IsAccountLoaded(), NetworkHelper.instance.IsLoadingOverlayActive()));
    }

    /// Gains can wait for the screen that shows them.
    [Fact]
    public void Gains_are_shown_once_and_by_their_own_screen()
    {
        isOneSided = true;
        EnterGame();
        const int spoon = 420;
        var user = UserInfo.Get();
        // Shown and Spoons subtract the starting 1000 gold and 5 items, so both give the visible
        // gain alone and can be compared with one number.
        long Shown() => user.CurrencyManager.GetVisualCurrency(CurrencyEnum.GOLD) - 1000;
        long Spoons() => user.InventoryManager.Find(ItemType.GEAR, spoon)!.visualQuantity - 5;
        void Gain(int more, ReceivableSourceEnum screen)
        {
            // The real amount changes at once. The visible one follows only when the screen named
            // last is received, or at once when that is the same as the source, as with GIFT.
            user.CurrencyManager.SetCurrency(CurrencyEnum.GOLD, Gold + more, ReceivableSourceEnum.GIFT, screen);
            var spoons = user.InventoryManager.GetQuantityOfItem(ItemType.GEAR, spoon);
            user.InventoryManager.UpdateItem(ItemType.GEAR, spoon, spoons + more, false, ReceivableSourceEnum.GIFT, screen);
        }
        // Gains of 1, 10 and 100 let each sum tell which of them are visible: 1 at first, 11 after
        // the shop, 111 after the battle. Receiving the shop twice must not add its 10 again.
        Gain(1, ReceivableSourceEnum.GIFT);
        Gain(10, ReceivableSourceEnum.SHOP);
        Gain(100, ReceivableSourceEnum.BATTLE);
        Assert.Equal((1, 1), (Shown(), Spoons()));
        foreach (
            var (screen, sum) in new[]
            {
                (ReceivableSourceEnum.SHOP, 11),
                (ReceivableSourceEnum.SHOP, 11),
                (ReceivableSourceEnum.BATTLE, 111),
            }
        )
        {
            user.ForceReceiveSource(screen);
            Assert.Equal((sum, sum), (Shown(), Spoons()));
        }

        // A newly loaded account is shown as it is.
        Gain(1000, ReceivableSourceEnum.SHOP);
        // The server knows nothing of these gains, so reading the account puts gold back to 1000.
        // The 1000 still waiting for the shop must be dropped with it, or the next receive would
        // show it.
        User.instance.CatchUp();
        Until(() => Gold == 1000);
        user.ForceReceiveSource(ReceivableSourceEnum.SHOP);
        Assert.Equal((0, 0), (Shown(), Spoons()));
    }

    [Fact]
    public void A_server_that_has_moved_ends_the_session()
    {
        EnterGame();
        // The same server under another address.
        var former = server.Address.Replace("//", "//lamp@");
        NetworkHelper.instance.UpdateEnvironment(new() { endpoints = [new() { name = Service.GAME, urlPrefix = former }] });
        NetworkHelper.instance.CheckAndUpdateCurrentEnvironment(true);
        Assert.Equal(TextProvider.GetText("SERVER_UPDATE_ERROR_TITLE"), Question().title.text);
        Assert.False(User.instance.IsAccountLoaded());
        Question().OnOk();
        EnterGame();
    }

    [Theory]
    [InlineData(49, false, 0)]
    [InlineData(51, false, 1)]
    [InlineData(0, true, 1)]
    public void A_token_of_the_identity_is_used_for_fifty_minutes(int minutes, bool isForced, int requests)
    {
        EnterGame();
        // A service of its own, whose token is kept apart from the game's. Its first GetToken
        // makes the second request, hence the 2 in the last assertion.
        var identity = new IdentityService();
        void GetToken(bool isNew)
        {
            IdentityError? answer = null;
            identity.GetToken(isNew, error => answer = error);
            Until(() => answer != null);
            Assert.Equal(IdentityError.None, answer);
        }
        GetToken(false);
        var first = identity.Token;
        // Moves the clock in one frame. At 49 minutes the token is used again, at 51 a new one is
        // fetched, and a forced call fetches one even after 0 minutes.
        World.Frame(minutes * 60);
        GetToken(isForced);
        Assert.NotEmpty(first);
        // One more is that of the game itself.
        Assert.Equal(2 + requests, Requests(2 + requests, "/identity/token").Length);
    }

    [Fact]
    public void Whoever_gives_up_after_a_lost_call_is_not_called_back_from_the_title()
    {
        EnterGame();
        Fault("DropAnswer", "collectIdleRewards", 2);
        // The account cannot be read after the cancel, which leaves a later reading pending when
        // the player goes to the title.
        Fault("Drop", "/accounts/load", 2);
        Calls.CollectIdle.Send(new());
        Question().OnCancel();
        Until(() => NetworkHelper.instance.IsIdle);
        User.instance.RedirectToSplashScreen();
        Until(() => CanStart);
        var before = Requests().Length;
        // The account would have been read again by now.
        Frames(500);
        LetServerFinish();
        Assert.Equal((before, false), (Requests().Length, User.instance.IsAccountLoaded()));
        EnterGame();
        var home = Navigation.CurrentMenu;
        User.instance.CatchUp();
        Until(() => NetworkHelper.instance.IsIdle);
        Frames(60);
        // Reading the account in the new session must not finish the old call and run what it had
        // planned, which would show as a change of menu.
        Assert.Same(home, Navigation.CurrentMenu);
        // Nor does the same press repeat the old call.
        Calls.CollectIdle.Send(new());
        // The lost call used tries 1 and 2. The third request starts again at 1, so the server can
        // tell it is a new call and not a repeat.
        Assert.StartsWith("collectIdleRewards 1 ", Requests(3, "collectIdleRewards")[2]);
    }

    /// The start screen's own calls continue when a session ends.
    [Fact]
    public void A_calendar_that_arrives_late_at_the_title_does_not_bring_the_account_along()
    {
        EnterGame();
        Fault("Drop", "/scheduler/search");
        var before = Requests().Length;
        ScheduleManager.instance.AskForSchedule();
        // Leaves for the title only once the request is out, so that its repeat falls into the
        // time after the session.
        Until(() => Requests().Length > before);
        User.instance.RedirectToSplashScreen();
        Until(() => CanStart);
        Frames(200);
        LetServerFinish();
        Frames(5);
        // Level 0 means that no account has been loaded at the title.
        Assert.Equal(0, UserInfo.Get().Level);
    }
}
