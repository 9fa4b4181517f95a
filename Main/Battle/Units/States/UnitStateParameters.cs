using System.Numerics;
using BattleLib;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.Battle;

/// Enough for every state that only plays the unit's own part.
class UnitStateParameters(Unit unit) : StateMachineStateParameters
{
    public readonly Unit unit = unit;
}

/// A state of a unit. The machine says what it is entered with before anything else.
abstract class UnitState<T> : StateMachineState
    where T : UnitStateParameters
{
    T? parameters;

    protected T Parameters => parameters!;
    protected Unit unit => Parameters.unit;

    public override void Init(StateMachineStateParameters? given) => parameters = (T)given!;
}

/// In world units a second. Direction −1 turns the figure round for the way.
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
