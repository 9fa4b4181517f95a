using System.Numerics;

namespace Tarnwick.Engine;

/// A figure in the world, drawn as a whole at the depth of its object. A negative scale of the object mirrors it.
public sealed class SkeletonRenderer : Renderer, ISkeletonView
{
    Skeleton? skeleton;

    /// World units for each point of the art.
    public float scale = 0.01f;

    public Color color = Color.White;

    /// Additive light in red, green and blue; its alpha is the share of grey. White makes a white silhouette.
    public Color effect = Color.Clear;

    /// New poses a second, for slow movements that cover much of the screen. 0 has one in each frame.
    public int rate;

    /// The time since the last pose.
    float waited;

    public Skeleton? Skeleton => skeleton;
    public SceneObject Place => owner;
    public float Scale => scale;

    public SkeletonData? data
    {
        get => skeleton?.Data;
        set => Skeleton.Show(ref skeleton, value);
    }

    protected override void OnEnable() => skeleton?.Calm();

    /// Figures of the same rate move in the same frames, so that the others need not paint them.
    protected override void OnAnimate()
    {
        waited += Clock.Step;
        if (rate > 0 && (long)(Clock.Now * rate) == (long)((Clock.Now - Clock.Step) * rate))
            return;
        skeleton?.Advance(waited, Matrix3x2.CreateScale(scale) * owner.World);
        waited = 0;
    }

    public override void Draw(DrawList list) => skeleton?.Draw(list, Matrix3x2.CreateScale(scale) * owner.World, color, effect);
}
