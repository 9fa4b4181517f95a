/*
 * Holds the request bodies and answers of the calls that change units and gear, and puts those
 * calls in the network queue. Each public method of the helper ties an endpoint to the type its
 * answer is read as, and hands both to the private Send. The callback then takes the answer out of
 * the NetworkResult by that same type.
 */
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Network;

/// <summary>
/// The default of 0 lets derived requests be filled by object initialiser; unitId stays 0 unless
/// the caller sets it.
/// </summary>
public class UnitBaseRequest(int unitId = 0) : BaseRequest
{
    public int unitId = unitId;
}

public sealed class UnitLevelUpRequest(int unitId, int level) : UnitBaseRequest(unitId)
{
    public int targetLevel = level;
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
}

public sealed class UpgradeMultipleUnitsRequest(List<UpgradeMultipleUnitsRequest.AccountUnitLite> units) : BaseRequest
{
    /// What a unit is to become.
    public sealed class AccountUnitLite
    {
        public int id,
            starLevel,
            level;
    }

    /// <summary>
    /// The list is held, not copied: a caller that changes it later changes this request too.
    /// </summary>
    public List<AccountUnitLite> units = units;
}

public sealed class UnitLevelUpResponse : BaseResponse
{
    public AccountPlayerUnit? unit;
    public List<ChangeTracer>? changes;
}

public sealed class GearResponse : BaseLootResponse
{
    public AccountPlayerUnit? accountPlayerUnit;
}

public sealed class UpgradeMultipleUnitsResponse : BaseLootResponse
{
    public List<AccountPlayerUnit>? units;

    /// <summary>
    /// Gives the loot source on construction, so no caller has to; GearResponse sets none of its
    /// own.
    /// </summary>
    public UpgradeMultipleUnitsResponse() => baseSource = ReceivableSourceEnum.UNIT_DETAILS_SPENDING;
}

/// The calls that change a hero or its gear. The screens show the change first and take it back when the server says no.
public static class UnitNetworkHelper
{
    public static void UnlockUnit(UnitBaseRequest request, NetworkCallback callback) =>
        Send<UnitLevelUpResponse>(ApiEndpoint.ACCOUNT_UNIT_UNLOCK, request, callback);

    public static void LevelUpUnit(UnitLevelUpRequest request, NetworkCallback callback) =>
        Send<UnitLevelUpResponse>(ApiEndpoint.ACCOUNT_UNIT_LEVEL_UP, request, callback);

    public static void UpgradeUnit(UnitUpgradeRequest request, NetworkCallback callback) =>
        Send<UnitLevelUpResponse>(ApiEndpoint.ACCOUNT_UNIT_UPGRADE, request, callback);

    public static void EquipGear(EquipGearRequest request, NetworkCallback callback) =>
        Send<GearResponse>(ApiEndpoint.ACCOUNT_EQUIP_GEAR, request, callback);

    public static void CraftGear(CraftGearRequest request, NetworkCallback callback) =>
        Send<BaseLootResponse>(ApiEndpoint.ACCOUNT_CRAFT_GEAR, request, callback);

    /// <summary>
    /// The request type carries a unit id only, so the call names no gear.
    /// </summary>
    public static void MergeGear(UnitBaseRequest request, NetworkCallback callback) =>
        Send<GearResponse>(ApiEndpoint.ACCOUNT_MERGE_GEAR, request, callback);

    public static void UpgradeMultipleUnits(UpgradeMultipleUnitsRequest request, NetworkCallback callback) =>
        Send<UpgradeMultipleUnitsResponse>(ApiEndpoint.ACCOUNT_UPGRADE_MULTIPLE_UNIT, request, callback);

    /// <summary>
    /// T must be the type the callback asks for: Succeeded casts with "as", so an unrelated type
    /// looks like a failure although the server has made the change.
    /// </summary>
    static void Send<T>(ApiEndpoint endpoint, BaseRequest request, NetworkCallback callback)
        where T : BaseResponse =>
        NetworkHelper.instance!.EnqueueConnection(
            new NetworkConnection<T>(NetworkMethod.POST, endpoint, request),
            callback,
            true,
            true,
            AnswerReaders.Changes
        );
}
