using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Home.Map;

public sealed partial class BattleButton
{
    public readonly CostButton cost;

    /// Fights left today, or the time until there are new ones.
    public readonly Label remainingText = Skin.Words("", 28, wrap: false, smallest: 20);

    /// Wins the battle without fighting, once it has all its stars.
    readonly ButtonBase instant;

    BattleButton(RectTransform rect)
    {
        var look = CostButton.Create("BUTTON_BATTLE", Tone.Honey, OnClick, rect, out cost, 50);
        // Honey starts a battle, green pays.
        cost.states[(int)CostButton.State.CAN_BUY].changes = () =>
            Skin.Dress(look.Need<Button>(), look.Need<Piece>(), refresh == true ? Tone.Green : Tone.Honey);
        cost.states[(int)CostButton.State.CAN_NOT_BUY].onClick = OnClick;
        var place = RectTransform.At(Anchor.MiddleLeft, -124, 0, 112, 112);
        ButtonBase.Create("", Tone.Blue, OnInstantReplayButton, OnInstantLocked, place, out instant);
    }

    /// The button fills the rectangle; the one for instant fights is to its left.
    public static SceneObject Create(RectTransform rect, out BattleButton button)
    {
        button = new(rect);
        button.cost.owner.Add(button);
        return button.owner.With(
            new SceneObject("Remaining", Skin.Middle(344, 40, 0, -164), button.remainingText),
            button.instant.owner.With(Skin.Art("sign-speed", Skin.Middle(64, 64, 0, -5)))
        );
    }
}
