/*
 * Builds the stairs that lead on from a floor, with a hand that points at them, and lets them pop
 * up when Appear is called.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home.Map;

namespace Tarnwick.Main.Menus.Castle;

/// The stairs to the next floor, behind the last chest.
public sealed class CastleCellStairs : Component
{
    public void Appear()
    {
        owner.Active = true;
        new Tween(this, 0.6f, 1, 0.4f, size => owner.localScale = new(size)) { ease = Ease.OutBack };
    }

    /// Drawn half a step higher than the chest, so that their floors touch.
    internal static SceneObject Create(int look) =>
        new("Stairs", new CastleCellStairs(), new BoxShape { size = new(3.2f, 3.4f), offset = new(0, 1.3f) })
        {
            // The offsets -0.34 and -0.24 equal middle and feet in CastleCellView, so change them
            // together.
            new SceneObject("Floor", new PieceRenderer($"castle-cell-{look}-on")).At(0, 0.98f - 0.34f, 0.9f),
            new SceneObject("Steps", new PieceRenderer("castle-stairs", 200)).At(0, 0.98f - 0.24f + 1, 0.8f),
            new SceneObject("Hand", new PieceRenderer("castle-hand", 85), new Pointing()).At(1.05f, 1.5f, 0.7f),
        };

    sealed class Pointing : Component
    {
        Vector3 place;

        /// <summary>
        /// The resting place is read once, so the hand must be positioned before it starts. Each
        /// frame adds the swing to that place, which prevents drift: 0.05 up after a quarter of the
        /// 1.2 second cycle.
        /// </summary>
        protected override void OnStart() => place = owner.localPosition;

        protected override void OnFrame() =>
            owner.localPosition = place + new Vector3(0, 0.05f * MathF.Sin((float)Clock.Now * MathF.Tau / 1.2f), 0);
    }
}
