using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// All current offers, where they are sold, and which of them are new.
public sealed partial class ShopManager : Manager<ShopManager>
{
    static readonly Notification.Type[] occasions =
    [
        Notification.Type.ACCOUNT_LOADED,
        Notification.Type.ACCOUNT_READ,
        Notification.Type.SHOP_DONE,
        Notification.Type.TIME_CHANGED,
        Notification.Type.APPLICATION_RESUME,
    ];

    readonly ShopPromoManager promoManager;
    List<ShopSectionData> shopSections = [];

    public ShopManager()
    {
        promoManager = new(this);
        nextCheck = new(this);
        calendar = new(ScheduleKind.ShopRefresh, RefreshScheduledEvent);
    }

    static AccountShopManager Account => UserInfo.Get().AccountShopManager;
    static IReadOnlyList<MenuShopData> Menus => GameDataManager.Current?.shopMenuList ?? [];

    protected override void OnStart()
    {
        this.ListenFromLast(OnNotification, occasions);
        DLCManager.instance.OnDlcUpdateStartPreparation += () => shopSections = [];
        calendar.StartScheduleListening();
        WhenDestroyed(calendar.EndScheduleListening);
    }

    void OnNotification(Notification notification)
    {
        switch (notification)
        {
            case AccountLoadedNotification { success: true }:
                promoManager.LoadAllSeen();
                ComputeShopActiveTimes();
                break;
            case AccountLoadedNotification:
                return;
            case ShopDoneNotification done:
                ComputeShopActiveTime(done.shopData, Account);
                break;
            // Offers may have been bought with an answer that was lost.
            case { notificationType: Notification.Type.ACCOUNT_READ }:
                ComputeShopActiveTimes();
                break;
        }
        CheckShops();
    }

    /// Removes the data of the last account. The calendar is the same for all accounts.
    public void ResetShop()
    {
        shopSections = [];
        computedActiveTimes.Clear();
        computedAdsActiveTimes.Clear();
        IsShopActiveTimeComputed = false;
        ResetStore();
        promoManager.Reset();
    }

    /// The sections in use.
    public IReadOnlyList<ShopSectionData> GetShopSections()
    {
        if (shopSections.Count == 0 && GameDataManager.Current is { } catalogue)
            shopSections = [.. catalogue.GetShopSectionDatas().Where(s => s.isUsed)];
        return shopSections;
    }

    public MenuShopData? GetMenuShop(int id) => id >= 0 && id < Menus.Count ? Menus[id] : null;

    public MenuShopData? GetMenuShopBySectionId(int id) =>
        Menus.FirstOrDefault(m => m.tabs.Exists(t => t.IsShopSectionAvailable(id) != null));

    /// The shop, tab and section that contain an offer. Tabs with available offers are never hidden.
    static (MenuShopData Menu, int Tab, ShopSectionData Section)? Find(int offerId)
    {
        if (GameDataManager.Current?.GetShopDataList().GetValueOrDefault(offerId) is { } offer)
            foreach (var menu in Menus)
            foreach (var (i, tab) in menu.tabs.Index())
                if (tab.IsShopDataAvailable(offer) is { } section)
                    return (menu, i, section);
        return null;
    }

    public MenuShopData? GetMenuShopByItemId(int id) => Find(id)?.Menu;

    public int GetSectionByItemId(int id) => Find(id)?.Section.internalId ?? -1;

    public MenuShopData.ForceSection GetForceSectionByItemId(int id) =>
        Find(id) is { } place ? new(place.Tab, place.Section.internalId) : new();

    // Promotions.

    public bool HasNewBadge(ShopData shopData) => promoManager.HasNewBadge(shopData);

    public bool HasNewBadge(ShopSectionData section) => promoManager.HasNewBadge(section);

    /// The entries that unlock an offer for a limited time; null if the player has never had one.
    public IReadOnlyList<UnlockExpireItems>? GetUnlocked(int id) => promoManager.GetUnlocked(id);

    public bool HasBeenSeen(bool scheduled, int shopId, int id, int subID) => promoManager.HasBeenSeen(scheduled, shopId, id, subID);

    /// Marks promotions as seen.
    public void AddItemSaves(List<ShopItemSave> unlockList, List<ShopItemSave> scheduledList) =>
        CheckIf(promoManager.AddItemSaves(unlockList, scheduledList));

    /// Sets the account's current unlock entries.
    public void UpdateUnlock(List<UnlockExpireItems>? items) => CheckIf(promoManager.UpdateUnlock(items));

    void CheckIf(bool changed)
    {
        if (changed)
            CheckShops();
    }
}
