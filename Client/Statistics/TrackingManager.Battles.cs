/*
 * Builds the events of battles and minigames and passes them to RecordEvent, which drops them
 * until tracking is initialized. TrackBattleStatus collects the mission, its place in the region,
 * the player's currencies, the game event, the energy and the team. PositionOf supplies the place
 * and also serves the guild event.
 */
using Tarnwick.Records;

namespace Tarnwick.Client;

public enum MISSION_STATUS
{
    STARTED,
    COMPLETED,
    FAILED,
    ABANDONED,
}

/// Statistics of battles, with their teams and prices.
public static partial class TrackingManager
{
    /// <summary>
    /// Indexed by the value of MISSION_STATUS, so both must keep the same order: FAILED is 2 and
    /// gives "missionFailed".
    /// </summary>
    static readonly string[] missionStatus = ["missionStarted", "missionCompleted", "missionFailed", "missionAbandoned"];

    public static void TrackBattleStatus(
        MISSION_STATUS status,
        BattleData battle,
        EventData? eventData,
        IEnumerable<PlayableUnitConfig?> team
    )
    {
        // Without a region the id is -1. Outside castles the position counts from 1: index 0 gives
        // 1, a battle missing from its region gives 0, and no region gives -1.
        var inRegion = battle.regionDataId > 0;
        var parameters = Parameters(
            ("missionID", "stage_" + battle.internalId),
            ("missionName", battle.mode.ToString()),
            ("regionID", inRegion ? battle.regionDataId : -1),
            ("positionInRegion", PositionOf(battle))
        );
        AddCurrencies(parameters);
        if (eventData is { } ofEvent)
            (parameters["gameEventId"], parameters["gameEventName"]) = (ofEvent.internalId, ofEvent.EventName);
        foreach (var cost in battle.costs)
            (parameters["energy_cost"], parameters["remaining_energy"]) = (cost.quantity, cost.item?.GetQuantity());
        // Empty places keep their number: with heroes in places 0 and 2 only, unit_0 and unit_2
        // are written.
        foreach (var (i, unit) in team.Take(4).Index())
            if (unit?.unitData is { } hero)
                (parameters[$"unit_{i}_id"], parameters[$"unit_{i}_level"], parameters[$"unit_{i}_star"]) = (
                    hero.internalId,
                    unit.GetLevel(),
                    unit.star
                );
        RecordEvent(missionStatus[(int)status], parameters);
    }

    public static void TrackMinigameStatus(MISSION_STATUS status, MinigameData minigame) =>
        RecordEvent(
            missionStatus[(int)status],
            Parameters(("missionID", "minigame_" + minigame.internalId), ("missionName", nameof(SceneType.MINIGAME)))
        );

    /// For a castle, the progress of the run.
    static int PositionOf(BattleData battle) =>
        battle.mode == BattleModeEnum.CASTLE
            ? Info.CastleHistoryManager.GetAccountCastle(Info.CastleHistoryManager.currentCastleId)?.selectedCellHistory.Count ?? 0
        : battle.regionDataId <= 0 ? -1
        : 1 + (GameDataManager.Current?.registryRegionData.Find(battle.regionDataId)?.battleDataIds.IndexOf(battle.internalId) ?? -1);

    /// Reports the first victory in certain battles.
    public static void TrackFirstVictory(int battleId)
    {
        // Nothing here remembers earlier victories, so the caller must make sure that this is the
        // first one.
        if (GameDataManager.Current?.attributionBattleTrackers.FirstOrDefault(t => t.battleId == battleId) is { } tracker)
            SendEvent(tracker.eventName);
    }
}
