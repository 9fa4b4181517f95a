using System.Collections;
using Tarnwick.Client;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Shop;

/// The pages of one promotion popup, and the current one.
public sealed class PromoPopupNavigationData(List<PromoPopupData> data, bool seenNotIgnored)
    : NavigationLayerData(SceneType.MENU, ScreenType.PROMO_POPUP)
{
    public readonly List<PromoPopupData> data = data;

    /// False when the pages shall not be remembered as seen.
    public readonly bool seenNotIgnored = seenNotIgnored;
    public int current;
    public int displayed;

    /// When the popup first opened, in server milliseconds.
    public long time;
}

/// Opens the promotion popup on a screen, once for each visit.
public sealed class PromoPopupInterruption : ScreenInterruption<PromoPopupInterruption>
{
    bool ignoreNext;
    ScreenType lastMenu;

    static PromoPopupManager Manager => PromoPopupManager.instance;

    /// The stalls of events do not sell what the market's popups are about.
    static ScreenType Screen =>
        Navigation.CurrentNavigationData is { screenType: var screen } and not EventMenuShopLayerData ? screen : ScreenType.NOTHING;

    protected override void OnStart() => this.Listen(OnNotification, Notification.Type.MENU_LOADED, Notification.Type.BATTLE_COMPLETED);

    void OnNotification(Notification notification)
    {
        if (notification is MenuLoadedNotification loaded)
            Visit(loaded.screenType);
        // After a victory the player wants to know how the story goes on.
        else if (notification is BattleCompletedNotification)
            (lastMenu, ignoreNext) = (ScreenType.HOME, true);
    }

    /// After another screen the next visit counts anew.
    void Visit(ScreenType screen)
    {
        if (screen != lastMenu && Navigation.ActivePopup == null)
            ignoreNext = false;
    }

    /// No promotions while rewards are being shown; they wait for the next visit.
    public void SkipVisit() => (lastMenu, ignoreNext) = (Screen, true);

    public override bool IsWaiting
    {
        get
        {
            var screen = Screen;
            Visit(screen);
            return Manager.HasWaitingPopup(screen) || !ignoreNext && Manager.IsPopupAvailable(screen);
        }
    }

    public override void Run()
    {
        (lastMenu, ignoreNext) = (Screen, true);
        var run = Manager.PopWaitingPopup(lastMenu) ?? new(Manager.GetPopups(lastMenu), true);
        var gone = run.data.FindAll(page => page is ShopPromoPopupData offers && !CanDisplay(offers));
        run.current -= run.data.Take(run.current).Count(gone.Contains);
        run.data.RemoveAll(gone.Contains);
        if (run.current >= run.data.Count)
            return;
        IsRunning = true;
        StartRoutine(Open(run));
    }

    IEnumerator Open(PromoPopupNavigationData run)
    {
        while (SceneFieldManager.instance.GetFadingTransition()?.IsInStandBy() == false || NetworkHelper.instance.IsLoadingOverlayActive())
            yield return null;
        // Another screen has opened meanwhile: the popup waits for the next visit.
        if (Screen != lastMenu)
            Manager.WaitingPopup(run);
        // Without anything to show it closes at once.
        else if (Navigation.OpenPopup(run, null, popup => popup.AddOnCloseCallback(() => IsRunning = false)) != null)
            yield break;
        IsRunning = false;
    }

    /// A page is shown only when its offers can be bought. The first offer with a limited time decides for its page.
    static bool CanDisplay(ShopPromoPopupData page)
    {
        var shop = ShopManager.instance;
        if (!page.IsAvailable() || !page.shops.Exists(s => shop.CanDoShop(s).IsAvailable))
            return false;
        foreach (var offer in page.shops)
        {
            if (offer.IsIAP && !shop.CanBuyIAP(offer, UserInfo.Get().AccountShopManager) || !offer.IsNotLocked())
                return false;
            if (offer.IsUnlock)
                return shop.GetUnlocked(offer.UnlockId)?.Any(e => !e.used && e.endTimestamp > TimeSyncManager.GetCurrentServerTime())
                    == true;
            if (offer.IsScheduled && shop.GetShopScheduled(offer.SchedulerId)?.IsActiveAndRunning() != true)
                return false;
        }
        return true;
    }
}
