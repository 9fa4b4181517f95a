using System.Text.Json;
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records.Wire;

/// Where a run stands. Everything counts from 1.
public sealed class CastlePosition
{
    public int floor = 1;
    public int line = 1;
    public int cell = 1;

    public CastlePosition() { }

    public CastlePosition(int floor, int cellId, int line)
    {
        this.floor = floor;
        cell = cellId;
        this.line = line;
    }

    public int GetFloor() => floor - 1;

    public int GetLine() => line - 1;

    public void SetNewPosition(int cellId, int lineId) => (cell, line) = (cellId, lineId + 1);

    public void ChangeFloor(int value) => floor = value;

    public void MoveUpAFloor()
    {
        floor++;
        (line, cell) = (1, 1);
    }
}

/// The battle before which the run stands. When it was lost, its enemies keep their wounds; giving up leaves no trace.
public sealed class LastCastleBattle
{
    public bool lastBattleUnfinished;
    public int battleToken = -1;
    public Dictionary<int, float> mapEnemyHp = [];

    /// The player's gauge, carried from battle to battle.
    public float ultimate;

    public void Reset(bool full)
    {
        (lastBattleUnfinished, battleToken) = (false, -1);
        mapEnemyHp.Clear();
        if (full)
            ultimate = 0;
    }
}

/// A unit's health in a castle, in percent.
public sealed class UnitBattleData
{
    public int id;
    public CastleUnitType unitType;
    public float currentHp;
}

/// One run through a castle: the way taken, the wounds, the blessings, and the time that it may take.
[ReadBy(typeof(AccountCastleConverter))]
public sealed class AccountCastle : ScheduledWindow
{
    public int castleId;
    public string? castleCode;
    public long playerPowerAtStart;
    public long castleSeed;
    public int baseLvl = -1;
    public int difficulty = -1;
    public bool potionUsed;

    [NotOnWire]
    public bool freePotionAvailable;

    [NotOnWire]
    public bool castleIsCompleted;

    /// In milliseconds of the server.
    public long freePotionRefreshTime;

    /// Every unit that took part, with its health; and those who go on together.
    public List<AccountCastlePlayerUnit> unitList = [],
        team = [];
    public List<int> blessingList = [];
    public List<int> chooseOneBlessingList = [];
    public LastCastleBattle lastCastleBattle = new();
    public CastlePosition currentPosition = new();

    /// The cell chosen in each column so far, floor after floor.
    public List<int> selectedCellHistory = [];
    public int victoryCount;

    [OnWire("eventId")]
    int EntryOnWire
    {
        get => schedulerEventId;
        set => schedulerEventId = value;
    }

    [OnWire("endTime")]
    string? EndOnWire
    {
        get => TimeSyncManager.ToServerTimeString(endTimeTicks);
        set => endTimeTicks = TimeSyncManager.ParseServerTimeString(value).Ticks;
    }

    public int GetFloorId() => currentPosition.GetFloor();

    public int GetCurrentColumn() => currentPosition.GetLine();

    public CastlePosition GetCastlePosition() => currentPosition;

    public void ChangeFloor(int floor) => currentPosition.ChangeFloor(floor);

    public void MoveToOtherCell(int cell)
    {
        selectedCellHistory.Add(currentPosition.cell);
        currentPosition.SetNewPosition(cell, currentPosition.line);
    }

    public void MoveUpAFloor()
    {
        selectedCellHistory.Add(currentPosition.cell);
        currentPosition.MoveUpAFloor();
    }

    public bool ContainThisCell(int globalColumn, int cell) =>
        globalColumn >= 0 && globalColumn < selectedCellHistory.Count && selectedCellHistory[globalColumn] == cell;

    /// The layout of the present floor as text; empty when the castle cannot be read.
    public string GetFloorString() => CastleCode.Read(castleCode) is { } code ? Convert.ToBase64String(code.Floor(GetFloorId())) : "";

    public int GetColumnCompletedCountInPreviousFloors() => CastleCode.Read(castleCode)?.ColumnsBefore(GetFloorId()) ?? 0;

    /// A unit never seen before is at full health.
    public AccountCastlePlayerUnit GetPlayerUnit(int unitId, CastleUnitType type)
    {
        if (unitList.Find(u => u.id == unitId && u.unitType == type) is { } known)
            return known;
        var unit = new AccountCastlePlayerUnit(100, type) { id = unitId };
        unitList.Add(unit);
        return unit;
    }

    public float GetUnitHp(int unitId) => GetPlayerUnit(unitId, CastleUnitType.OWNED).currentHp;

    public void RegenUnit(int unitId, float value, CastleUnitType type) => GetPlayerUnit(unitId, type).currentHp = value;

    public void UpdateUnitsHps(List<UnitBattleData> units)
    {
        foreach (var unit in units)
            RegenUnit(unit.id, unit.currentHp, unit.unitType);
    }

    public void SetEnemiesHps(Dictionary<int, float> health) => lastCastleBattle.mapEnemyHp = health;

    public void SetLastBattleUnfinished(bool unfinished) => lastCastleBattle.lastBattleUnfinished = unfinished;

    public bool IsLastBattleUnfinished() => lastCastleBattle.lastBattleUnfinished;

    /// The dead leave the team.
    public List<AccountCastlePlayerUnit> GetTeam()
    {
        team.RemoveAll(member => GetPlayerUnit(member.id, member.unitType).currentHp == 0);
        return team;
    }

    public void SetTeam(List<UnitBattleData> members)
    {
        team.Clear();
        team.AddRange(members.Select(m => GetPlayerUnit(m.id, m.unitType)));
    }
}

public sealed class AccountCastleConverter : RecordReader<AccountCastle>
{
    static readonly string[] required =
    [
        "castleId",
        "castleSeed",
        "playerPowerAtStart",
        "eventId",
        "potionUsed",
        "freePotionRefreshTime",
        "victoryCount",
    ];

    public override object Create(Type expected, JsonElement json, Reading reading) =>
        Array.Find(required, key => !json.TryGetProperty(key, out _)) is { } missing
            ? throw new JsonRecordException($"A castle run without {missing}")
            : new AccountCastle();
}
