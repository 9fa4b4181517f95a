/*
 * Keeps the centre of the map camera between min and max, and moves it. InitMinMax measures these
 * bounds and CheckCameraChanges adapts them; the other methods rely on them and on ratio. Scroll
 * and BringIn move by the tween in scroll, and both they and Snap stop a running one before they
 * move the camera. While neither a finger nor an automatic scroll has hold of the map, OnFrame
 * calls Glide, which applies the acceleration from Force. ClampScreenPos and ClampMouse convert
 * between the finger's travel and the stretched map.
 */
using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.Menus.Home.Map;

/// The camera's bounds and movements.
public partial class MapCamera
{
    /// Measures the map: from its outermost anchors, or the first battle of the previewed region.
    public void InitMinMax()
    {
        // An axis on which the camera may not move keeps its present place as both bounds, because
        // the loop below skips it.
        min = max = Place;
        (aspect, orthoSize) = (MyCamera.Aspect, MyCamera.size);
        // Half the width of the view in world units: size 4.5 at 16:9 gives 8. orthoSize is half
        // the height.
        ratio = orthoSize * aspect;
        var half = new Vector2(ratio, orthoSize);
        List<SceneObject> minAnchors = World.FindTagged("MinAnchor"),
            maxAnchors = World.FindTagged("MaxAnchor");
        var preview = mapUi?.GetAdditionalRegionFirstNodePlacement();
        for (var axis = 0; axis < 2; axis++)
        {
            if (!Allows(axis))
                continue;
            var (hasMin, hasMax, isReversed) = (false, false, IsReversed(axis));
            if (preview != null)
            {
                // Half a view is added here because the end of the loop takes it off again. The
                // centre can thus travel as far as the previewed battle itself, not just until the
                // battle touches the edge of the view.
                var edge = new Vector2(preview.position.X, preview.position.Y)[axis];
                if (isReversed)
                    (min[axis], hasMin) = (edge - half[axis], true);
                else
                    (max[axis], hasMax) = (edge + half[axis], true);
            }
            // On a reversed map the start, tagged MinAnchor, lies at the right or upper end, so
            // the tags change places.
            var (lower, upper) = isReversed ? (maxAnchors, minAnchors) : (minAnchors, maxAnchors);
            if (!hasMin && lower.Count > 0)
                min[axis] = lower.Min(a => axis == 0 ? a.position.X : a.position.Y);
            if (!hasMax && upper.Count > 0)
                max[axis] = upper.Max(a => axis == 0 ? a.position.X : a.position.Y) + (axis == 0 ? mapUi?.RoomBehindEnd ?? 0 : 0);
            // The vertical range is shifted up by the spring.
            var shift = axis == 0 ? 0 : spring.Y;
            // From here the bounds limit the centre, not the edge, of the view. With anchors at y
            // -4.5 and 13.5 and size 4.5, min becomes -4.5 + 4.5 + 1 = 1 and max 13.5 - 4.5 + 1 =
            // 10. Stretched down by the full spring, the view then just reaches the lower anchor.
            min[axis] += half[axis] + shift;
            max[axis] -= half[axis] - shift;
        }
    }

    /// Whether the map begins at its right or upper end.
    protected virtual bool IsReversed(int axis) =>
        mapUi == null || !mapUi.NoRegionLoad && (axis == 0 ? mapUi.MinAnchorIsMaxPosX : mapUi.MinAnchorIsMaxPosY);

    public void RegionListChanged() => InitMinMax();

    /// Adapts the bounds when the window changes its shape.
    public bool CheckCameraChanges()
    {
        if (MyCamera.Aspect == aspect && MyCamera.size == orthoSize)
            return false;
        // The growth of the half view, taken before the old sizes are overwritten. It moves both
        // bounds inwards without a new search for anchors: if ratio grows from 8 to 10, min.X
        // rises by 2 and max.X falls by 2.
        var wider = new Vector2(MyCamera.size * MyCamera.Aspect - ratio, MyCamera.size - orthoSize);
        min += wider;
        max -= wider;
        (aspect, orthoSize) = (MyCamera.Aspect, MyCamera.size);
        ratio = orthoSize * aspect;
        return true;
    }

    /// The edge of the visible world.
    public float GetMinBounds(int axis)
    {
        // Takes in a changed window first, so that the bound and ratio belong to the same shape.
        CheckCameraChanges();
        return min[axis] - ratio;
    }

    public float GetMaxBounds(int axis)
    {
        CheckCameraChanges();
        return max[axis] + ratio;
    }

    public float GetViewWidth()
    {
        CheckCameraChanges();
        return 2 * ratio;
    }

    /// <summary>
    /// Drops the part of a movement along an axis that is not allowed.
    /// </summary>
    Vector2 AxisVector(Vector2 way) => new(Allows(0) ? way.X : 0, Allows(1) ? way.Y : 0);

    /// The way to a place on the map, from 0 at one end to 1 at the other.
    public Vector2 Delta(float percentage) => min + (max - min) * percentage - Place;

    /// <summary>
    /// A place outside the bounds gives the way to the nearest allowed one. On a map narrower than
    /// the window that is min, whatever the position.
    /// </summary>
    public Vector2 Delta(Vector2 position) => Clamp(position) - Place;

    /// On a map narrower than the window min is greater than max.
    Vector2 Clamp(Vector2 position) => Vector2.Min(Vector2.Max(position, min), Vector2.Max(min, max));

    public void ScrollTo(float regionPercentage, float speedMultiplier = 1) => Scroll(Delta(regionPercentage), null, speedMultiplier);

    public void ScrollTo(Vector2 position, Func<float, float>? ease = null, float speedMultiplier = 1) =>
        Scroll(Delta(position), ease, speedMultiplier);

    public void Scroll(Vector2 delta, Func<float, float>? ease, float speedMultiplier)
    {
        delta = AxisVector(delta);
        // With practically no way to go, this leaves before the kill: a running scroll continues
        // and AutoScrollDuration keeps its value.
        if (delta.LengthSquared() < 1e-10f)
            return;
        scroll?.Kill();
        // Until the scroll completes, this keeps OnFrame from taking input and from gliding.
        SetIsAutoScrolling(true);
        // A way of 20 units at multiplier 2 takes 20 / (10 * 2) = 1 second. The multiplier must be
        // above zero.
        AutoScrollDuration = delta.Length() / (Math.Max(1, autoScrollSpeed) * speedMultiplier);
        var gone = 0f;
        scroll = new(this, 0, 1, AutoScrollDuration, share =>
        {
            // Adds only the share gained since the last step, so that the steps sum up to delta
            // and a change of Place from elsewhere is kept.
            Place += delta * (share - gone);
            gone = share;
        }) { ease = ease ?? autoScrollEase, completed = () => SetIsAutoScrolling(false) };
    }

    public void SnapTo(float regionPercentage) => Snap(Delta(regionPercentage));

    public void SnapTo(Vector2 position)
    {
        // Bounds still at zero have not been measured, as when this is called before OnStart.
        // Without measuring, Delta would clamp every target to the origin.
        if (min.Length() < 0.01f && max.Length() < 0.01f)
            InitMinMax();
        Snap(Delta(position));
    }

    /// Moves a place that lies near the edge towards the middle.
    public void BringIn(Shape place)
    {
        const float calm = 0.35f;
        var target = place.Bounds.Center;
        // Distance as a share of the half view: 0 in the middle, 1 at the edge. With ratio 8, a
        // place less than 2.8 units to the side is left alone.
        var distance = Vector2.Abs(target - Place) / new Vector2(ratio, orthoSize);
        if (Math.Max(Allows(0) ? distance.X : 0, Allows(1) ? distance.Y : 0) < calm)
            return;
        scroll?.Kill();
        var (from, way) = (Place, AxisVector(Delta(target)));
        // Sets the place from its starting point at each step, unlike Scroll, so other movement in
        // the meantime is overwritten.
        scroll = new(this, 0, 1, 0.25f, share => Place = from + way * share) { ease = autoScrollEase };
    }

    void Snap(Vector2 way)
    {
        scroll?.Kill();
        // Cleared here, so that input returns without relying on the completion of the scroll just
        // killed.
        SetIsAutoScrolling(false);
        Place += AxisVector(way);
    }

    void Glide()
    {
        velocity = AxisVector(velocity);
        var place = Place;
        var force = new Vector2(Allows(0) ? Force(0, place.X) : 0, Allows(1) ? Force(1, place.Y) : 0);
        // No force means that the map lies within its bounds and is slower than speedEpsilon, so
        // it rests.
        if (force.Length() == 0)
            return;
        var old = velocity;
        velocity += force * Clock.Step;
        if (velocity.Length() > SPEED_MAX)
            velocity = Vector2.Normalize(velocity) * SPEED_MAX;
        // Strong friction in a long frame could turn the movement round. At speed 5 and a step of
        // 0.25 s, the force of -30 gives -2.5; as the sign has changed, the speed becomes 0.
        for (var axis = 0; axis < 2; axis++)
            if (old[axis] * velocity[axis] < -speedEpsilon)
                velocity[axis] = 0;
        place += velocity * Clock.Step;
        for (var axis = 0; axis < 2; axis++)
        {
            if (!Allows(axis))
                continue;
            // Stops just short of the full spring, at 0.99 of its length, which matches the limit
            // in ConvertOneToInfinite.
            var (lowest, highest) = (min[axis] - spring[axis] + posEpsilon, max[axis] + spring[axis] - posEpsilon);
            if (place[axis] >= lowest && place[axis] <= highest)
                continue;
            place[axis] = place[axis] < lowest ? lowest : highest;
            velocity[axis] = 0;
        }
        Place = place;
    }

    /// <summary>
    /// Gives the acceleration along one axis: friction or spring beyond an edge, plain friction
    /// between the edges.
    /// </summary>
    float Force(int axis, float at)
    {
        var (speed, s) = (velocity[axis], spring[axis]);
        if (at < min[axis])
        {
            var beyond = (min[axis] - at) / s;
            // While the map still moves outwards, friction grows with the stretch: the factor is 1
            // at half the spring and 9 at 0.9. Otherwise the spring pulls back, and friction
            // balances it at a return speed of 100 / 20 = 5.
            return speed < -speedEpsilon
                ? speed * EDGE_FRICTION * ConvertOneToInfinite(beyond)
                : beyond * (speed * EDGE_FRICTION + EDGE_SPRING);
        }
        if (at > max[axis])
        {
            var beyond = (at - max[axis]) / s;
            // The same with the directions reversed, so the spring's sign is negative here.
            return speed > speedEpsilon
                ? speed * EDGE_FRICTION * ConvertOneToInfinite(beyond)
                : beyond * (speed * EDGE_FRICTION - EDGE_SPRING);
        }
        // Speeds up to speedEpsilon give no force, which lets Glide come to an end.
        return Math.Abs(speed) > speedEpsilon ? speed * INERTIA_FRICTION : 0;
    }

    /// Beyond the edge the map follows the finger by less than the spring's length.
    void ClampScreenPos(int axis)
    {
        // With a spring of 1, a finger 1 unit beyond the edge stretches the map by 0.5, and 3
        // units by 0.75.
        var s = spring[axis];
        if (screenPosition[axis] < min[axis])
            screenPosition[axis] = min[axis] - ConvertInfiniteToOne((min[axis] - screenPosition[axis]) / s) * s;
        else if (screenPosition[axis] > max[axis])
            screenPosition[axis] = max[axis] + ConvertInfiniteToOne((screenPosition[axis] - max[axis]) / s) * s;
    }

    /// The inverse of <see cref="ClampScreenPos"/>, for a touch that begins while the map is stretched.
    void ClampMouse(int axis)
    {
        // A stretch of 0.5 counts as 1 unit of finger travel. Without this the map would jump at
        // the first drag after the touch.
        var s = spring[axis];
        if (positionFromMouseMove[axis] < min[axis])
            positionFromMouseMove[axis] = min[axis] - ConvertOneToInfinite((min[axis] - positionFromMouseMove[axis]) / s) * s;
        else if (positionFromMouseMove[axis] > max[axis])
            positionFromMouseMove[axis] = max[axis] + ConvertOneToInfinite((positionFromMouseMove[axis] - max[axis]) / s) * s;
    }

    /// <summary>
    /// Maps zero and above to the range from 0 up to but not including 1; negative input counts as
    /// 0.
    /// </summary>
    static float ConvertInfiniteToOne(float x) => 1 - 1 / (Math.Max(0, x) + 1);

    /// <summary>
    /// The cap at 0.99 prevents a division by zero at full stretch and limits the result to 99.
    /// </summary>
    static float ConvertOneToInfinite(float x) => 1 / (1 - Math.Clamp(x, 0, 0.99f)) - 1;
}
