/*
 * Carries the chosen item to the crusher's popups and fills the parts they share. A derived popup
 * supplies the widgets through the abstract properties; Init then shows the item, its product and
 * the price. The widgets must therefore exist before Init, and a derived Init calls this one first
 * and adjusts the amounts afterwards.
 */
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Crusher;

public class CrushMachineNavigationData(ItemData item, ScreenType screen = ScreenType.CRUSH_MACHINE_POPUP)
    : NavigationLayerData(SceneType.MENU, screen)
{
    public readonly ItemData item = item;
}

public sealed class CrushMachineConfirmNavigationData(ItemData item, long quantity, Action onConfirmButton)
    : CrushMachineNavigationData(item, ScreenType.CRUSH_MACHINE_CONFIRM_POPUP)
{
    public readonly long quantity = quantity;
    public readonly Action onConfirmButton = onConfirmButton;
}

/// Base of the crusher's popups: the item, what it becomes, and the price, which does not depend on the quantity.
public abstract class CrushMachineBasePopup : BasePopup
{
    protected long quantity;

    protected CrushMachineBasePopup() => isUnderHeader = true;

    protected abstract UIReward crushedItem { get; }
    protected abstract UIReward crushResult { get; }
    protected abstract CostButton costButton { get; }

    /// <summary>
    /// The popup must be opened with CrushMachineNavigationData or a type derived from it, or the
    /// cast throws.
    /// </summary>
    protected ItemData selectedItem => ((CrushMachineNavigationData)data!).item;
    /// <summary>
    /// For example, 4 items that give 5 each make 20.
    /// </summary>
    protected long ResultQuantity => quantity * selectedItem.conversion.amount;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        // Starts with the whole stock.
        quantity = selectedItem.GetQuantity();
        crushedItem.Init(selectedItem, 1);
        crushResult.Init(selectedItem.conversion.item, ResultQuantity);
        costButton.ButtonUpdateUI(GameDataManager.Current!.conversionCosts.GetCosts(selectedItem.conversion.type));
    }
}
