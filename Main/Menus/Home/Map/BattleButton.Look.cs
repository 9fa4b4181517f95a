using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Home.Map;

public sealed partial class BattleButton
{
    public required CostButton cost;

    /// How often it can still be played today, or how long it takes until it can.
    public required Label remainingText;

    /// Wins the battle at once, for whoever has won it with all its stars.
    public required ButtonBase instant;

    /// The button in its place; the other one stands to its left.
    public static SceneObject Create(RectTransform rect, out BattleButton button)
    {
        BattleButton made = null!;
        var remaining = Skin.Words("", 28, wrap: false, smallest: 20);
        var look = CostButton.Create("BUTTON_BATTLE", Tone.Honey, () => made.OnClick(), rect, out var cost, 50);
        var (control, picture) = (look.Need<Button>(), look.Need<Piece>());
        // Honey begins a battle, green pays.
        cost.states[(int)CostButton.State.CAN_BUY].changes = () =>
            Skin.Dress(control, picture, made.refresh == true ? Tone.Green : Tone.Honey);
        cost.states[(int)CostButton.State.CAN_NOT_BUY].onClick = () => made.OnClick();
        var atOnce = ButtonBase.Create(
            "",
            Tone.Blue,
            () => made.OnInstantReplayButton(),
            () => made.OnInstantLocked(),
            RectTransform.At(Anchor.MiddleLeft, -124, 0, 112, 112),
            out var instant
        );
        button = made = new()
        {
            cost = cost,
            remainingText = remaining,
            instant = instant,
        };
        look.Add(made);
        return look.With(
            new SceneObject("Remaining", Skin.Middle(344, 40, 0, -164), remaining),
            atOnce.With(Skin.Art("sign-speed-2", Skin.Middle(64, 64, 0, -5)))
        );
    }
}
