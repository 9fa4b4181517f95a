using Tarnwick.Records;

namespace Tarnwick.Main.Player;

/// Whether an offer can be bought now, and if not, why.
public sealed class ShopCheckResult
{
    /// The first part of the price that the player does not have.
    public ItemData? lackingResource;

    /// Milliseconds until the offer is there again.
    public long activeRefreshTime;

    /// Bought as often as allowed.
    public bool atMaxPull;

    public bool IsAvailable => activeRefreshTime <= 0 && !atMaxPull;
    public bool IsOkToBuy => IsAvailable && lackingResource == null;
}

/// A promotion that the player has seen. For a scheduled section the offer's number is minus that of the section.
public sealed record ShopItemSave
{
    /// <param name="id">Under which the promotion is scheduled or unlocked.</param>
    /// <param name="unlockID">Which window or entry it was.</param>
    public ShopItemSave(int shopDataId, int id, int unlockID)
    {
        this.shopDataId = shopDataId;
        this.id = id;
        subID = unlockID;
    }

    public ShopItemSave() { }

    public int shopDataId;
    public int id;
    public int subID;
}
