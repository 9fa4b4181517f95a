namespace Tarnwick.BattleLib;

public partial class Unit
{
    public readonly List<SkillEffect> attachedSkillEffects = [];

    bool isCheckForFinishedSkillsRunning;
    bool requestCheckForFinishedSkillsRestart;

    public List<SkillEffect> GetSkillEffects() => attachedSkillEffects;

    public bool HasEffect(SkillEffectType type)
    {
        foreach (var effect in attachedSkillEffects) if (effect.skillEffectData.type == type) return true;
        return false;
    }

    /// Answers what the effect did; or what the attached effect did that absorbed it.
    public SkillEffectResult AttachSkillEffect(SkillEffect effect)
    {
        SetAdditionalStatsUpdated();
        var data = effect.skillEffectData;
        if (!data.IsStackable())
        {
            for (int i = 0; i < attachedSkillEffects.Count; i++)
            {
                var attached = attachedSkillEffects[i];
                if (attached.skillEffectData.IsStackable() || attached.skillEffectData.isBlessing != data.isBlessing) continue;
                if (attached.TryToOverride(effect) is not { } absorbed) continue;
                effect.OnDropped();
                attached.SkilllEffectRefresh();
                return absorbed;
            }
        }

        attachedSkillEffects.Add(effect);
        // Two effects stay in the order in which they came, whatever their priorities.
        if (attachedSkillEffects.Count > 2) SmallSort.Sort(attachedSkillEffects, static (a, b) => a.CompareTo(b));
        return effect.Apply(unitSlot);
    }

    public void RemoveSkillEffect(SkillEffect effect)
    {
        if (!attachedSkillEffects.Contains(effect)) return;
        effect.OnSkillRemoval();
        attachedSkillEffects.Remove(effect);
        effect.OnDropped();
        SetAdditionalStatsUpdated();
    }

    /// Removes effects that used themselves up, such as a shield that has just been broken.
    public void CheckForFinishedSkills()
    {
        if (isCheckForFinishedSkillsRunning)
        {
            requestCheckForFinishedSkillsRestart = true;
            return;
        }
        isCheckForFinishedSkillsRunning = true;
        do
        {
            requestCheckForFinishedSkillsRestart = false;
            for (int i = attachedSkillEffects.Count - 1; i >= 0; i--)
            {
                if (i < attachedSkillEffects.Count && attachedSkillEffects[i].IsFinished()) RemoveSkillEffect(attachedSkillEffects[i]);
            }
        }
        while (requestCheckForFinishedSkillsRestart);
        isCheckForFinishedSkillsRunning = false;
    }

    /// A new action begins: effects forget what they remembered of the last one.
    public void ClearSkillEffects()
    {
        for (int i = 0; i < attachedSkillEffects.Count; i++) attachedSkillEffects[i].ClearUnitSkillEffect();
    }

    /// The unit leaves the battle, and its effects with it, without a word to anyone.
    internal void DropSkillEffects()
    {
        foreach (var effect in attachedSkillEffects) effect.OnDropped();
        attachedSkillEffects.Clear();
    }

    internal UnitEffect StartTurn()
    {
        hasPlayed = false;
        nbAllowedActionsThisTurn = 1;

        var results = new UnitEffect(unitSlot);
        if (attachedSkillEffects.Count > 0)
        {
            foreach (var effect in attachedSkillEffects.ToArray()) results.skillEffectResults.Add(effect.ApplyStartTurn(unitSlot));
        }

        DecreaseCooldowns();
        unitAI?.StartTurn();
        forcedActionAI?.StartTurn();
        return results;
    }

    internal UnitEffect EndTurn()
    {
        var results = new UnitEffect(unitSlot);
        for (int i = 0; i < attachedSkillEffects.Count;)
        {
            var effect = attachedSkillEffects[i];
            results.skillEffectResults.Add(effect.ApplyEndTurn(unitSlot));
            // The effect may have killed its holder, and have left with the others: then the next one stands in its place.
            if (!attachedSkillEffects.Contains(effect)) continue;
            if (effect.IsFinished()) RemoveSkillEffect(effect);
            else i++;
        }
        return results;
    }
}
