using System.Text.Json;
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records.Wire;

/// The answer to every call that grants or spends something: what to show, and which values of the account changed from what to what.
public class BaseLootResponse : BaseResponse
{
    /// None where nothing was given or taken.
    public ReceivableSourceEnum? baseSource = ReceivableSourceEnum.BATTLE;
    public List<Receivable>? loots;
    public List<ChangeTracer>? changes;
    public List<UnlockExpireItems>? shopUnlockRecordList;

    /// By event, then by energy item.
    public Dictionary<int, Dictionary<int, AccountEventEnergy>>? energyMap;

    /// The run through a castle, as a call of the castle leaves it.
    public AccountCastle? castle;

    /// A currency that changes twice is told last, from the smaller old amount on.
    public void SortChanges()
    {
        if (changes == null)
            return;
        var currencies = changes.OfType<CurrencyChangeTracer>().ToList();
        if (currencies.DistinctBy(c => c.currencyType).Count() == currencies.Count)
            return;
        changes = [.. changes.Where(c => c is not CurrencyChangeTracer), .. currencies.OrderBy(c => c.oldValue)];
    }
}

public enum ChangeEnum
{
    PLAYER_LEVEL,
    CURRENCY,
    ITEM,
    UNIT,
    MAX_CURRENCY,
    MISSION_CRITERIA,
    CASTLE_UNIT,
}

/// One changed value. A source of −1 stands for that of the whole answer.
[ReadBy(typeof(ChangeTracerConverter))]
public class ChangeTracer
{
    public int changeType;
    public int source = -1;
}

public abstract class QuantityChangeTracer : ChangeTracer
{
    public long oldValue;
    public long newValue;
}

public class CurrencyChangeTracer : QuantityChangeTracer
{
    public int currencyType;

    public CurrencyChangeTracer() => changeType = (int)ChangeEnum.CURRENCY;
}

public sealed class PlayerLevelChangeTracer : CurrencyChangeTracer
{
    public PlayerLevelChangeTracer() => changeType = (int)ChangeEnum.PLAYER_LEVEL;
}

public sealed class MaxCurrencyChangeTracer : CurrencyChangeTracer
{
    public bool isBaseValue;

    public MaxCurrencyChangeTracer() => changeType = (int)ChangeEnum.MAX_CURRENCY;
}

public sealed class ItemChangeTracer : QuantityChangeTracer
{
    public int itemType;
    public int itemId;

    public ItemChangeTracer() => changeType = (int)ChangeEnum.ITEM;
}

public sealed class UnitChangeTracer : ChangeTracer
{
    public List<AccountPlayerUnit> playerUnits = [];

    public UnitChangeTracer() => changeType = (int)ChangeEnum.UNIT;
}

public sealed class MissionCriteriaChangeTracer : QuantityChangeTracer
{
    public int missionListId;
    public int type;
    public List<int> parameters = [];

    public MissionCriteriaChangeTracer() => changeType = (int)ChangeEnum.MISSION_CRITERIA;
}

/// The health of a unit in a castle, which the answer's run holds as well.
public sealed class CastleUnitChangeTracer : ChangeTracer
{
    public int unitId;
    public int castleId;
    public float oldValue;
    public float newValue;
    public CastleUnitType unitType;

    public CastleUnitChangeTracer() => changeType = (int)ChangeEnum.CASTLE_UNIT;
}

public sealed class ChangeTracerConverter : RecordReader<ChangeTracer>
{
    public override object Create(Type expected, JsonElement json, Reading reading) =>
        !json.Find("changeType", out var type)
            ? new ChangeTracer()
            : (ChangeEnum)type.GetInt32() switch
            {
                ChangeEnum.PLAYER_LEVEL => new PlayerLevelChangeTracer(),
                ChangeEnum.ITEM => new ItemChangeTracer(),
                ChangeEnum.UNIT => new UnitChangeTracer(),
                ChangeEnum.MAX_CURRENCY => new MaxCurrencyChangeTracer(),
                ChangeEnum.MISSION_CRITERIA => new MissionCriteriaChangeTracer(),
                ChangeEnum.CASTLE_UNIT => new CastleUnitChangeTracer(),
                _ => new CurrencyChangeTracer(),
            };
}
