using System.Globalization;
using System.Text.RegularExpressions;

namespace Tarnwick.Content.Builder.World;

/// Puts the numbers of a skill into its description: "Hits for [Damage], [Stun chance] to stun". Each tier gets a text of its
/// own, so a text never tells other numbers than the skill has.
sealed partial class Descriptions(Texts texts, Node effects)
{
    [GeneratedRegex(@"\[([A-Z]\w*)( \w+)?\]")]
    private static partial Regex Hole { get; }

    readonly Dictionary<string, List<(string Word, Node Written)>> skills = [];

    /// To be called while the skill's effects still stand as they were written.
    public void Note(Entry skill) => skills[skill.Name] =
        [.. (skill.Fields["effects"]?.Items ?? []).SelectMany(e => (e.Fields ?? []).Where(f => effects[f.Name] != null).Select(f => (f.Name, e)))];

    /// The key of the description that a tier (from 0) shows.
    public string KeyOf(string skill, string key, int tier)
    {
        if (!texts.Languages.Values.Any(l => l.TryGetValue(key, out var text) && Hole.IsMatch(text))) return key;
        var own = $"{key}_{tier + 1}";
        foreach (var (language, table) in texts.Languages)
            if (table.TryGetValue(key, out var text))
                table[own] = Hole.Replace(text, hole => Fill(skill, hole, tier, language) ?? hole.Value);
        return own;
    }

    /// None for a hole that the skill cannot fill; the check tells of it.
    string? Fill(string skill, Match hole, int tier, string language)
    {
        var (word, written) = skills.GetValueOrDefault(skill, []).Find(e => e.Word == hole.Groups[1].Value);
        if (written == null) return null;
        var field = hole.Groups[2].Value.Trim();
        var usual = effects[word]!;
        var counted = field == "" && (usual["duration"]?.Text == "#" || usual["hardValue"]?.Text == "#");
        var value = field == "" ? written[word] : written[field] ?? usual[field];
        if (value == null || !double.TryParse(value.Text.Split(" > ") is var steps ? steps[Math.Min(tier, steps.Length - 1)] : "",
            CultureInfo.InvariantCulture, out var number)) return null;
        if (field == "chance") number /= 100;
        else if (field != "" || counted) return Math.Abs(number).ToString("0.##", CultureInfo.GetCultureInfo(language));
        return Math.Round(Math.Abs(number) * 100).ToString(CultureInfo.InvariantCulture) + (language == "fr" ? "\u00A0%" : "%");
    }
}
