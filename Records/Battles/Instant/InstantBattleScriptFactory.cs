/*
 * Builds the steps of scripts for a battle played without a scene. The constructor adds handlers
 * bound to one battle to the inherited tables, and both overrides look a kind up there first. A
 * kind that is not in the table gives null before the base method can log it, so
 * CreateBattleScript leaves it out silently.
 */
using Tarnwick.Engine;

namespace Tarnwick.Records;

/// Scripts for instant battles: only actions that change the course of the battle are played.
public sealed class InstantBattleScriptFactory : ScriptFactory
{
    public InstantBattleScriptFactory(BattleRunnerInstant battle)
    {
        Add(BattleScriptActionType.FillUltimateGauge, data => battle.AddCustomSkillEnergy(data.valueGaugeAdd, null));
        Add(BattleScriptActionType.AddUnit, data => battle.AddUnit(data.player, data.unitConfig!, data.ai));
        Add(BattleScriptActionType.LaunchSkill, data => LaunchSkill(data, battle));
    }

    /// <summary>
    /// Each call of the stored function makes a new action, so scripts share none. An existing
    /// entry for the same type is replaced.
    /// </summary>
    void Add(BattleScriptActionType type, Action<BattleScriptActionData> act) =>
        supportedScriptActionType[type] = () => new BattleScriptActionNow((data, _) => act(data));

    public override BattleScriptCondition? CreateBattleScriptCondition(BattleScriptConditionData data) =>
        supportedScriptConditionType.ContainsKey(data.conditionType) ? base.CreateBattleScriptCondition(data) : null;

    public override BattleScriptAction? CreateBattleScriptAction(BattleScriptActionData data) =>
        supportedScriptActionType.ContainsKey(data.actionType) ? base.CreateBattleScriptAction(data) : null;

    static void LaunchSkill(BattleScriptActionData record, BattleRunnerInstant battle)
    {
        if (SkillFactory.CreateSkill(record.skill, false) is not { } skill)
        {
            Log.Error("BattleScriptActionLaunchSkill: no skill set.");
            return;
        }
        skill.skillType = record.skillType;
        var targets = battle.GetPlayers()[record.targetPlayer].GetUnitSlotList();
        // A slot with a unit is taken even if that unit is dead. An empty slot or an index past
        // the end, such as 7 of 5, falls back to the first living unit.
        var target = targets.ElementAtOrDefault(record.targetUnit) is { unit: not null } wanted
            ? wanted
            : targets.FirstOrDefault(s => s.unit?.IsDead() == false);
        var source = battle.GetPlayers()[record.sourcePlayer].GetUnitSlotList().ElementAtOrDefault(record.sourceUnit)?.unit;
        if (source == null && record.canBeLaunchByEverybody)
            source = targets.Select(s => s.unit).FirstOrDefault(u => u != null);
        // Without a source nothing is launched.
        source?.UseSkill(skill, target, out _, force: true);
    }
}
