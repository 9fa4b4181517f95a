/*
 * Keeps the seen promotions in two collections, which LoadAllSeen reads from UserHelper as JSON
 * and AddItemSaves extends and writes back. Marking a promotion as seen also ends its badge.
 * HasBeenSeen is asked when badges are marked, so a seen promotion does not get its badge back.
 */
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Client;

/// Which promotions the player has seen. Saved on this machine for each account.
public sealed partial class ShopPromoManager
{
    List<ShopItemSave> unlockSaves = [];

    /// Only the last calendar entry is kept for each offer or section.
    Dictionary<int, ShopItemSave> scheduledSaves = [];

    /// <summary>
    /// For sections, EndOf passes the negated internalId as shopId, so offer 12 and section 12 have
    /// the keys 12 and −12.
    /// </summary>
    public bool HasBeenSeen(bool scheduled, int shopId, int id, int subID)
    {
        var seen = new ShopItemSave(shopId, id, subID);
        return scheduled ? scheduledSaves.GetValueOrDefault(shopId) == seen : unlockSaves.Contains(seen);
    }

    public bool AddItemSaves(List<ShopItemSave> unlockList, List<ShopItemSave> scheduledList)
    {
        var changed = false;
        // Except also drops duplicates within unlockList, so each save is added once.
        foreach (var save in unlockList.Except(unlockSaves).ToList())
        {
            unlockSaves.Add(save);
            changed |= End(ShopPromoType.UNLOCK, save.id, save.subID);
        }
        foreach (var save in scheduledList)
        {
            scheduledSaves[save.shopDataId] = save;
            changed |= End(ShopPromoType.SCHEDULED, save.id, save.subID);
        }
        if (unlockSaves.Count > 0)
            UserHelper.SetUnlockItemSave(Json.Write(unlockSaves));
        if (scheduledSaves.Count > 0)
            UserHelper.SetScheduledItemSave(Json.Write(scheduledSaves));
        return changed;
    }

    /// Removes entries that have expired.
    public void LoadAllSeen()
    {
        unlockSaves = Read<List<ShopItemSave>>(UserHelper.GetUnlockItemSave());
        scheduledSaves = Read<Dictionary<int, ShopItemSave>>(UserHelper.GetScheduledItemSave());
        // Needs unlockItems to be filled, since saves with an unknown unlock number are dropped.
        // If only the entry is unknown, the comparison with null is false and the save stays.
        unlockSaves.RemoveAll(save =>
            !unlockItems.TryGetValue(save.id, out var entries) || entries.Find(e => e.id == save.subID)?.endTimestamp < Now
        );
    }

    static T Read<T>(string text)
        where T : class, new()
    {
        try
        {
            return text.Length == 0 ? new() : Json.Read<T>(text) ?? new();
        }
        catch (JsonRecordException)
        {
            return new();
        }
    }
}
