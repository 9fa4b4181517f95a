/*
 * Drives the client from the title to the home page against a test server, and checks what the
 * player sees, what is stored and which calls reach the server. Most tests follow one pattern: set
 * a fault, wait until the title can start, go to the server, answer the question that appears, and
 * enter the game to show that the way is open again. A fault has to be set before the call that it
 * is meant to hit. Start begins the client anew while account and preferences remain, which is how
 * a test plays a second launch. The gold of 1000 comes from the guest's start record and shows
 * that the account was really created.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Settings;
using Tarnwick.Main.Menus.Start;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Xunit;

namespace Tarnwick.Tests.Main.Network;

/// From the start screen into the game.
public sealed class StartTests : OnlineGame
{
    /// <summary>
    /// Compares the calls of two launches. The first asks for an anonymous identity, takes the lock
    /// and creates the account. The second needs no new identity, and has stealLock and load where
    /// the first had lock and create.
    /// </summary>
    [Fact]
    public void A_new_player_gets_an_account_and_finds_it_again_at_the_next_start()
    {
        EnterGame();
        var account = UserHelper.GetAccountId();
        Assert.Equal((1000, 1000, 0), (Gold, GoldOnServer, DLCManager.instance.RemainingDownloadSize));
        string[] road =
        [
            "/api/registry/status",
            "catalog_0123456789ab.hash",
            "/identity/anonymous",
            "/api/auth/authorize/firebase",
            "/api/auth/lock",
            "/accounts/create",
            "/api/auth/stealLock",
            "/accounts/load",
        ];
        // Each entry begins with the address, followed by a space, so the part before the space is
        // compared. The first launch covers the first six addresses of the road, up to create.
        Assert.Equal(road[..6], Requests(6, road).Select(r => r.Split(' ')[0]));

        Start();
        EnterGame();
        Assert.Equal(account, UserHelper.GetAccountId());
        // Five calls are expected: two from the start of the road and three named here. With the
        // six of the first launch that makes 11, of which the first six are skipped.
        Assert.Equal(
            [.. road[..2], "/api/auth/authorize/firebase", "/api/auth/stealLock", "/accounts/load"],
            Requests(11, road).Skip(6).Select(r => r.Split(' ')[0])
        );
    }

    [Fact]
    public void A_new_player_whose_game_was_killed_during_the_first_start_can_begin_at_the_next()
    {
        // The call that creates the account gets no answer, so the client is stopped when the
        // server may know more than the device does.
        Fault("Hang", "accounts/create");
        Until(() => CanStart);
        ServerListManager.instance!.GoToServer();
        // The lock is asked for just before the account is created. The frames after it give the
        // client time to send the call that hangs.
        Requests(1, "/api/auth/lock");
        Frames(20);
        Start();
        EnterGame();
        Assert.Equal(1000, GoldOnServer);
    }

    /// <summary>
    /// Covers both ways out of the question. True retries from the question itself. False gives up,
    /// which brings a second question with the network error, and only after its OK is the server
    /// chosen again from the title.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_new_player_whose_first_sign_in_gets_no_answer_can_try_again(bool atOnce)
    {
        Fault("Drop", "/identity/anonymous", 2);
        Until(() => CanStart);
        ServerListManager.instance!.GoToServer();
        if (atOnce)
            Question().OnRetry();
        else
        {
            Question().OnCancel();
            Assert.Equal(TextProvider.GetText("NETWORK_ERROR_TEXT"), Question().description.text);
            Question().OnOk();
            ServerListManager.instance.GoToServer();
        }
        // Waits for the home page directly, because in both cases the way into the game has
        // already been started above.
        Until(() => Navigation.CurrentMenu is Homepage);
        Assert.Equal(1000, GoldOnServer);
    }

    /// Each start would begin another story. A folder with the name of the temporary file prevents all writing, like a full disk.
    [Fact]
    public void A_new_player_gets_no_account_until_the_disk_has_room_for_the_way_back_to_it()
    {
        Until(() => CanStart);
        // Must exist before the server is chosen, as the sign-in is what tries to write the
        // preferences.
        var obstacle = Directory.CreateDirectory(Path.Combine(folder, "preferences.json.new"));
        ServerListManager.instance!.GoToServer();
        // The first round retries with the obstacle still in place and must meet the same question
        // again. The second removes it before the retry, so that this one gets through.
        for (var i = 0; i < 2; i++)
        {
            Assert.Equal(TextProvider.GetText("DISK_ERROR_TEXT"), Question().description.text);
            if (i == 1)
                obstacle.Delete();
            Question().OnRetry();
            Frames(5);
        }
        Until(() => Navigation.CurrentMenu is Homepage);
        // One identity after three tries: the two that could not write left none on the server.
        Assert.Equal(1L, server.Services.Store.Scalar("SELECT count(*) FROM identities"));
    }

    /// The log of a battle in the first steps, for example.
    [Fact]
    public void A_background_call_before_the_first_login_leaves_the_screen_free()
    {
        Until(() => CanStart);
        var isAnswered = false;
        // Sent while the title is waiting, so there is no login yet. The callback ignores the
        // answer, because an error ends the call just as well, and only the end matters here.
        Calls.GetUploadAddress.Send(new(), _ => isAnswered = true, displayLoading: false, canRetry: false);
        Until(() => isAnswered);
        Frames(5);
        Assert.False(NetworkHelper.instance.IsLoadingOverlayActive());
        EnterGame();
        Assert.Equal(1000, GoldOnServer);
    }

    /// <summary>
    /// The token is refused once, either when it is exchanged or when the lock is taken. Both steps
    /// lie before the creation of the account, so the gold shows that the client got past them.
    /// </summary>
    [Theory]
    [InlineData("authorize/firebase")]
    [InlineData("auth/lock")]
    public void A_new_player_whose_first_token_is_too_old_begins_with_another(string step)
    {
        Fault("Expired", step);
        EnterGame();
        Assert.Equal(1000, GoldOnServer);
    }

    /// <summary>
    /// One fitting entry in the list is enough, as the second case shows with "0.9" beside "1.0.0".
    /// The same client passes with "1.0" and with "1.0.0", so a missing last part does not count
    /// against it.
    /// </summary>
    [Theory]
    [InlineData(true, "1.0")]
    [InlineData(true, "1.0.0", "0.9")]
    [InlineData(false, "0.9")]
    public void Versions_that_the_server_does_not_allow_are_refused(bool passes, params string[] allowed)
    {
        server.Services.Faults.AllowedVersions = [.. allowed];
        // The client was already begun with the old list, so it must start again to meet the new
        // one.
        Start();
        if (passes)
            EnterGame();
        else
            Assert.Equal(TextProvider.GetText("INVALID_GAME_VERSION_ERROR_TEXT"), Question().description.text);
    }

    [Fact]
    public void A_player_whose_account_was_deleted_is_told_so_and_begins_anew()
    {
        EnterGame();
        var account = UserHelper.GetAccountId();
        // A marker in the event log, to see whether the deletion of the account also removes what
        // was recorded about the player.
        File.WriteAllText(EventLog.Path, "What the player has done");
        User.instance.DeleteRequest();
        Until(() => CanStart);
        // The file may exist again, since the client can have begun a new log. It only must not
        // begin with the marker.
        Assert.False(File.Exists(EventLog.Path) && File.ReadAllText(EventLog.Path).StartsWith("What"));
        // Moves the server's clock past the time that the account is still kept. After that the
        // login finds no game data.
        server.Services.Clock.Offset += TimeSpan.FromDays(8);
        ServerListManager.instance!.GoToServer();
        Assert.Equal(TextProvider.GetText("NO_GAME_DATA_TEXT"), Question().description.text);
        Question().OnOk();
        // The new story begins with its first steps.
        Assert.False(UserHelper.IsFtueFinished());
        EnterGame();
        Assert.NotEqual(account, UserHelper.GetAccountId());
    }

    [Fact]
    public void One_tap_leads_back_into_the_game_from_the_start_screen()
    {
        EnterGame();
        SceneFieldManager.instance.OpenSplashScene();
        // Both parts are needed: the scene must have finished loading, and the title must be the
        // current menu, or the cast below would meet another one.
        Until(() => !SceneFieldManager.IsSceneLoading && Navigation.CurrentMenu is MenuStart);
        Frames(20);
        ((MenuStart)Navigation.CurrentMenu!).Go();
        Until(() => Navigation.CurrentMenu is Homepage);
    }

    [Fact]
    public void A_guest_can_start_over_from_the_title_and_a_player_with_a_name_cannot()
    {
        bool Offers(string key) => robot.Sees(TextProvider.GetText(key));
        Until(() => CanStart && Offers("SPLASH_SETTINGS_LOGIN"));
        EnterGame();
        var account = UserHelper.GetAccountId();
        // Goes back to the title from the running game, without a new launch, and waits four
        // seconds so that the buttons can be looked for.
        MenuStart Title()
        {
            SceneFieldManager.instance.OpenSplashScene();
            Until(() => CanStart && Navigation.CurrentMenu is MenuStart);
            robot.Wait(4);
            return (MenuStart)Navigation.CurrentMenu!;
        }
        // The order matters, because the account is read once before the loop. The first round
        // keeps the story and must find the same account, the second forgets it and must find
        // another. The other way round, the keeping round would be compared with an account that
        // is gone.
        foreach (var isSure in new[] { false, true })
        {
            var title = Title();
            Assert.True(Offers("SPLASH_RESET") && Offers("SPLASH_SETTINGS_NO_ACCOUNT") && Offers("SPLASH_SETTINGS_GO"));
            title.OnResetButton();
            robot.Wait(0.5f).Press(TextProvider.GetText(isSure ? "BUTTON_FORGET_STORY" : "BUTTON_KEEP"));
            Until(() => !Navigation.IsPopupActive);
            EnterGame();
            Assert.Equal(isSure, account != UserHelper.GetAccountId());
        }
        // With a name as the session provider the player is no guest any more, so the title offers
        // the account and no longer the reset.
        UserHelper.SetSessionProvider("name");
        Title();
        Assert.True(Offers("SPLASH_SETTINGS_ACCOUNT") && !Offers("SPLASH_RESET"));
    }

    /// <summary>
    /// All presses follow the first without a frame between them, so the title must close itself
    /// within the first Go and not at the next update. A second entry would show as a second create
    /// call.
    /// </summary>
    [Fact]
    public void While_the_game_is_being_entered_the_title_takes_no_other_press()
    {
        Until(() => CanStart && Navigation.CurrentMenu is MenuStart);
        var title = (MenuStart)Navigation.CurrentMenu!;
        title.Go();
        Assert.False(title.tapToStartObject.Active);
        title.Go();
        title.OnResetButton();
        MenuStart.OnSettingButton();
        title.OnReturnButton();
        Assert.False(Navigation.IsPopupActive);
        EnterGame();
        Assert.Single(Requests(1, "/accounts/create"));
    }

    /// <summary>
    /// The fault is set for 999 calls, so it outlasts the client's own repeats and ends only when
    /// it is cleared. The first retry therefore leads to the same question, and the second, after
    /// the clearing, to the title.
    /// </summary>
    [Theory]
    [InlineData("Drop")]
    [InlineData("Stranger", "{}")] // another web service
    public void A_game_that_finds_no_server_asks_as_often_as_the_player_wants(string fault, string answer = "")
    {
        Fault(fault, "/api/registry/status", 999, answer);
        for (var i = 0; i < 2; i++)
        {
            Assert.Equal(TextProvider.GetText("FIND_SERVER_ERROR_TEXT"), Question().description.text);
            Assert.False(CanStart);
            if (i == 1)
                server.Services.Faults.Clear();
            Question().OnRetry();
            Frames(5);
        }
        EnterGame();
    }

    [Fact]
    public void The_download_tells_how_far_it_is()
    {
        EnterGame();
        SceneFieldManager.instance.OpenDLCScene();
        Until(() => World.First<DownloadingScreen>() != null && !SceneFieldManager.IsSceneLoading);
        var screen = World.First<DownloadingScreen>()!;
        // The test reports the shares itself, so no real download is needed. A share of 0.5 must
        // appear as 50 percent in a label and as 0.5 in the bar, a share of 0.75 as 75 percent and
        // 0.75.
        foreach (var share in new[] { 0.5f, 0.75f })
        {
            screen.OnPercentChange(share);
            Frames(1);
            Assert.Contains(TextProvider.Percent($"{share * 100}"), screen.owner.GetAllBelow<Label>().Select(l => l.text));
            Assert.Equal(share, screen.owner.GetBelow<ProgressBar>()!.Value);
        }
    }

    [Fact]
    public void New_content_is_announced_and_fetched_at_the_next_start()
    {
        // The game must be running on the first revision before the second is published, or the
        // client would simply fetch the new one on its way in.
        EnterGame();
        Publish("ba9876543210");
        OnlineTimeHelper.UpdateOnlineTime();
        Until(() => DLCManager.instance.HasPendingDLCRevisionUpdate());
        // A lesson is not interrupted.
        UserInfo.Get().Guidance.IsLessonRunning = true;
        // The update is already known here, so the missing popup is due to the lesson alone. The
        // same call after the lesson brings the question.
        DLCManager.instance.OfferUpdate();
        Assert.Null(Navigation.ActivePopup);
        UserInfo.Get().Guidance.IsLessonRunning = false;
        DLCManager.instance.OfferUpdate();
        Question().OnOk();
        EnterGame();
        // The new bundle is fetched once, nothing remains to be loaded, and the files of the old
        // revision are gone from the cache.
        Assert.Single(Requests(1, BundleOf("ba9876543210")));
        Assert.Equal(0, DLCManager.instance.RemainingDownloadSize);
        Assert.Empty(Directory.GetFiles(AssetCache.Folder, "data-0123456789ab*"));
        Assert.False(DLCManager.instance.HasPendingDLCRevisionUpdate());
        Assert.NotNull(GameDataManager.Current);
    }

    /// <summary>
    /// Here the test never offers the update itself. In the settings nothing may appear, and the
    /// return to the home page alone must bring the question.
    /// </summary>
    [Fact]
    public void A_player_who_comes_home_hears_of_new_content()
    {
        EnterGame();
        Navigation.BasicMenuOpen(ScreenType.SETTINGS);
        Arrive<MenuSettings>();
        Publish("ba9876543210");
        OnlineTimeHelper.UpdateOnlineTime();
        Until(() => DLCManager.instance.HasPendingDLCRevisionUpdate());
        Assert.Null(Navigation.ActivePopup);
        Navigation.NavigationGoBack();
        Assert.Equal(TextProvider.GetText("DLC_UPDATE_TITLE"), Question().title.text);
    }

    [Fact]
    public void A_title_whose_settings_were_opened_in_the_dark_is_bright_when_the_player_returns()
    {
        Until(() => CanStart);
        // Makes sure that the settings are opened while the darkness is still there. Otherwise the
        // last check would prove nothing.
        Assert.NotNull(World.Find("Night"));
        MenuStart.OnSettingButton();
        Arrive<MenuSettings>();
        Navigation.NavigationGoBack();
        Arrive<MenuStart>();
        robot.Wait(5);
        Assert.Null(World.Find("Night"));
    }

    /// <summary>
    /// Gives the file name only, which is how the faults and requests name a bundle. Single makes
    /// the test fail if the revision has no such file or more than one.
    /// </summary>
    string BundleOf(string revision) =>
        Path.GetFileName(Assert.Single(Directory.GetFiles(Path.Combine(folder, "published"), $"data-{revision}-*")));

    /// A folder with the name of the temporary file prevents all writing, like a full disk.
    [Fact]
    public void The_game_starts_on_a_full_disk_if_it_was_played_before()
    {
        // The first installation still finds room. The second meets the blocked file but has
        // nothing new to store, so it must not throw. After another revision is published there is
        // something to write, and the third must throw.
        StartContent.Install(Path.Combine(folder, "published"));
        Directory.CreateDirectory(AssetCache.PathOf("catalog.json.new"));
        StartContent.Install(Path.Combine(folder, "published"));
        Publish("ba9876543210");
        Assert.ThrowsAny<Exception>(() => StartContent.Install(Path.Combine(folder, "published")));
    }

    /// <summary>
    /// The download fails in two rounds and is cancelled each time, then the third tap succeeds.
    /// The first steps may be logged as begun once, not once for each tap.
    /// </summary>
    [Fact]
    public void A_new_player_who_cancelled_the_download_begins_once_at_the_next_tap()
    {
        for (var i = 0; i < 2; i++)
        {
            Fault("Drop", BundleOf("0123456789ab"));
            Until(() => CanStart);
            ServerListManager.instance!.GoToServer();
            Question().OnCancel();
            // The next round needs the title to be free again, as a tap during loading would not
            // count.
            Until(() => !ServerListManager.instance.IsLoadingServer());
        }
        EnterGame();
        Assert.Single(Logged, l => l.EndsWith("start FTUE", StringComparison.Ordinal));
    }

    [Fact]
    public void While_a_download_is_tried_again_the_title_takes_no_taps()
    {
        var bundle = BundleOf("0123456789ab");
        Fault("Drop", bundle);
        Until(() => CanStart);
        ServerListManager.instance!.GoToServer();
        var question = Question();
        // Set before the retry, so that the second download lasts long enough for the overlay to
        // be seen after five frames.
        Fault("Slow", bundle);
        question.OnRetry();
        Frames(5);
        Assert.True(NetworkHelper.instance.IsLoadingOverlayActive());
        EnterGame();
    }

    [Fact]
    public void Content_that_is_about_to_be_deleted_does_not_count_as_there()
    {
        EnterGame();
        var content = DLCManager.instance;
        // Null means that the check has not ended yet, so the wait below can tell that from a
        // failure.
        bool? success = null;
        // Registered before the check begins, so that its end cannot be missed.
        content.OnDlcUpdateEnd += s => success = s;
        content.ClearCachedDownloads();
        content.CheckForUpdates(false);
        Until(() => success != null && !SceneFieldManager.IsSceneLoading);
        Frames(20);
        Assert.True(success);
        // One request from the first entry and one after the clearing. With a single one, the
        // client would have counted the content it was about to delete.
        Assert.Equal(2, Requests(2, BundleOf("0123456789ab")).Length);
    }

    [Fact]
    public void A_lost_call_is_repeated_after_longer_and_longer_pauses()
    {
        // Taken before the first call is lost. Three calls are dropped and the fourth gets
        // through, so the pauses add up to at least six seconds. The upper limit leaves room for a
        // slow machine.
        var begun = Clock.Real;
        Fault("Drop", "/api/registry/status", 3);
        Until(() => CanStart);
        // One, two and three seconds.
        Assert.InRange(Clock.Real - begun, 6, 60);
    }

    [Theory]
    [InlineData("/accounts/create")]
    [InlineData("/accounts/load")]
    public void A_player_whose_account_cannot_be_opened_can_try_again(string call)
    {
        // An account is loaded only if there is one, so this case first plays a whole launch and
        // then begins another.
        if (call == "/accounts/load")
        {
            EnterGame();
            Start();
        }
        Fault("Error", call, code: "BROKEN", status: 400);
        Until(() => CanStart);
        ServerListManager.instance!.GoToServer();
        Question().OnCancel();
        // The fault is not cleared, so it must have been used up by the failed try.
        EnterGame();
        Assert.Equal(1000, GoldOnServer);
    }

    [Fact]
    public void A_guest_who_cannot_be_looked_up_keeps_the_account()
    {
        EnterGame();
        var account = UserHelper.GetAccountId();
        Start();
        // Without the checked account and the token the client has to look the guest up again, and
        // that is the call that fails.
        UserHelper.SetCheckedAccount("");
        UserHelper.SetFederatedToken("");
        Fault("Error", "/auth/v2/mapping", code: "BROKEN", status: 400);
        Until(() => CanStart);
        ServerListManager.instance!.GoToServer();
        Assert.Equal(TextProvider.GetText("GENERIC_LOGIN_ERROR_TEXT", "CMF"), Question().description.text);
        Question().OnOk();
        EnterGame();
        // A failed lookup must not be taken for a missing account, which would give the guest a
        // new one.
        Assert.Equal(account, UserHelper.GetAccountId());
    }

    /// The content of the last story is still there, but the check may replace it.
    [Fact]
    public void A_guest_who_starts_over_waits_for_the_check_for_new_content()
    {
        EnterGame();
        Start();
        Until(() => CanStart);
        // Stops the login at the title, so that the guest can be reset while the content of the
        // old story lies in the cache.
        Fault("Error", "/identity/token", code: "BROKEN", status: 400);
        ServerListManager.instance!.GoToServer();
        Question().OnOk();
        User.instance.ResetGuestAccount();
        Fault("Drop", "catalog_", 1000);
        ServerListManager.instance.GoToServer();
        Assert.Equal(TextProvider.GetText("DLC_NETWORK_ERROR_TITLE"), Question().title.text);
        Question().OnOk();
        Frames(50);
        // The title is ready for another try, but no account was loaded: the client did not go on
        // with the old content when the check failed.
        Assert.Equal((true, false), (CanStart, User.instance.IsAccountLoaded()));
    }

    [Fact]
    public void A_new_player_without_a_connection_to_the_content_can_try_again()
    {
        Fault("Drop", "catalog_", 1000);
        Until(() => CanStart);
        ServerListManager.instance!.GoToServer();
        Assert.Equal(TextProvider.GetText("DLC_NETWORK_ERROR_TITLE"), Question().title.text);
        Question().OnOk();
        server.Services.Faults.Clear();
        // Cancelling takes some frames. The title must have left the loading state before the game
        // is entered.
        Until(() => !ServerListManager.instance.IsLoadingServer());
        EnterGame();
    }

    [Fact]
    public void Each_failure_of_the_sign_in_has_its_own_message()
    {
        Until(() => CanStart);
        // The error's number is handed to each text, whether or not the text shows it. The popup
        // must be gone before the next round, or the next question could still be the old one.
        foreach (
            var (error, key) in new[]
            {
                (IdentityError.WrongSecret, "LOGIN_WRONG_SECRET_TEXT"),
                (IdentityError.UnknownName, "LOGIN_UNKNOWN_NAME_TEXT"),
                (IdentityError.NetworkRequestFailed, "NETWORK_ERROR_TEXT"),
                (IdentityError.UserNotFound, "LOGIN_FORGOTTEN_TEXT"),
                (IdentityError.Other, "GENERIC_LOGIN_ERROR_TEXT"),
            }
        )
        {
            FederatedLogin.instance.HandleLoginError(error);
            Assert.Equal(TextProvider.GetText(key, $"{(int)error}"), Question().description.text);
            Question().OnOk();
            Until(() => Popup<GenericErrorPopup>() == null);
        }
        // A player who cancels has made the choice knowingly, so no message may appear.
        FederatedLogin.instance.HandleLoginError(IdentityError.Cancelled);
        Frames(5);
        Assert.Null(Popup<GenericErrorPopup>());

        // The player is still known to the identity service, but not as the owner of this account.
        EnterGame();
        // The same error had the general message in the loop above. With an account loaded and
        // another open id, it must have the message about the logout.
        UserHelper.SetOpenId("somebody else");
        FederatedLogin.instance.HandleLoginError(IdentityError.Other);
        Assert.Equal(TextProvider.GetText("GENERIC_LOGIN_LOGOUT_ERROR_TEXT", $"{(int)IdentityError.Other}"), Question().description.text);
    }

    [Fact]
    public void The_statistics_begin_after_the_first_steps_and_tell_milestones_once()
    {
        // Reads the log line by line, each a JSON object with an "event", and keeps the wanted
        // names in the order in which they were written.
        string[] Told(params string[] names) =>
            [
                .. File.ReadLines(EventLog.Path)
                    .Select(l => System.Text.Json.JsonDocument.Parse(l).RootElement.GetProperty("event").GetString()!)
                    .Where(names.Contains),
            ];
        // It is the same for all tests of this program.
        TrackingManager.isInit = false;
        File.Delete(EventLog.Path);
        Start();
        EnterGame();
        Assert.False(File.Exists(EventLog.Path));
        for (var i = 0; i < 2; i++)
        {
            Start();
            EnterGame();
        }
        // The first launch, with the first steps, wrote no log at all. Of the two after it, both
        // tell of opening and login, but the app launch is told once, as all three run in one
        // program.
        Assert.Equal(["app launch", "app open", "login", "app open", "login"], Told("app launch", "app open", "login"));
        // Goes from level 3 to 4 and from 4 to 5. Only the second change reaches the milestone.
        foreach (var level in new[] { 4, 5 })
            UserInfo.Get().TakeLoots(new() { changes = [new PlayerLevelChangeTracer { oldValue = level - 1, newValue = level }] });
        Assert.Single(Told("Reach level 5"));
        // The test gave the level changes to the client itself, so the server has no part in them.
        isOneSided = true;
    }

    [Fact]
    public void A_player_whose_disk_is_too_small_is_told_how_much_is_missing()
    {
        // Counted in units of 2 to the power of 20 bytes. It must be a long: 10,000 shifted by 20
        // is 10,485,760,000, more than an int can hold.
        const long missing = 10_000;
        Publish("5ace5ace5ace");
        var catalogue = Path.Combine(folder, "published", "catalog_5ace5ace5ace.json");
        // The free space plus the missing part, so the disk falls short by just that part, however
        // full it is.
        var length = AssetCache.FreeSpaceAt(folder) + (missing << 20);
        File.WriteAllText(
            catalogue,
            System.Text.RegularExpressions.Regex.Replace(File.ReadAllText(catalogue), "\"length\":[0-9]+", $"\"length\":{length}")
        );
        Until(() => CanStart);
        ServerListManager.instance!.GoToServer();
        // Joins the digits before the first full stop, so separators do not matter: "10,000 MB"
        // gives 10000.
        var megabytes = new string([.. Question().description.text.TakeWhile(c => c != '.').Where(char.IsAsciiDigit)]);
        // Other programs use the same disk.
        Assert.InRange(long.Parse(megabytes), missing / 2, missing * 2);
    }
}
