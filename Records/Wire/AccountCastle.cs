using System.Text.Json;
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records.Wire;

/// A cell, counted from 1.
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
}

/// The battle that the player must win next. After a defeat its enemies keep their wounds; giving up changes nothing. `Climber` in the
/// builder and `Life` in the diary play by the same rule.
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

/// One run through a castle.
/// Only the server changes it. Its answers carry the run, and the game replaces its own.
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

    /// When the next free potion is ready, in server milliseconds.
    public long freePotionRefreshTime;

    /// Every unit that took part, with its health.
    public List<AccountCastlePlayerUnit> unitList = [];

    /// The units of the last battle.
    public List<AccountCastlePlayerUnit> team = [];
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

    /// The floor of the next rooms, from 0. Behind the last chest of a floor that is the one above.
    public int GetNextFloorId() =>
        CastleCode.Read(castleCode) is { } code
        && currentPosition.floor < code.FloorCount
        && currentPosition.line == code.ColumnsOf(GetFloorId())
            ? GetFloorId() + 1
            : GetFloorId();

    public int GetCurrentColumn() => currentPosition.GetLine();

    /// The kind of room where the player stands.
    public CastleCellType GetRoom() =>
        CastleCode.Read(castleCode)?.CellAt(GetFloorId(), GetCurrentColumn(), currentPosition.cell - 1) ?? CastleCellType.EMPTY;

    /// Moves to a cell of the next column.
    public void MoveToOtherCell(int cell)
    {
        selectedCellHistory.Add(currentPosition.cell);
        currentPosition = new(currentPosition.floor, cell, currentPosition.line + 1);
    }

    public void MoveUpAFloor()
    {
        selectedCellHistory.Add(currentPosition.cell);
        currentPosition = new(currentPosition.floor + 1, 1, 1);
    }

    public bool ContainThisCell(int globalColumn, int cell) =>
        globalColumn >= 0 && globalColumn < selectedCellHistory.Count && selectedCellHistory[globalColumn] == cell;

    /// The layout of the present floor as Base64 text; empty when the castle cannot be read.
    public string GetFloorString() => CastleCode.Read(castleCode) is { } code ? Convert.ToBase64String(code.Floor(GetFloorId())) : "";

    public int GetColumnCompletedCountInPreviousFloors() => CastleCode.Read(castleCode)?.ColumnsBefore(GetFloorId()) ?? 0;

    /// Whether the last chest has been reached.
    public bool IsCompleted() =>
        CastleCode.Read(castleCode) is { } code
        && currentPosition.floor == code.FloorCount
        && currentPosition.line == code.ColumnsOf(code.FloorCount - 1);

    /// Whether rooms with battles follow; on the roof the last boss has none behind him.
    public bool HasBattleAhead()
    {
        if (CastleCode.Read(castleCode) is not { } code)
            return false;
        var (floor, next) = (GetFloorId(), GetCurrentColumn() + 1);
        return floor < code.FloorCount - 1
            || Enumerable
                .Range(next, code.ColumnsOf(floor) - next)
                .Any(c => Enumerable.Range(0, code.CellsIn(floor, c)).Any(cell => code.CellAt(floor, c, cell)?.Room.Battle != null));
    }

    public bool IsFreePotionAvailable(CastleData castle, long now) =>
        castle.freeRegenTimer > 0 && freePotionRefreshTime > 0 && freePotionRefreshTime <= now;

    AccountCastlePlayerUnit? Find(int unitId, CastleUnitType type) => unitList.Find(u => u.id == unitId && u.unitType == type);

    /// Adds the unit with full health if it has not fought yet.
    public AccountCastlePlayerUnit GetPlayerUnit(int unitId, CastleUnitType type)
    {
        if (Find(unitId, type) is { } known)
            return known;
        var unit = new AccountCastlePlayerUnit(100, type) { id = unitId };
        unitList.Add(unit);
        return unit;
    }

    public float GetUnitHp(int unitId, CastleUnitType type = CastleUnitType.OWNED) => Find(unitId, type)?.currentHp ?? 100;

    public bool IsLastBattleUnfinished() => lastCastleBattle.lastBattleUnfinished;

    /// The survivors of the last battle's team.
    public List<AccountCastlePlayerUnit> GetTeam() => team.FindAll(member => GetUnitHp(member.id, member.unitType) > 0);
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
