namespace BattleLib;

/// What the unit does in answer to others: counters, reactions and assists.
public partial class Unit
{
    /// An effect whose own reaction makes it react again would never end.
    const int MostReactions = 100;

    /// Who is stunned or frozen does not strike back.
    public bool CanAnswer() => !attachedSkillEffects.Exists(static effect => effect.PreventsAnswers);

    /// Effects may outlast their holder's fall, but who lies on the ground only answers with what brings somebody back.
    bool MayAnswer(SkillEffect effect) => !IsDead() || effect.AnswersFromTheGround;

    public List<LinkedUnitSkillResult>? CheckCounterOnSkillSide(
        UnitSlot sourceSlot,
        UnitActionTargetSide targetSide,
        Few<SkillEffectResult?> effectResults
    )
    {
        if (attachedSkillEffects.Count == 0)
            return null;
        List<LinkedUnitSkillResult>? answers = null;
        using var effects = player.battle.effectWalks.Over(attachedSkillEffects);
        foreach (var effect in effects)
            if (MayAnswer(effect) && effect.CheckCounterOnSkillSide(sourceSlot, targetSide, effectResults) is { } answer)
                (answers ??= []).Add(answer);
        return answers;
    }

    public List<LinkedUnitSkillResult>? CheckCounterOnEffectType(UnitSlot sourceSlot, SkillEffectType effectType)
    {
        if (attachedSkillEffects.Count == 0)
            return null;
        List<LinkedUnitSkillResult>? answers = null;
        using var effects = player.battle.effectWalks.Over(attachedSkillEffects);
        foreach (var effect in effects)
            if (MayAnswer(effect) && effect.CheckCounterOnEffectType(sourceSlot, effectType) is { } answer)
                (answers ??= []).Add(answer);
        return answers;
    }

    /// Asks each effect again until it has nothing more to answer.
    public List<LinkedUnitSkillResult>? CheckSkillReactions(UnitSlot sourceSlot, SkillType skillType)
    {
        if (attachedSkillEffects.Count == 0)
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

    /// Hits a target beside another unit, with a share of the usual damage. It costs no action and earns no energy.
    public void LaunchAssist(UnitSlot assistedSlot, UnitSlot targetSlot, SkillEffect assistEffect, out SkillResult? skillResult)
    {
        skillResult = null;
        hasAssisted = true;
        if (IsSkillLocked(SkillType.ActionA))
            return;
        var data = assistEffect.skillEffectData!;
        var modifier = new SkillEffectAssistAttackModifier(data, assistedSlot, unitSlot);
        AttachSkillEffect(modifier);
        UpdateUnitStats();
        skillResult = GetSkillFromType(SkillType.ActionA)!.CalculateEffect(unitSlot, targetSlot, ignoreCounters: !data.boolValue);
        skillResult.ultimateSkillEnergy = 0;
        RemoveSkillEffect(modifier);
    }

    public void SetAsAssistSource() => hasAssisted = true;

    public void ResetAssist() => hasAssisted = false;

    public bool HasAssisted() => hasAssisted;
}
