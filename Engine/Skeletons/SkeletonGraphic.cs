/*
 * Advances and draws one skeleton on a canvas; setting data creates, refits or removes it, and
 * without one nothing happens.
 */
using System.Numerics;

namespace Tarnwick.Engine;

/// A figure on a canvas, with its feet on the object's pivot.
public sealed class SkeletonGraphic : Graphic, ISkeletonView
{
    Skeleton? skeleton;

    public float scale = 1;

    public Skeleton? Skeleton => skeleton;
    public SceneObject Place => owner;
    public float Scale => scale;

    public SkeletonData? data
    {
        get => skeleton?.Data;
        set => Skeleton.Show(ref skeleton, value);
    }

    protected override void OnEnable() => skeleton?.Calm();

    /// <summary>
    /// Uses the same matrix as Draw, so parts swing by the figure's drawn position.
    /// </summary>
    protected override void OnAnimate() => skeleton?.Advance(Clock.UnscaledStep, Matrix3x2.CreateScale(scale) * owner.World);

    public override void Draw(DrawList list, float alpha) =>
        skeleton?.Draw(list, Matrix3x2.CreateScale(scale) * owner.World, color.WithAlpha(color.A * alpha));
}
