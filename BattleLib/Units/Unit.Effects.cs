namespace BattleLib;

/// The effects attached to the unit: how they come, merge and go.
public partial class Unit
{
    bool isCheckForFinishedSkillsRunning;
    bool requestCheckForFinishedSkillsRestart;

    public bool HasEffect(SkillEffectType type)
    {
        for (var i = 0; i < attachedSkillEffects.Count; i++)
            if (attachedSkillEffects[i].skillEffectData?.type == type)
                return true;
        return false;
    }

    /// Attaches an effect, or lets one that is there absorb it. Blessings and other effects keep apart.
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
                effect.Release();
                return absorbed;
            }
        attachedSkillEffects.Add(effect);
        player.battle.Listen(effect, 1);
        // Two effects stay in the order in which they came.
        if (attachedSkillEffects.Count >= 3)
            SmallSort.Sort(attachedSkillEffects, static (a, b) => a.CompareTo(b));
        return effect.Apply(unitSlot);
    }

    public void RemoveSkillEffect(SkillEffect effect)
    {
        effect.OnSkillRemoval();
        if (attachedSkillEffects.Remove(effect))
            player.battle.Listen(effect, -1);
        SetAdditionalStatsUpdated();
        effect.Release();
    }

    /// Takes off what has used itself up, last one first. A removal may change values and so ask for another sweep.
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

    /// The start of an action: effects forget whom they met in the last one.
    public void ClearSkillEffects()
    {
        for (var i = 0; i < attachedSkillEffects.Count; i++)
            attachedSkillEffects[i].ClearUnitSkillEffect();
    }

    /// The unit leaves the battle: nothing may go on listening for it.
    internal void ReleaseEffects()
    {
        foreach (var effect in attachedSkillEffects)
            effect.Release();
    }
}
