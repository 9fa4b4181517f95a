/*
 * Works out which slots an effect reaches and whether its conditions let it act. GetTarget turns
 * the record's target kind, the acting slot and the slot the skill was aimed at into a list, which
 * is empty when nothing fits. The start and trigger checks both go through IsConditionValidated,
 * which asks Holds about one condition after another. Nothing here changes the record or a unit,
 * but the random kinds draw numbers, so an extra call to GetTarget shifts later draws.
 */
namespace BattleLib;

/// Selects the targets of an effect and checks its conditions.
public sealed partial class SkillEffectData
{
    /// The target slots, in the order in which the effect is applied. This may be the side's own list, so do not change it. Each random
    /// choice draws one number, unless there is no candidate.
    public List<UnitSlot> GetTarget(UnitSlot sender, UnitSlot? aimed)
    {
        var own = sender.player;
        // False both without an aimed slot and with one on the sender's own side. The kinds that
        // test it then fall back to the opponent or to an empty list.
        var aimsAtOther = aimed != null && aimed.player != own;
        // The side of the skill's target is the enemy; without a target it is the opponent.
        var enemies = (aimed?.player ?? own.GetOpponent())?.unitSlots;
        // An aimed slot on the sender's own side makes RandomAliveEnnemy pick from that side,
        // while AllEnnemyTeam still gives the opponent's slots. FreeOrDeathAllyRandomSlot prefers
        // an empty slot: the pick among dead units runs only if there is none, so at most one
        // number is drawn.
        return target switch
        {
            SkillEffectTarget.SelectedAlly => (aimed ?? sender).alone,
            SkillEffectTarget.SelectedEnnemy => aimed?.alone ?? [],
            SkillEffectTarget.Self => sender.alone,
            SkillEffectTarget.AllAllyTeam => own.unitSlots,
            SkillEffectTarget.OtherAllyExceptSender => AllBut(own.unitSlots, sender),
            SkillEffectTarget.AllEnnemyTeam => (aimsAtOther ? aimed!.player : own.GetOpponent())?.unitSlots ?? [],
            SkillEffectTarget.AllEnnemiesExceptTarget => aimsAtOther ? AllBut(aimed!.player.unitSlots, aimed) : [],
            SkillEffectTarget.RandomAliveEnnemy => PickAlive(enemies, null, null),
            SkillEffectTarget.RandomAliveEnnemyExceptTarget => aimed == null
                ? []
                : PickAlive((aimsAtOther ? aimed.player : own.GetOpponent())?.unitSlots, aimed, null),
            SkillEffectTarget.RandomAliveAlly => PickAlive(own.unitSlots, null, null),
            SkillEffectTarget.RandomAliveAllyExceptSelf => PickAlive(own.unitSlots, sender, null),
            SkillEffectTarget.RandomAliveAllyExceptTarget => PickAlive(own.unitSlots, aimed, null),
            SkillEffectTarget.RandomAliveAllyExceptSelfAndTarget => PickAlive(own.unitSlots, sender, aimed),
            SkillEffectTarget.FreeOrDeathAllyRandomSlot => One(
                RandomPick.From(own.unitSlots, static s => s.unit == null)
                    ?? RandomPick.From(own.unitSlots, static s => s.unit?.IsDead() == true)
            ),
            SkillEffectTarget.RandomDeadAlly => One(RandomPick.From(own.unitSlots, static s => s.unit?.IsDead() == true)),
            _ => [],
        };
    }

    /// <summary>
    /// FindAll builds a new list in the same order, so the side's own list stays whole. Empty slots
    /// and dead units remain in it.
    /// </summary>
    static List<UnitSlot> AllBut(List<UnitSlot> slots, UnitSlot except) => slots.FindAll(s => s != except);

    static List<UnitSlot> One(UnitSlot? slot) => slot?.alone ?? [];

    /// <summary>
    /// An empty slot is left out too, because `null == false` does not hold for its missing unit. A
    /// null exclusion removes no slot.
    /// </summary>
    static List<UnitSlot> PickAlive(List<UnitSlot>? slots, UnitSlot? except, UnitSlot? alsoExcept) =>
        slots == null ? [] : One(RandomPick.From(slots, s => s.unit?.IsDead() == false && s != except && s != alsoExcept));

    public bool IsStartConditionValidated(Unit? source, Unit? effectTarget, Unit? skillTarget) =>
        IsConditionValidated(source, effectTarget, skillTarget, startConditions);

    /// <summary>
    /// No skill target is passed, so a trigger condition on the skill target is never met.
    /// </summary>
    public bool IsTriggerConditionValidated(Unit? source, Unit? effectTarget) =>
        IsConditionValidated(source, effectTarget, null, triggerConditions);

    /// True if all conditions are met. Without a source unit none is met.
    public bool IsConditionValidated(Unit? source, Unit? effectTarget, Unit? skillTarget, List<SkillEffectCondition>? conditions)
    {
        // Tested before the list, so a missing source fails even when there are no conditions.
        if (source == null)
            return false;
        if (conditions == null)
            return true;
        foreach (var condition in conditions)
            if (!Holds(condition, source, effectTarget, skillTarget))
                return false;
        return true;
    }

    /// <summary>
    /// A missing effect target or skill target fails its conditions, even the "below" ones. A
    /// condition type not listed counts as met.
    /// </summary>
    static bool Holds(SkillEffectCondition condition, Unit source, Unit? effectTarget, Unit? skillTarget)
    {
        var value = condition.conditionValue;
        // For masks one shared bit is enough: value 6 accepts a unit with mask 2, since 2 & 6 is
        // 2. Percentages include the bound, so a unit at 30 % meets both "above" and "below" 30.
        return condition.conditionType switch
        {
            SkillEffectConditionType.effectTargetUnitClass => effectTarget != null && (effectTarget.GetClassMask() & value) != 0,
            SkillEffectConditionType.effectTargetUnitRace => effectTarget != null && (effectTarget.GetRaceMask() & value) != 0,
            SkillEffectConditionType.sourceHasEffect => source.HasEffect((SkillEffectType)value),
            SkillEffectConditionType.effectTargetHasEffect => effectTarget != null && effectTarget.HasEffect((SkillEffectType)value),
            SkillEffectConditionType.sourceHPAboveEq => Percent(source) >= value,
            SkillEffectConditionType.sourceHPBelowEq => Percent(source) <= value,
            SkillEffectConditionType.effectTargetHPAboveEq => effectTarget != null && Percent(effectTarget) >= value,
            SkillEffectConditionType.effectTargetHPBelowEq => effectTarget != null && Percent(effectTarget) <= value,
            SkillEffectConditionType.skillTargetHPAboveEq => skillTarget != null && Percent(skillTarget) >= value,
            SkillEffectConditionType.skillTargetHPBelowEq => skillTarget != null && Percent(skillTarget) <= value,
            SkillEffectConditionType.skillTargetUnitClass => skillTarget != null && (skillTarget.GetClassMask() & value) != 0,
            SkillEffectConditionType.skillTargetUnitRace => skillTarget != null && (skillTarget.GetRaceMask() & value) != 0,
            SkillEffectConditionType.skillTargetHasEffect => skillTarget != null && skillTarget.HasEffect((SkillEffectType)value),
            SkillEffectConditionType.sourceUnitClass => (source.GetClassMask() & value) != 0,
            SkillEffectConditionType.sourceUnitRace => (source.GetRaceMask() & value) != 0,
            SkillEffectConditionType.skillTargetPlayerMinimumAliveUnits => skillTarget != null
                && skillTarget.player.GetAliveUnitsCount() >= value,
            _ => true,
        };
    }

    /// Multiplied before the division, so that 3 of 10 are exactly 30 %.
    static float Percent(Unit unit) => unit.currentHp * 100 / unit.GetTotalStats().hp;
}
