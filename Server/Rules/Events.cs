using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Tarnwick.Server.Accounts;

namespace Tarnwick.Server.Rules;

/// Timed events: entering them, and what may be fought in them. Prizes come by letter.
static class Events
{
    /// The calendar's entries of an event and of its play. The latter is 0 for all but special events.
    readonly record struct Opening(int Id, int Play, DateTime Start, DateTime End);

    [Rules]
    static void AddTo(Routes routes)
    {
        routes.On(Calls.StartEvent, Access.Account, Start);
        routes.On(Calls.EndEvent, Access.Account, End);
    }

    static EventData Find(Call call, int id) => call.Catalogue.registryEventData.Find(id) ?? throw new Refusal("EVENT_NOT_FOUND");

    static Dictionary<int, AccountEvent> Entered(Call call) => call.Player.accountEventManager.enteredEvents;

    /// Null while the event is only announced, and once its play is over.
    static Opening? OpeningOf(Call call, EventData record)
    {
        // A newcomer's event is not in the calendar. It stays until the player ends it.
        if (record.eventSharedData.isTutorial)
            return record.GetTuto() is { } own ? new(own.id, 0, default, default) : null;
        if (call.Open(ScheduleKind.PlayerEvent, record.internalId) is not { } shown)
            return null;
        var play = record switch
        {
            HeroEventData hero => call.Open(ScheduleKind.Castle, hero.castleData.internalId),
            SpecialEventData => call.Open(ScheduleKind.EventGameplay, record.internalId),
            _ => shown,
        };
        return play == null ? null : new(shown.Id, record is SpecialEventData ? play.Id : 0, shown.Start, shown.End);
    }

    static EventStartResponse Start(Call call, EventStartRequest request)
    {
        var record = Find(call, request.playerEventId);
        if (record.eventSharedData.unlockCondtion?.ConditionIsLocked() == true)
            throw new Refusal("EVENT_LOCKED");
        var opening = OpeningOf(call, record) ?? throw new Refusal(IsToldOf(call, record) ? "EVENT_NOT_STARTED" : "EVENT_IS_ALREADY_ENDED");
        var entered = Entered(call);
        if (!entered.TryGetValue(record.internalId, out var run) || !IsOf(run, opening))
            Begin(call, record, entered[record.internalId] = run = Enter(call, record, opening));
        call.Changes.TellRefills(record);
        // The answer carries all mission lists, so all must be up to date.
        MissionPages.Open(call);
        return call.Changes.In(
            new EventStartResponse
            {
                accountEvent = run,
                accountCastle = record is HeroEventData hero ? Castles.Begin(call, hero.castleData.internalId) : null,
                accountMissionsManager = record.MissionList == null ? null : call.Player.accountMissionsManager,
                leaderboardData =
                    run.leaderboardKey == null ? null : call.Services.Boards.StateOf(run.leaderboardKey, call.UserId).leaderboardData,
                battleHistorySummaries = RegionsOf(record)
                    .ToDictionary(
                        r => r.internalId,
                        r => call.Player.accountBattleHistoryManager.battleHistorySummaries.GetValueOrDefault(r.internalId) ?? new()
                    ),
            }
        );
    }

    static bool IsOf(AccountEvent run, Opening opening) => run.schedulerEventId == opening.Id && run.gamePlayEventId == opening.Play;

    /// Mines take turns: a closed one comes again.
    static bool IsToldOf(Call call, EventData record) =>
        record is MiningEventData
        || call.Open(ScheduleKind.PlayerEvent, record.internalId)?.Data is EventScheduleEventData told
            && call.Now.Ticks < told.subEventStartTimeTicks;

    static AccountEvent Enter(Call call, EventData record, Opening opening)
    {
        var guildBoard = call.Services.Boards.GuildsKey(record);
        var guild = guildBoard == null ? null : call.Services.Guilds.Of(Sessions.UserNumberOf(call.AccountId));
        return new()
        {
            schedulerEventId = opening.Id,
            gamePlayEventId = opening.Play,
            startTimeTicks = opening.Start.Ticks,
            endTimeTicks = opening.End.Ticks,
            castleId = (record as HeroEventData)?.castleData.internalId ?? 0,
            leaderboardKey = call.Services.Boards.PlayersKey(record),
            guildLb = guild == null ? null : guildBoard,
            guildId = guild?.Guild ?? 0,
        };
    }

    /// Resets points, tries, energy and regions for a new run. Coins stay.
    static void Begin(Call call, EventData record, AccountEvent run)
    {
        var player = call.Player;
        // A fight of the last run must not count for this one.
        if (call.Account.server.battle is { } open && Of(call, Battles.Find(call, open.battleId)) == record)
            call.Account.server.battle = null;
        player.accountBoostManager?.RemoveBoosts(record.GetAdsIds() ?? []);
        if (record is RulesEventData { ScoreItem: { } score })
            Set(call, score, 0);
        if (record is MiningEventData mine)
            Set(call, mine.tryResource, mine.tryCount);
        if (record is not SpecialEventData fair)
            return;
        run.energyItemMap[fair.Energy.Item!.internalId] = new() { startTime = call.ServerTime };
        Set(call, fair.Energy.Item, Math.Max(fair.Energy.Limit, call.Facts.GetQuantity(fair.Energy.Item)));
        foreach (var region in RegionsOf(fair))
            player.accountBattleHistoryManager.battleHistorySummaries[region.internalId] = new();
    }

    static void Set(Call call, ItemData item, long amount) => call.Changes.Item(item, amount - call.Facts.GetQuantity(item));

    /// The regions that begin anew with each run. Mines do not.
    static IEnumerable<RegionData> RegionsOf(EventData record) =>
        record is SpecialEventData fair ? fair.difficulties.Select(d => d.region) : [];

    /// Only a newcomer's event is ended by its player, once its castle is completed.
    static BaseResponse End(Call call, EventStartRequest request)
    {
        var record = Find(call, request.playerEventId);
        if (record is not HeroEventData { eventSharedData.isTutorial: true } hero || !Entered(call).ContainsKey(record.internalId))
            throw new Refusal("EVENT_NOT_FOUND");
        if (call.Player.accountCastleManager.accountCastleMap.GetValueOrDefault(hero.castleData.internalId)?.IsCompleted() != true)
            throw new Refusal("EVENT_GOES_ON");
        call.Player.tutorialState.finishedSequences.Add(record.EventName);
        return new();
    }

    /// The event to which a battle belongs.
    static EventData? Of(Call call, BattleData battle) =>
        call.Catalogue.registryEventData.Records.FirstOrDefault(e =>
            e is MiningEventData mine && mine.regionData.internalId == battle.regionDataId
            || e is SpecialEventData fair && fair.difficulties.Exists(d => d.region.internalId == battle.regionDataId)
        );

    static bool IsPlayed(Call call, EventData record) =>
        OpeningOf(call, record) is { } opening && Entered(call).TryGetValue(record.internalId, out var run) && IsOf(run, opening);

    /// Refuses battles of events that are not being played, and of difficulties that are locked.
    public static void Admit(Call call, BattleData battle)
    {
        if (!battle.IsEventMode() || Of(call, battle) is not { } record)
            return;
        CheckPlayed(call, record);
        if (record is SpecialEventData fair && !fair.difficulties.Exists(d => d.region.internalId == battle.regionDataId && d.Available))
            throw new Refusal("BATTLE_LOCKED");
    }

    public static bool LetsIn(Call call, BattleData battle, UnitData hero) =>
        !battle.IsEventMode() || Of(call, battle)?.IsUnitAllowed(hero) != false;

    public static void CheckPlayed(Call call, EventData record)
    {
        if (!IsPlayed(call, record))
            throw new Refusal("EVENT_IS_ALREADY_ENDED");
    }

    /// The loots of a battle on the map, multiplied by the rules of its event.
    public static IEnumerable<Loot> LootsOf(Call call, BattleData battle, IEnumerable<Loot> loots, IEnumerable<int> heroes) =>
        (battle.IsEventMode() ? Of(call, battle) : null) switch
        {
            RulesEventData rules => rules.Multiply(
                loots,
                UnitStatsHelpers.ComputeEnemyTeamPower(battle.GetEnemyList()),
                Team(call, heroes)
            ),
            MiningEventData mine => mine.Multiply(loots, Team(call, heroes)),
            _ => loots,
        };

    public static List<PlayableUnitConfig> Team(Call call, IEnumerable<int> heroes) =>
        [.. heroes.Select(call.Facts.GetUnitConfig).OfType<PlayableUnitConfig>()];
}
