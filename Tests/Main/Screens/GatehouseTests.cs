/*
 * Checks the profile, the settings and the rooms of the gatehouse against two books, and tests
 * when the player is asked for a rating. The reading tests go through their screens with Read and
 * finish with Compare. Letters are written into the server's account by SendLetters and reach the
 * client only when the inbox loads its notifications. The rating tests call ShowIfUnrated again
 * and again and look whether a popup comes up.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Minigames;
using Tarnwick.Main.Menus.Profile;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Tests.Client;
using Xunit;

namespace Tarnwick.Tests.Main.Screens;

/// The player's profile, the settings and the rooms of the gatehouse.
public sealed class GatehouseTests : ScreenGame
{
    /// <summary>
    /// The Game part makes "bedtime" the order of minigames in use; the record alone would only
    /// define it.
    /// </summary>
    protected override SmallWorld.More More =>
        new("""{ "minigame order bedtime": { "games": ["song", "nap"] } }""", Game: "\"minigameOrder\": \"bedtime\"");

    [Fact]
    public void The_profile_and_the_settings_read_as_in_their_book()
    {
        Begin();
        Read(() => new ProfilePopupData());
        Read(() => new ProfileRenameNavigationLayerData("Maren"));
        Read(() => At(ScreenType.SETTINGS));
        Read(() => At(ScreenType.RATING_POPUP));
        Read(() => At(ScreenType.END_STORY_POPUP));
        Read(() => At(ScreenType.IDLE_POPUP));
        Read(() => new UnitListMenuData());
        Read(() => new LevelUpPopupData(1, 2));
        Compare("profile");
    }

    [Fact]
    public void The_rooms_of_the_gatehouse_read_as_in_their_book()
    {
        Begin();
        AtServer(SendLetters);
        User.instance.Inbox.LoadNotifications();
        // SendLetters writes three letters, so one more must already be in the inbox to make four.
        Until(() => User.instance.Inbox.messages.Count == 4);
        Read(() => At(ScreenType.CONCIERGERIE));
        Read(() => At(ScreenType.MINIGAME_LIST));
        // Presents that are marked as read still wait to be collected.
        Read(() => At(ScreenType.INBOX), without: ["today", "INBOX_COLLECT_ALL"]);
        Read(() => At(ScreenType.INBOX), without: ["today"]);
        // Three new letters with new ids, so the last reading finds presents that the readings
        // before have not touched.
        AtServer(SendLetters);
        User.instance.Inbox.LoadNotifications();
        Read(() => At(ScreenType.INBOX));
        Read(() => new MinigameNavigationLayerData(SceneType.MENU, GameDataManager.Current!.GetMinigameDataList()[8]));
        Read(() => new MinigameResultData(GameDataManager.Current!.GetMinigameDataList()[8], []));
        Compare("gatehouse");
    }

    [Fact]
    public void A_rating_is_asked_for_until_it_is_given_or_refused()
    {
        Begin();
        // Tries to bring up the question and gives it 30 frames to appear. The popup before must
        // be gone by then, or it would be taken for a new one; hence the frames after each
        // OnLaterButton.
        bool Asks()
        {
            RatingPopup.ShowIfUnrated();
            Frames(30);
            return Popup<RatingPopup>() != null;
        }
        Assert.True(Asks());
        Popup<RatingPopup>()!.OnLaterButton();
        Frames(30);
        Assert.True(Asks());
        // With the toggle on, the same button refuses for good instead of putting the question
        // off.
        Popup<RatingPopup>()!.owner.GetBelow<Toggle>()!.isOn = true;
        Popup<RatingPopup>()!.OnLaterButton();
        Frames(30);
        Assert.False(Asks());
    }

    [Fact]
    public void A_rating_is_given_with_stars_and_thanked_for()
    {
        Begin();
        RatingPopup.ShowIfUnrated();
        // The first press leads to the stars. World.Find runs only after it, because C# evaluates
        // the calls to the left before the argument, so the star may appear just then.
        robot.Wait(0.5f).Press("RATING_POPUP_RATE").Press(World.Find("Star4")!).Wait(0.1f);
        Assert.Equal(4, Popup<RatingPopup>()!.owner.GetAllBelow<Piece>().Count(p => p.Name == "star-on"));
        // The same button a second time now hands in the four stars.
        robot.Press("RATING_POPUP_RATE");
        Until(() => !Navigation.IsPopupActive && robot.Sees("RATING_POPUP_THANKS"));
        RatingPopup.ShowIfUnrated();
        Assert.False(Navigation.IsPopupActive);

        // Whoever has rated an older version is asked again. All versions save theirs under this key.
        UserHelper.SetUserKeyValue("lyCbR2azrgLEPFzRGJzzm", "0.9.0");
        RatingPopup.ShowIfUnrated();
        Frames(30);
        // This text belongs to the question after an update, so seeing it shows that the old
        // version was recognised.
        Assert.True(robot.Sees("RATING_UPDATE_POPUP_TEXT"));
    }

    /// A present, one that can be collected for another hour, and news.
    void SendLetters()
    {
        var account = server.Services.LoadAccount(long.Parse(UserHelper.GetAccountId()))!;
        // Adds a letter under the next free number. The text key follows from the title, so "NEWS"
        // gets "NEWS_TEXT", and with 0 minutes the expiration time stays empty.
        void Send(string kind, string title, string payload, int minutes = 0) =>
            account.server.inbox.Add(
                new()
                {
                    id = account.server.nextMessage++,
                    kind = kind,
                    title = title,
                    content = title + "_TEXT",
                    payload = payload,
                    scheduledTime = TimeSyncManager.ToServerTimeString(server.Services.Clock.Now.Ticks)!,
                    expirationTime =
                        minutes > 0 ? TimeSyncManager.ToServerTimeString(server.Services.Clock.Now.AddMinutes(minutes).Ticks)! : "",
                }
            );
        Send("Gift", "PRESENT", """{ "receivables": [{ "instanceId": 1, "quantity": 10 }, { "instanceId": 3, "quantity": 7 }] }""");
        // 62 minutes leave a little over an hour, even when some time passes before the inbox is
        // read.
        Send("Gift", "LATE_PRESENT", """{ "receivables": [{ "instanceId": 1, "quantity": 15 }] }""", 62);
        Send("TEXT", "NEWS", "{}");
        // The three letters were added to one loaded account, so saving it once is enough to store
        // them together.
        server.Services.SaveAccount(account);
    }
}
