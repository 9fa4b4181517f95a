namespace Tarnwick.Engine;

/// Keeps its object at a bone of a figure, updated in each frame after the animation.
public sealed class BoneFollower : Component
{
    public required ISkeletonView view;
    public required string bone;

    protected override void OnAfterAnimation()
    {
        if (view is Component component && !component.IsAlive())
            return;
        var place = view.BoneWorld(bone);
        owner.position = new(place.Translation, owner.position.Z);
        owner.Rotation = MathF.Atan2(place.M12, place.M11) * (180 / MathF.PI);
    }
}
