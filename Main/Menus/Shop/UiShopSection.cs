using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Shop;

/// One stall of the market. While its window is open it tells how long.
public sealed class UiShopSection : ShopDataDisplay
{
    /// Cards of a large stall are as high as it is; else two stand one above the other.
    const float large = 224,
        small = 270,
        high = 476,
        gap = 8;

    /// Of whoever keeps the stall.
    const float keepersPlace = 206;

    /// Where a shop has but one stall, this and its goods fill the window.
    const float keepersLargePlace = 552,
        largest = 470;

    readonly List<UiShopItemBase.Updater> items = [];
    ShopSectionData sectionData = null!;
    MenuShop menuShop = null!;
    SceneObject goods = null!;
    UiTimer uiTimer = null!;
    bool isLarge;
    float wide;

    public int Count => items.Count;
    protected override int DisplayIndex => sectionData.itemPrefabConfig;
    protected override bool MultipleUnlock => true;

    static ShopManager Shop => ShopManager.instance!;

    void Fill()
    {
        foreach (var offer in sectionData.shopDatas)
            if (offer.IsNotLocked())
                Create(offer);
    }

    protected override void OnStart()
    {
        NotificationManager.instance?.AddListener(Notification.Type.SHOP_DONE, OnShopDone, true);
        NotificationManager.instance?.AddListener(Notification.Type.PROMO_PURCHASED_UPDATE, OnPromoPurchased, true);
        UpdateScheduler();
    }

    protected override void OnDestroy()
    {
        NotificationManager.instance?.RemoveListener(Notification.Type.SHOP_DONE, OnShopDone);
        NotificationManager.instance?.RemoveListener(Notification.Type.PROMO_PURCHASED_UPDATE, OnPromoPurchased);
    }

    protected override void AddItem(UiShopItemBase item) => items.Add(item.updater);

    protected override UiShopItemBase? Instantiate(AssetReference template)
    {
        if (base.Instantiate(template) is not { } card)
            return null;
        card.owner.rect!.sizeDelta = new(wide, isLarge ? high : (high - gap) / 2);
        if (!isLarge)
            card.MakeSmall();
        else if (wide > large)
            card.picture.localScale = new(1.25f);
        goods.Add(card.owner);
        return card;
    }

    protected override bool Contains(UiShopItemBase.Updater item) => items.Contains(item);

    protected override void ReplaceItem(bool soldOut, UiShopItemBase.Updater item)
    {
        var (at, place) = (items.IndexOf(item), item.Item.owner.SiblingIndex);
        item.Item.owner.DestroyNow();
        if (CreateItem(soldOut, item.ShopData) is not { } card)
        {
            items.RemoveAt(at);
            return;
        }
        card.owner.SiblingIndex = place;
        items[at] = card.updater;
    }

    void OnShopDone(Notification notification)
    {
        if (notification is ShopDoneNotification done)
            foreach (var item in items.FindAll(i => ReferenceEquals(i.ShopData, done.shopData)))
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

    /// The calendar has moved the section's window.
    public void UpdateScheduler()
    {
        Cancel(UpdateTime);
        uiTimer.Container!.SetActive(sectionData.isScheduled);
        if (!sectionData.isScheduled)
            return;
        UpdateTime();
        Repeat(UpdateTime, 1, 1);
    }

    void UpdateTime()
    {
        var left = Shop.GetShopScheduled(sectionData.internalId)?.getMillisecondsBeforeEnd() ?? 0;
        uiTimer.UpdateTimer(left > 0 ? TimeSyncManager.GetTimeString(left, true) ?? "" : TextProvider.GetText("SHOP_TIME_OUT"));
    }

    public void RefreshScheduledItem(int id)
    {
        foreach (var item in items.OfType<UIShopPromoUpdater>().Where(i => i.IsScheduledID(id)))
            item.RefreshScheduler();
    }

    public override int GetSectionId(ShopData shopData) => sectionData.internalId;

    public override void SelectPurchase(UIShopUpdaterBasic item)
    {
        menuShop.SetReopenedUiShopItem(item);
        if (
            PopupManager.OpenPopup<PopupShopConfirmation>(new ShopPurchaseData(item.ShopData, menuShop.ReopenConfirmationPopup, null)) is
            { } popup
        )
            popup.SetValidationCallback(item.Purchase.OnPurchaseConfirmed);
    }

    public Button? GetButtonFromShopData(ShopData offer) => items.Find(i => i.ShopData.internalId == offer.internalId)?.Item.Get<Button>();

    /// Whoever leaves has seen what was new.
    protected override void OnDisable()
    {
        List<ShopItemSave> unlocked = [.. unlockBought],
            scheduled = [.. scheduledBought];
        foreach (var item in items.OfType<UIShopPromoUpdater>())
            if (item.Remaining > 0)
                (item.ShopData.IsUnlock ? unlocked : scheduled).Add(new(item.ShopData.internalId, item.ID, item.SubID));
        if (sectionData.isScheduled && Shop.GetShopScheduled(sectionData.internalId) is { } window)
            scheduled.Add(new(-sectionData.internalId, sectionData.internalId, window.eventId));
        ShopManager.instance?.AddItemSaves(unlocked, scheduled);
    }

    /// A stall with its goods; none when it has nothing to sell now.
    public static UiShopSection? Create(MenuShop menu, MenuShopData shop, ShopSectionData data)
    {
        var isLarge = data.prefab?.Key is "shop/large" or "shop/scheduled";
        var keeper = data.bannerSectionRef is { IsSet: true } who && Assets.IsKnown(who) ? who : null;
        var isAlone = isLarge && shop.tabs is [{ sections.Count: 1 }];
        var aside =
            keeper == null ? 0
            : isAlone ? keepersLargePlace
            : keepersPlace;
        LayoutGroup order = isLarge
            ? new Row { spacing = gap, childAlignment = Anchor.MiddleLeft }
            : new GridLayout
            {
                cellSize = new(small, (high - gap) / 2),
                spacing = new(gap, gap),
                startAxis = GridAxis.Vertical,
                constraint = GridConstraint.FixedRowCount,
                constraintCount = 2,
                childAlignment = Anchor.MiddleLeft,
            };
        var section = new UiShopSection
        {
            menuShop = menu,
            sectionData = data,
            isLarge = isLarge,
            wide =
                isAlone ? largest
                : isLarge ? large
                : small,
            goods = new("Cards", RectTransform.Fill(aside), order),
        };
        section.Fill();
        if (section.Count == 0)
            return null;
        var cards = (isLarge ? section.Count : (section.Count + 1) / 2) * (section.wide + gap);
        Label name = Skin.Words(TextProvider.GetText(data.title), 38),
            time = Skin.Words("", 30, wrap: false, smallest: 20);
        var stall = Skin.Stall(
            Skin.Middle(cards - gap + 48 + aside, 612),
            name,
            Tint(shop),
            out var shelf,
            isAlone ? shop.sectionBgColor : null
        );
        if (keeper != null)
            shelf.Add(Keeper(keeper.Key, aside, isAlone ? 1.55f : 1));
        shelf.Add(section.goods);
        var clock = new SceneObject(
            "Time",
            RectTransform.At(Anchor.UpperRight, -12, 14, 190, 56),
            new Piece("panel-glass") { raycastTarget = false }
        )
        {
            Skin.Art("sign-clock", Skin.At(10, 8, 40, 40)),
            new SceneObject("Left", RectTransform.Fill(52, 10), time),
        };
        section.uiTimer = new() { timerText = time, container = clock };
        stall.With(clock).Add(section);
        return section;
    }

    /// Somebody between lanterns, the frog on his leaf.
    static SceneObject Keeper(string who, float width, float size)
    {
        var middle = width / 2 - 3;
        var place = new SceneObject("Keeper", Skin.At(0, 0, width, 484))
        {
            Skin.Art("glow", Skin.At(middle - 110 * size, 240 - 110 * size, 220 * size, 220 * size)),
            Skin.Art("paper-lantern", Skin.At(size > 1 ? 16 : 60, -4, 78, 150)),
        };
        if (size > 1)
            place.Add(Skin.Art("paper-lantern", Skin.At(width - 100, -4, 92, 177)));
        place.Add(
            who == "figures/tad"
                ? Skin.Art("lily-pad", Skin.At(middle - 103 * size, 440 - 40 * size, 206 * size, 80 * size))
                : Skin.Art("ground-shadow", Skin.At(middle - 90 * size, 448 - 20 * size, 180 * size, 40 * size))
        );
        place.Add(Skin.Figure(who["figures/".Length..], Skin.At(middle, 452, 0, 0), 1.2f * size));
        return place;
    }

    /// The market's awnings are rose; another shop brings its own colour.
    static Color Tint(MenuShopData shop) => shop.sectionHeaderColor == Color.White ? Color.Hex("#F0689A") : shop.sectionHeaderColor;
}
