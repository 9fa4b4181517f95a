using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.Battle;

/// Moves in a straight line, or at once if the unit is very fast.
sealed class UnitStateMoveTo : UnitState<UnitStateMoveToParameters>, IUltimateSkillCinematicListener
{
    public const float INSTANT_SPEED_VALUE = 10000;
    const float arrived = 0.01f;

    Vector3 sourcePoint;
    Vector3 targetPoint;
    float smoothTime;
    float curTime;

    float speed => Parameters.speed;

    public override void Init(StateMachineStateParameters? given)
    {
        base.Init(given);
        sourcePoint = unit.owner.position;
        targetPoint = Parameters.targetPoint;
        smoothTime = Vector3.Distance(sourcePoint, targetPoint) / Math.Max(speed, arrived);
    }

    bool IsInstant => speed >= INSTANT_SPEED_VALUE;

    public override void OnEnter()
    {
        base.OnEnter();
        unit.Battle.ultimateSkillCinematicController?.AddUltimateSkillCinematicListener(this);
        if (IsInstant)
        {
            Arrive();
            return;
        }
        Turn();
        unit.currentUnitVisual?.animator.SetFloat("Speed", 1);
    }

    /// Turns the figure for the way back, and forward again at the end.
    void Turn()
    {
        if (unit.currentUnitVisual?.unitGraphObject is { } graph)
            graph.localScale *= new Vector2(Parameters.direction, 1);
    }

    public override void Update()
    {
        curTime += Clock.Step;
        unit.owner.position = Vector3.Lerp(sourcePoint, targetPoint, smoothTime > 0 ? Math.Clamp(curTime / smoothTime, 0, 1) : 1);
        if (Vector3.Distance(unit.owner.position, targetPoint) < arrived)
            Arrive();
    }

    void Arrive()
    {
        unit.currentUnitVisual?.animator.SetFloat("Speed", 0);
        unit.owner.position = targetPoint;
        FinishState();
    }

    public override void FinishState()
    {
        if (IsStateRunning())
        {
            unit.Battle.ultimateSkillCinematicController?.RemoveUltimateSkillCinematicListener(this);
            if (!IsInstant)
                Turn();
        }
        base.FinishState();
    }

    public void OnUltimateSkillCinematicStart(float fadeAnimDuration) { }

    /// A unit that returns while the light comes back stays in front of the dark cover.
    public void OnUltimateSkillCinematicEndAnimationStart(float fadeAnimDuration) => Place(true);

    public void OnUltimateSkillCinematicEnd() => Place(false);

    /// The ends of a way that begins while the light comes back can already have different depths.
    void Place(bool inFront)
    {
        (sourcePoint.Z, targetPoint.Z) = (At(sourcePoint.Z), At(targetPoint.Z));

        float At(float depth)
        {
            const float shift = UltimateSkillCinematicController.Z_SHIFT;
            // The dark cover lies half way, and a smaller depth is nearer to the viewer.
            var isInFront = depth < shift / 2;
            if (isInFront == inFront)
                return depth;
            return inFront ? depth + shift : depth - shift;
        }
    }
}
