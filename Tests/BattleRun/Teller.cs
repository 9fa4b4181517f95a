using System.Globalization;
using BattleLib;

namespace Tarnwick.Battles;

/// Tells skill results in plain words, answers indented below what caused them.
public sealed class Teller(TextWriter output)
{
    public static string Name(UnitSlot? slot)
    {
        if (slot == null) return "nobody";
        var index = slot.GetPlayer().GetUnitSlots().ToList().IndexOf(slot) + 1;
        return slot.GetUnit() is not { } unit ? $"the empty place {index}" : unit.GetNameReference() is { Length: > 0 } name ? name : $"{(slot.GetPlayer().GetBattle().GetPlayers()[0] == slot.GetPlayer() ? "L" : "R")}{index}";
    }

    public void Heading(string text) => output.WriteLine(text);

    public void Tell(string cause, SkillResult result, int depth = 1)
    {
        var lines = new List<string>();
        foreach (var unit in result.unitEffects)
            foreach (var effect in unit.skillEffectResults)
                if (effect != null && Describe(effect, unit.unitSlot) is { } line) lines.Add(line);
        if (result.status == SkillResultStatus.Prevented) lines.Add($"prevented by {Type(result.statusSourceEffect)}");
        if (result.skill == null && lines.Count == 0 && result.linkedSkillResults.Count == 0) return;
        Write(depth, result.ultimateSkillEnergy == 0 ? cause : $"{cause} ({Signed(result.ultimateSkillEnergy)} energy)");
        foreach (var line in lines) Write(depth + 1, line);
        foreach (var linked in result.linkedSkillResults)
            if (linked.skillResult != null) Tell($"{linked.linkedSkillType}: {Name(linked.unitSlot)} at {Name(linked.target)}", linked.skillResult, depth + 1);
    }

    static string? Describe(SkillEffectResult result, UnitSlot slot)
    {
        var name = Name(slot);
        if (result.source is SkillFailureEffect failure) return $"{failure.GetOriginalSkillType()} fails on {name}, because of {Type(failure.GetFailureCause())} of {Name(failure.GetFailureSource())}";
        var parts = new List<string> { $"{Type(result.source)} on {name}" };
        if (result.value != 0) parts.Add($"value {Text(result.value)}");
        if (result.secondaryValue != 0) parts.Add($"second value {Text(result.secondaryValue)}");
        if (result.remainingTurn > 0) parts.Add($"{result.remainingTurn} turns");
        if (result.targetHPChange != 0) parts.Add($"{Signed(result.targetHPChange)} hit points{(slot.GetUnit() is { } unit ? $", now {Text(unit.GetCurrentHp())}" : "")}");
        if (result.sourceHPChange != 0) parts.Add($"{Signed(result.sourceHPChange)} for {Name(result.source?.GetSender())}");
        if (result.removedSkillEffects.Count > 0) parts.Add($"takes off {string.Join(", ", result.removedSkillEffects.Select(Type))}");
        return string.Join(", ", parts);
    }

    static string Type(SkillEffect? effect) => effect?.GetSkillEffectData()?.type.ToString() ?? "nothing";
    static string Text(float value) => value.ToString("0.##", CultureInfo.InvariantCulture);
    static string Signed(float value) => value.ToString("+0.##;-0.##", CultureInfo.InvariantCulture);

    void Write(int depth, string text) => output.WriteLine(new string(' ', depth * 2) + text);
}
