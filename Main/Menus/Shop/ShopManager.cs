using Tarnwick.Main.Core;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Shop;

/// What is for sale now, and where.
public sealed partial class ShopManager : Singleton<ShopManager>
{
    readonly Dictionary<int, ShopScheduler> scheduledShops = [];
    List<ShopSectionData> shopSections = [];

    static IReadOnlyList<MenuShopData> Menus => GameDataManager.Current?.shopMenuList ?? [];

    /// The sections that are in use.
    public IReadOnlyList<ShopSectionData> GetShopSections()
    {
        if (shopSections.Count == 0 && GameDataManager.Current is { } catalogue)
            shopSections = [.. catalogue.registryShopSectionData.Records.Where(s => s.isUsed)];
        return shopSections;
    }

    public MenuShopData? GetMenuShop(int id) => id >= 0 && id < Menus.Count ? Menus[id] : null;

    public MenuShopData? GetMenuShopBySectionId(int id) =>
        Menus.FirstOrDefault(m => m.tabs.Exists(t => t.IsShopSectionAvailable(id) != null));

    /// Where an offer stands: the shop, its tab there and the section.
    static (MenuShopData Menu, int Tab, ShopSectionData Section)? Find(int offerId, bool withHiddenTabs = true)
    {
        if (GameDataManager.Current?.GetShopDataList().GetValueOrDefault(offerId) is { } offer)
            foreach (var menu in Menus)
            foreach (var (i, tab) in menu.tabs.Index())
                if ((withHiddenTabs || tab.GetState() != TabShopData.State.HIDDEN) && tab.IsShopDataAvailable(offer) is { } section)
                    return (menu, i, section);
        return null;
    }

    public MenuShopData? GetMenuShopByItemId(int id) => Find(id)?.Menu;

    public int GetSectionByItemId(int id) => Find(id)?.Section.internalId ?? -1;

    public MenuShopData.ForceSection GetForceSectionByItemId(int id) =>
        Find(id, false) is { } place ? new(place.Tab, place.Section.internalId) : new();

    /// The window of a scheduled section, or of a scheduled offer by its scheduler's number.
    public ShopScheduler? GetShopScheduled(int sectionId) => scheduledShops.GetValueOrDefault(sectionId);

    public bool IsActive(int sectionId) => GetShopScheduled(sectionId)?.IsActiveAndRunning() == true;

    /// From when on the offer can be taken again, in server milliseconds; 0 is now.
    public long GetActiveRefreshTime(ShopData shopData) => throw new NotImplementedException();

    /// Until when no advert is left for the offer; 0 when there is one.
    public long GetActiveAdsRefreshTime(ShopData shopData) => throw new NotImplementedException();

    /// Counts the offers that wait, and tells.
    public void CheckShops() => throw new NotImplementedException();

    public ShopCheckResult CanDoShop(ShopData shopData) => throw new NotImplementedException();

    public bool HasNewBadge(ShopData shopData) => throw new NotImplementedException();

    public bool HasNewBadge(ShopSectionData section) => throw new NotImplementedException();

    /// The entries that open an offer for a while; none when the player has never had one.
    public IReadOnlyList<UnlockExpireItems>? GetUnlocked(int id) => throw new NotImplementedException();

    public bool HasBeenSeen(bool scheduled, int shopId, int id, int subID) => throw new NotImplementedException();

    /// The player has looked at promotions: they are no longer new.
    public void AddItemSaves(List<ShopItemSave> unlockList, List<ShopItemSave> scheduledList) => throw new NotImplementedException();
}
