/*
 * Tests that decide whether an action may be launched now. UnitAIAction.AddCondition sets the
 * parent, through which the conditions reach the turn counter and the acting unit; Init supplies
 * the single number that some of them need. CanBeLaunched calls IsConditionValid after a target
 * has been found, and all conditions of an action must hold.
 */
namespace BattleLib;

/// A condition for an AI's action. HpAbove and HpBelow are about the acting unit, not about the target.
public abstract class UnitAICondition
{
    public UnitAIAction? parent;

    /// <summary>
    /// Needs a parent whose slot holds a unit.
    /// </summary>
    protected Unit ActingUnit => parent!.unitSlot!.unit!;

    public void SetParentUnitAIAction(UnitAIAction action) => parent = action;

    public abstract bool IsConditionValid(Unit? target);

    /// <summary>
    /// Conditions without a parameter keep this empty version.
    /// </summary>
    public virtual void Init(int parameter) { }

    /// The copy gets its parent when it is added to an action.
    public virtual UnitAICondition Clone() => (UnitAICondition)MemberwiseClone();
}

public sealed class UnitAIConditionAfterXTurns : UnitAICondition
{
    public int turnCount;

    public override void Init(int parameter) => turnCount = parameter;

    /// <summary>
    /// Strictly more: with 3 it first holds in turn 4.
    /// </summary>
    public override bool IsConditionValid(Unit? target) => turnCount < parent!.currentTurn;
}

public sealed class UnitAIConditionEveryXTurns : UnitAICondition
{
    public int turnCount;

    public override void Init(int parameter) => turnCount = parameter;

    /// <summary>
    /// With 3 it holds in turns 3, 6 and 9. Zero is handled apart because a remainder by 0 would
    /// throw; it matches only before the first StartTurn.
    /// </summary>
    public override bool IsConditionValid(Unit? target) => turnCount == 0 ? parent!.currentTurn == 0 : parent!.currentTurn % turnCount == 0;
}

public sealed class UnitAIConditionHpAbove : UnitAICondition
{
    public int hpTreshold;

    public override void Init(int parameter) => hpTreshold = parameter;

    /// <summary>
    /// The threshold is a percentage and is included: 50 of 200 HP gives 25, which passes both
    /// HpAbove 25 and HpBelow 25.
    /// </summary>
    public override bool IsConditionValid(Unit? target) => ActingUnit.currentHp * 100 / ActingUnit.GetTotalStats().hp >= hpTreshold;
}

public sealed class UnitAIConditionHpBelow : UnitAICondition
{
    public int hpTreshold;

    public override void Init(int parameter) => hpTreshold = parameter;

    public override bool IsConditionValid(Unit? target) => ActingUnit.currentHp * 100 / ActingUnit.GetTotalStats().hp <= hpTreshold;
}

public sealed class UnitAIConditionNever : UnitAICondition
{
    public override bool IsConditionValid(Unit? target) => false;
}

public sealed class UnitAIConditionRandom : UnitAICondition
{
    public int limit;

    public override void Init(int parameter) => limit = parameter;

    /// <summary>
    /// A limit of 30 holds for the draws 0 to 29. Each check takes one number from the shared
    /// sequence, even when the limit is 0 or 100.
    /// </summary>
    public override bool IsConditionValid(Unit? target) => RandomHelper.GetNextDeterministic(100) < limit;
}

public sealed class UnitAIConditionUltimateGaugeFull : UnitAICondition
{
    /// <summary>
    /// The gauge belongs to the player, so units of one side share it.
    /// </summary>
    public override bool IsConditionValid(Unit? target) => ActingUnit.player.IsUltimateSkillReady();
}
