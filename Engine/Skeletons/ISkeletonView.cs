using System.Numerics;

namespace Tarnwick.Engine;

/// A component that shows a skeleton, in the world or on a canvas.
public interface ISkeletonView : IClipTarget
{
    Skeleton? Skeleton { get; }

    SceneObject Place { get; }

    /// Units of <see cref="Place"/> for each point of the figure.
    float Scale { get; }

    /// An animator plays the figure's clips.
    void IClipTarget.Pose(string clip, float time) => Skeleton?.Pose(clip, time);
}

public static class SkeletonPlaces
{
    /// The position of a bone in the world.
    public static Vector2 BonePosition(this ISkeletonView view, string bone) => view.BoneWorld(bone).Translation;

    public static Matrix3x2 BoneWorld(this ISkeletonView view, string bone) =>
        (view.Skeleton?.Bone(bone) ?? Matrix3x2.Identity) * Matrix3x2.CreateScale(view.Scale) * view.Place.World;
}
