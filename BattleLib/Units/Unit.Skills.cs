namespace Tarnwick.BattleLib;

public partial class Unit
{
    static readonly SkillType[] slotOrder =
    [
        SkillType.ActionA, SkillType.ActionB, SkillType.Ultimate, SkillType.Passive1, SkillType.Passive2, SkillType.PassiveFamily,
        SkillType.ActionC, SkillType.ActionD, SkillType.ActionE,
    ];

    /// The unit has no action left this turn.
    public bool hasPlayed;
    public int nbAllowedActionsThisTurn;
    /// The unit has already assisted during the current action.
    public bool hasAssisted;
    public Unit? lastTarget;

    /// Cooldowns of skills that left the unit for a while, by skill model.
    readonly Dictionary<int, int> recordedSkillsCD = [];

    public Skill? GetSkillFromType(SkillType type) => type switch
    {
        SkillType.ActionA => At(unitConfig.actionSkills, 0),
        SkillType.ActionB => At(unitConfig.actionSkills, 1),
        SkillType.ActionC => At(unitConfig.actionSkills, 2),
        SkillType.ActionD => At(unitConfig.actionSkills, 3),
        SkillType.ActionE => At(unitConfig.actionSkills, 4),
        SkillType.Ultimate => unitConfig.ultimateSkill,
        SkillType.Passive1 => At(unitConfig.passiveSkills, 0),
        SkillType.Passive2 => At(unitConfig.passiveSkills, 1),
        SkillType.PassiveFamily => At(unitConfig.passiveSkills, 2),
        _ => null,
    };

    static Skill? At(List<Skill?> skills, int index) => index < skills.Count ? skills[index] : null;

    /// An empty place gives an empty entry, except for the places beyond `ActionB` that a unit does not have.
    public List<Skill?> GetSkillsFromTypes(SkillType types)
    {
        var skills = new List<Skill?>();
        foreach (var type in slotOrder)
        {
            if ((types & type) == 0) continue;
            int needed = type switch { SkillType.ActionC => 3, SkillType.ActionD => 4, SkillType.ActionE => 5, _ => 0 };
            if (unitConfig.actionSkills.Count >= needed) skills.Add(GetSkillFromType(type));
        }
        return skills;
    }

    public List<Skill?> GetAllActionSkills() => unitConfig.actionSkills;

    public bool CanUseSkill(SkillType type) => GetSkillFromType(type) is { currentCooldownValue: <= 0 } && !IsSkillLocked(type);

    public Unit? GetLastUnitTargeted() => lastTarget;
    public bool HasPlayed() => hasPlayed;

    public void DoNothingThisTurn()
    {
        nbAllowedActionsThisTurn = -1;
        hasPlayed = true;
    }

    public void EndUnitAction() => AddAllowedActions(-1);

    public void AddAllowedActions(int count)
    {
        nbAllowedActionsThisTurn += count;
        hasPlayed = nbAllowedActionsThisTurn <= 0;
    }

    /// What a player chooses.
    public UnitSlot? UseSkill(SkillType type, UnitSlot? target, out SkillResult? result, bool force = false)
    {
        result = null;
        if (hasPlayed && !force || GetSkillFromType(type) is not { } skill) return null;
        player.battle.StartAction();
        return UseSkill(skill, target, out result, force);
    }

    /// Any use that costs a cooldown: actions, passives, counters. Who launches an ultimate checks the gauge before.
    public UnitSlot? UseSkill(
        Skill skill, UnitSlot? target, out SkillResult? result, bool force = false,
        IReadOnlyList<UnitSlot>? forcedTargets = null, bool allowPostActions = true, UnitSlot? baseSender = null)
    {
        result = null;
        if (hasPlayed && !force || skill.currentCooldownValue > 0) return null;
        if (!force) EndUnitAction();
        lastTarget = target?.unit;

        float spent = 0;
        if (skill.skillType == SkillType.Ultimate)
        {
            spent = player.ultimateSkillEnergy;
            player.ResetUltimateSkillEnergy();
        }

        result = skill.CalculateEffect(unitSlot, target, force, forcedTargets, false, allowPostActions, baseSender);
        if (result.status == SkillResultStatus.Success)
        {
            skill.StartCooldown();
            player.AddUltimateSkillEnergy(result.ultimateSkillEnergy);
            result.ultimateSkillEnergy -= spent;
        }
        else if (spent != 0)
        {
            player.AddUltimateSkillEnergy(spent);
        }

        result.ResetLinkedAssists();
        hasAssisted = false;
        if (forcedActionAI != null) forcedActionAIRandVal = RandomHelper.GetNextDeterministic(100);
        if (allowPostActions) player.battle.VerifyDeathOfNoSkeletonUnits();
        return target;
    }

    public void SetAsAssistSource() => hasAssisted = true;
    public void ResetAssist() => hasAssisted = false;
    public bool HasAssisted() => hasAssisted;

    /// Attacks alongside another unit: costs no action, starts no cooldown and earns no energy.
    public void LaunchAssist(UnitSlot assisted, UnitSlot target, SkillEffect assist, out SkillResult? result)
    {
        result = null;
        hasAssisted = true;
        if (IsSkillLocked(SkillType.ActionA)) return;

        var modifier = new SkillEffectAssistAttackModifier(assist.skillEffectData, assisted, unitSlot);
        AttachSkillEffect(modifier);
        UpdateUnitStats();
        result = GetSkillFromType(SkillType.ActionA)!.CalculateEffect(unitSlot, target, ignoreCounters: !assist.skillEffectData.boolValue);
        result.ultimateSkillEnergy = 0;
        RemoveSkillEffect(modifier);
    }

    /// Changes the energy that action skills of this side earn; `Both` reaches every one of them.
    public void AddGaugeBuffValue(float amount, UnitActionTargetSide side)
    {
        foreach (var skill in unitConfig.actionSkills)
        {
            if (side == UnitActionTargetSide.Both || skill?.targetSide == side) skill?.AddUltimateSkillGain(amount);
        }
    }

    public List<SkillResult> ApplyPassives(UnitActionTargetSide side)
    {
        ApplyPassivesOnSpecificUnits(out var results, null, side);
        return results;
    }

    /// The unit uses its passives of one side on itself; with focused slots only those can receive anything.
    public void ApplyPassivesOnSpecificUnits(out List<SkillResult> results, List<UnitSlot>? focused, UnitActionTargetSide side)
    {
        results = [];
        if (!unitConfig.sortedPassiveSkills.TryGetValue(side, out var passives)) return;
        foreach (var passive in passives)
        {
            UseSkill(passive, unitSlot, out var result, force: true, focused);
            if (result != null) results.Add(result);
        }
    }

    static IEnumerable<Skill> AllSkills(UnitConfig config)
    {
        foreach (var skill in config.actionSkills) if (skill != null) yield return skill;
        if (config.ultimateSkill != null) yield return config.ultimateSkill;
        foreach (var skill in config.passiveSkills) if (skill != null) yield return skill;
    }

    void RecordCooldowns(IEnumerable<Skill> skills)
    {
        foreach (var skill in skills) recordedSkillsCD[skill.modelRefId] = skill.currentCooldownValue;
    }

    void TakeRecordedCooldowns(IEnumerable<Skill> skills)
    {
        foreach (var skill in skills)
        {
            if (recordedSkillsCD.TryGetValue(skill.modelRefId, out int left)) skill.currentCooldownValue = left;
        }
    }

    void DecreaseCooldowns()
    {
        DecreaseCooldowns(unitConfig);
        if (baseUnitConfig != unitConfig) DecreaseCooldowns(baseUnitConfig);
        unitAI?.DecreaseSkillsCD();
        if (baseUnitAI != unitAI) baseUnitAI?.DecreaseSkillsCD();
        forcedActionAI?.DecreaseSkillsCD();
    }

    static void DecreaseCooldowns(UnitConfig config)
    {
        foreach (var skill in config.actionSkills) skill?.decreaseCurrentCooldownValue(1);
        config.ultimateSkill?.decreaseCurrentCooldownValue(1);
        foreach (var skill in config.passiveSkills) skill?.decreaseCurrentCooldownValue(1);
    }
}
