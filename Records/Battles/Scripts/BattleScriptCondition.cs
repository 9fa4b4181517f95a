namespace Tarnwick.Records;

/// A condition for a script to start.
public abstract class BattleScriptCondition
{
    protected BattleScriptRunner battleScriptRunner = null!;

    public void SetBattleScriptRunner(BattleScriptRunner runner) => battleScriptRunner = runner;

    public virtual void Init(BattleScriptConditionData data) { }

    public abstract bool IsMet();
}
