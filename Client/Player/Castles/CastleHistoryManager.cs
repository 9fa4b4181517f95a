using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// The player's castle runs: the present ones, those whose time is over, and castles that can be entered.
public sealed partial class CastleHistoryManager
{
    public Dictionary<int, AccountCastle> castles = [];
    public readonly Dictionary<int, AccountCastle> expiredCastles = [];
    public readonly Dictionary<int, AccountCastle> waitingCastles = [];

    /// The castle on screen; −1 for none.
    public int currentCastleId = -1;
    public CastleType currentCastleType;
    bool isLoaded;

    public AccountCastle? GetAccountCastle(int castleId) =>
        castles.GetValueOrDefault(castleId) ?? expiredCastles.GetValueOrDefault(castleId);

    /// The player's floor in castle mode, from 1; 0 without a run.
    public int GetHeight() =>
        GameDataManager.Current is { } content && castles.TryGetValue(content.castleId, out var run) ? run.GetFloorId() + 1 : 0;

    /// A column with an unfinished battle does not count.
    public int GetColumnCompletedInCurrentFloor(int castleId)
    {
        if (GetAccountCastle(castleId) is not { } run)
            return 0;
        var completed = run.selectedCellHistory.Count - run.GetColumnCompletedCountInPreviousFloors();
        return castles.ContainsKey(castleId) && run.IsLastBattleUnfinished() ? completed - 1 : completed;
    }

    /// Replaces a run by that of an answer. Its time stays that of the calendar, which may have changed since the run began.
    public void Take(AccountCastle run)
    {
        var runs = castles.ContainsKey(run.castleId) ? castles : expiredCastles;
        if (!runs.TryGetValue(run.castleId, out var own))
            return;
        run.schedulerEventId = own.schedulerEventId;
        run.startTimeTicks = own.startTimeTicks;
        run.endTimeTicks = own.endTimeTicks;
        runs[run.castleId] = run;
    }

    /// The number of battles won in castles with that tag.
    public int GetCompletedCountFormissionTag(CastleData.CastleMissionTag tag) =>
        castles
            .Values.Concat(expiredCastles.Values)
            .Where(r => r.victoryCount > 0 && Data(r.castleId)?.missionTag == tag)
            .Sum(r => r.victoryCount);

    static CastleData? Data(int castleId) => GameDataManager.Current?.registryCastleData.Find(castleId);
}
