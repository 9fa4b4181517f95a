using System.Numerics;

namespace Tarnwick.Engine;

/// A component that shows a skeleton, in the world or on a canvas.
public interface ISkeletonView : IClipTarget
{
    Skeleton? Skeleton { get; }

    SceneObject Place { get; }

    /// From the figure's points to the units of <see cref="Place"/>.
    float Scale { get; }

    /// An animator plays the figure's clips.
    void IClipTarget.Pose(string clip, float time) => Skeleton?.Pose(clip, time);
}

public static class SkeletonPlaces
{
    /// Where a bone is in the world.
    public static Vector2 BonePosition(this ISkeletonView view, string bone) => view.BoneWorld(bone).Translation;

    public static Matrix3x2 BoneWorld(this ISkeletonView view, string bone) =>
        (view.Skeleton?.Bone(bone) ?? Matrix3x2.Identity) * Matrix3x2.CreateScale(view.Scale) * view.Place.World;
}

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

/// A figure on a canvas, with its feet on the object's pivot.
public sealed class SkeletonGraphic : Graphic, ISkeletonView
{
    Skeleton? skeleton;

    public float scale = 1;
    public Color effect = Color.Clear;
    public bool unscaledTime = true;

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

    public override void Draw(DrawList list, float alpha) =>
        skeleton?.Draw(list, Matrix3x2.CreateScale(scale) * owner.World, color.WithAlpha(color.A * alpha), effect, material);
}

/// Keeps its object on a bone of a figure, each frame after the animation.
public sealed class BoneFollower : Component
{
    public required ISkeletonView view;
    public required string bone;

    /// Turns with the bone too.
    public bool followRotation = true;

    protected override void OnAfterAnimation()
    {
        if (view is Component component && !component.IsAlive())
            return;
        var place = view.BoneWorld(bone);
        owner.position = new(place.Translation, owner.position.Z);
        if (followRotation)
            owner.Rotation = MathF.Atan2(place.M12, place.M11) * (180 / MathF.PI);
    }
}
