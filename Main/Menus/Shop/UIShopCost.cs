/*
 * Shows what an offer or action costs and blocks the button when it cannot be had. Init with an
 * offer picks the caption and calls Refresh, which asks ShopManager for the state and stores the
 * reason in blocked; Init with a cost sets both directly. A refused press shows that reason.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Shop;

/// The price of an offer on its button. If the offer is not available, a press tells the reason.
public sealed class UIShopCost : Component
{
    public readonly Button button;
    readonly LoadedImage icon;
    readonly Label text;

    /// <summary>
    /// Null after Init with a plain cost, which turns Refresh into a no-op.
    /// </summary>
    ShopData? shopData;
    string notAvailable = "";
    /// <summary>
    /// Translated text for a refused press; after Refresh, null means that the button can be
    /// pressed.
    /// </summary>
    string? blocked;

    UIShopCost(RectTransform rect, Action press, float size)
    {
        icon = LoadedImage.Create(Skin.Middle(size * 1.3f, size * 1.3f));
        text = Skin.Words("", size, wrap: false);
        var made = Skin.Button("", Tone.Green, press, rect, size);
        button = made.Need<Button>();
        made.Add(
            new SceneObject(
                "Price",
                RectTransform.Fill(24, 24, 0, 10),
                new Row { spacing = size * 0.25f, childAlignment = Anchor.MiddleCenter }
            )
            {
                icon.owner,
                new SceneObject("Amount", Skin.Middle(size, size * 1.2f), text),
            }
        );
        made.Add(this);
    }

    /// <summary>
    /// The lambda reads blocked at the moment of the press, so it tells the latest reason.
    /// </summary>
    protected override void OnCreate() => button.onRefused.Add(() => PopupManager.NotifyUser(blocked));

    /// The message is used if the store does not sell the offer.
    public void Init(ShopData shopData, string notAvailableNotifMessage = "")
    {
        this.shopData = shopData;
        // Only the first cost is shown. A free offer or an empty cost list gives null, and the
        // caption from the switch below is used: a cost of 300 shows "300" with its icon, a free
        // offer the text of SHOP_FREE.
        var cost = shopData.costConfig is VirtualCurrencyConfig { isFree: false, costs: [var first, ..] } ? first : null;
        Show(
            cost,
            shopData.GetCurrencyMode() switch
            {
                ShopData.CurrencyMode.ADS => TextProvider.GetText("WATCH_ADS"),
                ShopData.CurrencyMode.REAL => ShopManager.instance.GetIAPData(shopData)?.price ?? TextProvider.GetText("NOT_AVAILABLE"),
                _ => TextProvider.GetText("SHOP_FREE"),
            }
        );
        // A text key, not a finished text. It must be set before Refresh, which translates it.
        notAvailable = notAvailableNotifMessage.Length > 0 ? notAvailableNotifMessage : "NOT_AVAILABLE";
        Refresh();
    }

    /// Null for an action without a price.
    public void Init(Cost? cost)
    {
        (shopData, blocked) = (null, cost == null ? null : CostButton.TellLacking(cost.item));
        // Passing the present text keeps the caption when there is no cost.
        Show(cost, text.text);
        button.interactable = cost == null || Cost.CanPay([cost], 1);
    }

    void Show(Cost? cost, string otherwise)
    {
        button.isDear = cost != null && CostButton.IsInWindow(this);
        icon.owner.Active = cost != null;
        if (cost != null)
            icon.LoadIcon(cost.item.iconRef);
        text.text = cost == null ? otherwise : $"{cost.quantity}";
    }

    /// Checks again whether the offer is available.
    public void Refresh()
    {
        if (shopData == null)
            return;
        var shop = ShopManager.instance;
        var check = shop.CanDoShop(shopData);
        // The first match wins, in the order limit, waiting time, lacking resource, as in
        // ShopPurchase.TellRefusal; the store check comes before them.
        blocked =
            shopData.IsIAP && !shop.IsIAPActive(shopData) ? TextProvider.GetText(notAvailable)
            : check.atMaxPull ? TextProvider.GetText("ERROR_SHOP_MAX_PULL")
            : check.activeRefreshTime > 0 ? TextProvider.GetText("ERROR_SHOP_NOT_REFRESHED")
            : check.lackingResource != null ? TextProvider.GetText(ShopPurchase.LackingKey(check.lackingResource))
            : null;
        button.interactable = blocked == null;
    }

    /// <summary>
    /// Returns the scene object for placing and hands out the component for later Init and Refresh
    /// calls.
    /// </summary>
    public static SceneObject Create(RectTransform rect, Action press, out UIShopCost cost, float size = 60) =>
        (cost = new(rect, press, size)).owner;
}
