namespace BattleLib;

public partial class Unit
{
    internal UnitEffect StartTurn()
    {
        hasPlayed = false;
        nbAllowedActionsThisTurn = 1;
        var report = player.battle.reports.Of(unitSlot);
        if (HasHook(Hooks.ApplyStartTurn))
        {
            using var effects = player.battle.effectWalks.Over(attachedSkillEffects);
            foreach (var effect in effects)
                report.skillEffectResults.Add(effect.ApplyStartTurn(unitSlot));
        }
        else
            report.skillEffectResults.AddNulls(attachedSkillEffects.Count);
        CoolDown(unitConfig);
        if (unitConfig != baseUnitConfig)
            CoolDown(baseUnitConfig);
        unitAI?.DecreaseSkillsCD();
        if (baseUnitAI != unitAI)
            baseUnitAI?.DecreaseSkillsCD();
        forcedActionAI?.DecreaseSkillsCD();
        unitAI?.StartTurn();
        forcedActionAI?.StartTurn();
        return report;
    }

    static void CoolDown(UnitConfig config)
    {
        foreach (var skill in config.actionSkills)
            skill?.decreaseCurrentCooldownValue(1);
        config.ultimateSkill?.decreaseCurrentCooldownValue(1);
        foreach (var skill in config.passiveSkills)
            skill?.decreaseCurrentCooldownValue(1);
    }

    internal UnitEffect EndTurn()
    {
        var report = player.battle.reports.Of(unitSlot);
        if (attachedSkillEffects.Count == 0)
            return report;
        using var effects = player.battle.effectWalks.Over(attachedSkillEffects);
        foreach (var effect in effects)
        {
            // An earlier effect may have killed the unit or used up its shield.
            if (!effect.isAttached)
                continue;
            report.skillEffectResults.Add(effect.ApplyEndTurn(unitSlot));
            if (effect.IsFinished() && effect.isAttached)
                RemoveSkillEffect(effect);
        }
        return report;
    }

    public bool HasPlayed() => hasPlayed;

    public void DoNothingThisTurn()
    {
        nbAllowedActionsThisTurn = -1;
        hasPlayed = true;
    }

    public void EndUnitAction()
    {
        if (--nbAllowedActionsThisTurn <= 0)
            hasPlayed = true;
    }

    public void AddAllowedActions(int count)
    {
        nbAllowedActionsThisTurn += count;
        hasPlayed = nbAllowedActionsThisTurn <= 0;
    }

    public List<Skill?> GetAllActionSkills() => unitConfig.actionSkills;

    public Skill? GetSkillFromType(SkillType type) =>
        type switch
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

    /// One entry for each type in the mask; null for an empty skill slot.
    public List<Skill?> GetSkillsFromTypes(SkillType types)
    {
        var skills = new List<Skill?>();
        foreach (
            var type in (ReadOnlySpan<SkillType>)
                [SkillType.ActionA, SkillType.ActionB, SkillType.Ultimate, SkillType.Passive1, SkillType.Passive2, SkillType.PassiveFamily]
        )
            if ((types & type) != 0)
                skills.Add(GetSkillFromType(type));
        if ((types & SkillType.ActionC) != 0 && unitConfig.actionSkills.Count > 2)
            skills.Add(unitConfig.actionSkills[2]);
        if ((types & SkillType.ActionD) != 0 && unitConfig.actionSkills.Count > 3)
            skills.Add(unitConfig.actionSkills[3]);
        if ((types & SkillType.ActionE) != 0 && unitConfig.actionSkills.Count > 4)
            skills.Add(unitConfig.actionSkills[4]);
        return skills;
    }

    public bool CanUseSkill(SkillType type) =>
        GetSkillFromType(type) is { currentCooldownValue: <= 0 } && GetEffectLockingSkill(type) == null;

    /// Uses a skill that the player has chosen.
    public UnitSlot? UseSkill(SkillType skillType, UnitSlot? target, out SkillResult? skillResult, bool force = false)
    {
        skillResult = null;
        if (hasPlayed && !force || GetSkillFromType(skillType) is not { } skill)
            return null;
        player.battle.StartAction();
        return UseSkill(skill, target, out skillResult, force);
    }

    /// A forced use costs no action and cannot be prevented, but the cooldown still counts. The gauge is not checked here: the caller makes
    /// sure that it is full for an ultimate.
    public UnitSlot? UseSkill(
        Skill skill,
        UnitSlot? target,
        out SkillResult? skillResult,
        bool force = false,
        IReadOnlyList<UnitSlot>? forcedTargets = null,
        bool allowPostActions = true,
        UnitSlot? baseSender = null
    )
    {
        skillResult = null;
        if (hasPlayed && !force || skill.currentCooldownValue > 0)
            return null;
        if (!force)
            EndUnitAction();
        lastTarget = target?.unit;

        var spent = 0f;
        if (skill.skillType == SkillType.Ultimate)
        {
            spent = player.ultimateSkillEnergy;
            player.ResetUltimateSkillEnergy();
        }
        skillResult = skill.CalculateEffect(unitSlot, target, force, forcedTargets, false, allowPostActions, baseSender);
        if (skillResult.status == SkillResultStatus.Success)
        {
            skill.StartCooldown();
            player.AddUltimateSkillEnergy(skillResult.ultimateSkillEnergy);
            skillResult.ultimateSkillEnergy -= spent;
        }
        else if (spent != 0)
            player.AddUltimateSkillEnergy(spent);

        skillResult.ResetLinkedAssists();
        hasAssisted = false;
        if (forcedActionAI != null)
            forcedActionAIRandVal = RandomHelper.GetNextDeterministic(100);
        if (allowPostActions)
            player.battle.VerifyDeathOfNoSkeletonUnits();
        return target;
    }
}
