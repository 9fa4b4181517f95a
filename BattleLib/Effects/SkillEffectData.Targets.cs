namespace Tarnwick.BattleLib;

/// The two questions that a record answers for the rest of the library: whom it aims at, and whether conditions hold.
public sealed partial class SkillEffectData
{
    static readonly IReadOnlyList<UnitSlot> nobody = [];

    /// The slots aimed at, in the order in which they are reached; empty ones and those of dead units included.
    public IReadOnlyList<UnitSlot> GetTarget(UnitSlot sender, UnitSlot? selected)
    {
        var own = sender.player;
        // One who aims at its own side has its enemies on the other one.
        bool aimsAtOpponent = selected != null && selected.player != own;
        switch (target)
        {
            case SkillEffectTarget.SelectedAlly:
                return (selected ?? sender).alone;
            case SkillEffectTarget.OtherAllyExceptSender:
                return Except(own, sender);
            case SkillEffectTarget.AllAllyTeam:
                return own.unitSlots;
            case SkillEffectTarget.SelectedEnnemy:
                return selected?.alone ?? nobody;
            case SkillEffectTarget.AllEnnemyTeam:
                return (aimsAtOpponent ? selected!.player : own.GetOpponent())?.unitSlots ?? nobody;
            case SkillEffectTarget.Self:
                return sender.alone;
            case SkillEffectTarget.AllEnnemiesExceptTarget:
                return aimsAtOpponent ? Except(selected!.player, selected) : nobody;
            case SkillEffectTarget.RandomAliveEnnemy:
                return Random(selected?.player ?? own.GetOpponent(), IsAlive);
            case SkillEffectTarget.RandomAliveEnnemyExceptTarget:
                if (selected == null) return nobody;
                return Random(aimsAtOpponent ? selected.player : own.GetOpponent(), IsAlive, selected);
            case SkillEffectTarget.RandomAliveAlly:
                return Random(own, IsAlive);
            case SkillEffectTarget.RandomAliveAllyExceptSelf:
                return Random(own, IsAlive, sender);
            case SkillEffectTarget.RandomAliveAllyExceptTarget:
                return Random(own, IsAlive, selected);
            case SkillEffectTarget.RandomAliveAllyExceptSelfAndTarget:
                return Random(own, IsAlive, sender, selected);
            case SkillEffectTarget.FreeOrDeathAllyRandomSlot:
                var free = Random(own, static slot => slot.unit == null);
                return free.Count > 0 ? free : Random(own, IsDead);
            case SkillEffectTarget.RandomDeadAlly:
                return Random(own, IsDead);
            default:
                return nobody;
        }
    }

    static bool IsAlive(UnitSlot slot) => slot.unit is { } unit && !unit.IsDead();
    static bool IsDead(UnitSlot slot) => slot.unit is { } unit && unit.IsDead();

    static List<UnitSlot> Except(Player player, UnitSlot left) => player.unitSlots.FindAll(slot => slot != left);

    /// One slot among those that fit. Draws nothing when none does.
    static IReadOnlyList<UnitSlot> Random(Player? player, Func<UnitSlot, bool> fits, UnitSlot? left = null, UnitSlot? leftToo = null)
    {
        if (player == null) return nobody;
        bool IsCandidate(UnitSlot slot) => slot != left && slot != leftToo && fits(slot);

        int count = 0;
        foreach (var slot in player.unitSlots) if (IsCandidate(slot)) count++;
        if (count == 0) return nobody;

        int drawn = RandomHelper.GetNextDeterministic(count);
        foreach (var slot in player.unitSlots) if (IsCandidate(slot) && drawn-- == 0) return slot.alone;
        return nobody;
    }

    public bool IsStartConditionValidated(Unit? source, Unit? effectTarget, Unit? skillTarget) =>
        IsConditionValidated(source, effectTarget, skillTarget, startConditions);

    public bool IsTriggerConditionValidated(Unit? source, Unit? effectTarget) =>
        IsConditionValidated(source, effectTarget, null, triggerConditions);

    public bool IsConditionValidated(Unit? source, Unit? effectTarget, Unit? skillTarget, List<SkillEffectCondition>? conditions)
    {
        if (source == null) return false;
        if (conditions == null) return true;
        foreach (var condition in conditions)
        {
            if (!Holds(condition.conditionType, condition.conditionValue, source, effectTarget, skillTarget)) return false;
        }
        return true;
    }

    static bool Holds(SkillEffectConditionType type, int value, Unit source, Unit? effectTarget, Unit? skillTarget) => type switch
    {
        SkillEffectConditionType.effectTargetUnitClass => (effectTarget?.GetClassMask() & (uint)value) > 0,
        SkillEffectConditionType.effectTargetUnitRace => (effectTarget?.GetRaceMask() & (uint)value) > 0,
        SkillEffectConditionType.sourceHasEffect => source.HasEffect((SkillEffectType)value),
        SkillEffectConditionType.effectTargetHasEffect => effectTarget?.HasEffect((SkillEffectType)value) == true,
        SkillEffectConditionType.sourceHPAboveEq => HpPercent(source) >= value,
        SkillEffectConditionType.sourceHPBelowEq => HpPercent(source) <= value,
        SkillEffectConditionType.effectTargetHPAboveEq => HpPercent(effectTarget) >= value,
        SkillEffectConditionType.effectTargetHPBelowEq => HpPercent(effectTarget) <= value,
        SkillEffectConditionType.skillTargetHPAboveEq => HpPercent(skillTarget) >= value,
        SkillEffectConditionType.skillTargetHPBelowEq => HpPercent(skillTarget) <= value,
        SkillEffectConditionType.skillTargetUnitClass => (skillTarget?.GetClassMask() & (uint)value) > 0,
        SkillEffectConditionType.skillTargetUnitRace => (skillTarget?.GetRaceMask() & (uint)value) > 0,
        SkillEffectConditionType.skillTargetHasEffect => skillTarget?.HasEffect((SkillEffectType)value) == true,
        SkillEffectConditionType.sourceUnitClass => (source.GetClassMask() & (uint)value) > 0,
        SkillEffectConditionType.sourceUnitRace => (source.GetRaceMask() & (uint)value) > 0,
        SkillEffectConditionType.skillTargetPlayerMinimumAliveUnits => skillTarget?.player.GetAliveUnitsCount() >= value,
        _ => true,
    };

    /// Comparisons with the answer for no unit are always false.
    static float? HpPercent(Unit? unit) => unit == null ? null : unit.currentHp / unit.GetTotalStats().hp * 100;
}
