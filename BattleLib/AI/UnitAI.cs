namespace Tarnwick.BattleLib;

/// Chooses what a unit does: the first of its actions that can be launched. Every action looked at picks a target
/// and may roll, so the order of the list is part of a battle's result.
public sealed class UnitAI
{
    public readonly List<UnitAIAction> actionList = [];
    public UnitSlot? unitSlot;
    public Battle? battle;
    /// 0 for the default AI.
    public int referenceId;
    /// Skills that the actions name and that no unit owns; one object for each skill.
    public List<Skill>? sharedSkills;

    public void AddAction(UnitAIAction action) => actionList.Add(action);
    public void SetReferenceId(int value) => referenceId = value;
    public int GetReferenceId() => referenceId;
    public void SetSharedSkills(List<Skill>? skills) => sharedSkills = skills;
    public List<Skill>? GetSharedSkills() => sharedSkills;

    public void SetUnit(UnitSlot slot)
    {
        unitSlot = slot;
        foreach (var action in actionList) action.SetUnit(slot);
        SetBattle(slot.player.battle);
    }

    public void SetBattle(Battle value)
    {
        battle = value;
        foreach (var action in actionList) action.SetBattle(value);
    }

    public void StartBattle()
    {
        foreach (var action in actionList) action.StartBattle();
    }

    public void StartTurn()
    {
        foreach (var action in actionList) action.StartTurn();
    }

    public void DecreaseSkillsCD()
    {
        if (sharedSkills == null) return;
        foreach (var skill in sharedSkills) skill.decreaseCurrentCooldownValue(1);
    }

    /// False when nothing can be launched: the unit then lets the turn pass.
    public bool Execute(out UnitAIResult? result, UnitSlot? defaultSlot = null)
    {
        foreach (var action in actionList)
        {
            if (!action.CanBeLaunched(defaultSlot)) continue;
            action.Execute(out result);
            return true;
        }
        result = null;
        unitSlot?.unit?.DoNothingThisTurn();
        return false;
    }

    /// Plays a given skill on a random target, whatever limits, conditions and locks say.
    public bool ForcePlaySkill(SkillType type, out UnitAIResult? result, UnitSlot? defaultSlot = null)
    {
        var action = new UnitAIAction { actionType = UnitAIAction.GetActionTypeFromSkillType(type), unitSlot = unitSlot, battle = battle };
        action.SetTargetSelector(new UnitAITargetSelectorRandom());
        action.targetSelector!.SelectTarget(defaultSlot);
        action.Execute(out result);
        return true;
    }

    /// The skills of the clone's actions are copies of their own, apart from those in its shared list.
    public UnitAI Clone()
    {
        var clone = new UnitAI
        {
            unitSlot = unitSlot,
            battle = battle,
            referenceId = referenceId,
            sharedSkills = sharedSkills?.ConvertAll(skill => skill.Clone()),
        };
        foreach (var action in actionList) clone.AddAction(action.Clone());
        return clone;
    }
}
