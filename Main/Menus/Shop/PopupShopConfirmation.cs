/*
 * Fills a purchase popup from one shop offer and fits the window to its contents. Create builds
 * the parts with the timer hidden. Init writes the texts, adds one row for each visual reward and
 * only then works out the height, which depends on them. If the offer has a schedule, Refresh
 * shows the timer and UpdateTimer rewrites it each second until no time is left. The cost shown in
 * the window is inherited from the base class.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Shop;

/// Asks whether to buy an offer: its name, its contents and its price.
public sealed class PopupShopConfirmation : PurchasePopupBase
{
    /// <summary>
    /// A window of exactly this height already counts as too high for the header to show.
    /// </summary>
    const float highestBelowHeader = 660;

    readonly SceneObject window;
    readonly Label nameText = Skin.Words("", 50);
    readonly Label descText = Skin.Sentence("", 32, smallest: 22);
    readonly SceneObject uiInfoIcon;
    readonly SceneObject lootInfoParent = new(
        "Rewards",
        RectTransform.Fill(52, 52, 148, 204),
        new Column { spacing = 8, childAlignment = Anchor.LowerCenter }
    );
    readonly SceneObject oneTimeText = new(
        "Once",
        RectTransform.At(Anchor.LowerRight, -50, 74, 172, 68),
        new Piece("sticker-new") { raycastTarget = false }
    )
    {
        Skin.Text(Skin.Words("", 30, wrap: false, smallest: 18), RectTransform.Fill(10, 16, 4, 8), "SHOP_ONLY_ONCE"),
    };

    ShopScheduler? scheduler;

    PopupShopConfirmation()
        : base(
            RectTransform.At(Anchor.LowerCenter, 0, 52, 376, 116),
            new()
            {
                timerText = Skin.Print("", 32, wrap: false, smallest: 20),
                container = new("Time", RectTransform.At(Anchor.LowerLeft, 50, 56, 170, 110)),
            }
        )
    {
        window = Skin.Window("Window", Skin.Middle(840, 600, 0, 20), nameText, closes: true);
        uiInfoIcon = Skin.Button("", Tone.Blue, OpenDetailRatesMenu, Skin.At(50, 46, 96, 92), 46, "sign-info");
        uiInfoIcon.Need<Button>().isAside = true;
    }

    /// <summary>
    /// The cast throws if the popup is opened with another kind of data.
    /// </summary>
    ShopPurchaseData Record => (ShopPurchaseData)data!;
    protected override ShopData shopData => Record.shopData;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        nameText.text = TextProvider.GetText(shopData.nameLoca);
        // The offer's own description wins. Otherwise WhoIsKnown names the first hero among the
        // rewards that the player already has, with a shard count of at least 1, or gives an empty
        // text.
        descText.text = shopData.rewardDescriptionLoca.Length > 0 ? TextProvider.GetText(shopData.rewardDescriptionLoca) : WhoIsKnown();
        foreach (var loot in shopData.GetVisualLoots())
            lootInfoParent.Add(LootInfo.Create(loot.item, loot.quantity));
        uiInfoIcon.Active = shopData.GetRates().Count > 0;
        // The window grows with the list.
        var head = uiInfoIcon.Active || descText.text.Length > 0 ? 150 : 76;
        // Two rewards with a description need 150 + 2 * 122 + 214 = 608, which leaves room for the
        // header; three need 730, which does not. Without description and rates, three need only
        // 656 and still fit.
        var height = head + shopData.GetVisualLoots().Count * 122 + 214;
        window.rect!.sizeDelta = new(840, height);
        // The player sees the purse, if there is room above the window and no other one below.
        SetUnderHeader(height < highestBelowHeader && Navigation.Popups.Count() == 1);
        oneTimeText.Active = shopData.maxPull == 1;
        // The ad is requested when the popup opens, not when the player decides to buy.
        if (shopData.costConfig is ShopAdsConfig price)
            AdsManager.instance.Load(price.PlacementId);
        // Without a schedule the timer stays hidden, as Create left it, and nothing is repeated.
        if (ShopManager.instance.GetShopScheduled(shopData.SchedulerId) is { } open)
            Refresh(open);
    }

    /// Says what replaces a hero that the player already has.
    string WhoIsKnown() =>
        shopData
            .GetVisualLoots()
            .Select(l => (l.item as UnitItemData)?.GetPlayableUnitData())
            .FirstOrDefault(h => h != null && UserInfo.Get().UnitManager.HasUnit(h.internalId))
            is { } hero
            ? TextProvider.GetText("SHOP_HERO_IS_KNOWN", hero.GetNameLoca(), $"{Math.Max(1, hero.numShardsReplacement)}")
            : "";

    void Refresh(ShopScheduler open)
    {
        uiTimer.container!.Active = true;
        // UpdateTimer reads both this and the scheduler, so they are set before its first call.
        expired = !open.IsActiveAndRunning();
        scheduler = open;
        // Called directly so that the text is there before the first tick, a second later. If the
        // offer is already over, the Cancel in this call comes before Repeat, and the first tick
        // ends the repetition.
        UpdateTimer();
        Repeat(UpdateTimer, 1, 1);
    }

    void UpdateTimer()
    {
        // An expired offer counts as having 0 left, whatever its scheduler says.
        var left = expired ? 0 : scheduler!.MillisecondsBeforeEnd;
        uiTimer.UpdateTimer(left > 0 ? TimeSyncManager.GetTimeString(left, true) ?? "" : TextProvider.GetText("SHOP_ITEM_EXPIRED"));
        if (left <= 0)
            Cancel(UpdateTimer);
    }

    public void OpenDetailRatesMenu() => Navigation.OpenMenu(new ShopLayerData(shopData, SceneType.MENU, ScreenType.GACHA_RATES_DETAILS));

    [Template("popup/SHOP_CONFIRMATION_POPUP")]
    static SceneObject Create()
    {
        var popup = new PopupShopConfirmation();
        var timer = popup.uiTimer;
        return new("Purchase", RectTransform.Fill(), popup)
        {
            popup.window.With(
                popup.uiInfoIcon,
                new SceneObject("Description", Skin.At(166, 66, 508, 70), popup.descText),
                popup.lootInfoParent,
                popup.oneTimeText,
                timer
                    .container!.With(
                        Skin.Art("sign-clock", Skin.Middle(56, 56, 0, -24)),
                        new SceneObject("Left", Skin.Middle(170, 44, 0, 30), timer.timerText)
                    )
                    .Hidden(),
                popup.cost.owner
            ),
        };
    }
}
