using System.Numerics;

namespace Tarnwick.Engine;

/// A figure in the world, drawn as one thing at the depth of its object. A negative scale of the object mirrors it.
public sealed class SkeletonRenderer : Renderer, ISkeletonView
{
    Skeleton? skeleton;

    /// The world is a hundred times smaller than the points in which art is drawn.
    public float scale = 0.01f;

    public Color color = Color.White;

    /// Added light in red, green and blue; its alpha is the share of grey. White makes a white silhouette.
    public Color effect = Color.Clear;

    /// Null draws with everything else.
    public Material? material;

    /// Goes on while the game is paused.
    public bool unscaledTime;

    public Skeleton? Skeleton => skeleton;
    public SceneObject Place => owner;
    public float Scale => scale;

    public SkeletonData? data
    {
        get => skeleton?.Data;
        set => Skeleton.Show(ref skeleton, value);
    }

    protected override void OnEnable() => skeleton?.Calm();

    protected override void OnAnimate() =>
        skeleton?.Advance(unscaledTime ? Clock.UnscaledStep : Clock.Step, Matrix3x2.CreateScale(scale) * owner.World);

    public override void Draw(DrawList list) => skeleton?.Draw(list, Matrix3x2.CreateScale(scale) * owner.World, color, effect, material);
}
