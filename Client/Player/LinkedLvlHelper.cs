/*
 * Sends the temple's four requests and applies their answers to the player. Placing and removing a
 * hero end in Moved; refreshing and unlocking a slot end in Paid, which also books the loots of
 * the answer. On failure both show the error under the call's own title and stop there, so
 * `succeeded` is not run and the caller hears nothing.
 */
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// The calls of the celestial temple. The player's state is up to date when `succeeded` is called.
public static class LinkedLvlHelper
{
    public static void UseSlot(int slotId, int unitId, Action? succeeded) =>
        Calls.UseSlot.Send(new() { slotId = slotId, unitId = unitId }, result => Moved(result, "LINKED_LVL_USE_SLOT_ERROR", succeeded));

    public static void FreeSlot(int slotId, Action? succeeded) =>
        Calls.FreeSlot.Send(new() { slotId = slotId }, result => Moved(result, "LINKED_LVL_FREE_SLOT_ERROR", succeeded));

    /// Pays for the slot to be ready at once.
    public static void RefreshSlot(int slotId, Action? succeeded) =>
        Calls.RefreshSlot.Send(new() { slotId = slotId }, result =>
            Paid(result, "LINKED_LVL_REFRESH_SLOT_ERROR", "Celestial_Refresh_Transaction", succeeded)
        );

    public static void UnlockSlot(int slotId, bool useHard, Action? succeeded) =>
        Calls.UnlockSlot.Send(new() { slotId = slotId, useGems = useHard }, result =>
            Paid(result, "LINKED_LVL_BUY_ERROR", "Celestial_Unlock_Transaction", succeeded)
        );

    static void Moved(NetworkResult<LinkedLvlResponse> result, string errorTitle, Action? succeeded)
    {
        if (!result.Succeeded(out LinkedLvlResponse? answer))
        {
            result.Tell(errorTitle);
            return;
        }
        // The answer holds the whole temple, not a difference; Update itself finds out which
        // heroes came or left.
        UserInfo.Get().LinkedLvlManager.Update(answer.temple);
        succeeded?.Invoke();
    }

    static void Paid(NetworkResult<LinkedLvlCostResponse> result, string errorTitle, string transaction, Action? succeeded)
    {
        if (!result.Succeeded(out LinkedLvlCostResponse? answer))
        {
            result.Tell(errorTitle);
            return;
        }
        // Loots come before the temple, so the notification that Update may post and `succeeded`
        // both follow the booking.
        UserInfo.Get().TakeLoots(answer, new BaseTransactionData(transaction, answer));
        UserInfo.Get().LinkedLvlManager.Update(answer.temple);
        succeeded?.Invoke();
    }
}
