using BattleLib;

namespace Tarnwick.Battles;

/// Prints what a skill, or the start or end of a turn, did: a line for each effect, and below it, indented, what it triggered.
public sealed class Teller(TextWriter output)
{
    const string Falls = " and falls";

    /// Hit points that a slot's unit gains or loses in the lines that are not printed yet.
    readonly Dictionary<UnitSlot, float> stillToCome = [];
    readonly HashSet<LinkedUnitSkillResult> told = [];

    public static string Name(UnitSlot? slot) => slot?.ToString() ?? "nobody";

    public static string Name(Skill? skill) => skill?.ToString() ?? "nothing";

    public static string Use(UnitSlot slot, SkillResult result, UnitSlot? target) =>
        $"{Name(slot)} uses {Name(result.skill)}{(target == slot ? "" : $" on {Name(target)}")}";

    public void Heading(string text) => output.WriteLine(text);

    /// Prints nothing if nothing happened.
    public void Tell(string cause, SkillResult result)
    {
        var hasNews =
            result.unitEffects.Any(static unit => unit.skillEffectResults.Any(static effect => effect != null))
            || result.linkedSkillResults.Count > 0;
        if (result.skill == null && !hasNews)
            return;
        stillToCome.Clear();
        told.Clear();
        Expect(result);
        told.Clear();
        var energy = result.ultimateSkillEnergy == 0 ? "" : $" ({LogText.Change(result.ultimateSkillEnergy)} energy)";
        var will = result.forcedActionSourceEffect == null ? "" : $", driven by {result.forcedActionSourceEffect.Type}";
        Write(1, cause + energy + will);
        TellEffects(result, 2);
    }

    void TellEffects(SkillResult result, int depth)
    {
        if (result.status == SkillResultStatus.Prevented)
            Write(depth, $"but is stopped by {result.statusSourceEffect?.Type}");
        else if (result.skill != null && result.unitEffects.Count == 0)
            Write(depth, "without effect");
        foreach (var unit in result.unitEffects)
        foreach (var effect in unit.skillEffectResults)
            if (effect != null)
                TellEffect(unit.unitSlot, effect, depth);
        TellAnswers(result.linkedSkillResults, depth);
    }

    void TellEffect(UnitSlot slot, SkillEffectResult effect, int depth)
    {
        var left = Left(slot, effect.targetHPChange);
        Write(depth, $"{Name(slot)} {effect.source!.Tell(effect)}{TurnsLeft(effect)}{(left == Falls ? "" : InVain(effect))}{left}");
        if (effect.sourceHPChange != 0 && effect.source?.sender is { } sender)
            Write(depth, $"{Name(sender)} gains {LogText.Value(effect.sourceHPChange)}{Left(sender, effect.sourceHPChange)}");
        foreach (var removed in effect.removedSkillEffects)
            Write(depth + 1, $"{removed.Type} is taken off {Name(removed.target)}");
        TellAnswers(effect.linkedSkillResults, depth + 1);
    }

    static string TurnsLeft(SkillEffectResult effect) =>
        effect.remainingTurn > 0 ? $" ({LogText.Count(effect.remainingTurn, "turn")})" : "";

    /// The part of a hit that was absorbed, or a heal of a healthy unit.
    static string InVain(SkillEffectResult effect)
    {
        var kind = effect.source!.Kind;
        if (kind is EffectKind.Heals or EffectKind.HealsInTurns)
            return effect.value > 0 && effect.targetHPChange == 0 ? ", in vain" : "";
        var isHit =
            kind is EffectKind.Hurts or EffectKind.Drains or EffectKind.HurtsInTurns
            && effect.source is not SkillEffectBomb { remainingTurn: > 0 };
        return isHit && effect.value + effect.targetHPChange is >= 1 and var kept ? $", {LogText.Value(kept)} of it in vain" : "";
    }

    /// An answer is listed in the result of the effect that triggered it and in that of the whole action. It is printed once, below the
    /// effect.
    void TellAnswers(List<LinkedUnitSkillResult> answers, int depth)
    {
        foreach (var answer in answers)
        {
            if (!told.Add(answer))
                continue;
            // Effects that count something report a new count in the same way, without a skill.
            var isNews =
                answer.skillResult?.unitEffects is [{ skillEffectResults: [{ source: { } source }] }]
                && source
                    is SkillEffectSteppedPassive
                        or SkillEffectStatChangeOnCount
                        or SkillEffectReceivedDamageModifierOnCurrentEnemyCount;
            var verb = answer.linkedSkillType == LinkedSkillType.Assist ? "assists" : "answers";
            var aim = answer.target == answer.unitSlot ? "" : $" at {Name(answer.target)}";
            if (answer.skillResult == null)
                Write(depth, $"{Name(answer.unitSlot)} {verb} in vain");
            else if (!isNews)
                Write(depth, $"{Name(answer.unitSlot)} {verb} with {Name(answer.skillResult.skill)}{aim}");
            if (answer.skillResult != null)
                TellEffects(answer.skillResult, isNews ? depth : depth + 1);
        }
    }

    /// Results contain changes of hit points, not the remaining ones: these are calculated backwards from the current ones.
    void Expect(SkillResult result)
    {
        foreach (var unit in result.unitEffects)
        foreach (var effect in unit.skillEffectResults)
        {
            if (effect == null)
                continue;
            Add(unit.unitSlot, effect.targetHPChange);
            if (effect.source?.sender is { } sender)
                Add(sender, effect.sourceHPChange);
            ExpectAnswers(effect.linkedSkillResults);
        }
        ExpectAnswers(result.linkedSkillResults);

        void ExpectAnswers(List<LinkedUnitSkillResult> answers)
        {
            foreach (var answer in answers)
                if (told.Add(answer) && answer.skillResult != null)
                    Expect(answer.skillResult);
        }
    }

    void Add(UnitSlot slot, float change) => stillToCome[slot] = stillToCome.GetValueOrDefault(slot) + change;

    string Left(UnitSlot slot, float change)
    {
        if (change == 0)
            return "";
        Add(slot, -change);
        if (slot.unit == null)
            return " and is gone";
        var left = MathF.Max(0, slot.unit.currentHp - stillToCome[slot]);
        if (left < 1)
            return Falls;
        var points = $"{LogText.Value(MathF.Round(left))} of {LogText.Value(slot.unit.GetTotalStats().hp)}";
        return change < 0 ? $", {points} left" : $", now {points}";
    }

    void Write(int depth, string text) => output.WriteLine(new string(' ', depth * 2) + text);
}
