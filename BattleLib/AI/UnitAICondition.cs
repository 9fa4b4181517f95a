namespace Tarnwick.BattleLib;

/// Decides whether an AI action may be launched now. All kinds look at the acting unit; none looks at the target.
public abstract class UnitAICondition
{
    protected UnitAIAction? parent;

    protected Unit? Actor => parent?.unitSlot?.unit;

    public void SetParentUnitAIAction(UnitAIAction? action) => parent = action;

    public abstract bool IsConditionValid(Unit? target);

    /// Takes the number that the kind compares with.
    public virtual void Init(int parameter) { }

    public virtual UnitAICondition Clone() => (UnitAICondition)MemberwiseClone();
}

public sealed class UnitAIConditionAfterXTurns : UnitAICondition
{
    public int turnCount;

    public override void Init(int parameter) => turnCount = parameter;
    public override bool IsConditionValid(Unit? target) => turnCount < parent!.currentTurn;
}

public sealed class UnitAIConditionEveryXTurns : UnitAICondition
{
    public int turnCount;

    public override void Init(int parameter) => turnCount = parameter;

    public override bool IsConditionValid(Unit? target) =>
        turnCount == 0 ? parent!.currentTurn == 0 : parent!.currentTurn % turnCount == 0;
}

public sealed class UnitAIConditionHpAbove : UnitAICondition
{
    public int hpTreshold;

    public override void Init(int parameter) => hpTreshold = parameter;
    public override bool IsConditionValid(Unit? target) => Actor is { } unit && unit.currentHp * 100 / unit.GetTotalStats().hp >= hpTreshold;
}

public sealed class UnitAIConditionHpBelow : UnitAICondition
{
    public int hpTreshold;

    public override void Init(int parameter) => hpTreshold = parameter;
    public override bool IsConditionValid(Unit? target) => Actor is { } unit && unit.currentHp * 100 / unit.GetTotalStats().hp <= hpTreshold;
}

public sealed class UnitAIConditionNever : UnitAICondition
{
    public override bool IsConditionValid(Unit? target) => false;
}

/// Rolls each time it is asked.
public sealed class UnitAIConditionRandom : UnitAICondition
{
    public int limit;

    public override void Init(int parameter) => limit = parameter;
    public override bool IsConditionValid(Unit? target) => RandomHelper.GetNextDeterministic(100) < limit;
}

public sealed class UnitAIConditionUltimateGaugeFull : UnitAICondition
{
    public override bool IsConditionValid(Unit? target) => parent?.unitSlot?.player.IsUltimateSkillReady() == true;
}
