/*
 * Writes the remaining turns of an effect on a label attached to the unit. `OnStart` creates the
 * label on the node named by the recipe's `turns` layer, and `OnAfterAnimation` then copies text,
 * position and scale from the effect to it. As the label is not a child of the effect, it has to
 * be hidden and destroyed separately.
 */
using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// Shows the remaining turns of an effect, at the place that its recipe defines.
public sealed class SkillEffectFxDisplayTurnCount(SkillEffectFx fx, EffectPlayer player) : Component
{
    /// Effects with so many turns are permanent.
    const int endless = 100;

    readonly Label textField = new("", 44)
    {
        horizontal = HorizontalAlignment.Center,
        vertical = VerticalAlignment.Middle,
        outline = 0.1f,
    };
    SceneObject? label;
    int turnCount;

    protected override void OnStart()
    {
        var layer = player.effect.Data.layers.First(l => l.art == "turns");
        if (fx.TargetUnit is not { } unit)
            return;
        label = new("Turns", new Canvas { mode = CanvasMode.World }, RectTransform.At(0, 0, 80, 60), textField) { Active = false };
        unit.GetFxAttachNodes(Enum.Parse<Records.FxLayerEnum>(layer.on)).Add(label);
    }

    protected override void OnAfterAnimation()
    {
        if (!label.IsAlive())
            return;
        var turns = fx.SkillEffectResult?.source?.remainingTurn ?? 0;
        // The text is written only on a change. It starts empty with a count of 0, so a first
        // count of 0 leaves it empty.
        if (turns != turnCount)
            textField.text = (turnCount = turns).ToString();
        // Without a place the label is hidden, as for an invisible effect or 100 turns and more.
        var place = fx.IsVisible && turns < endless ? player.effect.PlaceOf("turns", player.Moment) : null;
        label.Active = place != null;
        if (place is not { } at)
            return;
        // Only the position is mirrored: 50 points become 0.5, or -0.5 on a mirrored effect. The
        // scale below stays positive, so the digits remain readable.
        var mirrored = fx.owner.localScale.X < 0 ? -1 : 1;
        label.localPosition = new(at.M31 / 100 * mirrored, at.M32 / 100, -0.01f);
        label.localScale = new Vector2(MathF.Abs(at.M11), MathF.Abs(at.M22)) / 100;
    }

    protected override void OnDisable() => label?.Active = false;

    protected override void OnDestroy() => label?.Destroy();
}
