using System.Numerics;
using BattleLib;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.Battle;

/// Parameters of states that need only the unit.
class UnitStateParameters(Unit unit) : StateMachineStateParameters
{
    public readonly Unit unit = unit;
}

/// A state of a unit. The state machine sets the parameters before it enters the state.
abstract class UnitState<T> : StateMachineState
    where T : UnitStateParameters
{
    T? parameters;

    protected T Parameters => parameters!;
    protected Unit unit => Parameters.unit;

    public override void Init(StateMachineStateParameters? given) => parameters = (T)given!;
}

/// The speed is in world units per second. The direction −1 turns the figure during the movement.
sealed class UnitStateMoveToParameters(Unit unit, Vector3 targetPoint, float speed, float direction = 1) : UnitStateParameters(unit)
{
    public readonly Vector3 targetPoint = targetPoint;
    public readonly float speed = speed;
    public readonly float direction = direction;
}

sealed class UnitStateAttackParameters(Unit unit, SkillResult skillResult) : UnitStateParameters(unit)
{
    public readonly SkillResult skillResult = skillResult;
}

sealed class UnitStateHitParameters(Unit unit, UnitDamageInfo damageInfo) : UnitStateParameters(unit)
{
    public readonly UnitDamageInfo damageInfo = damageInfo;
}
