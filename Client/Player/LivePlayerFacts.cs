/*
 * Gives the records' rules a view of the live player by passing each question to the manager,
 * helper or schedule that holds the answer. Nothing is stored here, so two calls can differ if the
 * player's state changed in between. Missing entries are turned into a fixed answer, mostly 0,
 * false or null, which callers can rely on instead of checking for existence. ClearMissionItem is
 * the one member that orders a change.
 */
using Tarnwick.Records;

namespace Tarnwick.Client;

/// Answers the records' questions from the player's state.
public sealed class LivePlayerFacts : PlayerFacts
{
    /// <summary>
    /// Looked up at each use instead of kept, so the answers follow whatever UserInfo.Get returns
    /// at that time.
    /// </summary>
    static UserInfo Info => UserInfo.Get();

    public override int Level => Info.Level;
    public override long CreationTime => Info.CreationTime;
    public override string SessionProvider => UserHelper.GetSessionProvider();

    public override long GetQuantityOfItem(ItemType type, int itemId) => Info.InventoryManager.GetQuantityOfItem(type, itemId);

    /// <summary>
    /// Asks whether there is an entry, not how much it holds: an entry with quantity 0 gives true
    /// here, while GetQuantityOfItem gives 0.
    /// </summary>
    public override bool HasItemStack(ItemType type, int itemId) => Info.InventoryManager.GetItemData(type, itemId) != null;

    public override long GetCurrency(CurrencyEnum currency) => Info.CurrencyManager.GetCurrency(currency);

    public override long GetCurrencyTotal(CurrencyEnum currency) => Info.CurrencyManager.GetCurrencyTotal(currency);

    public override IReadOnlyList<PlayableUnitConfig> GetUnitList() => Info.UnitManager.GetUnitList();

    public override PlayableUnitConfig? GetUnitConfig(int heroId) => Info.UnitManager.GetUnitConfig(heroId);

    /// <summary>
    /// A battle without a summary counts as fought 0 times.
    /// </summary>
    public override int GetBattleCount(int battleId) => Info.BattleHistoryManager.GetBattleHistorySummary(battleId)?.count ?? 0;

    public override bool IsBattleCompleted(BattleData battle) => Info.BattleHistoryManager.IsBattleFinished(battle);

    public override int GetTotalStars(int regionId) => Info.BattleHistoryManager.GetStars(regionId);

    public override int GetCompletedRegionCount(RegionListData regions) => Info.BattleHistoryManager.GetCompletedRegionCount(regions);

    public override int GetLastBeatenBattleIndex(RegionListData regions) => Info.BattleHistoryManager.GetLastBeatenBattleIndex(regions);

    /// <summary>
    /// Three answers: null when the account has no such castle, otherwise whether its run is
    /// active. Callers that need only yes or no must decide what null means.
    /// </summary>
    public override bool? IsCastleRunning(int castleId) => Info.CastleHistoryManager.GetAccountCastle(castleId)?.IsActiveAndRunning();

    /// <summary>
    /// Unlike IsCastleRunning, a castle that is not waiting gives false, because null == true is
    /// false.
    /// </summary>
    public override bool IsWaitingCastleRunning(int castleId) =>
        Info.CastleHistoryManager.waitingCastles.GetValueOrDefault(castleId)?.IsActiveAndRunning() == true;

    public override int GetCompletedCountFormissionTag(CastleData.CastleMissionTag tag) =>
        Info.CastleHistoryManager.GetCompletedCountFormissionTag(tag);

    /// <summary>
    /// 0 stands for a castle that the account has no record of.
    /// </summary>
    public override int GetCastleFloor(int castleId) => Info.CastleHistoryManager.GetAccountCastle(castleId)?.GetNextFloorId() ?? 0;

    public override bool IsTutorialFinished(string sequence) => Info.Guidance.IsFinished(sequence);

    public override int CompletedMinigames => Info.MinigameStatusManager.GetCompletedCount();

    /// <summary>
    /// 0 if the list is unknown or has no counter for this objective.
    /// </summary>
    public override long GetCriteriaCurrentValue(int missionListId, MissionObjective objective) =>
        Info.MissionsStatusManager.GetCriteriaCurrentValue(missionListId, objective);

    /// <summary>
    /// More than a plain read: a list that is marked dirty is counted again first. An unknown or
    /// locked list gives 0.
    /// </summary>
    public override int GetNumberOfClaimableMissions(int missionListId) =>
        Info.MissionsStatusManager.GetNumberOfClaimableMissions(missionListId);

    public override bool IsMissionClaimed(int missionListId, int missionId) =>
        Info.MissionsStatusManager.IsMissionClaimed(missionListId, missionId);

    public override int GetGenericMissionDone(int webMissionId) => UserHelper.GetGenericMissionDone(webMissionId);

    public override void ClearMissionItem(ItemType type, int itemId)
    {
        // Without the check, an item the player does not have would still go through UpdateItem
        // with an amount of 0.
        if (GetQuantityOfItem(type, itemId) > 0)
            Info.InventoryManager.UpdateItem(type, itemId, 0, false, ReceivableSourceEnum.MISSION, ReceivableSourceEnum.MISSION);
    }

    /// <summary>
    /// Hands over the end time and floors as they are now; endTime is not compared with the clock
    /// here, so that is left to the reader of the result.
    /// </summary>
    public override AdBoost? GetBoost(int adId) =>
        Info.BoostManager.GetBoost(adId) is { } boost ? new(boost.endTime, boost.boostedFloors) : null;

    public override int CurrentEventId => Info.EventHistoryManager.currentEventId;

    /// <summary>
    /// The result holds values read at this moment, including whether the run is active, so ask
    /// again instead of keeping it. Null means that the player has not entered the event.
    /// </summary>
    public override EnteredEvent? GetEnteredEvent(int eventId) =>
        Info.EventHistoryManager.enteredEvents.TryGetValue(eventId, out var run)
            ? new(run.schedulerEventId, run.IsActiveAndRunning(), run.castleId, run.gamePlayEventId, run.madeAPurchase)
            : null;

    public override bool HasSeenDifficulty(int eventId, int difficulty) =>
        UserHelper.GetEventDifficultySeen(eventId).Difficulties.Contains(difficulty);

    /// <summary>
    /// Kept apart from HasSeenDifficulty: having seen a difficulty and having seen its popup are
    /// two separate lists for each event.
    /// </summary>
    public override bool HasSeenDifficultyPopup(int eventId, int difficulty) =>
        UserHelper.GetEventDifficultyPopupSeen(eventId).Difficulties.Contains(difficulty);

    public override bool IsGameplayActive(int eventId) => EventManager.instance.IsGameplayActive(eventId);

    public override bool IsCurrentGameplayActive(int eventId) => EventManager.instance.IsCurrentGameplayActive(eventId);

    public override long GetEventGameplayStart(int eventId) => EventManager.instance.GetEventGameplayStart(eventId);

    public override IReadOnlyList<BlessingData> GetScheduledBlessings(BattleModeEnum mode, int eventId) =>
        ScheduledBlessingsManager.GetActiveScheduledBlessingsAsData(mode, eventId);
}
