using System.Collections.ObjectModel;

namespace Tarnwick.BattleLib;

/// One ability of a unit, active or passive: an ordered list of effect records and the rules of its use.
/// How a use turns into effects stands in Skill.Resolution.cs.
public sealed partial class Skill
{
    static int modelRefIdCpt = 1;

    public SkillType skillType;
    public UnitActionTargetSide targetSide;
    public List<SkillEffectData> skillEffectDatas;
    public SkillInfoFlags flags;
    public int skillId;
    public object? clientRef;
    public float ultimateSkillEnergyGain;
    bool isInfluencedByElements;
    bool isInfluencedByElementsDirty = true;
    public int cooldown;
    /// The skill can be used while this is 0 or less.
    public int currentCooldownValue;
    /// Higher comes first among passives and blessings.
    public int passivePriority;
    public Blessing? parentBlessing;
    /// Shared by all copies of one skill.
    public readonly int modelRefId;

    /// Stuns come first, whatever the order in which the effects were authored.
    public Skill(int skillId, IEnumerable<SkillEffectData> effects, int modelRefId = 0)
    {
        this.skillId = skillId;
        this.modelRefId = modelRefId == 0 ? modelRefIdCpt++ : modelRefId;
        skillEffectDatas = [.. effects.OrderBy(effect => effect.type != SkillEffectType.Stun)];
    }

    public Skill Clone() => new(skillId, skillEffectDatas, modelRefId)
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

    public SkillType GetSkillType() => skillType;
    public void SetSkillType(SkillType value) => skillType = value;
    public UnitActionTargetSide GetSkillTargetSide() => targetSide;
    public void SetSkilltargetSide(UnitActionTargetSide value) => targetSide = value;
    public int GetSkillId() => skillId;
    public int GetCoolDown() => cooldown;
    public void SetCoolDown(int value) => cooldown = value;
    public int GetCurrentCoolDownValue() => currentCooldownValue;
    public void SetCurrentCoolDownValue(int value) => currentCooldownValue = value;
    public int GetPassivePriority() => passivePriority;
    public void SetPassivePriority(int value) => passivePriority = value;
    public object? GetClientReference() => clientRef;
    public void SetClientRef(object? value) => clientRef = value;
    public int GetModelRefId() => modelRefId;
    public Blessing? GetParentBlessing() => parentBlessing;
    public ReadOnlyCollection<SkillEffectData> GetSkillEffectList() => skillEffectDatas.AsReadOnly();

    public void SetFlags(SkillInfoFlags value) => flags |= value;
    public void UnsetFlags(SkillInfoFlags value) => flags &= ~value;
    public bool IsFlagSet(SkillInfoFlags flag) => (flags & flag) != 0;

    public void SetUltimateSkillGain(float value) => ultimateSkillEnergyGain = value;
    public void AddUltimateSkillGain(float value) => ultimateSkillEnergyGain += value;

    public UnitActionTargetSide GetSkillTargetSideNoDefault() =>
        targetSide != UnitActionTargetSide.ActionDefault ? targetSide
        : skillType == SkillType.ActionB ? UnitActionTargetSide.Self
        : UnitActionTargetSide.Opponent;

    /// The turn of the use itself counts, hence one more; a counter is mostly used in the other side's turn.
    public void StartCooldown()
    {
        if (cooldown != 0) currentCooldownValue = skillType == SkillType.Counter ? cooldown : cooldown + 1;
    }

    public void decreaseCurrentCooldownValue(int turns)
    {
        if (currentCooldownValue > 0) currentCooldownValue = Math.Max(0, currentCooldownValue - turns);
    }

    public void AddEffect(SkillEffectData effect)
    {
        if (!skillEffectDatas.Contains(effect)) skillEffectDatas.Add(effect);
        isInfluencedByElementsDirty = true;
    }

    public void RemoveEffect(SkillEffectData effect)
    {
        skillEffectDatas.Remove(effect);
        isInfluencedByElementsDirty = true;
    }

    public bool IsInfluencedByElements()
    {
        if (isInfluencedByElementsDirty)
        {
            isInfluencedByElements = skillEffectDatas.Exists(effect =>
                ElementalModifierHelper.IsEffectTypeInfluencedByElements(effect.type) && !effect.DoesNeutralDamage());
            isInfluencedByElementsDirty = false;
        }
        return isInfluencedByElements;
    }

    public bool IsAfflicted(Unit unit) => unit.HasEffect(SkillEffectType.Stun) || unit.HasEffect(SkillEffectType.Freeze);

    /// Every skill that can be reached through linked skills learns its blessing too.
    public void SetParentBlessing(Blessing? blessing)
    {
        parentBlessing = blessing;
        foreach (var effect in skillEffectDatas) effect.SetParentBlessing(blessing);
    }
}
