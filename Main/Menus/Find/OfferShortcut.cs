/*
 * Sells a shop offer directly from the find list. The constructor prepares the purchase, the cost
 * button and a timer for offers that must be waited for. RefreshDisplay brings timer and price up
 * to date; it runs when the panel is enabled, when a purchase is done and as the callback of the
 * timer. A press asks for the purchase unless the timer is running.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Find;

/// An offer that can be bought on this screen.
public sealed class OfferShortcut : ShortcutPanel
{
    readonly ShopData offer;
    readonly ShopPurchase purchase = new();
    readonly Label left = Skin.Sentence("", 26, align: HorizontalAlignment.Left);
    readonly CostButton cost;
    readonly UIShopItemTimerManager timer;

    public OfferShortcut(FindShortcutMenu menu, ShopData offer, int sectionId)
        : base(menu)
    {
        this.offer = offer;
        // Must come before a press can reach Ask, which takes no arguments and relies on the offer
        // and section given here.
        purchase.Init(offer, sectionId);
        CostButton.Create("", Tone.Green, OnPayedButton, ButtonPlace, out cost, 60);
        // The question before the purchase tells what is missing.
        cost.states[(int)CostButton.State.CAN_NOT_BUY] = cost.states[(int)CostButton.State.CAN_BUY];
        // The timer gets both the label and the object around it.
        var clock = new SceneObject("Time", Skin.At(172, 110, 400, 32), left);
        timer = new(this, offer, new UiTimer { timerText = left, container = clock }, null, RefreshDisplay);
    }

    public override ShortcutEnum Kind => ShortcutEnum.Shop;
    protected override string Title => TextProvider.GetText("HOME_SHOP");
    protected override string Name => TextProvider.GetText(offer.nameLoca);
    /// <summary>
    /// The icon stands in for a banner that the assets do not know.
    /// </summary>
    protected override AssetReference? Picture => Assets.IsKnown(offer.bannerRef) ? offer.bannerRef : offer.iconRef;

    /// A draw is shown as a flower, ten as a bunch.
    protected override SceneObject Drawing()
    {
        // Offers outside the gacha keep the plain picture.
        if (offer.scope != ShopData.Scope.GACHA)
            return base.Drawing();
        var bud = offer.skin.flower?.Key ?? "lotus-closed";
        SceneObject Bud(float x, float y) => Skin.Art(bud, Skin.Middle(78, 78, x, y));
        // The parts are listed from back to front, with the glow between the two layers of petals.
        // An offer of ten drops adds three buds; a single drop adds none.
        return new SceneObject("Flowers", Skin.Middle(0, 0))
        {
            Skin.Art("lily-pad", Skin.Middle(140, 55, 0, 42)),
            offer.numDrops > 1 ? [Bud(-38, -14), Bud(38, -14), Bud(0, -34)] : [],
            Skin.Art(Lotus.PetalsOf(bud, "back"), Skin.Middle(128, 94, 0, 2)),
            Skin.Art("warm-glow", Skin.Middle(90, 90)),
            Skin.Art(Lotus.PetalsOf(bud, "front"), Skin.Middle(128, 94, 0, 12)),
        };
    }

    protected override IEnumerable<SceneObject> Parts() => [left.owner, cost.owner];

    /// After a purchase the player may have to wait for the next one.
    protected override void OnStart() => this.Listen(_ => RefreshDisplay(), Notification.Type.SHOP_DONE);

    public override void RefreshDisplay()
    {
        // The timer is checked before the button is redrawn, since a press depends on whether it
        // runs.
        timer.CheckRefreshTime();
        // A free offer, or one without a price in virtual currency, passes null instead of costs.
        cost.ButtonUpdateUI(Price is { isFree: false } ? Price.costs : null);
    }

    /// <summary>
    /// Null when the offer has no config of this type; the checks on it then fail quietly.
    /// </summary>
    VirtualCurrencyConfig? Price => offer.GetConfig<VirtualCurrencyConfig>();

    public void OnPayedButton()
    {
        // An open popup blocks the press, so a second question cannot be stacked on the first.
        if (Navigation.IsPopupActive)
            return;
        // While the timer runs, a free offer explains why it is not available and a paid one
        // ignores the press.
        if (!timer.IsRunning)
            purchase.Ask();
        else if (Price is { isFree: true })
            PopupManager.NotifyUserLoca(Price.freeMessageNotAvailable);
    }
}
