/*
 * Shows the amounts of a price and colours each by whether the player holds enough. Init binds a
 * place to the item of a reward, while UICostList keeps the items fixed and looks up their amounts
 * by ID. Both pass the quantity to UpdateUI, which stores it before Compare picks the colour.
 * Compare can be called again later with another holding, because it works on the stored amount.
 */
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// One item of a price, with its amount. The colour shows whether the player has enough.
public sealed class UICost : LoadedImage
{
    public required Label text;
    public ItemData? itemData;
    public Color ressourceMissingColor = Color.Hex("#FF9DB6");
    public Color ressourceAvailableColor = Skin.Cream;
    long amount;

    public int ItemID => itemData?.internalId ?? -1;

    protected override void OnCreate()
    {
        if (itemData != null)
            LoadIcon(itemData.iconRef);
    }

    /// Null for "free".
    public void Init(ILongItemReward? reward)
    {
        // A place that has shown "free" has its icon switched off, so a later reward must switch
        // it on again.
        NullCheck.SetActive(icon, reward != null);
        if (reward == null)
        {
            NullCheck.SetActive(loading, false);
            (text.text, text.color) = (TextProvider.GetText("SHOP_FREE"), ressourceAvailableColor);
            owner.Active = true;
            return;
        }
        // Must be set before UpdateUI, which reads the player's holding from it.
        itemData = reward.Item;
        LoadIcon(itemData?.iconRef);
        UpdateUI(reward.LQuantity);
    }

    /// Hidden at 0 and below.
    public void UpdateUI(long quantity)
    {
        owner.Active = quantity > 0;
        if (quantity <= 0)
            return;
        amount = quantity;
        text.text = TextProvider.BigNumbers(quantity);
        // Without an item the quantity is compared with itself, which gives the available colour.
        Compare(itemData?.GetQuantity() ?? quantity);
    }

    /// Shows by the colour whether this is enough.
    public void Compare(long held) => text.color = held < amount ? ressourceMissingColor : ressourceAvailableColor;

    public static UICost Create(float size, ItemData? item = null)
    {
        var words = Skin.Words("", size, wrap: false);
        var icon = new Icon { raycastTarget = false, preserveAspect = true };
        var cost = new UICost
        {
            text = words,
            icon = icon,
            itemData = item,
        };
        return new SceneObject(
            "Cost",
            Skin.Middle(size * 3, size * 1.5f),
            new Row { spacing = size * 0.2f, childAlignment = Anchor.MiddleCenter }
        )
        {
            new SceneObject("Icon", Skin.Middle(size * 1.45f, size * 1.45f), icon),
            new SceneObject("Amount", Skin.Middle(size, size * 1.2f), words),
        }.Add(cost);
    }
}

/// A price in which each place has a fixed item. Items that are not part of the price are hidden.
public class UICostList : Component
{
    public required List<UICost> uiCosts;

    public void UpdateUI(IReadOnlyList<ILongReward>? costs)
    {
        // An item missing from the price yields -1, as do null costs, and is hidden. If an ID
        // occurs twice, the first amount counts.
        foreach (var shown in uiCosts)
            shown.UpdateUI(costs?.FirstOrDefault(c => c.ID == shown.ItemID)?.LQuantity ?? -1);
    }

    public void ReleaseAll()
    {
        foreach (var shown in uiCosts)
            shown.ReleaseImage();
    }

    protected override void OnDestroy() => ReleaseAll();
}
