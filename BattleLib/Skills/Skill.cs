namespace BattleLib;

/// An active or passive skill: an ordered list of effect records, a target side, a cooldown and the energy it earns.
/// <see cref="CalculateEffect"/> carries it out.
public sealed partial class Skill
{
    static int modelRefIdCpt = 1;

    public SkillType skillType;
    public UnitActionTargetSide targetSide;
    public readonly List<SkillEffectData> skillEffectDatas;
    public SkillInfoFlags flags;
    public readonly int skillId;

    /// The game's record of the skill. The library does not read it.
    public object? clientRef;
    public float ultimateSkillEnergyGain;
    public int cooldown;

    /// In turns. The skill can be used at 0 or less.
    public int currentCooldownValue;

    /// Passives and blessings with a higher priority are applied first.
    public int passivePriority;
    public Blessing? parentBlessing;

    /// The same for all copies of a skill.
    public readonly int modelRefId;

    bool isInfluencedByElements;
    bool isInfluencedByElementsDirty = true;

    public Skill(int skillId, IEnumerable<SkillEffectData> effects, int modelRefId = 0)
    {
        this.skillId = skillId;
        this.modelRefId = modelRefId != 0 ? modelRefId : Interlocked.Increment(ref modelRefIdCpt) - 1;
        // Stuns are applied first, so that the target cannot counter the other effects of the skill.
        skillEffectDatas = [.. effects];
        var stuns = 0;
        for (var i = 0; i < skillEffectDatas.Count; i++)
        {
            var effect = skillEffectDatas[i];
            if (effect.type != SkillEffectType.Stun)
                continue;
            skillEffectDatas.RemoveAt(i);
            skillEffectDatas.Insert(stuns++, effect);
        }
    }

    public Skill Clone() =>
        new(skillId, skillEffectDatas, modelRefId)
        {
            flags = flags,
            ultimateSkillEnergyGain = ultimateSkillEnergyGain,
            skillType = skillType,
            targetSide = targetSide,
            cooldown = cooldown,
            currentCooldownValue = currentCooldownValue,
            passivePriority = passivePriority,
            clientRef = clientRef,
        };

    /// The target side. `ActionDefault` means the own side for `ActionB` and the opponent's for every other skill.
    public UnitActionTargetSide GetSkillTargetSideNoDefault() =>
        targetSide != UnitActionTargetSide.ActionDefault ? targetSide
        : skillType == SkillType.ActionB ? UnitActionTargetSide.Self
        : UnitActionTargetSide.Opponent;

    public override string? ToString() => (clientRef ?? skillType).ToString();

    public bool IsFlagSet(SkillInfoFlags value) => (flags & value) != 0;

    public void AddUltimateSkillGain(float value) => ultimateSkillEnergyGain += value;

    /// Adds a turn because the next start of a turn subtracts one. A counter is used in the opponent's turn and needs no addition.
    public void StartCooldown()
    {
        if (cooldown != 0)
            currentCooldownValue = skillType == SkillType.Counter ? cooldown : cooldown + 1;
    }

    public void decreaseCurrentCooldownValue(int turns)
    {
        if (currentCooldownValue > 0)
            currentCooldownValue = Math.Max(0, currentCooldownValue - turns);
    }

    public void AddEffect(SkillEffectData effect)
    {
        if (!skillEffectDatas.Contains(effect))
            skillEffectDatas.Add(effect);
        isInfluencedByElementsDirty = true;
    }

    public void RemoveEffect(SkillEffectData effect)
    {
        skillEffectDatas.Remove(effect);
        isInfluencedByElementsDirty = true;
    }

    public bool IsInfluencedByElements()
    {
        if (!isInfluencedByElementsDirty)
            return isInfluencedByElements;
        isInfluencedByElementsDirty = false;
        return isInfluencedByElements = skillEffectDatas.Exists(static e =>
            ElementalModifierHelper.IsEffectTypeInfluencedByElements(e.type) && !e.DoesNeutralDamage()
        );
    }

    public void SetParentBlessing(Blessing? blessing)
    {
        if (parentBlessing == blessing && blessing != null)
            return;
        parentBlessing = blessing;
        foreach (var effect in skillEffectDatas)
            effect.SetParentBlessing(blessing);
    }
}
