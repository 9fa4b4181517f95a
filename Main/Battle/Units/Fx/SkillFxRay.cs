/*
 * Hangs the effect under its target, then after each animation puts its start back at the
 * launcher, turns it towards the target and stretches it over the distance between them.
 */
using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// A ray from the launcher to the target.
public sealed class SkillFxRay(EffectPlayer player) : SkillFxToTarget(player)
{
    /// The original length, to scale from.
    public float referenceSize = 1;

    protected override void Lead(SceneObject end)
    {
        owner.SetParent(end, true);
        Stretch();
    }

    protected override void OnAfterAnimation() => Stretch();

    void Stretch()
    {
        if (skillSourceUnit.IsAlive())
            owner.position = LauncherPoint;
        // Measured from the target, so the negated vector points from the launcher to the target.
        var way = owner.localPosition;
        owner.localRotation = VectorAngle(-way.X, -way.Y);
        owner.localScale = new(new Vector2(way.X, way.Y).Length() / referenceSize, 1);
    }

    /// Degrees from 0 to 360.
    public static float VectorAngle(float x, float y)
    {
        const float none = 0.01f;
        if (MathF.Abs(x) < none)
            return y > 0 ? 90
                : MathF.Abs(y) < none ? 0
                : 270;
        if (MathF.Abs(y) < none)
            return x >= 0 ? 0 : 180;
        // Atan yields only −90 to 90, so the quadrant decides what is added: (−1, 1) gives −45 +
        // 180 = 135, and (1, −1) gives −45 + 360 = 315.
        var angle = MathF.Atan(y / x) * (180 / MathF.PI);
        return x < 0 ? angle + 180
            : y < 0 ? angle + 360
            : angle;
    }
}
