namespace BattleLib;

/// An effect that makes its holder use the linked skill in reaction to an event. The skill belongs to the effect, which also counts down
/// its cooldown.
public abstract class SkillEffectAnswering(
    SkillEffectData data,
    UnitSlot sender,
    UnitSlot target,
    bool includeAdditionalStats,
    UnitSlot? baseSender
) : SkillEffect(data, sender, target, includeAdditionalStats, baseSender)
{
    protected Skill LinkedSkill => Data.linkedSkill!;

    protected bool IsCoolingDown => LinkedSkill.currentCooldownValue > 0;

    public override bool AnswersFromTheGround => LinkedSkill.skillEffectDatas.Exists(static d => d.type == SkillEffectType.Resurrect);

    public override SkillEffectResult? Apply(UnitSlot target) => Report();

    public override SkillEffectResult? ApplyStartTurn(UnitSlot target)
    {
        LinkedSkill.decreaseCurrentCooldownValue(1);
        return null;
    }

    protected LinkedUnitSkillResult? Launch(UnitSlot at)
    {
        if (Holder is not { } holder)
            return null;
        LinkedSkill.skillType = SkillType.Counter;
        var aimed = holder.UseSkill(LinkedSkill, at, out var result, force: true, allowPostActions: false, baseSender: sender);
        return new()
        {
            unitSlot = target,
            target = aimed,
            skillResult = result,
            linkedSkillType = LinkedSkillType.Counter,
        };
    }
}
