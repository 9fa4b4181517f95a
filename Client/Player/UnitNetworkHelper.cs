using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// The calls that change a hero or its gear. Screens may show the change before the answer, and must take it back after a refusal.
public static class UnitNetworkHelper
{
    public static void UnlockUnit(UnitBaseRequest request, NetworkCallback callback) => Calls.UnlockUnit.Send(request, callback);

    public static void LevelUpUnit(UnitLevelUpRequest request, NetworkCallback callback) => Calls.LevelUpUnit.Send(request, callback);

    public static void UpgradeUnit(UnitUpgradeRequest request, NetworkCallback callback) => Calls.UpgradeUnit.Send(request, callback);

    public static void UpgradeMultipleUnits(UpgradeMultipleUnitsRequest request, NetworkCallback callback) =>
        Calls.UpgradeMultipleUnits.Send(request, callback);

    public static void EquipGear(EquipGearRequest request, NetworkCallback callback) => Calls.EquipGear.Send(request, callback);

    public static void CraftGear(CraftGearRequest request, NetworkCallback callback) => Calls.CraftGear.Send(request, callback);

    public static void MergeGear(UnitBaseRequest request, NetworkCallback callback) => Calls.MergeGear.Send(request, callback);
}
