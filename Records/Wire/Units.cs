/*
 * Carries the requests that raise a hero's level or stars, equip gear or craft it, and their
 * answers. Requests about one hero derive from UnitBaseRequest, which holds the unitId. Answers
 * that bring loot set its source on construction.
 */
namespace Tarnwick.Records.Wire;

public class UnitBaseRequest(int unitId) : BaseRequest
{
    public int unitId = unitId;

    public UnitBaseRequest()
        : this(0) { }
}

public sealed class UnitLevelUpRequest(int unitId, int level) : UnitBaseRequest(unitId)
{
    /// <summary>
    /// The level to reach, not the number of levels to add.
    /// </summary>
    public int targetLevel = level;

    public UnitLevelUpRequest()
        : this(0, 0) { }
}

/// <summary>
/// Has no constructor that takes the hero, so unitId stays 0 until it is set, for example in an
/// object initializer.
/// </summary>
public sealed class UnitUpgradeRequest : UnitBaseRequest
{
    public int targetStarLevel;
}

/// Raises stars and levels of several heroes.
public sealed class UpgradeMultipleUnitsRequest(List<UpgradeMultipleUnitsRequest.AccountUnitLite> units) : BaseRequest
{
    /// The stars and the level that a hero is to reach.
    public sealed class AccountUnitLite
    {
        public int id;
        public int starLevel;
        public int level;
    }

    public List<AccountUnitLite> units = units;

    /// <summary>
    /// Starts with a new empty list rather than null, so units can be added at once.
    /// </summary>
    public UpgradeMultipleUnitsRequest()
        : this([]) { }
}

public sealed class EquipGearRequest : UnitBaseRequest
{
    public int gearId;
}

public sealed class CraftGearRequest(int itemId) : BaseRequest
{
    public int itemId = itemId;

    public CraftGearRequest()
        : this(0) { }
}

public sealed class UnitLevelUpResponse : BaseResponse
{
    public AccountPlayerUnit? unit;
    public List<ChangeTracer>? changes;
}

public sealed class GearResponse : BaseLootResponse
{
    public AccountPlayerUnit? accountPlayerUnit;

    public GearResponse() => baseSource = ReceivableSourceEnum.UNIT_DETAILS_SPENDING;
}

public sealed class UpgradeMultipleUnitsResponse : BaseLootResponse
{
    public List<AccountPlayerUnit> units = [];

    public UpgradeMultipleUnitsResponse() => baseSource = ReceivableSourceEnum.UNIT_DETAILS_SPENDING;
}
