namespace Tarnwick.Records;

/// What must hold before a script may begin.
public abstract class BattleScriptCondition
{
    protected BattleScriptRunner battleScriptRunner = null!;

    public void SetBattleScriptRunner(BattleScriptRunner runner) => battleScriptRunner = runner;

    public virtual void Init(BattleScriptConditionData data) { }

    public abstract bool IsMet();
}
