/*
 * Turns script records into runnable scripts through two tables that map each kind to a function
 * creating it. CreateBattleScript passes each record to the virtual Create methods, which look up
 * the kind, create the object and hand it the record through Init. Subclasses extend the tables or
 * override those methods. The results cannot run yet: conditions and actions get their runner when
 * the script is added to a BattleScriptRunner.
 */
using Tarnwick.Engine;
using Flag = Tarnwick.Records.BattleScriptRunner.Flag;

namespace Tarnwick.Records;

/// An action that finishes immediately.
public sealed class BattleScriptActionNow(Action<BattleScriptActionData, BattleScriptRunner> act) : BattleScriptAction
{
    /// <summary>
    /// The inherited isRunning stays false, so the script goes on to its next action within the
    /// same call.
    /// </summary>
    public override void Start() => act(data, battleScriptRunner);
}

/// Creates scripts from the content's records. Unknown kinds are logged and left out. These are the kinds that every battle supports; shown
/// and instant battles add their own.
public class ScriptFactory
{
    /// <summary>
    /// Functions rather than objects, because each condition keeps the values of its own record.
    /// The phase conditions ignore the record's flag name and value and hold while their flag is 1.
    /// </summary>
    public readonly Dictionary<BattleScriptConditionType, Func<BattleScriptCondition>> supportedScriptConditionType = new()
    {
        [BattleScriptConditionType.StartBattle] = () => new BattleScriptConditionPhase(Flag.StartBattle),
        [BattleScriptConditionType.EndBattle] = () => new BattleScriptConditionPhase(Flag.EndBattle),
        [BattleScriptConditionType.Victory] = () => new BattleScriptConditionPhase(Flag.EndBattleVictory),
        [BattleScriptConditionType.Defeat] = () => new BattleScriptConditionPhase(Flag.EndBattleDefeat),
        [BattleScriptConditionType.FlagValue] = () => new BattleScriptConditionFlagSet(),
        [BattleScriptConditionType.Turn] = () => new BattleScriptConditionTurn(),
        [BattleScriptConditionType.Unit] = () => new BattleScriptConditionUnit(),
    };

    public readonly Dictionary<BattleScriptActionType, Func<BattleScriptAction>> supportedScriptActionType = new()
    {
        [BattleScriptActionType.SetFlag] = () =>
            new BattleScriptActionNow(
                (data, scripts) =>
                {
                    // The name must match in case too; an unknown one changes no flag.
                    if (Enum.TryParse<Flag>(data.flagName, out var flag))
                        scripts.SetFlagValue(flag, data.flagValue);
                    else
                        Log.Warning($"No script knows the flag \"{data.flagName}\"");
                }
            ),
        [BattleScriptActionType.ForceVictory] = () => new BattleScriptActionNow((_, scripts) => scripts.SetVictoryFlag()),
        [BattleScriptActionType.ForceDefeat] = () => new BattleScriptActionNow((_, scripts) => scripts.SetDefeatFlag()),
    };

    /// <summary>
    /// Keeps the order of the records, which is the order in which the actions run. A record whose
    /// Create method returns null is skipped and the rest of the script is still built.
    /// </summary>
    public BattleScript CreateBattleScript(BattleScriptData data)
    {
        var script = new BattleScript();
        foreach (var record in data.conditions)
            if (CreateBattleScriptCondition(record) is { } condition)
                script.AddCondition(condition);
        foreach (var record in data.actions)
            if (CreateBattleScriptAction(record) is { } action)
                script.AddScriptAction(action);
        return script;
    }

    public virtual BattleScriptCondition? CreateBattleScriptCondition(BattleScriptConditionData data)
    {
        if (!supportedScriptConditionType.TryGetValue(data.conditionType, out var create))
        {
            Log.Error($"BattleScriptCondition type {data.conditionType} has no implementation yet.");
            return null;
        }
        var condition = create();
        // Init must come before the condition is first checked, as it fills in the values that
        // IsMet compares.
        condition.Init(data);
        return condition;
    }

    public virtual BattleScriptAction? CreateBattleScriptAction(BattleScriptActionData data)
    {
        if (!supportedScriptActionType.TryGetValue(data.actionType, out var create))
        {
            Log.Warning($"BattleScriptAction type {data.actionType} has no implementation yet.");
            return null;
        }
        var action = create();
        // Gives the action its record, which Start reads later; nothing is executed here.
        action.Init(data);
        return action;
    }
}
