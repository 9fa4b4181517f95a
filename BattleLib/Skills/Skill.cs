namespace BattleLib;

/// One usable or passive ability: an ordered list of effect records, a side, a cooldown and the energy it earns.
/// How a use plays out is in <see cref="CalculateEffect"/>.
public sealed partial class Skill
{
    static int modelRefIdCpt = 1;

    public SkillType skillType;
    public UnitActionTargetSide targetSide;
    public readonly List<SkillEffectData> skillEffectDatas;
    public SkillInfoFlags flags;
    public readonly int skillId;

    /// The game's own record of the skill; never read here.
    public object? clientRef;
    public float ultimateSkillEnergyGain;
    public int cooldown;

    /// Usable while 0 or less.
    public int currentCooldownValue;

    /// Among passives and blessings, higher comes first.
    public int passivePriority;
    public Blessing? parentBlessing;

    /// Shared by all copies of one skill.
    public readonly int modelRefId;

    bool isInfluencedByElements;
    bool isInfluencedByElementsDirty = true;

    public Skill(int skillId, IEnumerable<SkillEffectData> effects, int modelRefId = 0)
    {
        this.skillId = skillId;
        this.modelRefId = modelRefId != 0 ? modelRefId : Interlocked.Increment(ref modelRefIdCpt) - 1;
        // Stuns land first, so that the other effects of the skill meet a unit that can no longer answer.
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

    /// The side with the default resolved: one's own team for `ActionB`, the other one for everything else.
    public UnitActionTargetSide GetSkillTargetSideNoDefault() =>
        targetSide != UnitActionTargetSide.ActionDefault ? targetSide
        : skillType == SkillType.ActionB ? UnitActionTargetSide.Self
        : UnitActionTargetSide.Opponent;

    public override string? ToString() => (clientRef ?? skillType).ToString();

    public bool IsFlagSet(SkillInfoFlags value) => (flags & value) != 0;

    public void AddUltimateSkillGain(float value) => ultimateSkillEnergyGain += value;

    /// One turn more than the cooldown, because the next start of a turn takes one off. A counter is launched in the other side's
    /// turn and needs none.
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
