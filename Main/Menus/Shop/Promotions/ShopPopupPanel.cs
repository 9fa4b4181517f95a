/*
 * Shows one page of offers as a row of cards and, when there is a single card, what it brings. The
 * popup calls Display for each such page; it clears the previous cards, creates one for each offer
 * that can be bought, and tells the popup whether any card is there. Purchases come back as
 * notifications that refresh the matching card, and when the last card is sold out the popup moves
 * on. All of this shares the list of items, which Leave saves and empties before a new page fills
 * it.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Missions;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Shop;

/// A page with a few offers. Sold-out offers leave it; an empty page is skipped.
public sealed class ShopPopupPanel : ShopDataDisplay
{
    readonly PopupPromo popup;
    readonly Label title = Skin.Words("", 52);

    /// The contents of a single offer, beside it.
    readonly SceneObject contents = new(
        "Contents",
        Skin.Middle(736, 490),
        new Column { spacing = 8, childAlignment = Anchor.MiddleCenter }
    );
    readonly SceneObject container;
    readonly List<UiShopItemBase.Updater> items = [];

    /// <summary>
    /// The popup calls this from its own constructor, when it has no page data yet, so here it may
    /// only be stored and captured for later clicks.
    /// </summary>
    public ShopPopupPanel(PopupPromo popup)
    {
        this.popup = popup;
        container = new("Offers", RectTransform.Fill(44, 44, 66, 44), new Row { spacing = 26, childAlignment = Anchor.MiddleCenter })
        {
            contents,
        };
        new SceneObject("Shop", RectTransform.Fill())
        {
            new SceneObject(
                "Rays",
                Skin.Middle(1400, 1400),
                new Piece("rays") { raycastTarget = false, color = Color.White.WithAlpha(0.4f) },
                new SlowTurn()
            ),
            Skin.Window("Window", Skin.Middle(1220, 610, 0, 26), title)
                .With(container, Skin.Button("", Tone.Rose, () => popup.Next(), Skin.Corner, 30, "sign-close")),
        }.Add(this);
    }

    static MissionListData? Season => UserInfo.Get().MissionsStatusManager.GetCurrentSeasonPass();
    /// <summary>
    /// Valid only while the popup stands on a page of offers: after the last page the popup's Page
    /// is null, and on a hero's page the cast fails.
    /// </summary>
    ShopPromoPopupData Page => (ShopPromoPopupData)popup.Page!;
    protected override int DisplayIndex => Page.prefabId;
    protected override bool MultipleUnlock => false;

    protected override void OnStart()
    {
        this.Listen(OnShopDone, Notification.Type.SHOP_DONE);
        this.Listen(OnPromoPurchased, Notification.Type.PROMO_PURCHASED_UPDATE);
    }

    /// <summary>
    /// A hero's page does not clear the cards of the offers before it, so cards may still be
    /// waiting to be saved when the panel goes.
    /// </summary>
    protected override void OnDestroy() => Leave();

    /// False when no offer can be shown.
    public bool Display(ShopPromoPopupData page)
    {
        Leave();
        title.text = TextProvider.GetText(page.title);
        foreach (var offer in page.shops)
            if (offer.IsNotLocked() && CanBuy(offer))
                Create(offer);
        // With two or more cards this stays empty, so the contents are hidden and only the cards
        // share the row.
        var brings = items.Count == 1 ? items[0].ShopData.GetVisualLoots() : [];
        contents.Active = brings.Count > 0;
        // The contents went into the row before any card, so they have to be moved behind the
        // cards on each page.
        contents.SiblingIndex = container.Children.Count - 1;
        // The figure is named by what follows the last slash of the host's key. A key without a
        // slash is used whole, as LastIndexOf then gives -1 and the cut starts at 0.
        if (page is { host: { } host, place: { } place } && brings.Count > 0)
            contents.Add(Recommend(host.Key[(host.Key.LastIndexOf('/') + 1)..], place.Key));
        // Without a current season, a page for the season pass falls back to the first four things
        // that the offer brings.
        if (page.redirect == ShopPromoPopupData.ShopPopupRedirect.SeasonPass && Season is { } season)
            ShowTicketRewards(season);
        else
            foreach (var loot in brings.Take(4))
                contents.Add(LootInfo.Create(loot.item, loot.quantity));
        if (brings is [{ item: var only }] && only.descriptionLoca.Length > 0)
            contents.Add(Skin.Text(Skin.Sentence(TextProvider.GetText(only.descriptionLoca), 34, smallest: 24), Skin.Middle(700, 96)));
        // On false the popup goes straight to the next page, without counting this one as
        // displayed or seen.
        return items.Count > 0;
    }

    /// The left part of the ground, where no wall stands.
    static SceneObject Recommend(string host, string place) =>
        Skin.Framed(
            Skin.Middle(736, 262),
            Skin.Art(place, RectTransform.At(Anchor.LowerLeft, 0, -190, 1300, 731)),
            Skin.Art("warm-glow", Skin.Middle(420, 420)),
            Skin.Figure(host, RectTransform.At(Anchor.LowerCenter, 0, 18, 0, 0), 0.84f)
        );

    void ShowTicketRewards(MissionListData season)
    {
        // Eight rewards at most, in rows of four: six rewards give a row of four and a row of two.
        // Four cells of 150 with three gaps of 18 take 654 of the 736.
        foreach (var row in PassMissionPanel.RewardsOfTicket(season).Take(8).Chunk(4))
        {
            var cells = new SceneObject("Rewards", Skin.Middle(736, 150), new Row { spacing = 18, childAlignment = Anchor.MiddleCenter });
            contents.Add(cells);
            foreach (var reward in row)
                RewardUtils.Create(true, reward.item, reward.quantity, cells, () => UIReward.Create(150), true, false);
        }
    }

    /// Clears the page and remembers its promotions as seen.
    void Leave()
    {
        // Only promotions with time left are remembered. Remaining is -1 until the card's timer is
        // first updated, which leaves such a card out as well.
        foreach (var item in items.OfType<UIShopPromoUpdater>())
            if (item.Remaining > 0)
                (item.ShopData.IsUnlock ? unlockBought : scheduledBought).Add(new(item.ShopData.internalId, item.ID, item.SubID));
        // Copies are handed over, so clearing the two lists below cannot empty what the manager
        // received.
        ShopManager.instance.AddItemSaves([.. unlockBought], [.. scheduledBought]);
        unlockBought.Clear();
        scheduledBought.Clear();
        foreach (var item in items)
            item.Item.owner.Destroy();
        items.Clear();
        foreach (var line in contents.Children.ToList())
            line.Destroy();
    }

    protected override UiShopItemBase? Instantiate(AssetReference template)
    {
        if (base.Instantiate(template) is not { } card)
            return null;
        card.isInBasket = true;
        card.owner.rect!.sizeDelta = new(350, 490);
        container.Add(card.owner);
        return card;
    }

    protected override void AddItem(UiShopItemBase item) => items.Add(item.updater);

    protected override bool Contains(UiShopItemBase.Updater item) => items.Contains(item);

    /// <summary>
    /// The old card leaves the list before the count is checked, so selling the last one gives zero
    /// and the popup moves on. An offer that can still be bought gets a new card from the same
    /// data.
    /// </summary>
    protected override void ReplaceItem(bool soldOut, UiShopItemBase.Updater item)
    {
        items.Remove(item);
        item.Item.owner.Destroy();
        if (!soldOut)
            Create(item.ShopData);
        else if (items.Count == 0)
            popup.Next();
    }

    void OnShopDone(Notification notification)
    {
        // This looks for the very same offer object, while promotions below are matched by their
        // ids and kind.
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

    public override int GetSectionId(ShopData shopData) => ShopManager.instance.GetSectionByItemId(shopData.internalId);

    public override void SelectPurchase(UIShopUpdaterBasic item)
    {
        if (Page.redirect != ShopPromoPopupData.ShopPopupRedirect.None)
        {
            // Tickets are sold on the screen of their mission list.
            var place =
                Page.redirect == ShopPromoPopupData.ShopPopupRedirect.SeasonPass
                    ? Season is { } season
                        ? new(-1, season.internalId)
                        : null
                    : item.ShopData.GetMissionListShortcut();
            // Without a target the popup stays open and the page is not marked as seen.
            if (place == null)
                return;
            // The target is worked out before this call, which moves the popup on, so that Page
            // would then be another page or null. Closing also comes before opening the missions
            // because it may refresh the current menu to restore the header.
            popup.SeePopupAndClose();
            ContentLinks.OpenMissions(place);
            return;
        }
        // TemporaryClose keeps the popup's pages at the current one without marking it as seen, so
        // the player can return to this offer.
        if (item.Purchase.Ask())
            item.Purchase.MenuCallback = popup.TemporaryClose;
    }
}
