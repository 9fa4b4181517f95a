/*
 * Turns questions from records into lookups in the calling account. It keeps no copy, so an answer
 * reflects what the call has changed so far. The first question that needs the account makes Call
 * load it, which throws a Refusal if there is none and causes it to be saved at the end. Missing
 * entries mostly answer 0, false or null, and questions about units are answered through Config.
 */
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Accounts;

/// Answers what records ask about the player, from the account that calls.
sealed class AccountFacts(Call call) : PlayerFacts
{
    static readonly HashSet<ScheduleKind> blessings = [ScheduleKind.Blessing];

    /// <summary>
    /// Must stay a property: Call creates this object in its constructor, before AccountId is set,
    /// so reading the account at that point would ask for account 0.
    /// </summary>
    AccountPlayer Player => call.Player;

    public override long ServerTime => call.ServerTime;
    public override int Level => Player.level;
    public override long CreationTime => call.Account.stats.createTime;

    public override long GetQuantityOfItem(ItemType type, int itemId) => Player.inventoryManager.Find(type, itemId)?.quantity ?? 0;

    public override bool HasItemStack(ItemType type, int itemId) => Player.inventoryManager.Find(type, itemId) != null;

    /// <summary>
    /// The enum's number is the index in the list. HARD includes the paid part: with 30 HARD and 20
    /// HARD_PAID, asking for HARD gives 50 and for HARD_PAID 20, so adding both answers counts the
    /// paid part twice.
    /// </summary>
    public override long GetCurrency(CurrencyEnum currency) =>
        Player.currencies[(int)currency].currentValue
        + (currency == CurrencyEnum.HARD ? Player.currencies[(int)CurrencyEnum.HARD_PAID].currentValue : 0);

    public override long GetCurrencyTotal(CurrencyEnum currency) => Player.currencies[(int)currency].totalCurrency;

    public override IReadOnlyList<PlayableUnitConfig> GetUnitList() =>
        [.. Player.unitInventory.content.Select(Config).OfType<PlayableUnitConfig>()];

    public override PlayableUnitConfig? GetUnitConfig(int heroId) =>
        Player.unitInventory.content.Find(u => u.id == heroId) is { } unit ? Config(unit) : null;

    /// <summary>
    /// Builds a new config at each request. Null means that the catalogue does not know the unit;
    /// GetUnitList drops such units.
    /// </summary>
    PlayableUnitConfig? Config(AccountPlayerUnit unit)
    {
        if (call.Catalogue.GetPlayableUnitDataList().GetValueOrDefault(unit.id) is not { } data)
            return null;
        var temple = Player.accountCelestialTempleManager;
        var config = new PlayableUnitConfig
        {
            LinkedLvl = temple.LinkedIds.Contains(unit.id) ? temple.GetLinkedLvl(Player.unitInventory.content) : null,
        };
        config.Init(data, unit.starLevel, unit.level, unit.tier, unit.equippedSlots, unit.battleCount);
        return config;
    }

    public override int GetBattleCount(int battleId) => Player.accountBattleHistoryManager.GetBattleHistorySummary(battleId)?.count ?? 0;

    public override int GetTotalStars(int regionId) => Player.accountBattleHistoryManager.GetStars(regionId);

    public override int CompletedMinigames =>
        Player.accountMinigameManager.minigames.Values.Count(m => m.minigameStatus == MinigameStatuses.COMPLETED);

    /// <summary>
    /// Runs whose castle is missing from the registry match no tag. Two matching runs with 3 and 4
    /// victories give 7.
    /// </summary>
    public override int GetCompletedCountFormissionTag(CastleData.CastleMissionTag tag) =>
        Player
            .accountCastleManager.accountCastleMap.Values.Where(r => call.Catalogue.registryCastleData.Find(r.castleId)?.missionTag == tag)
            .Sum(r => r.victoryCount);

    /// <summary>
    /// Reads the stored progress without checking its window; MissionPages.Of is what begins it
    /// anew.
    /// </summary>
    AccountMissionList? Missions(int listId) => Player.accountMissionsManager.missions.GetValueOrDefault(listId);

    public override long GetCriteriaCurrentValue(int missionListId, MissionObjective objective) =>
        Missions(missionListId)?.Find(objective)?.value ?? 0;

    public override bool IsMissionClaimed(int missionListId, int missionId) =>
        Missions(missionListId)?.missionStatus.GetValueOrDefault(missionId)?.collected == true;

    /// <summary>
    /// Changes the account, unlike the other answers. The stack stays, so HasItemStack is still
    /// true afterwards.
    /// </summary>
    public override void ClearMissionItem(ItemType type, int itemId)
    {
        if (Player.inventoryManager.Find(type, itemId) is { } stack)
            stack.quantity = 0;
    }

    public override EnteredEvent? GetEnteredEvent(int eventId) =>
        Player.accountEventManager.enteredEvents.TryGetValue(eventId, out var run)
            ? new(run.schedulerEventId, run.IsActiveAndRunning(), run.castleId, run.gamePlayEventId, run.madeAPurchase)
            : null;

    public override AdBoost? GetBoost(int adId) =>
        Player.accountBoostManager?.GetBoost(adId) is { } boost ? new(boost.endTime, boost.boostedFloors) : null;

    public override int GetCastleFloor(int castleId) =>
        Player.accountCastleManager.accountCastleMap.GetValueOrDefault(castleId)?.GetNextFloorId() ?? 0;

    /// <summary>
    /// The span asked for is the single moment Now, and IsOpen then confirms that the opening holds
    /// at that moment.
    /// </summary>
    public override IReadOnlyList<BlessingData> GetScheduledBlessings(BattleModeEnum mode, int eventId) =>
        [
            .. from opening in call.Services.World.Timetable.Between(call.Now, call.Now, blessings)
            where opening.IsOpen(call.Now) && opening.Data is BlessingScheduleEventData data && data.IsFor(mode, eventId)
            select (BlessingData)opening.Record,
        ];

    public override bool IsTutorialFinished(string sequence) => Player.tutorialState.finishedSequences.Contains(sequence);
}
