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

    static ScreenType Screen => Navigation.CurrentNavigationData?.screenType ?? ScreenType.NOTHING;

    protected override void OnStart() => this.Listen(OnNotification, Notification.Type.MENU_LOADED);

    void OnNotification(Notification notification)
    {
        if (notification is MenuLoadedNotification loaded)
            Visit(loaded.screenType);
    }

    /// After another screen the next visit counts anew.
    void Visit(ScreenType screen)
    {
        if (screen != lastMenu && Navigation.ActivePopup == null)
            ignoreNext = false;
    }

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
        run.data.RemoveAll(page => page is ShopPromoPopupData offers && !CanDisplay(offers));
        if (run.current >= run.data.Count)
            return;
        IsRunning = true;
        StartRoutine(Open(run));
    }

    /// The popup opens behind a curtain.
    IEnumerator Open(PromoPopupNavigationData run)
    {
        PopupManager.BlockInputs(true);
        if (SceneFieldManager.instance.GetFadingTransition() is { } curtain)
        {
            while (!curtain.IsInStandBy())
                yield return null;
            curtain.CoverScreen();
            while (curtain.IsFadingIn())
                yield return null;
            curtain.FadeOut();
        }
        PopupManager.BlockInputs(false);
        // Another screen has opened meanwhile: the popup waits for the next visit.
        if (Screen != lastMenu)
            Manager.WaitingPopup(run);
        // Without anything to show it closes at once.
        else if (Navigation.OpenPopup(run, null, popup => popup.AddOnCloseCallback(() => IsRunning = false)) != null)
            yield break;
        IsRunning = false;
    }

    /// A page is shown only when its offers can be bought. The first offer that was unlocked for a time decides for its page.
    static bool CanDisplay(ShopPromoPopupData page)
    {
        var shop = ShopManager.instance;
        if (!page.IsAvailable() || page.shops.TrueForAll(s => shop.CanDoShop(s).atMaxPull))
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
