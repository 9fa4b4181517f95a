/*
 * Decides whether something is still closed to the current player. AfterRead settles the type from
 * the record that was filled in, and ConditionIsLocked then puts the matching question to
 * PlayerFacts.Current. UnlockConditions applies this to a whole list, as mission lists and store
 * bonuses do.
 */
namespace Tarnwick.Records;

public enum GlobalUnlockType
{
    None,
    UnitUnlock,
    BattleUnlock,
    ItemUnlock,
}

/// Requires a hero, a victory or an item.
public class GlobalUnlockCondition : IAfterRead
{
    [Key("type")]
    public GlobalUnlockType unlockType;

    [Key("battle")]
    public BattleData? battleToUnlock;

    [Key("hero")]
    public PlayableUnitData? unitUnlock;

    [Key("item")]
    public ItemData? itemUnlock;

    /// The type follows from the record that is given.
    public void AfterRead()
    {
        if (unlockType != GlobalUnlockType.None)
            return;
        // The order decides if several records are given: a hero comes before a battle, and a
        // battle before an item. The other records are then ignored.
        unlockType =
            unitUnlock != null ? GlobalUnlockType.UnitUnlock
            : battleToUnlock != null ? GlobalUnlockType.BattleUnlock
            : itemUnlock != null ? GlobalUnlockType.ItemUnlock
            : GlobalUnlockType.None;
    }

    /// <summary>
    /// The record that belongs to the type must be present. Type None never locks.
    /// </summary>
    public bool ConditionIsLocked() =>
        unlockType switch
        {
            GlobalUnlockType.UnitUnlock => PlayerFacts.Current.GetUnitConfig(unitUnlock!.internalId) == null,
            GlobalUnlockType.BattleUnlock => !PlayerFacts.Current.IsBattleCompleted(battleToUnlock!),
            GlobalUnlockType.ItemUnlock => !PlayerFacts.Current.HasItemStack(itemUnlock!.itemType, itemUnlock.internalId),
            _ => false,
        };

    public RegistryDataObject? GetRegistryDataObject() =>
        unlockType switch
        {
            GlobalUnlockType.UnitUnlock => unitUnlock,
            GlobalUnlockType.BattleUnlock => battleToUnlock,
            GlobalUnlockType.ItemUnlock => itemUnlock,
            _ => null,
        };
}

public static class UnlockConditions
{
    /// <summary>
    /// One locked condition is enough to lock the whole, and an empty list is unlocked.
    /// </summary>
    public static bool IsLocked(this List<GlobalUnlockCondition> conditions) => conditions.Exists(c => c.ConditionIsLocked());
}
