/*
 * Declares the calls for the slots of the celestial temple. Using and freeing a slot share one
 * answer type, refreshing and unlocking share another, and a lost answer to any of the four makes
 * the game read the account again.
 */
using static Tarnwick.Records.Wire.ApiEndpoint;
using static Tarnwick.Records.Wire.NetworkMethod;

namespace Tarnwick.Records.Wire;

/// The celestial temple.
public static partial class Calls
{
    public static readonly Call<UseSlotRequest, LinkedLvlResponse> UseSlot = new(POST, USE_SLOT, "/accounts/celestial/slot/use");
    public static readonly Call<LinkedLvlRequest, LinkedLvlResponse> FreeSlot = new(POST, FREE_SLOT, "/accounts/celestial/slot/free");
    public static readonly Call<SlotCostRequest, LinkedLvlCostResponse> RefreshSlot = new(
        POST,
        REFRESH_SLOT,
        "/accounts/celestial/slot/refresh"
    );
    public static readonly Call<UnlockSlotRequest, LinkedLvlCostResponse> UnlockSlot = new(
        POST,
        UNLOCK_SLOT,
        "/accounts/celestial/slot/unlock"
    );
}
