using Tarnwick.Main.Core;
using Tarnwick.Main.Network;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Player;

/// The player's castle runs: those that go on, those whose time is over, and those that are offered.
public sealed partial class CastleHistoryManager
{
    public Dictionary<int, AccountCastle> castles = [];
    public readonly Dictionary<int, AccountCastle> expiredCastles = [];
    public readonly Dictionary<int, AccountCastle> waitingCastles = [];

    /// The castle on screen; −1 for none.
    public int currentCastleId = -1;
    public CastleType currentCastleType;

    /// A call has failed: the server may know more of the run than the game.
    public bool mayBeBehind;
    bool isLoaded;

    public AccountCastle? GetAccountCastle(int castleId) =>
        castles.GetValueOrDefault(castleId) ?? expiredCastles.GetValueOrDefault(castleId);

    /// A run that is over can still be looked at.
    AccountCastle Any(int castleId) => expiredCastles.GetValueOrDefault(castleId) ?? Active(castleId);

    AccountCastle Active(int castleId) =>
        castles.GetValueOrDefault(castleId) ?? throw new InvalidOperationException($"There is no run through castle {castleId}");

    /// The floor on which the player stands in the castle on the hill, counted from 1; 0 before its gate.
    public int GetHeight() =>
        GameDataManager.Current is { } content && castles.TryGetValue(content.castleId, out var run) ? run.GetFloorId() + 1 : 0;

    public int GetFloorId(int castleId) => Any(castleId).GetFloorId();

    /// A column whose battle is not won yet does not count.
    public int GetColumnCompletedInCurrentFloor(int castleId)
    {
        var run = Any(castleId);
        var completed = run.selectedCellHistory.Count - run.GetColumnCompletedCountInPreviousFloors();
        return !expiredCastles.ContainsKey(castleId) && run.IsLastBattleUnfinished() ? completed - 1 : completed;
    }

    public float GetUnitHp(int castleId, int unitId) => Any(castleId).GetUnitHp(unitId);

    public List<AccountCastlePlayerUnit> GetTeam(int castleId) => Any(castleId).GetTeam();

    public LastCastleBattle GetLastCastleBattle(int castleId) => Any(castleId).lastCastleBattle;

    public void MoveToOtherCell(int castleId, int cell) => Active(castleId).MoveToOtherCell(cell);

    public void MoveUpAFloor(int castleId) => Active(castleId).MoveUpAFloor();

    public void SelectBlessing(int castleId, int blessingId)
    {
        var run = Active(castleId);
        run.chooseOneBlessingList.Clear();
        run.blessingList.Add(blessingId);
    }

    public void SetTeam(int castleId, List<UnitBattleData> team) => Active(castleId).SetTeam(team);

    public void SetCastleCompleted() => Active(currentCastleId).castleIsCompleted = true;

    // An answer may name a castle whose run has ended in the meantime.
    public void RegenUnit(int castleId, int unitId, float value, CastleUnitType type) =>
        castles.GetValueOrDefault(castleId)?.RegenUnit(unitId, value, type);

    public void UpdateUnitsHp(int castleId, List<UnitBattleData> units) => castles.GetValueOrDefault(castleId)?.UpdateUnitsHps(units);

    public void SetEnemiesHp(int castleId, Dictionary<int, float> health) => castles.GetValueOrDefault(castleId)?.SetEnemiesHps(health);

    public void SetLastBattleUnfinished(int castleId, bool unfinished)
    {
        expiredCastles.GetValueOrDefault(castleId)?.SetLastBattleUnfinished(unfinished);
        Active(castleId).SetLastBattleUnfinished(unfinished);
    }

    /// Takes over the run on screen as the server knows it. <paramref name="changed"/> is called when it has gone on unheard.
    public void ReadAgain(Action changed)
    {
        mayBeBehind = false;
        Calls.LoadAccount.Send(
            new() { platform = Versioning.GetPlatform() },
            result =>
            {
                if (
                    !result.Succeeded(out AccountLoadResponse? answer)
                    || answer.account?.player.accountCastleManager.accountCastleMap.GetValueOrDefault(currentCastleId) is not { } run
                    || castles.GetValueOrDefault(currentCastleId) is not { } own
                    || run.schedulerEventId != own.schedulerEventId
                    || StateOf(run) == StateOf(own)
                )
                    return;
                run.startTimeTicks = own.startTimeTicks;
                castles[currentCastleId] = run;
                changed();
            },
            canRetry: false
        );

        static (int, int, bool) StateOf(AccountCastle run) =>
            (run.selectedCellHistory.Count, run.chooseOneBlessingList.Count, run.IsLastBattleUnfinished());
    }

    /// The battles won in all castles of a kind.
    public int GetCompletedCountFormissionTag(CastleData.CastleMissionTag tag) =>
        castles
            .Values.Concat(expiredCastles.Values)
            .Where(r => r.victoryCount > 0 && Data(r.castleId)?.missionTag == tag)
            .Sum(r => r.victoryCount);

    static CastleData? Data(int castleId) => GameDataManager.Current?.registryCastleData.Find(castleId);
}
