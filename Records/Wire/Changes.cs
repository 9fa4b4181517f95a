using System.Text.Json;
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records.Wire;

/// The answer to calls that give or take something: the rewards to show, and the changes of the player's state.
public class BaseLootResponse : BaseResponse
{
    /// Null when nothing was given or taken.
    public ReceivableSourceEnum? baseSource = ReceivableSourceEnum.BATTLE;
    public List<Receivable>? loots;
    public List<ChangeTracer>? changes;
    public List<UnlockExpireItems>? shopUnlockRecordList;

    /// By event, then by energy item.
    public Dictionary<int, Dictionary<int, AccountEventEnergy>>? energyMap;

    /// The run through the castle after a call of the castle.
    public AccountCastle? castle;

    /// If a currency changes twice, puts the currencies last, in the order of their old amounts.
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

/// One change. A source of −1 stands for that of the whole answer.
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

/// The health of a unit in a castle. The answer's run holds it, too.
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
