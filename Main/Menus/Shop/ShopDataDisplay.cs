using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Shop;

/// Creates the cards of offers, and decides which are shown and which are sold out.
public abstract class ShopDataDisplay : Component, IUIPurchaseHandler
{
    /// Unlocked promotions that were bought or changed here. They count as seen.
    protected readonly List<ShopItemSave> unlockBought = [];

    /// The same for scheduled promotions.
    protected readonly List<ShopItemSave> scheduledBought = [];

    /// The index of the look that offers have here.
    protected abstract int DisplayIndex { get; }

    /// Whether an offer that was unlocked several times is shown as often.
    protected abstract bool MultipleUnlock { get; }

    static ShopManager Shop => ShopManager.instance;

    /// Adds a new card.
    protected abstract void AddItem(UiShopItemBase item);

    /// Builds the card that the look names.
    protected virtual UiShopItemBase? Instantiate(AssetReference template) => Template.Find(template.Key)?.Create().Get<UiShopItemBase>();

    protected virtual bool Contains(UiShopItemBase.Updater item) => false;

    protected virtual void ReplaceItem(bool soldOut, UiShopItemBase.Updater item) { }

    public abstract int GetSectionId(ShopData shopData);

    public abstract void SelectPurchase(UIShopUpdaterBasic item);

    protected static bool CanBuy(ShopData offer) =>
        UserInfo
            .Get()
            .AccountShopManager.GetShopRecord(offer.internalId)
            ?.IsBoughtOut(offer, TimeSyncManager.GetCurrentServerTimeAsUTCDateTimeTicks()) != true;

    /// Creates a card for each time that the offer is open now.
    protected void Create(ShopData offer)
    {
        if (offer.IsUnlock)
        {
            var entries = Shop.GetUnlocked(offer.UnlockId) ?? [];
            foreach (var entry in MultipleUnlock ? entries : entries.Take(1))
                if (!entry.used && entry.endTimestamp > TimeSyncManager.GetCurrentServerTime())
                    (Show(offer)?.updater as UIShopPromoUpdater)?.SecondInit(
                        !Shop.HasBeenSeen(false, offer.internalId, entry.unlockId, entry.id),
                        entry
                    );
        }
        else if (!offer.IsScheduled)
            Show(offer);
        else if (
            Shop.GetShopScheduled(offer.SchedulerId) is { } window
            && window.IsActiveAndRunning()
            && (!offer.IsIAP || Shop.CanBuyIAP(offer, UserInfo.Get().AccountShopManager))
        )
            (Show(offer)?.updater as UIShopPromoUpdater)?.SecondInit(
                window,
                !Shop.HasBeenSeen(true, offer.internalId, offer.SchedulerId, window.schedulerEventId)
            );
    }

    UiShopItemBase? Show(ShopData offer)
    {
        var card = CreateItem(!CanBuy(offer), offer);
        if (card != null)
            AddItem(card);
        return card;
    }

    /// Null when the store does not sell the offer, or when it has no look for its state.
    protected UiShopItemBase? CreateItem(bool soldOut, ShopData offer)
    {
        if (offer.IsIAP && !Shop.IsIAPActive(offer) || offer.GetPrefab(DisplayIndex, soldOut) is not { IsSet: true } template)
            return null;
        if (Instantiate(template) is not { } card)
        {
            Log.Error("ShopItem addressable instantiate failed");
            return null;
        }
        card.updater =
            soldOut ? new UiShopItemBase.Updater()
            : offer.IsSpecial ? new UIShopPromoUpdater()
            : new UIShopUpdaterBasic();
        card.Picture(offer, offer.GetLook(DisplayIndex)!, soldOut);
        card.Init(this, offer);
        return card;
    }

    /// Replaces a card after a purchase when its offer is sold out, or available again.
    public void RefreshItem(UiShopItemBase.Updater item)
    {
        if (Contains(item))
        {
            var canBuy = CanBuy(item.ShopData) && (!item.ShopData.IsUnlock || IsStillBuyable(item as UIShopPromoUpdater));
            if (canBuy != item is UIShopUpdaterBasic)
                ReplaceItem(!canBuy, item);
        }
        if (item is UIShopPromoUpdater promo)
            (promo.ShopData.IsUnlock ? unlockBought : scheduledBought).Add(new(promo.ShopData.internalId, promo.ID, promo.SubID));
    }

    static bool IsStillBuyable(UIShopPromoUpdater? item) =>
        item != null
        && Shop.GetUnlocked(item.ShopData.UnlockId)?.FirstOrDefault(e => e.id == item.SubID) is { used: false } entry
        && TimeSyncManager.GetCurrentServerTime() < entry.endTimestamp;
}
