using System.Globalization;
using System.IO.Enumeration;

namespace Tarnwick.Content.Builder.Art;

/// One atlas of atlases.json.
public sealed class AtlasSpec
{
    public string tag = "data";

    /// Pixels for each point.
    public float scale = 1;

    /// Each piece is an atlas of its own, for large pictures of which a screen needs one.
    public bool apart;

    /// Names with * for any letters, and behind an @ a scale of their own.
    public string[] pieces = [];

    /// The pieces that are meant, without those that an earlier atlas has taken.
    internal List<(string Name, float Scale)> Choose(IEnumerable<string> names, HashSet<string> taken)
    {
        var found = new List<(string, float)>();
        // What is named exactly wins over what only fits a pattern.
        foreach (var entry in pieces.OrderBy(p => p.Contains('*')))
        {
            var at = entry.Split('@');
            var known = names.Where(n => FileSystemName.MatchesSimpleExpression(at[0], n, ignoreCase: false)).ToList();
            if (known.Count == 0)
                throw new KeyNotFoundException($"No piece is called \"{at[0]}\"");
            foreach (var name in known)
                if (taken.Add(name))
                    found.Add((name, at.Length > 1 ? float.Parse(at[1], CultureInfo.InvariantCulture) : scale));
        }
        return found;
    }
}
