/*
 * Flies an effect along an arc between two units, with an optional stay at the target and an
 * optional way back. `Of` fills the settings from the recipe and `Lead` fixes both ends, the
 * facing and the first flight time, so it must run before the movement. Each frame
 * `OnAfterAnimation` then runs `Move` or `StayAtTarget`, depending on `currentProjectileState`.
 * `Move` only advances a time, from which `PlaceAt` computes the position, and `Arrive` starts the
 * stay and the burst at the end.
 */
using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// An effect that flies in an arc from one unit to another. It can stay there for a moment and come back.
public sealed class SkillFxProjectile(EffectPlayer player) : SkillFxToTarget(player)
{
    public enum MovementDirection
    {
        SourceToTarget,
        TargetToSource,
    }

    public enum ReturnMovement
    {
        SameCurve,
        InverseCurve,
        NewCurve,
    }

    public enum ProjectileState
    {
        Move,
        Hit,
    }

    public float timeToTarget;
    public float timeToReturn;
    /// <summary>
    /// With 0 there is no stay, and the projectile turns back on arrival.
    /// </summary>
    public float timeOfAnimationHit;
    public bool returnToStartPos;
    public bool directionFollowCurve;
    public bool heightScaleWithDistance;
    public bool returnChangeDirection;
    public bool hitAnimationActiveInReturn;
    public bool followBone;
    public ReturnMovement returnMovement;
    public MovementDirection movementDirection;

    /// Height above the straight line, by the share of <see cref="timeToTarget"/>.
    public Curve animationCurve = Arc(0);
    public Curve customReturnCurve = Arc(0);

    Vector3 startPosition;
    Vector3 endPosition;
    float currentTimeMovement;
    float currentTimeHit;
    /// <summary>
    /// Duration of the current leg: `timeToTarget` on the way out, `timeToReturn` on the way back.
    /// </summary>
    float timeToReach;
    /// <summary>
    /// 1 for a flight to the right, -1 to the left. It is fixed in `Lead` and not changed on the
    /// way back.
    /// </summary>
    float facing = 1;
    bool isMovingBack;
    bool hasArrived;
    ProjectileState currentProjectileState;

    /// <summary>
    /// The values and slopes are those of the parabola 4 · height · t · (1 - t), with its top at
    /// half time. Height 0 gives a straight line.
    /// </summary>
    static Curve Arc(float height) =>
        new(new CurveKey(0, 0, 0, 4 * height), new CurveKey(0.5f, height, 0, 0), new CurveKey(1, 0, -4 * height, 0));

    /// Recipes contain heights in points.
    internal static SkillFxProjectile Of(EffectPlayer player, EffectFlight fly) =>
        new(player)
        {
            timeToTarget = fly.time,
            timeOfAnimationHit = fly.hit,
            returnToStartPos = fly.back > 0,
            timeToReturn = fly.back > 0 ? fly.back : fly.time,
            returnMovement =
                fly.inverse ? ReturnMovement.InverseCurve
                : fly.backHeight != null ? ReturnMovement.NewCurve
                : ReturnMovement.SameCurve,
            directionFollowCurve = fly.turn,
            heightScaleWithDistance = fly.heightScaleWithDistance,
            returnChangeDirection = fly.returnChangeDirection,
            hitAnimationActiveInReturn = fly.hitAnimationActiveInReturn,
            followBone = fly.followBone,
            movementDirection = fly.toLauncher ? MovementDirection.TargetToSource : MovementDirection.SourceToTarget,
            animationCurve = Arc(fly.height / 100),
            customReturnCurve = Arc((fly.backHeight ?? fly.height) / 100),
        };

    protected override void Lead(SceneObject end)
    {
        owner.SetParent(end, true);
        // Scales by the size of the source relative to the target, without signs: a source of size
        // 1 and a target of size 2 halve it.
        owner.localScale *= Vector2.Abs(SizeOf(skillSourceUnit) / SizeOf(TargetUnit));
        (startPosition, endPosition) = (LauncherPoint, end.position);
        // A flight to the launcher is the same flight with its ends exchanged. This must come
        // before `facing` is derived from them.
        if (movementDirection == MovementDirection.TargetToSource)
            (startPosition, endPosition) = (endPosition, startPosition);
        // A projectile faces its direction of flight, whichever side uses it.
        facing = endPosition.X < startPosition.X ? -1 : 1;
        owner.localScale = new(MathF.Abs(owner.localScale.X) * facing, owner.localScale.Y);
        timeToReach = timeToTarget;
        owner.position = startPosition;
        // From here on the bone moves the object, and `Move` only keeps the time.
        if (followBone && skillSourceUnit?.currentUnitVisual?.skeleton is { } launcher)
            LinkToSkeletonBone(owner, launcher, sourceSkeletonBoneName);
    }

    static Vector2 SizeOf(Unit? unit) => unit?.currentUnitVisual?.owner.localScale ?? Vector2.One;

    /// <summary>
    /// Empty because `Lead` sets the sign of the scale from the flight direction.
    /// </summary>
    protected override void FlipXCoordinateBasedOnSide() { }

    protected override void OnAfterAnimation()
    {
        // Uses the speed of the player, so that `SetScaleTime` changes flight and animation
        // together.
        var step = Clock.Step * Player.speed;
        if (currentProjectileState == ProjectileState.Hit)
            StayAtTarget(step);
        else
            Move(step);
    }

    void StayAtTarget(float step)
    {
        currentTimeHit += step;
        // Without a way back the projectile stays in `Hit` until the effect is destroyed.
        if (currentTimeHit < timeOfAnimationHit || !returnToStartPos)
            return;
        (currentProjectileState, currentTimeHit) = (ProjectileState.Move, 0);
        ChangeDirection();
    }

    void ChangeDirection()
    {
        if (returnChangeDirection)
            owner.localScale *= new Vector2(-1, 1);
    }

    /// <summary>
    /// An inverse return runs the time down along the way out. With `timeToReturn` 0.6 it is at the
    /// target at 0.6, halfway at 0.3 and at the start at 0.
    /// </summary>
    bool RunsBackwards => isMovingBack && returnMovement == ReturnMovement.InverseCurve;

    void Move(float step)
    {
        currentTimeMovement += RunsBackwards ? -step : step;
        if (RunsBackwards ? currentTimeMovement > 0 : currentTimeMovement < timeToReach)
        {
            if (followBone)
                return;
            // The direction comes from the places one step before and after. With a step of 0 both
            // are the same, so the rotation is kept.
            if (directionFollowCurve && step > 0)
                Turn(PlaceAt(currentTimeMovement + step) - PlaceAt(currentTimeMovement - step));
            owner.position = PlaceAt(currentTimeMovement);
            return;
        }
        if (!isMovingBack || hitAnimationActiveInReturn)
            Arrive();
        if (!followBone)
            owner.position = isMovingBack && returnMovement != ReturnMovement.InverseCurve ? startPosition : endPosition;
        if (!returnToStartPos)
        {
            // Without a way back `Of` makes `timeToReturn` equal to `timeToTarget`, so the next
            // call ends up here again and the projectile stays at the end.
            currentTimeMovement = timeToReturn;
            return;
        }
        // With a stay, `StayAtTarget` changes the direction when the stay is over.
        if (!isMovingBack && timeOfAnimationHit == 0)
            ChangeDirection();
        isMovingBack = true;
        timeToReach = timeToReturn;
        currentTimeMovement = returnMovement == ReturnMovement.InverseCurve ? timeToReturn : 0;
    }

    void Arrive()
    {
        if (timeOfAnimationHit > 0)
            currentProjectileState = ProjectileState.Hit;
        // `Arrive` can run again, for example while the projectile rests at the end, but the burst
        // plays once.
        if (hasArrived)
            return;
        hasArrived = true;
        if (
            Player.effect.Data.then is { } burst
            && (movementDirection == MovementDirection.SourceToTarget ? TargetUnit : skillSourceUnit) is { } unit
            && unit.IsAlive()
        )
            BattleEffects.Play(burst, unit);
    }

    void Turn(Vector3 way)
    {
        // Both kinds of return are measured as on the way out: an inverse one already runs from
        // start to end, the others are negated. Mirroring for the way back is left to
        // `ChangeDirection`.
        if (isMovingBack && !RunsBackwards)
            way = -way;
        // The scale already mirrors a flight to the left, so `facing` takes that part out: a way
        // of (-1, 0) gives 0 degrees, not 180.
        if (way != default)
            owner.localRotation = MathF.Atan2(way.Y * facing, way.X * facing) * (180 / MathF.PI);
    }

    Vector3 PlaceAt(float time)
    {
        var goesHome = isMovingBack && !RunsBackwards;
        var (from, to) = goesHome ? (endPosition, startPosition) : (startPosition, endPosition);
        var curve = isMovingBack && returnMovement == ReturnMovement.NewCurve ? customReturnCurve : animationCurve;
        // With scaling by distance, a curve height of 0.5 over a horizontal distance of 4 rises to
        // 2.
        var height = curve.At(time / timeToTarget) * (heightScaleWithDistance ? MathF.Abs(to.X - from.X) : 1);
        return Vector3.Lerp(from, to, Math.Clamp(time / timeToReach, 0, 1)) + new Vector3(0, height, 0);
    }
}
