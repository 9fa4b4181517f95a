namespace Tarnwick.Records;

/// A battle that scripts can control, shown or instant.
public interface IScriptedBattle
{
    int GetCurrentUnitIndex();
}

/// Runs the scripts of a battle one at a time, each at most once per attempt. The battle's runner reports the course of the battle through
/// flags.
public sealed class BattleScriptRunner(IScriptedBattle battle)
{
    /// The names are those that the content uses.
    public enum Flag
    {
        StartBattle,
        EndBattle,
        EndBattleVictory,
        EndBattleDefeat,
        TurnCount,
        PlayerTurnId,
        StartTurn,
    }

    readonly List<BattleScript> battleScripts = [];
    readonly List<BattleScript> battleUnitScripts = [];
    readonly Dictionary<Flag, int> flags = [];
    BattleScript? currentScript;
    bool victoryFlag;
    bool defeatFlag;

    IEnumerable<BattleScript> All => battleScripts.Concat(battleUnitScripts);

    public IScriptedBattle Battle => battle;

    public bool HasUnitConditionScript() => battleUnitScripts.Count > 0;

    public bool IsScriptRunning() => currentScript != null;

    public void SetFlagValue(Flag flag, int value) => flags[flag] = value;

    public void IncreaseFlagValue(Flag flag, int by) => flags[flag] = GetFlagValue(flag) + by;

    public int GetFlagValue(Flag flag) => flags.GetValueOrDefault(flag);

    public void SetVictoryFlag() => victoryFlag = true;

    public bool IsVictoryFlagSet() => victoryFlag;

    public void SetDefeatFlag() => defeatFlag = true;

    public bool IsDefeatFlagSet() => defeatFlag;

    /// Conditions on a unit are only checked when a unit starts to act.
    public void AddScript(BattleScript script)
    {
        (script.HasUnitCondition() ? battleUnitScripts : battleScripts).Add(script);
        script.SetBattleScriptRunner(this);
    }

    public bool CheckForScriptToStart() => StartFirst(battleScripts);

    public bool CheckForUnitScriptToStart() => StartFirst(battleUnitScripts);

    bool StartFirst(List<BattleScript> scripts)
    {
        if (currentScript != null || scripts.Find(s => s.IsConditionMet()) is not { } ready)
            return false;
        currentScript = ready;
        ready.Start();
        return true;
    }

    public void Update(float deltaTime)
    {
        if (currentScript is not { } script)
            return;
        script.Update(deltaTime);
        if (script.IsRunning())
            return;
        currentScript = null;
        CheckForScriptToStart();
    }

    /// For a new attempt, which a result that a script has forced must not end as well.
    public void Restart()
    {
        currentScript = null;
        victoryFlag = defeatFlag = false;
        flags.Clear();
        foreach (var script in All)
            script.Restart();
    }

    public void PreloadContent()
    {
        foreach (var script in All)
            script.PreloadContent();
    }

    public bool IsContentPreloaded() => All.All(s => s.IsContentPreloaded());

    public void UnloadPreloadedContent()
    {
        foreach (var script in All)
            script.UnloadPreloadedContent();
    }
}
