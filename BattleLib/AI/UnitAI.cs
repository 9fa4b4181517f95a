/*
 * Plays a unit's move from a priority list of actions. The actions are added first, then SetUnit
 * hands them the slot and its battle, and StartBattle and StartTurn keep their counters. Execute
 * asks each action in list order whether it can be launched; that check also picks the target
 * which the action's own Execute then uses.
 */
namespace BattleLib;

/// Decides for a unit: it carries out the first action that is possible.
public sealed class UnitAI
{
    public readonly List<UnitAIAction> actionList = [];
    public UnitSlot? unitSlot;
    public Battle? battle;

    /// The content id of the AI, 0 for the default one.
    public int referenceId;

    /// Skills that only the AI has. Actions that name the same skill share it, with its cooldown.
    public List<Skill>? sharedSkills;

    /// <summary>
    /// Passes on neither slot nor battle, so an action added after SetUnit has to be given both
    /// separately.
    /// </summary>
    public void AddAction(UnitAIAction action) => actionList.Add(action);

    public void SetUnit(UnitSlot slot)
    {
        unitSlot = slot;
        foreach (var action in actionList)
            action.SetUnit(slot);
        SetBattle(slot.player.battle);
    }

    public void SetBattle(Battle value)
    {
        battle = value;
        foreach (var action in actionList)
            action.SetBattle(value);
    }

    public void StartBattle()
    {
        foreach (var action in actionList)
            action.StartBattle();
    }

    public void StartTurn()
    {
        foreach (var action in actionList)
            action.StartTurn();
    }

    /// <summary>
    /// Lowers only the cooldowns in sharedSkills; the unit's own skills are not touched here.
    /// </summary>
    public void DecreaseSkillsCD()
    {
        if (sharedSkills == null)
            return;
        foreach (var skill in sharedSkills)
            skill.decreaseCurrentCooldownValue(1);
    }

    public UnitAIResult Execute(UnitSlot? defaultSlot = null)
    {
        // List order is priority. Actions after the chosen one are not checked, so they draw no
        // random numbers.
        foreach (var action in actionList)
            if (action.CanBeLaunched(defaultSlot))
                return action.Execute();
        unitSlot?.unit?.DoNothingThisTurn();
        return default;
    }

    /// Makes the unit use this skill, ignoring all limits and conditions.
    public UnitAIResult ForcePlaySkill(SkillType skillType, UnitSlot? defaultSlot = null)
    {
        // This temporary action stays out of actionList, so the counters of the listed actions do
        // not move.
        var action = new UnitAIAction();
        action.actionType = skillType switch
        {
            SkillType.ActionB => UnitAIActionType.LaunchActionB,
            SkillType.Ultimate => UnitAIActionType.LaunchUltimate,
            SkillType.ActionC => UnitAIActionType.LaunchActionC,
            SkillType.ActionD => UnitAIActionType.LaunchActionD,
            SkillType.ActionE => UnitAIActionType.LaunchActionE,
            _ => UnitAIActionType.LaunchActionA,
        };
        action.SetUnit(unitSlot!);
        action.SetBattle(battle!);
        var selector = new UnitAITargetSelectorRandom();
        action.SetTargetSelector(selector);
        // Called directly instead of CanBeLaunched, which skips limits, conditions and cooldown
        // checks but still fills selectedTarget for Execute.
        selector.SelectTarget(defaultSlot);
        return action.Execute();
    }

    public UnitAI Clone()
    {
        var clone = new UnitAI
        {
            unitSlot = unitSlot,
            battle = battle,
            referenceId = referenceId,
        };
        foreach (var action in actionList)
            clone.AddAction(action.Clone());
        clone.sharedSkills = sharedSkills?.ConvertAll(static s => s.Clone());
        return clone;
    }
}
