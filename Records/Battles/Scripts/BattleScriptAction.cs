namespace Tarnwick.Records;

/// One step of a script. It is over when <see cref="Start"/> returns, unless it says that it is still running.
public abstract class BattleScriptAction
{
    protected BattleScriptRunner battleScriptRunner = null!;
    protected BattleScriptActionData data = new();
    protected bool isRunning;

    public bool IsRunning() => isRunning;

    public void SetBattleScriptRunner(BattleScriptRunner runner) => battleScriptRunner = runner;

    public virtual void Init(BattleScriptActionData record) => data = record;

    public virtual void Restart() => isRunning = false;

    public virtual void Start() { }

    public virtual void Update(float deltaTime) { }

    public virtual void PreloadContent() { }

    public virtual bool IsContentPreloaded() => true;

    public virtual void UnloadPreloadedContent() { }
}
