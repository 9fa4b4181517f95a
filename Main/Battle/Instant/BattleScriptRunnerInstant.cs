/*
 * Turns the script records of a battle into a BattleScript that works directly on a
 * BattleRunnerInstant. CreateBattleScript filters the conditions by a fixed list and sends each
 * action record through Create, which returns null for kinds that are not played here. Actions on
 * the battle are wrapped in InstantAction, so they touch the battle only when the script starts
 * them, not while it is built.
 */
using Tarnwick.Main.Data;

namespace Tarnwick.Main.Battle;

/// The scripts of a battle that nobody watches: only what changes its course is played.
public sealed class BattleScriptRunnerInstant(BattleRunnerInstant battleRunner) : BattleScriptRunner(null)
{
    public BattleRunnerInstant GetBattleRunnerInstant() => battleRunner;
}

public static class InstantBattleScriptFactory
{
    /// <summary>
    /// A condition of another type is left out of the script, while the actions of the same record
    /// are still added.
    /// </summary>
    static readonly BattleScriptConditionType[] conditions =
    [
        BattleScriptConditionType.StartBattle,
        BattleScriptConditionType.EndBattle,
        BattleScriptConditionType.Victory,
        BattleScriptConditionType.Defeat,
        BattleScriptConditionType.FlagValue,
        BattleScriptConditionType.Turn,
        BattleScriptConditionType.Unit,
    ];

    public static BattleScript CreateBattleScript(BattleScriptData data, BattleRunnerInstant battle)
    {
        var script = new BattleScript();
        foreach (var record in data.conditions)
            if (conditions.Contains(record.conditionType) && BattleScriptFactory.CreateBattleScriptCondition(record) is { } condition)
                script.AddCondition(condition);
        foreach (var record in data.actions)
            if (Create(record, battle) is { } action)
                script.AddScriptAction(action);
        return script;
    }

    /// <summary>
    /// Flags and forced results use the common factory. The other cases read their record only when
    /// the action starts, so AddUnit needs a unitConfig by then.
    /// </summary>
    static BattleScriptAction? Create(BattleScriptActionData record, BattleRunnerInstant battle) =>
        record.actionType switch
        {
            BattleScriptActionType.SetFlag or BattleScriptActionType.ForceVictory or BattleScriptActionType.ForceDefeat =>
                BattleScriptFactory.CreateBattleScriptAction(record),
            BattleScriptActionType.FillUltimateGauge => new InstantAction(() => battle.AddCustomSkillEnergy(record.valueGaugeAdd, null)),
            BattleScriptActionType.AddUnit => new InstantAction(() => battle.AddUnit(record.player, record.unitConfig!, record.ai)),
            BattleScriptActionType.LaunchSkill => new InstantAction(() => LaunchSkill(record, battle)),
            _ => null,
        };

    static void LaunchSkill(BattleScriptActionData record, BattleRunnerInstant battle)
    {
        if (SkillFactory.CreateSkill(record.skill, false) is not { } skill)
        {
            Engine.Log.Error("BattleScriptActionLaunchSkill: no skill set.");
            return;
        }
        skill.SetSkillType(record.skillType);
        var targets = battle.GetPlayers()[record.targetPlayer].GetUnitSlotList();
        // The wanted position counts if it holds a unit, even a dead one. If it is empty or
        // outside the list, the first position with a living unit is taken; if there is none,
        // target is null.
        var target = targets.ElementAtOrDefault(record.targetUnit) is { unit: not null } wanted
            ? wanted
            : targets.FirstOrDefault(s => s.unit?.IsDead() == false);
        var source = battle.GetPlayers()[record.sourcePlayer].GetUnitSlotList().ElementAtOrDefault(record.sourceUnit)?.unit;
        if (source == null && record.canBeLaunchByEverybody)
            source = targets.Select(s => s.unit).FirstOrDefault(u => u != null);
        // Without a source the skill is not used, and nothing is logged.
        source?.UseSkill(skill, target, out _, force: true);
    }

    sealed class InstantAction(Action act) : BattleScriptAction
    {
        public override void Start() => act();
    }
}
