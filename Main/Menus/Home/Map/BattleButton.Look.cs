using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Home.Map;

public sealed partial class BattleButton
{
    public readonly CostButton cost;

    /// Fights left today, or the time until there are new ones.
    public readonly Label remainingText = Skin.Words("", 28, wrap: false, smallest: 20);

    /// Tells why the battle cannot start.
    public readonly UiStrip error = new() { text = Skin.Words("", 26, Color.Hex("#FFE081"), wrap: false, smallest: 18) };

    readonly CanvasGroup canvasGroup = new();

    /// Shown when no further round can be bought today.
    readonly SceneObject refreshCap = Skin.Art("sign-lock", RectTransform.At(Anchor.UpperRight, 10, 16, 56, 60)).Hidden();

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
        button.owner.Add(button.canvasGroup);
        return button.owner.With(
            new SceneObject("Remaining", Skin.Middle(344, 40, 0, -164), button.remainingText),
            Skin.Art("panel-glass", Skin.Middle(368, 46, 0, -217), button.error)
                .With(Skin.Text(button.error.text, RectTransform.Fill(12, 12, 0, 6)))
                .Hidden(),
            button.instant.owner.With(Skin.Art("sign-speed", Skin.Middle(64, 64, 0, -5))),
            button.refreshCap
        );
    }
}
