using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Shop;

/// Counts down until an offer can be bought again. Meanwhile its badge is hidden.
public sealed class UIShopItemTimerManager(Component parent, ShopData offer, UiTimer timer, SceneObject? badge, Action? finished = null)
{
    /// In server milliseconds; 0 when the offer is available.
    long end;

    /// Reads again when the offer becomes available.
    public void CheckRefreshTime()
    {
        var shop = ShopManager.instance;
        end = Math.Max(shop.GetActiveRefreshTime(offer), offer.IsAdvert ? shop.GetActiveAdsRefreshTime(offer) : 0);
        parent.Cancel(Tick);
        if (Left <= 0)
        {
            Show(false);
            return;
        }
        Tick();
        parent.Repeat(Tick, 1, 1);
    }

    long Left => end - TimeSyncManager.GetCurrentServerTime();

    /// Whether the offer is not available yet.
    public bool IsRunning => Left > 0;

    void Tick()
    {
        if (Left > 0)
        {
            timer.UpdateTimer(new ServerTimeScheduler(end).ToString());
            Show(true);
            return;
        }
        parent.Cancel(Tick);
        Show(false);
        finished?.Invoke();
    }

    void Show(bool waits)
    {
        timer.container?.Active = waits;
        badge?.Active = !waits;
    }
}
