/*
 * Draws twelve tinted silhouettes of the source in its current pose, shifted around a circle, and
 * nothing while the source is missing or inactive.
 */
using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// The outline of the selected unit: its silhouette, drawn behind it with an offset in every direction.
public sealed class SkeletonOutline : Renderer
{
    const int directions = 12;

    SkeletonRenderer? source;

    public void SetSourceObject(SkeletonRenderer? value) => source = value;

    public override void Draw(DrawList list)
    {
        if (!source.IsAlive() || !source.IsActiveAndEnabled || source.Skeleton is not { } figure)
            return;
        var shared = UnitViewSharedConfig.GetInstance();
        var place = Matrix3x2.CreateScale(source.scale) * source.owner.World;
        var far = shared.outlineSize / 100;
        for (var i = 0; i < directions; i++)
        {
            // Step 0 shifts right, step 3 up the Y axis. The shift comes after the world matrix,
            // so the unit's scale does not change the outline's width.
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / directions);
            figure.DrawSilhouette(list, place * Matrix3x2.CreateTranslation(cos * far, sin * far), shared.outlineColor);
        }
    }
}
