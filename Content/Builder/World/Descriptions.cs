using System.Globalization;
using System.Text.RegularExpressions;
using BattleLib;

namespace Tarnwick.Content.Builder.World;

/// Inserts the values of a skill into its description: "Hits for [Damage], [Stun chance] to stun". Each tier has its own text, so that the
/// values always match the skill.
sealed partial class Descriptions(Texts texts, Node effects)
{
    [GeneratedRegex(@"\[([A-Z]\w*)( \w+)?\]")]
    private static partial Regex Hole { get; }

    readonly Dictionary<string, List<(string Word, Node Written)>> skills = [];

    /// To be called before the skill's effects are expanded.
    public void Note(Entry skill) =>
        skills[skill.Name] = [
            .. (skill.Fields["effects"]?.Items ?? []).SelectMany(e =>
                (e.Fields ?? []).Where(f => effects[f.Name] != null).Select(f => (f.Name, e))
            ),
        ];

    /// Skill cards show no description, but a line for each effect. So the first effect refers to the whole description, and further
    /// visible effects to a line with their name, which opens their own text.
    public void Describe(string skill, Node fields, int tier)
    {
        if (fields["descriptionLoca"] is not { } key || fields["effects"]?.Items is not { } entries)
            return;
        for (var i = 0; i < entries.Count; i++)
        {
            if (entries[i] is not { Fields: not null } entry || entry["simplifiedDescription"] != null || entry["effect"] is not { } effect)
                continue;
            var turns = int.TryParse(effect["duration"]?.Text, out var duration) ? duration : 0;
            // Its name, and for how long.
            var status =
                effect["icon"] == null ? null
                : turns > 50 ? "SKILL_STATUS_LASTING"
                : "SKILL_STATUS";
            if (i == 0)
                entry.Add("simplifiedDescription", Node.Of(entry.Line, Write(skill, key.Text, tier, status)));
            else if (status != null)
                entry.Add("simplifiedDescription", Node.Of(entry.Line, status));
        }
        fields.Take("descriptionLoca");
        fields.Add("descriptionLoca", Node.Of(key.Line, Write(skill, key.Text, tier, null)));
    }

    /// The key of the text of a tier (from 0), created on first use. The text with the key <paramref name="status"/> gets its own line.
    string Write(string skill, string key, int tier, string? status)
    {
        var own = $"{key}_{tier + 1}{(status == null ? "" : "_CARD")}";
        // Effects that last several turns need a plural form.
        var plural = own + "_PLURAL";
        texts.Derive(own, key);
        texts.Derive(plural, key);
        foreach (var (language, table) in texts.Languages)
        {
            if (!table.TryGetValue(key, out var text))
                continue;
            var words = Hole.Replace(text, hole => Fill(skill, hole, tier, language) ?? hole.Value);
            string With(string line) => status == null ? words : $"{words}\n{table.GetValueOrDefault(line, "{0}")}";
            table[own] = With($"{status}");
            table[plural] = With($"{status}_PLURAL");
        }
        written.Add(key);
        return own;
    }

    readonly HashSet<string> written = [];

    /// Removes the texts with gaps after all skills have been described.
    public void Tidy()
    {
        foreach (var table in texts.Languages.Values)
        foreach (var key in written)
            table.Remove(key);
    }

    /// Null for a gap without a matching effect, which the check reports.
    string? Fill(string skill, Match hole, int tier, string language)
    {
        var (word, place) = skills.GetValueOrDefault(skill, []).Find(e => e.Word == hole.Groups[1].Value);
        if (place == null)
            return null;
        var field = hole.Groups[2].Value.Trim();
        var usual = effects[word]!;
        var isCounted = Enum.TryParse(usual["type"]?.Text, out SkillEffectType type) && type.Facts()?.IsCounted == true;
        var counted = field == "" && (usual["duration"]?.Text == "#" || isCounted);
        var value = field == "" ? place[word] : place[field] ?? usual[field];
        var steps = value?.Text.Split(" > ") ?? [""];
        if (!double.TryParse(steps[Math.Min(tier, steps.Length - 1)], CultureInfo.InvariantCulture, out var number))
            return null;
        var culture = CultureInfo.GetCultureInfo(language);
        if (field == "chance")
            number /= 100;
        else if (field != "" || counted)
            return Math.Abs(number).ToString("0.##", culture);
        // Pattern 0 is "30 %", as in French.
        var space = culture.NumberFormat.PercentPositivePattern == 0 ? "\u00A0" : "";
        return Math.Round(Math.Abs(number) * 100).ToString(CultureInfo.InvariantCulture) + space + "%";
    }
}
