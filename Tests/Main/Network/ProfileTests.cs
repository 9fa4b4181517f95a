/*
 * Exercises public player profiles, online times, and the popups for the own page, picture and
 * name, in a real game that talks to a real server. Each test enters the game first, then calls
 * the profile helper directly or works the popups as a player would, and waits with Until for
 * callbacks, screens or idle network. Uploads and downloads are judged by the server's request
 * log, which keeps growing during a test, so several tests note a count first and compare against
 * it. When a test ends, the base class also compares the account in the game with the one on the
 * server, unless the test has set isOneSided.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Profile;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.Network;

/// What players can see of each other.
public sealed class ProfileTests : OnlineGame
{
    /// <summary>
    /// The tests rely on these numbers: pictures 30 and 31 are listed, while 32 is hidden until its
    /// objective is met. The mines have two regions with 2 + 1 = 3 battles, which is where the
    /// "1/3" on the profile page comes from.
    /// </summary>
    protected override SmallWorld.More More =>
        new(
            """
            {
                "picture owl": { "id": 30, "picture": "portrait/owl" }, "picture cat": { "id": 31, "picture": "portrait/cat" }, "picture ghost": { "id": 32, "picture": "portrait/ghost", "hide": true, "objectives": [{ "type": "UP_PLAYER_LEVEL", "goal": 2 }] },
                "battle gold-1": { "id": 40, "mode": "FARMING" }, "battle gold-2": { "id": 41, "mode": "FARMING" }, "region gold": { "mode": "FARMING", "battles": ["battle gold-1", "battle gold-2"] },
                "battle clover-1": { "id": 42, "mode": "FARMING" }, "region clover": { "mode": "FARMING", "battles": ["battle clover-1"] },
                "region list mines": { "regions": ["gold", "clover"] }, "game mode mines": { "mode": "FARMING", "regions": "mines" },
            }
            """
        );

    /// <summary>
    /// Account 9 is a copy of the player's own account under another id and name, so unit 7 is
    /// expected in it. Its public id is 100000009.
    /// </summary>
    [Fact]
    public void The_profile_of_another_player_is_loaded_once_a_day()
    {
        EnterGame();
        var services = server.Services;
        services.Store.Execute("INSERT INTO accounts (id) VALUES (9)");
        var other = services.LoadAccount(long.Parse(UserHelper.GetAccountId()))!;
        other.id = 9;
        // A gap and a tag in the name show that it is neither formatted nor read as markup on its
        // way to the popup.
        other.player.name = "Ada {0} <b>";
        services.SaveAccount(other);

        var seen = new List<PlayerData?>();
        // Two calls before any answer and a third after it must share a single request, yet each
        // callback gets the profile.
        UserGeneratedContentHelper.DownloadPublicProfile("100000009", seen.Add);
        UserGeneratedContentHelper.DownloadPublicProfile("100000009", seen.Add);
        Until(() => seen.Count == 2);
        UserGeneratedContentHelper.DownloadPublicProfile("100000009", seen.Add);
        Assert.All(seen, p =>
            Assert.Equal(("Ada {0} <b>", 7), (p!.GetFriendlyName(), Assert.Single(p.GetUnitList()).unitData!.internalId))
        );
        // Their page shows the same.
        Assert.Equal("Ada {0} <b>", ProfilePopup.Open(new(seen[0]))!.uiName.text);
        // Gives a superfluous second request time to reach the log before the count.
        Frames(20);
        Assert.Single(Requests(1, "100000009/ugcdata.json"));

        // An id that is no plain number still gets its callback, with null, so callers are not
        // left waiting.
        UserGeneratedContentHelper.DownloadPublicProfile("nobody/../100000009", seen.Add);
        Until(() => seen.Count == 4);
        Assert.Null(seen[3]);

        // Also after a restart.
        Start();
        // The restart resets the helper but keeps the data folder, and the server with its log
        // runs on.
        EnterGame();
        UserGeneratedContentHelper.DownloadPublicProfile("100000009", seen.Add);
        Until(() => seen.Count == 5);
        Assert.Equal("Ada {0} <b>", seen[4]!.GetFriendlyName());
        // Counts only answers with status 200 over both runs. A request after the restart may
        // appear with another status, but the whole profile may be delivered just once.
        Assert.Single(Requests(1, "100000009/ugcdata.json"), r => r.EndsWith("200", StringComparison.Ordinal));
    }

    [Fact]
    public void Made_up_players_have_profiles_like_real_ones()
    {
        EnterGame();
        var reader = server.Services.Company.Readers.MaxBy(r => r.Evenings(server.Services.Clock.Now))!;
        PlayerData? seen = null;
        UserGeneratedContentHelper.DownloadPublicProfile(reader.Id.ToString(), p => seen = p);
        Dictionary<string, DateTime>? online = null;
        OnlineTimeHelper.GetOnlineTime([reader.Id.ToString()], times => online = times);
        Until(() => seen != null && online != null);
        Assert.Equal((reader.Name, reader.Id.ToString()), (seen!.GetFriendlyName(), seen.UserId));
        Assert.Equal(7, Assert.Single(seen.GetUnitList()).unitData!.internalId);
        Assert.Equal(4, seen.GetProgress()[0]);
        Assert.InRange(online![reader.Id.ToString()], server.Services.Clock.Now.AddDays(-100), server.Services.Clock.Now);
        // The limit lies between 58 and 62 minutes: up to 58 counts as online, 62 as away. With
        // false as second argument even one minute is away, and a default time gives no state at
        // all.
        Assert.Equal(
            [OnlineTimeState.ONLINE, OnlineTimeState.ONLINE, OnlineTimeState.AFK],
            new[] { 1, 58, 62 }.Select(m => OnlineTimeHelper.GetTimeGone(server.Services.Clock.Now.AddMinutes(-m), true).Item2)
        );
        Assert.Equal(OnlineTimeState.AFK, OnlineTimeHelper.GetTimeGone(server.Services.Clock.Now.AddMinutes(-1), false).Item2);
        Assert.Equal(OnlineTimeState.NONE, OnlineTimeHelper.GetTimeGone(default, true).Item2);
    }

    [Fact]
    public void A_profile_shows_name_picture_and_guild()
    {
        // The victory below is entered only in the game, so the comparison with the server at the
        // end would fail without this.
        isOneSided = true;
        EnterGame();
        var mine = ProfilePopup.Open(new())!;
        Assert.Equal((UserInfo.Get().Name, UserHelper.LoadAccountUid()), (mine.uiName.text, mine.uiID.text));
        mine.Close();
        Until(() => !Navigation.IsPopupActive);
        // In the mines each victory counts, also in the profile that lists of players open.
        UserInfo
            .Get()
            .BattleHistoryManager.FinishBattle(GameDataManager.Current!.GetBattleDataList()[42], new() { isVictory = true }, null);
        UserGeneratedContentHelper.SetDirty(UGCDataDirty.Progress);
        PlayerData? seen = null;
        // The loop uses the result at once without waiting, so the callback for the own profile
        // has to run before this call returns.
        UserGeneratedContentHelper.DownloadPublicProfile(UserHelper.GetUserId(), p => seen = p);
        // The page is opened once without player data and once with the downloaded profile, and
        // both ways must count the one victory among three battles.
        foreach (var record in (ProfilePopupData[])[new(), new(seen)])
        {
            mine = ProfilePopup.Open(record)!;
            Assert.Contains("1/3", mine.owner.Words().Split(" | "));
            mine.Close();
            Until(() => !Navigation.IsPopupActive);
        }
        var guild = server.Services.Company.Guilds[0];
        var reader = guild.Members[0];
        ProfilePopup? theirs = null;
        UserGeneratedContentHelper.DownloadPublicProfile($"{reader.Id}", p => theirs = ProfilePopup.Open(new(p)));
        // The popup opens in the callback, but the name of the guild may appear later, so the test
        // waits for both.
        Until(() => theirs != null && robot.Sees(guild.Text.Name.In("en")));
        Assert.Equal(reader.Name, theirs!.uiName.text);
        Assert.All(theirs.mineOnly, part => Assert.False(part.Active));
    }

    [Fact]
    public void The_selected_picture_is_saved_when_the_popup_closes()
    {
        EnterGame();
        // Reads the picture from the public profile instead of the account. It returns right after
        // the call, so it works only for the own profile, whose callback comes immediately.
        int Shown()
        {
            var picture = 0;
            UserGeneratedContentHelper.DownloadPublicProfile(UserHelper.GetUserId(), p => picture = p!.GetPictureId());
            return picture;
        }
        Assert.NotEqual(31, Shown());
        Assets.Register(Pixels.Read);
        // The sprite awaited at the end has this name, so the key is put into the catalogue before
        // the popups open.
        Assets.Catalogue!.Assets.TryAdd("portrait/cat", 0);
        var profile = ProfilePopup.Open(new())!;
        Navigation.OpenPopup(new(SceneType.MENU, ScreenType.PROFILE_PICTURE_POPUP));
        var wall = Popup<ProfilePicturePopup>()!;
        // Pressing two pictures in turn must leave a single mark, on the second one, which is
        // picture 31.
        robot.Wait(0.5f).Press(wall.pictures.content.owner.Children[0]).Press(wall.pictures.content.owner.Children[1]);
        Assert.Single(wall.owner.GetAllBelow<Piece>(), p => p.Name == "picture-chosen");
        // The header and open lists show the new picture at once.
        string? told = null;
        NotificationManager.instance!.AddListener(Notification.Type.PROFILE_PICTURE, n => told = ((PictureNotification)n).asset?.Key, true);
        wall.OnReturnButton();
        Until(() => Popup<ProfilePicturePopup>() == null);
        Assert.Equal((31, 31), (UserInfo.Get().ProfilePicture, Shown()));
        Assert.Equal("portrait/cat", told);
        Until(() => profile.owner.GetBelow<PlayerPicture>()!.Sprite?.name == "portrait/cat");
    }

    /// The profile is read for the player's own page while it is being uploaded.
    [Fact]
    public void A_picture_that_is_selected_during_an_upload_is_uploaded_next()
    {
        EnterGame();
        var path = UserHelper.GetUserId() + "/ugcdata.json";
        // Select changes the picture only in the game, so the accounts differ at the end.
        isOneSided = true;
        // Waits for the request that entering the game causes, so that the following ones are
        // numbers two and three.
        Requests(1, path);
        Select(31);
        UserGeneratedContentHelper.UploadPublicProfile();
        // Picture 31 is on its way when 30 is marked as changed. Neither the end of that upload
        // nor the reading of the profile may clear the new mark, or the later upload would send
        // nothing and the wait for a third request would fail.
        Select(30);
        UserGeneratedContentHelper.DownloadPublicProfile(UserHelper.GetUserId(), _ => { });
        Requests(2, path);
        LetServerFinish();
        Frames(5);
        UserGeneratedContentHelper.UploadPublicProfile();
        Assert.Equal(3, Requests(3, path).Length);
        // Looking at it is no change.
        LetServerFinish();
        Frames(5);
        UserGeneratedContentHelper.DownloadPublicProfile(UserHelper.GetUserId(), _ => { });
        UserGeneratedContentHelper.UploadPublicProfile();
        // Checked without running a frame, so a request started by the line before would still be
        // waiting here.
        Assert.Equal(0, WebRequest.Waiting);

        static void Select(int picture)
        {
            UserInfo.Get().ProfilePicture = picture;
            UserGeneratedContentHelper.SetDirty(UGCDataDirty.PictureId);
        }
    }

    [Fact]
    public void A_locked_picture_comes_last_and_cannot_be_chosen()
    {
        EnterGame();
        Navigation.OpenPopup(new(SceneType.MENU, ScreenType.PROFILE_PICTURE_POPUP));
        var wall = Popup<ProfilePicturePopup>()!;
        // Some are a surprise until they are unlocked.
        Assert.Equal(3, wall.pictures.content.owner.Children.Count);
        // The locked picture is the last child. Pressing it and closing the popup must leave
        // picture 1.
        robot.Wait(0.5f).Press(wall.pictures.content.owner.Children[^1]).Wait(0.3f);
        wall.OnReturnButton();
        Until(() => !Navigation.IsPopupActive);
        Assert.Equal(1, UserInfo.Get().ProfilePicture);
    }

    [Fact]
    public void The_first_change_of_the_name_is_free_and_shown_at_once()
    {
        EnterGame();
        var profile = ProfilePopup.Open(new())!;
        // The first round uses up the free change, so the second name meets the message about gems
        // instead of the confirmation. Both are answered with OK, and the name stays "Maren".
        foreach (
            var (name, question) in new[] { ("Maren", "PROFILE_RENAME_CONFIRMATION_TEXT"), ("Tilda", "PROFILE_RENAME_ERROR_GEMS_TEXT") }
        )
        {
            Navigation.OpenPopup(new ProfileRenameNavigationLayerData(name));
            robot.Wait(0.5f);
            Popup<ProfileRenamePopup>()!.OnConfirmButton();
            Assert.Contains(question, Question().description.text);
            Question().OnOk();
            // The first change has to be complete before the second round, or that one could still
            // count as free.
            Until(() => NetworkHelper.instance.IsIdle);
            robot.Wait(0.5f);
        }
        Assert.Equal(("Maren", "Maren"), (UserInfo.Get().Name, profile.uiName.text));
        // This is what others will see.
        PlayerData? mine = null;
        UserGeneratedContentHelper.DownloadPublicProfile(UserHelper.GetUserId(), p => mine = p);
        Assert.Equal("Maren", mine!.GetFriendlyName());
    }

    [Fact]
    public void A_player_without_a_name_is_called_somebody()
    {
        EnterGame();
        var services = server.Services;
        services.Store.Execute("INSERT INTO accounts (id) VALUES (9)");
        var other = services.LoadAccount(long.Parse(UserHelper.GetAccountId()))!;
        other.id = 9;
        services.SaveAccount(other);
        PlayerData? seen = null;
        UserGeneratedContentHelper.DownloadPublicProfile("100000009", p => seen = p);
        Until(() => seen != null);
        // Small worlds have no texts, so the key itself stands for the translated word.
        Assert.Equal("PLAYER_SOMEBODY", seen!.GetFriendlyName());
    }

    [Fact]
    public void Who_stays_in_the_game_is_reported_as_online_every_half_an_hour()
    {
        EnterGame();
        Frames(30);
        int Reports() => Requests().Count(r => r.Contains("/api/online/100110/"));
        var before = Reports();
        // 100 seconds in each frame.
        Clock.Scale = 400;
        // A frame of 0.25 seconds at scale 400 is 100 seconds, so 19 frames make 1900 seconds,
        // just over the 1800 of half an hour.
        for (var i = 0; i < 19; i++)
            World.Frame(0.25f);
        Clock.Scale = 1;
        Until(() => Reports() > before);

        // And at once after a pause.
        before = Reports();
        World.SetPaused(true);
        World.SetPaused(false);
        Until(() => Reports() > before);
    }

    [Fact]
    public void Frequent_changes_of_the_profile_are_sent_once_an_hour()
    {
        EnterGame();
        Frames(50);
        int Sent() => Requests().Count(r => r.Contains("PUT ") && r.Contains("ugcdata.json"));
        var before = Sent();
        UserGeneratedContentHelper.Reset();
        for (var i = 0; i < 3; i++)
        {
            UserGeneratedContentHelper.SetDirty(UGCDataDirty.UnitList);
            UserGeneratedContentHelper.UploadHourly();
            Frames(30);
        }
        // The wait ends with the first upload, and the exact count after it shows that the other
        // two changes caused none.
        Until(() => Sent() > before);
        Assert.Equal(before + 1, Sent());
    }

    [Fact]
    public void After_a_refusal_the_former_picture_is_chosen_again()
    {
        EnterGame();
        Navigation.OpenPopup(new(SceneType.MENU, ScreenType.PROFILE_PICTURE_POPUP));
        var wall = Popup<ProfilePicturePopup>()!;
        robot.Wait(0.5f).Press(wall.pictures.content.owner.Children[1]);
        // Planned for one request only, so a second attempt to change the picture would succeed.
        Fault("Error", "/changeProfilePicture", code: "BROKEN", status: 400);
        wall.OnReturnButton();
        Question().OnOk();
        Until(() => Popup<ProfilePicturePopup>() == wall);
        wall.OnReturnButton();
        Until(() => Popup<BasePopup>() == null);
        // Since the fault is used up by now, picture 1 here proves that the popup went back to the
        // former choice and did not send the refused one again.
        Assert.Equal(1, UserInfo.Get().ProfilePicture);
    }

    [Fact]
    public void Whoever_does_not_confirm_a_new_name_can_leave_without_one()
    {
        EnterGame();
        Navigation.OpenPopup(new ProfileRenameNavigationLayerData("Maren"));
        robot.Wait(0.5f);
        Popup<ProfileRenamePopup>()!.OnConfirmButton();
        Question().OnCancel();
        Until(() => Popup<ProfileRenamePopup>() != null);
        Popup<ProfileRenamePopup>()!.OnReturnButton();
        Until(() => Popup<BasePopup>() == null);
    }

    [Fact]
    public void A_profile_that_could_not_be_sent_is_sent_the_next_time()
    {
        EnterGame();
        Frames(50);
        int Sent() => Requests().Count(r => r.Contains("PUT ") && r.Contains("ugcdata.json"));
        var before = Sent();
        UserGeneratedContentHelper.SetDirty(UGCDataDirty.Level);
        Fault("Error", "ugcdata.json");
        // The first upload fails and is logged all the same. The second is sent although nothing
        // was marked again, so a failure must keep the mark.
        for (var attempt = 1; attempt < 3; attempt++)
        {
            UserGeneratedContentHelper.UploadPublicProfile();
            Until(() => Sent() == before + attempt);
            Frames(20);
        }

        // A new level is sent at once.
        Give(150, "experience");
        Until(() => Sent() == before + 3);
    }

    [Fact]
    public void A_new_picture_and_a_new_name_are_sent_when_the_own_page_is_closed()
    {
        EnterGame();
        Frames(50);
        LetServerFinish();
        int Sent() => Requests().Count(r => r.Contains("PUT ") && r.Contains("ugcdata.json"));
        var before = Sent();
        // Opens the own page, makes the change and closes the page again. The number is the total
        // of uploads since the start of the test, not those of this change.
        void Change(int sent, Action what)
        {
            var profile = ProfilePopup.Open(new())!;
            what();
            Until(() => Popup<ProfilePopup>() == profile && NetworkHelper.instance.IsIdle);
            profile.Close();
            Until(() => Sent() == before + sent && Popup<BasePopup>() == null);
        }
        Change(1, () =>
        {
            Navigation.OpenPopup(new(SceneType.MENU, ScreenType.PROFILE_PICTURE_POPUP));
            robot.Wait(0.5f).Press(Popup<ProfilePicturePopup>()!.pictures.content.owner.Children[1]);
            Popup<ProfilePicturePopup>()!.OnReturnButton();
        });
        Change(2, () => Navigation.OpenPopup<ProfileRenamePopup>(new ProfileRenameNavigationLayerData())!.RenameUser("Maren"));
    }

    [Fact]
    public void Enter_confirms_a_name_that_is_still_being_read_but_none_that_is_typed_later()
    {
        EnterGame();
        Navigation.OpenPopup(new ProfileRenameNavigationLayerData());
        var popup = Popup<ProfileRenamePopup>()!;
        var field = popup.owner.GetBelow<InputField>()!;
        // "Ma" is too short, so this Enter is answered with an error and must be forgotten.
        // Otherwise the name would be confirmed by itself once "ren" makes it long enough.
        robot.Wait(0.5f).Type("Ma").Press(Key.Enter).Wait(0.5f);
        Assert.True(robot.Sees("ERR_NAME_TOO_SHORT"));
        PopupManager.ForgetNotifications();
        robot.Wait(0.1f).Press(field.owner).Type("ren").Wait(1);
        Until(() => NetworkHelper.instance.IsIdle);
        Assert.Same(popup, Popup<BasePopup>());
        robot.Type("a").Press(Key.Enter);
        Assert.Contains("PROFILE_RENAME_CONFIRMATION_TEXT", Question().description.text);
    }

    [Fact]
    public void A_name_that_the_server_refuses_can_be_corrected()
    {
        EnterGame();
        Navigation.OpenPopup(new ProfileRenameNavigationLayerData("Maren"));
        robot.Wait(0.5f);
        Popup<ProfileRenamePopup>()!.OnConfirmButton();
        // The request goes out only after the OK below, so the fault can be planned while the
        // confirmation is open.
        Fault("Error", "/accounts/changeName", code: "BROKEN", status: 400);
        Question().OnOk();
        // The confirmation is a popup of the same type, so the text is compared to be sure that
        // the error has taken its place.
        Until(() => Popup<GenericErrorPopup>()?.description.text.Contains("PROFILE_RENAME_ERROR_TEXT") == true);
        Question().OnOk();
        Until(() => Popup<ProfileRenamePopup>()?.owner.GetBelow<InputField>()!.text == "Maren");
        // The rename popup must be back with the typed name, and alone, without a second copy or a
        // leftover message beneath it.
        Assert.Single(Navigation.Popups);
    }
}
