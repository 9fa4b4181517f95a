using Tarnwick.Engine;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Crusher;

/// Asks once more, until the player has had enough of it.
public sealed class CrushMachineConfirmPopup : CrushMachineBasePopup
{
    public required Toggle toggle;

    Action? onConfirmButton;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var record = (CrushMachineConfirmNavigationData)navigationData;
        (quantity, onConfirmButton) = (record.quantity, record.onConfirmButton);
        crushedItem.InitAmount(quantity);
        crushResult.InitAmount(ResultQuantity);
    }

    public void OnOkButton()
    {
        if (isClosing)
            return;
        UserHelper.SetCrushConfirmPopupEnabled(toggle.isOn);
        Close();
        onConfirmButton?.Invoke();
    }

    [Template("popup/CRUSH_MACHINE_CONFIRM_POPUP")]
    static SceneObject Create()
    {
        CrushMachineConfirmPopup popup = null!;
        UIReward given = UIReward.Create(190),
            result = UIReward.Create(190);
        var never = SwitchView.Create(Skin.At(200, 318, 124, 64), out var toggle);
        var crush = CostButton.Create("CRUSH", Tone.Green, () => popup.OnOkButton(), Skin.At(150, 412, 560, 116), out var price, 52);
        popup = new()
        {
            crushedItem = given,
            crushResult = result,
            costButton = price,
            toggle = toggle,
        };
        return new("Confirm", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(860, 570), Skin.Words(TextProvider.GetText("CRUSH_ALL_FOR"), 50), true)
                .With(
                    new SceneObject("Exchange", Skin.At(60, 84, 740, 210), new Row { spacing = 40, childAlignment = Anchor.MiddleCenter })
                    {
                        given.owner,
                        Skin.Art("sign-next", Skin.Middle(76, 76)),
                        result.owner,
                    },
                    never,
                    Skin.Text(Skin.Sentence("", 30, align: HorizontalAlignment.Left), Skin.At(346, 314, 440, 72), "CRUSH_DONT_ASK"),
                    crush
                ),
        };
    }
}
