using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Tarnwick.Server.Accounts;
using Tarnwick.Server.Company;

namespace Tarnwick.Server.Rules;

/// Sends letters, among them those that come by themselves: to new and returning players, and with the prizes of events.
static class Letters
{
    /// The most letters in an inbox. A new one replaces the oldest, but none with gifts that were not collected.
    const int most = 200;
    static readonly TimeSpan aWhile = TimeSpan.FromDays(21);

    /// <param name="letter">Its title and content are names of texts.</param>
    public static void Send(StoredAccount account, DateTime now, InboxMessage letter)
    {
        var inbox = account.server.inbox;
        if (inbox.Count >= most && inbox.Find(l => l is not { IsGift: true, consumed: false }) is { } oldest)
            inbox.Remove(oldest);
        (letter.id, letter.scheduledTime) = (account.server.nextMessage++, TimeSyncManager.ToServerTimeString(now.Ticks)!);
        inbox.Add(letter);
    }

    /// To the player who calls. A gift tells until when it can be collected.
    static void Send(Call call, InboxMessage letter)
    {
        if (letter.IsGift)
            letter.expirationTime = TimeSyncManager.ToServerTimeString(call.Now.AddHours(call.Catalogue.hourAutoExpire).Ticks)!;
        Send(call.Account, call.Now, letter);
    }

    public static void SendGift(Call call, InboxNotificationData words, IEnumerable<Loot> loots) =>
        Send(
            call,
            new()
            {
                kind = "Gift",
                title = words.title,
                content = words.content,
                payload = Payload(loots.SelectMany(LootDice.Roll)),
            }
        );

    /// The gifts of a letter, and for letters about an event the rank that was reached.
    static string Payload(IEnumerable<(ItemData Item, long Amount)> gifts, int eventId = 0, int top = 0) =>
        Json.Write(
            new
            {
                eventId,
                top,
                receivables = gifts
                    .Select(g => new
                    {
                        type = (int)g.Item.itemType,
                        instanceId = g.Item.internalId,
                        quantity = g.Amount,
                    })
                    .ToList(),
            }
        );

    /// Sends the prizes of an event. The words get the event's name as {0} and the rank as {1}.
    public static void SendResult(
        Call call,
        EventData happening,
        IEnumerable<Loot> loots,
        int place = 0,
        InboxNotificationData? words = null
    ) =>
        Send(
            call,
            new()
            {
                kind = happening is HeroEventData ? "HERO_EVENT" : "LEADERBOARD_REWARD",
                title = words?.title ?? "EVENT_RESULT_TITLE",
                content = words?.content ?? (place > 0 ? "EVENT_RESULT_PLACE_TEXT" : "EVENT_RESULT_TEXT"),
                payload = Payload(loots.SelectMany(LootDice.Roll), happening.internalId, place),
            }
        );

    /// Sends a letter of `company.json`, once for each occasion.
    public static void FromTheHouse(Call call, string name, string occasion = "")
    {
        if (!call.Account.server.letters.Add(name + occasion))
            return;
        var letter = CompanyBook.Current.Letters[name];
        var names = call.Catalogue.names;
        List<(ItemData, long)> gifts =
        [
            .. from words in letter.loots.Select(l => l.Split(' '))
            let item = names.Find<ItemData>(words[1])
            where item != null
            select (item, long.Parse(words[0], System.Globalization.CultureInfo.InvariantCulture)),
        ];
        Send(
            call,
            new()
            {
                kind = gifts.Count > 0 ? "Gift" : "TEXT",
                title = letter.text + "_TITLE",
                content = letter.text + "_TEXT",
                payload = Payload(gifts),
            }
        );
    }

    /// Sends what has become due since the last login.
    public static void Bring(Call call)
    {
        var player = call.Player;
        if (player.hasCompletedTheFTUE)
        {
            var last = DateTimeOffset.FromUnixTimeMilliseconds(call.Account.stats.previousLoginTime).UtcDateTime;
            if (SeasonStart(call) is { } season && season > last)
                FromTheHouse(call, "season", $" {season:yyyy-MM-dd}");
            if (call.Now - last > aWhile)
                FromTheHouse(call, "lost-and-found", $" {call.Now:yyyy-MM-dd}");
            if (LastPage(call.Catalogue) is { } battle && call.Facts.IsBattleFinished(battle))
                FromTheHouse(call, "last-page");
            if (call.Services.Guilds.Of(Sessions.UserNumberOf(call.AccountId)) != null)
                FromTheHouse(call, "guild");
        }
        BringPrizes(call);
    }

    /// Sends the prizes of events that have ended.
    public static void BringPrizes(Call call)
    {
        foreach (var (board, rank, reward) in call.Services.Boards.Rewards(Sessions.UserNumberOf(call.AccountId)))
            SendResult(call, board.Event, reward.loots, rank, board.Data.rewardNotification);
    }

    static DateTime? SeasonStart(Call call) =>
        call
            .Services.World.Timetable.Between(call.Now, call.Now, new HashSet<ScheduleKind> { ScheduleKind.Mission })
            .FirstOrDefault(e => e.IsOpen(call.Now) && e.Record is MissionListData { type: MissionListData.Type.SEASON_PASS })
            ?.Start;

    static int? LastPage(GameDataManager world) => world.GetRegionList(BattleModeEnum.NORMAL)?.regionList.LastOrDefault()?.EndBattleId;
}
