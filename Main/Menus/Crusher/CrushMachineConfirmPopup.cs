/*
 * Shows what a chosen quantity will become and runs the caller's action when the player agrees.
 * The quantity and the action arrive in CrushMachineConfirmNavigationData; the popup sends nothing
 * to the server itself. Whether it is opened at all is decided by the caller, from the setting
 * that is stored here on confirmation.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Crusher;

/// Asks for confirmation, unless the player has turned that off.
public sealed class CrushMachineConfirmPopup : CrushMachineBasePopup
{
    protected override UIReward crushedItem { get; } = UIReward.Create(190);
    protected override UIReward crushResult { get; } = UIReward.Create(190);
    protected override CostButton costButton { get; }
    readonly Toggle toggle;
    readonly SceneObject never;

    Action? onConfirmButton;

    CrushMachineConfirmPopup()
    {
        // Made here rather than in an initialiser, because the button needs the instance method
        // OnOkButton.
        costButton = CostButton.Create("CRUSH", Tone.Green, OnOkButton, Skin.At(150, 412, 560, 116), 52);
        never = SwitchView.Create(Skin.At(200, 318, 124, 64), out toggle);
        toggle.isAside = true;
    }

    public override void Init(NavigationLayerData navigationData)
    {
        // The base fills in the whole stock, so the chosen quantity has to replace it afterwards.
        // With 20 in stock, 5 chosen and 3 for each, the result changes from 60 to 15.
        base.Init(navigationData);
        var record = (CrushMachineConfirmNavigationData)navigationData;
        (quantity, onConfirmButton) = (record.quantity, record.onConfirmButton);
        crushedItem.InitAmount(quantity);
        crushResult.InitAmount(ResultQuantity);
    }

    public void OnOkButton()
    {
        // Ignores a second tap while the popup closes, which would run the action twice.
        if (isClosing)
            return;
        UserHelper.SetCrushConfirmPopupEnabled(toggle.isOn);
        Close();
        // Comes after Close, so this popup is already on its way out when the caller's crush
        // begins.
        onConfirmButton?.Invoke();
    }

    [Template("popup/CRUSH_MACHINE_CONFIRM_POPUP")]
    static SceneObject Create()
    {
        var popup = new CrushMachineConfirmPopup();
        return new("Confirm", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(860, 570), Skin.Words(TextProvider.GetText("CRUSH_ALL_FOR"), 50), true)
                .With(
                    new SceneObject("Exchange", Skin.At(60, 84, 740, 210), new Row { spacing = 40, childAlignment = Anchor.MiddleCenter })
                    {
                        popup.crushedItem.owner,
                        Skin.Art("sign-next", Skin.Middle(76, 76)),
                        popup.crushResult.owner,
                    },
                    popup.never,
                    Skin.Text(Skin.Sentence("", 30, align: HorizontalAlignment.Left), Skin.At(346, 314, 440, 72), "CRUSH_DONT_ASK"),
                    new SwitchWords(popup.toggle).Over(Skin.At(346, 314, 440, 72)),
                    popup.costButton.owner
                ),
        };
    }
}
