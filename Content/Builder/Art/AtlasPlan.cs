using System.Globalization;
using System.IO.Enumeration;

namespace Tarnwick.Content.Builder.Art;

/// One atlas of atlases.json.
public sealed class AtlasSpec
{
    public string tag = "data";

    /// Pixels for each point.
    public float scale = 1;

    /// Puts each piece into an atlas of its own, for large pictures that are used one at a time.
    public bool apart;

    /// Names, with * as a wildcard and an optional scale after an @.
    public string[] pieces = [];

    /// The pieces that match, without those in earlier atlases.
    internal List<(string Name, float Scale)> Choose(IEnumerable<string> names, HashSet<string> taken)
    {
        var found = new List<(string, float)>();
        // Exact names have precedence over patterns.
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
