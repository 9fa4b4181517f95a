namespace Tarnwick.Records.Wire;

public class UnitBaseRequest(int unitId) : BaseRequest
{
    public int unitId = unitId;

    public UnitBaseRequest()
        : this(0) { }
}

public sealed class UnitLevelUpRequest(int unitId, int level) : UnitBaseRequest(unitId)
{
    public int targetLevel = level;

    public UnitLevelUpRequest()
        : this(0, 0) { }
}

public sealed class UnitUpgradeRequest : UnitBaseRequest
{
    public int targetStarLevel;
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
