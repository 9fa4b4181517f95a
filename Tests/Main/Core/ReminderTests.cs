/*
 * Tests when reminders are shown while the game runs, and which are left for another process when
 * it closes. The tests move the server's clock to a Saturday noon, set the end of the idle chest
 * by hand and catch what is shown through showOutside, which is used while the game has no focus.
 * Time then passes in frames or in one jump of many hours.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Main.Core;

public sealed class ReminderTests : OnlineGame
{
    /// <summary>
    /// With the clock at Saturday noon, Monday begins in 36 hours. The season's reminder is due 60
    /// minutes earlier, after 35 hours; the weekly one, 8640 minutes or six days ahead, is already
    /// past, and the endless missions have no end to warn of. The wish is free again 300 minutes
    /// after it was taken, so after 5 hours. The other offer needs battle 3, which this player has
    /// not won, so it must not appear.
    /// </summary>
    protected override SmallWorld.More More =>
        new(
            """
            {
                "missions daily": {
                    "id": 9, "minuteBeforeNotification": 180, "titleLocalNotification": "ERRANDS_END",
                    "missions": [{ "id": 1, "enabled": true, "loca": "GROW", "objectives": [{ "type": "LEVEL_UP_UNIT", "goal": 5 }], "loots": ["1 gold"] }],
                },
                "missions weekly": { "id": 10, "minuteBeforeNotification": 8640, "titleLocalNotification": "WEEK_ENDS" },
                "missions season": { "id": 13, "minuteBeforeNotification": 60, "titleLocalNotification": "SEASON_ENDS" },
                "missions endless": { "id": 14, "minuteBeforeNotification": 60, "titleLocalNotification": "NEVER" },
                "offer wish": { "id": 11, "prefabs": [{}], "activeRefreshTime": 300, "cost": { "kind": "items", "free": true }, "loots": ["1 gold"] },
                "offer later": { "id": 12, "requiredBattleId": 3, "prefabs": [{}], "activeRefreshTime": 600, "cost": { "kind": "items", "free": true }, "loots": ["1 gold"] },
                "shop section stall": { "id": 1, "offers": ["later", "wish"] }, "shop tab all": { "sections": ["stall"] }, "shop market": { "tabs": ["all"] },
            }
            """,
            "\"missions daily\": \"every day\", \"missions weekly\": \"every Monday\", \"missions season\": \"every Monday\", \"missions endless\": \"always\", \"castle tower\": \"every Monday\"",
            "\"castleId\": \"castle tower\", \"shopMenuList\": [\"market\"]"
        );

    [Fact]
    public void Reminders_appear_once_and_only_if_they_are_enabled()
    {
        // A Saturday: the errands end at midnight, the castle on Monday.
        server.Services.Clock.Now = new DateTime(2027, 1, 2, 12, 0, 0, DateTimeKind.Utc);
        EnterGame();
        var (reminders, said) = (LocalNotificationsManager.instance, new List<string>());
        reminders.showOutside = (title, _) =>
        {
            said.Add(title);
            return true;
        };
        World.SetFocused(false);
        var idle = UserInfo.Get().IdleManager;
        idle.statusMap[1] = new();
        idle.Init();
        void FillAfter(int seconds) => idle.endTime = TimeSyncManager.GetCurrentServerTime() + seconds * 1000L;
        // The chest is full after 12 seconds and the next check comes at most 5 later, so 18
        // seconds of 60 frames are enough.
        void LetTowersFill()
        {
            FillAfter(12);
            // Reminders are checked every five seconds.
            Frames(18 * 60);
        }
        UserHelper.SetReminded(Reminder.IdleFull, false);
        LetTowersFill();
        Assert.Empty(said);
        // There is nothing to leave behind yet; Reminder.WhenClosed is switched on further down.
        Assert.Null(reminders.Leave());

        UserHelper.SetReminded(Reminder.IdleFull, true);
        LetTowersFill();
        Assert.Equal(["NOTIFICATION_IDLE_FULL_TITLE"], said);

        // When the game is closed, another process shows the reminders until the game starts again.
        UserHelper.SetReminded(Reminder.WhenClosed, true);
        // The castle's reset is worth a reminder only to a player who has begun it, and the free
        // offer only after it was taken once, so both are done here.
        UserInfo.Get().CastleHistoryManager.StartCastle(1, () => { });
        var wish = new ShopPurchase();
        wish.Init(GameDataManager.Current!.GetShopDataList()[11], 1);
        wish.OnPurchaseConfirmed();
        Until(() => Popup<PopupResultRewards>() != null && NetworkHelper.instance.IsIdle);
        FillAfter(3600);
        // Fire times are in the time of this computer, not of the server, and are therefore
        // compared with UtcNow. Rounding to hours hides the seconds that the test itself takes.
        var left = reminders.Leave()!;
        Assert.Equal(
            [
                ("NOTIFICATION_IDLE_FULL_TITLE", 1),
                ("NOTIFICATION_FREE_FROG_TITLE", 5),
                ("NOTIFICATION_INACTIVE_TITLE", 24),
                ("SEASON_ENDS", 35),
                ("NOTIFICATION_RESET_CASTLE_TITLE", 36),
                ("NOTIFICATION_INACTIVE_TITLE", 72),
            ],
            left.notifications.Select(n => (n.title, (int)Math.Round((n.fireTime - DateTime.UtcNow).TotalHours)))
        );
        var errands = left.notifications.Find(n => n.title == "SEASON_ENDS")!;
        // A reminder also knows when it becomes pointless: this one is due an hour before the
        // missions end, and holds until then.
        Assert.Equal(TimeSpan.FromHours(1), errands.until - errands.fireTime);
        Assert.Equal(left.name, LeftReminders.Read(folder)!.name);
        // This one was shown by the other process.
        left.notifications.Add(new() { title = "OVER", fireTime = DateTime.UtcNow.AddHours(-1) });
        left.Write(folder);
        // The new game takes over the file and removes it. Of its reminders, the one whose time
        // has passed is dropped.
        Start();
        Frames(2);
        Assert.Null(LeftReminders.Read(folder));

        // They go on if the player does not enter the game.
        Assert.Equal(
            left.notifications.SkipLast(1).Select(n => n.title),
            LocalNotificationsManager.instance.Leave()!.notifications.Select(n => n.title)
        );
    }

    /// The player minimises the game on a Saturday, and wants to know when the idle chest is full. Returns the titles of what is shown.
    List<string> LookAway()
    {
        server.Services.Clock.Now = new DateTime(2027, 1, 2, 12, 0, 0, DateTimeKind.Utc);
        EnterGame();
        List<string> said = [];
        LocalNotificationsManager.instance.showOutside = (title, _) =>
        {
            said.Add(title);
            return true;
        };
        World.SetFocused(false);
        World.SetPaused(true);
        return said;
    }

    /// <summary>
    /// The end is set after Init, so that it holds whatever Init has worked out.
    /// </summary>
    static void FillIdleChestInAnHour()
    {
        var idle = UserInfo.Get().IdleManager;
        idle.statusMap[1] = new();
        idle.Init();
        idle.endTime = TimeSyncManager.GetCurrentServerTime() + TimeUnit.HOUR_IN_MS;
    }

    /// <summary>
    /// The jump of 37 hours leads to Monday at one o'clock, past the end of the daily and the
    /// season's missions. A full chest stays full, so only its reminder is still of use.
    /// </summary>
    [Fact]
    public void After_a_long_sleep_nobody_is_reminded_of_errands_that_are_over()
    {
        var said = LookAway();
        FillIdleChestInAnHour();
        robot.Wait(12);
        Later(TimeSpan.FromHours(37));
        robot.Wait(12);
        Assert.Equal(["NOTIFICATION_IDLE_FULL_TITLE"], said);
    }

    /// <summary>
    /// The chest is due after 1 hour and the castle after 36, so both are late after the jump. Each
    /// check shows only one: 3 seconds after the first there is still a single title, and after 7
    /// the next check has brought the second.
    /// </summary>
    [Fact]
    public void Reminders_that_are_due_at_once_come_one_after_the_other()
    {
        var said = LookAway();
        var isOpen = false;
        UserInfo.Get().CastleHistoryManager.StartCastle(1, () => isOpen = true);
        Until(() => isOpen);
        FillIdleChestInAnHour();
        robot.Wait(12);
        Later(TimeSpan.FromHours(37));
        Until(() => said.Count > 0);
        robot.Wait(3);
        Assert.Single(said);
        robot.Wait(4);
        Assert.Equal(["NOTIFICATION_IDLE_FULL_TITLE", "NOTIFICATION_RESET_CASTLE_TITLE"], said);
    }

    [Fact]
    public void Who_looks_at_the_game_is_reminded_there()
    {
        EnterGame();
        // The game keeps its focus here, so a reminder that goes outside fails the test.
        LocalNotificationsManager.instance.showOutside = (_, _) => throw new InvalidOperationException("The player looks at the game");
        var idle = UserInfo.Get().IdleManager;
        idle.statusMap[1] = new();
        idle.Init();
        idle.endTime = TimeSyncManager.GetCurrentServerTime() + 6000;
        Until(() => robot.Sees("NOTIFICATION_IDLE_FULL_TITLE"));
    }
}
