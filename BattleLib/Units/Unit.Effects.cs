namespace BattleLib;

/// Adds, merges and removes the effects of the unit.
public partial class Unit
{
    bool isCheckForFinishedSkillsRunning;
    bool requestCheckForFinishedSkillsRestart;

    /// The hooks that at least one of the effects overrides.
    Hooks hooks;

    bool HasHook(Hooks hook) => (hooks & hook) != 0;

    public bool HasEffect(SkillEffectType type)
    {
        for (var i = 0; i < attachedSkillEffects.Count; i++)
            if (attachedSkillEffects[i].skillEffectData?.type == type)
                return true;
        return false;
    }

    /// Attaches an effect, unless an existing one absorbs it. Effects of blessings never merge with others.
    public SkillEffectResult? AttachSkillEffect(SkillEffect effect)
    {
        SetAdditionalStatsUpdated();
        var data = effect.skillEffectData!;
        if (!data.IsStackable())
            for (var i = 0; i < attachedSkillEffects.Count; i++)
            {
                var other = attachedSkillEffects[i];
                var otherData = other.skillEffectData;
                if (otherData == null || otherData.IsStackable() || otherData.isBlessing != data.isBlessing)
                    continue;
                if (other.TryToOverride(effect) is not { } absorbed)
                    continue;
                other.SkilllEffectRefresh();
                return absorbed;
            }
        attachedSkillEffects.Add(effect);
        effect.isAttached = true;
        effect.hooks = HooksOfClasses.Of(effect);
        hooks |= effect.hooks;
        player.battle.Listen(effect.hooks, 1);
        // Two effects keep their order.
        if (attachedSkillEffects.Count >= 3)
            SmallSort.Sort(attachedSkillEffects, static (a, b) => a.CompareTo(b));
        return effect.Apply(unitSlot);
    }

    public void RemoveSkillEffect(SkillEffect effect)
    {
        effect.OnSkillRemoval();
        if (attachedSkillEffects.Remove(effect))
        {
            effect.isAttached = false;
            player.battle.Listen(effect.hooks, -1);
            hooks = Hooks.None;
            foreach (var other in attachedSkillEffects)
                hooks |= other.hooks;
        }
        SetAdditionalStatsUpdated();
    }

    /// Removes finished effects, the last one first. A removal can change values and so require another pass.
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
            for (var i = attachedSkillEffects.Count - 1; i >= 0; i--)
                if (i < attachedSkillEffects.Count && attachedSkillEffects[i].IsFinished())
                    RemoveSkillEffect(attachedSkillEffects[i]);
        } while (requestCheckForFinishedSkillsRestart);
        isCheckForFinishedSkillsRunning = false;
    }

    /// Called at the start of an action, so that effects forget the units of the previous one.
    public void ClearSkillEffects()
    {
        for (var i = 0; i < attachedSkillEffects.Count; i++)
            attachedSkillEffects[i].ClearUnitSkillEffect();
    }

    internal void OnAnyUnitDeath(UnitSlot dead)
    {
        if (!HasHook(Hooks.OnAnyUnitDeath))
            return;
        using var effects = player.battle.effectWalks.Over(attachedSkillEffects);
        foreach (var effect in effects)
            effect.OnAnyUnitDeath(dead);
    }
}
