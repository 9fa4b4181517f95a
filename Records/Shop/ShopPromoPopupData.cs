using Tarnwick.Engine;

namespace Tarnwick.Records;

public sealed class ShopPromoPopupData : PromoPopupData
{
    /// The target of an offer: its purchase, the season pass, or its missions.
    public enum ShopPopupRedirect
    {
        None,
        SeasonPass,
        RoyalPass,
    }

    [Key("offers")]
    public List<ShopData> shops = [];
    public string title = "";
    public ShopPopupRedirect redirect;

    /// Who recommends a single offer, and where.
    public AssetReference? host;
    public AssetReference? place;

    /// The index in the offers' `prefabs`.
    public int prefabId;

    public override void OnSeen() => condition.OnSeen();

    public override bool IsAvailable() =>
        condition.IsValidated(id)
        && !IsOnCD()
        && shops.TrueForAll(s => s.IsNotLocked() && ShopFacts.Current.GetSectionByItemId(s.internalId) != -1);
}
