using Tarnwick.Records;

namespace Tarnwick.Client;

/// Whether an offer can be bought now, and if not, why.
public sealed class ShopCheckResult
{
    /// The first item of the price that the player lacks.
    public ItemData? lackingResource;

    /// Milliseconds until the offer is available again.
    public long activeRefreshTime;

    /// The limit of purchases is reached.
    public bool atMaxPull;

    public bool IsAvailable => activeRefreshTime <= 0 && !atMaxPull;
    public bool IsOkToBuy => IsAvailable && lackingResource == null;
}

/// A promotion that the player has seen. For a scheduled section, the offer's id is the negative id of the section.
public sealed record ShopItemSave
{
    /// <param name="id">The number by which the promotion is scheduled or unlocked.</param>
    /// <param name="unlockID">The id of the calendar entry or of the unlock entry.</param>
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
