namespace BattleLib;

/// Counters, reactions and assists of the unit.
public partial class Unit
{
    /// Limits an effect whose reaction triggers itself again.
    const int MostReactions = 100;

    /// Whether it has a counter and can use it. Stunned and frozen units cannot.
    public bool CanAnswer() =>
        HasHook(Hooks.CheckCounterOnSkillSide) && !attachedSkillEffects.Exists(static effect => effect.PreventsAnswers);

    /// Effects may remain on a dead unit, but only those that revive can react.
    bool MayAnswer(SkillEffect effect) => !IsDead() || effect.AnswersFromTheGround;

    public List<LinkedUnitSkillResult>? CheckCounterOnSkillSide(
        UnitSlot sourceSlot,
        UnitActionTargetSide targetSide,
        Few<SkillEffectResult?> effectResults
    )
    {
        List<LinkedUnitSkillResult>? answers = null;
        using var effects = player.battle.effectWalks.Over(attachedSkillEffects);
        foreach (var effect in effects)
            if (MayAnswer(effect) && effect.CheckCounterOnSkillSide(sourceSlot, targetSide, effectResults) is { } answer)
                (answers ??= []).Add(answer);
        return answers;
    }

    public List<LinkedUnitSkillResult>? CheckCounterOnEffectType(UnitSlot sourceSlot, SkillEffectType effectType)
    {
        if (!HasHook(Hooks.CheckCounterOnEffectType))
            return null;
        List<LinkedUnitSkillResult>? answers = null;
        using var effects = player.battle.effectWalks.Over(attachedSkillEffects);
        foreach (var effect in effects)
            if (MayAnswer(effect) && effect.CheckCounterOnEffectType(sourceSlot, effectType) is { } answer)
                (answers ??= []).Add(answer);
        return answers;
    }

    /// Asks each effect repeatedly until it has no more reactions.
    public List<LinkedUnitSkillResult>? CheckSkillReactions(UnitSlot sourceSlot, SkillType skillType)
    {
        if (!HasHook(Hooks.CheckSkillReactions))
            return null;
        List<LinkedUnitSkillResult>? answers = null;
        using var effects = player.battle.effectWalks.Over(attachedSkillEffects);
        foreach (var effect in effects)
        {
            var count = 0;
            while (MayAnswer(effect) && effect.CheckSkillReactions(sourceSlot, skillType) is { } answer)
            {
                (answers ??= []).Add(answer);
                if (++count < MostReactions)
                    continue;
                BattleWarnings.Once($"An effect of type {effect.skillEffectData?.type} answers its own reactions without end");
                break;
            }
        }
        return answers;
    }

    /// Attacks together with another unit, with a share of the usual damage. This costs no action and earns no energy.
    public SkillResult? LaunchAssist(UnitSlot assistedSlot, UnitSlot targetSlot, SkillEffect assistEffect)
    {
        hasAssisted = true;
        if (IsSkillLocked(SkillType.ActionA))
            return null;
        var data = assistEffect.skillEffectData!;
        var modifier = new SkillEffectAssistAttackModifier(data, assistedSlot, unitSlot);
        AttachSkillEffect(modifier);
        UpdateUnitStats();
        var skillResult = GetSkillFromType(SkillType.ActionA)!.CalculateEffect(unitSlot, targetSlot, ignoreCounters: !data.boolValue);
        skillResult.ultimateSkillEnergy = 0;
        RemoveSkillEffect(modifier);
        return skillResult;
    }

    public void SetAsAssistSource() => hasAssisted = true;

    public void ResetAssist() => hasAssisted = false;

    public bool HasAssisted() => hasAssisted;
}
