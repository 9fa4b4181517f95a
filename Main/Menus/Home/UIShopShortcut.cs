/*
 * Shows a tile for the free offer and keeps its label, brightness and stored status in step with
 * the server time. While the tile is enabled, UpdateTimer runs repeatedly, and a change to ready
 * plays a bounce. A press works out the remaining time anew and either opens the shop or says that
 * the offer isn't ready.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Home;

/// Leads to the shop's free offer, or shows the time until the next one.
public sealed class UIShopShortcut : Component
{
    /// States as they are stored on this machine, so that a change is animated even after a restart.
    const int READY = 0;
    /// <summary>
    /// These numbers are already stored on players' machines, so changing one would make an old
    /// status look like a change.
    /// </summary>
    const int NOT_READY = 2;

    readonly ShopData shopData;
    readonly Label label;
    readonly SceneObject icon;

    int shortcutStatus = UserHelper.GetShortcutStatut();

    UIShopShortcut(ShopData offer, RectTransform rect)
    {
        shopData = offer;
        // The tile has to receive this component before the constructor ends, because Create
        // returns its owner.
        var tile = Skin.Tile("menus/FreeGift", "SHOP_FREE", PressButton, rect, out label);
        icon = tile.Find("Icon")!;
        tile.Add(this);
    }

    /// Null when the content has no free offer.
    public static SceneObject? Create(RectTransform rect) =>
        GameDataManager.Current?.shopDataHomepageShortcut is { } offer ? new UIShopShortcut(offer, rect).owner : null;

    /// <summary>
    /// Zero or less means that the offer can be taken now.
    /// </summary>
    long Left => ShopManager.instance.GetActiveRefreshTime(shopData) - TimeSyncManager.GetCurrentServerTime();

    protected override void OnEnable() => Repeat(UpdateTimer, 0, 1);

    protected override void OnDisable() => Cancel(UpdateTimer);

    void UpdateTimer()
    {
        var left = Left;
        label.text = left > 0 ? TimeSyncManager.GetTimeString(left, true)! : TextProvider.GetText("SHOP_FREE");
        var status = left > 0 ? NOT_READY : READY;
        icon.Get<Piece>()!.color = Color.White.WithAlpha(status == READY ? 1 : 0.5f);
        // During a screen transition the change is left unrecorded, so a later tick notices it
        // again and the bounce isn't lost behind the fade. Label and brightness have been updated
        // by then.
        if (status == shortcutStatus || SceneFieldManager.instance.GetFadingTransition()?.IsInStandBy() == false)
            return;
        // Field and storage change together, so the bounce plays once per change.
        UserHelper.SetShortcutStatus(shortcutStatus = status);
        if (status == READY)
            new Tween(this, 0.5f, 1, 0.6f, size => icon.localScale = new(size)) { ease = Ease.OutBack };
    }

    /// <summary>
    /// If no shop menu contains the offer, the press does nothing.
    /// </summary>
    void PressButton()
    {
        var shop = ShopManager.instance;
        if (Left > 0)
            PopupManager.NotifyUserLoca(shopData.GetConfig<VirtualCurrencyConfig>()?.freeMessageNotAvailable ?? "");
        else if (shop.GetMenuShopByItemId(shopData.internalId) is { } market)
            Navigation.OpenMenu(new MenuShopLayerData(market, shop.GetForceSectionByItemId(shopData.internalId)));
    }
}
