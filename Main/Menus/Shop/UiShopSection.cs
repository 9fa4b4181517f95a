/*
 * Holds the offers of a shop section and reacts to purchases and to the passing of time. Fill
 * creates a card for each offer that is not locked, and OnStart then listens for purchases and
 * starts the section's clock. A purchase leads to RefreshItem, and ReplaceItem can put a new card
 * in the old one's place. When the section is disabled, OnDisable hands what was shown to
 * ShopManager.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Shop;

/// A section of a shop, with its offers and, when it is scheduled, the time that is left.
public sealed partial class UiShopSection : ShopDataDisplay
{
    /// <summary>
    /// Holds the updaters, not the cards; a card is reached through Item. ReplaceItem keeps the
    /// index of an offer when its card changes.
    /// </summary>
    readonly List<UiShopItemBase.Updater> items = [];
    readonly ShopSectionData sectionData;

    public int Count => items.Count;
    protected override int DisplayIndex => sectionData.itemPrefabConfig;
    protected override bool MultipleUnlock => true;

    static ShopManager Shop => ShopManager.instance;

    void Fill()
    {
        foreach (var offer in sectionData.shopDatas)
            if (offer.IsNotLocked())
                Create(offer);
        // Runs once all cards exist, so that their index gives the order in which they rise. Cards
        // made later by ReplaceItem do not get this.
        foreach (var (i, card) in goods.Children.Index())
            card.Add(new RisesInTurn(i));
    }

    protected override void OnStart()
    {
        this.Listen(OnShopDone, Notification.Type.SHOP_DONE);
        this.Listen(OnPromoPurchased, Notification.Type.PROMO_PURCHASED_UPDATE);
        UpdateScheduler();
    }

    /// <summary>
    /// Stores the updater that the card has at this moment, so it must have its final one before it
    /// is added.
    /// </summary>
    protected override void AddItem(UiShopItemBase item) => items.Add(item.updater);

    protected override UiShopItemBase? Instantiate(AssetReference template)
    {
        if (base.Instantiate(template) is not { } card)
            return null;
        // The size comes from the shelf, because templates are built at 224 by 476 whatever the
        // section.
        card.owner.rect!.sizeDelta = shelf.Card;
        if (!shelf.IsLarge)
            card.MakeSmall();
        else if (shelf.IsAlone)
        {
            card.thing = 224;
            card.picture.localScale = new(1.25f);
        }
        goods.Add(card.owner);
        return card;
    }

    protected override bool Contains(UiShopItemBase.Updater item) => items.Contains(item);

    protected override void ReplaceItem(bool soldOut, UiShopItemBase.Updater item)
    {
        // Both positions are read before the old card is destroyed, as its place among the
        // siblings is lost afterwards.
        var (at, place) = (items.IndexOf(item), item.Item.owner.SiblingIndex);
        item.Item.owner.DestroyNow();
        if (CreateItem(soldOut, item.ShopData) is not { } card)
        {
            // No card could be made, so the offer leaves the list and Count falls by one.
            items.RemoveAt(at);
            return;
        }
        card.owner.SiblingIndex = place;
        items[at] = card.updater;
    }

    void OnShopDone(Notification notification)
    {
        // Compares the objects and not their ids, so a purchase of an equal but separate ShopData
        // is ignored.
        if (notification is ShopDoneNotification done && items.Find(i => ReferenceEquals(i.ShopData, done.shopData)) is { } item)
            RefreshItem(item);
    }

    void OnPromoPurchased(Notification notification)
    {
        if (
            notification is PromoPurchasedNotification bought
            && items.OfType<UIShopPromoUpdater>().FirstOrDefault(bought.Correspond) is { } item
        )
            RefreshItem(item);
    }

    /// Called when the calendar has changed.
    public void UpdateScheduler()
    {
        // Stops an earlier repetition first; otherwise each call would add one more update per
        // second.
        Cancel(UpdateTime);
        uiTimer.container!.Active = sectionData.isScheduled;
        expired.Active = false;
        if (!sectionData.isScheduled)
            return;
        UpdateTime();
        Repeat(UpdateTime, 1, 1);
    }

    void UpdateTime()
    {
        // A schedule that is not found gives 0 and closes the section just like one that has run
        // out.
        var left = Shop.GetShopScheduled(sectionData.internalId)?.MillisecondsBeforeEnd ?? 0;
        expired.Active = left <= 0;
        uiTimer.UpdateTimer(left > 0 ? TimeSyncManager.GetTimeString(left, true) ?? "" : TextProvider.GetText("SHOP_TIME_OUT"));
    }

    public void RefreshScheduledItem(int id)
    {
        foreach (var item in items.OfType<UIShopPromoUpdater>().Where(i => i.IsScheduledID(id)))
            item.RefreshScheduler();
    }

    public override int GetSectionId(ShopData shopData) => sectionData.internalId;

    public override void SelectPurchase(UIShopUpdaterBasic item) => item.Purchase.Ask();

    /// <summary>
    /// Matches by id, unlike OnShopDone, so another object for the same offer also finds the
    /// button. Null when no card has that id.
    /// </summary>
    public Button? GetButtonFromShopData(ShopData offer) => items.Find(i => i.ShopData.internalId == offer.internalId)?.Item.Get<Button>();

    /// Remembers the shown promotions as seen.
    protected override void OnDisable()
    {
        // New lists, so the additions below do not change unlockBought and scheduledBought.
        List<ShopItemSave> unlocked = [.. unlockBought],
            scheduled = [.. scheduledBought];
        // The else belongs to the outer test: it covers every item that is not a promotion with
        // something remaining, and records it only if its schedule is open.
        foreach (var item in items)
            if (item is UIShopPromoUpdater { Remaining: > 0 } promo)
                (item.ShopData.IsUnlock ? unlocked : scheduled).Add(new(item.ShopData.internalId, promo.ID, promo.SubID));
            // Bought on another machine, which this one has not been told.
            else if (item.ShopData.IsScheduled && Shop.GetShopScheduled(item.ShopData.SchedulerId) is { } open)
                scheduled.Add(new(item.ShopData.internalId, item.ShopData.SchedulerId, open.schedulerEventId));
        // The section itself is saved under its negated id, for example 12 as -12, to tell it from
        // the offers in the same list.
        if (sectionData.isScheduled && Shop.GetShopScheduled(sectionData.internalId) is { } window)
            scheduled.Add(new(-sectionData.internalId, sectionData.internalId, window.schedulerEventId));
        ShopManager.instance.AddItemSaves(unlocked, scheduled);
    }
}
