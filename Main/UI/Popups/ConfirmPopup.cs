using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

public sealed class ConfirmPopupData(
    string title,
    string desc,
    Action? onConfirm,
    IReadOnlyList<Cost>? costs = null,
    bool cancel = true,
    string confirmKey = "",
    bool underHeader = false
) : NavigationLayerData(SceneType.MENU, ScreenType.CONFIRM_POPUP)
{
    public readonly string title = title;
    public readonly string desc = desc;
    public readonly string confirmKey = confirmKey;
    public readonly Action? onConfirm = onConfirm;
    public readonly IReadOnlyList<Cost>? costs = costs;
    public readonly bool cancel = cancel;
    public readonly bool underHeader = underHeader;
}

/// "Are you sure?", with the price if there is one.
public sealed class ConfirmPopup : BasePopup
{
    public required Label title;
    public required Label desc;
    public required SceneObject cancel;
    public required CostButton costButton;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var record = (ConfirmPopupData)navigationData;
        cancel.SetActive(record.cancel);
        (title.text, desc.text) = (record.title, record.desc);
        title.owner.Parent!.SetActive(record.title.Length > 0);
        if (record.confirmKey.Length > 0)
            costButton.label!.Get<TextLocalizer>()!.UpdateKey(record.confirmKey);
        costButton.ButtonUpdateUI(record.costs);
        isUnderHeader = record.underHeader;
        MenuManager.instance!.UpdateHeaderOrder(isUnderHeader);
    }

    public void Confirm()
    {
        if (isClosing)
            return;
        Close();
        ((ConfirmPopupData)data!).onConfirm?.Invoke();
    }
}
