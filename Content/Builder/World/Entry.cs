using Tarnwick.Records;

namespace Tarnwick.Content.Builder.World;

/// A record in a content file: its key, such as "hero wren", and its fields.
sealed class Entry(string file, int line, string key, Node fields)
{
    public string File => file;
    public int Line => line;
    public string Key => key;
    public Node Fields => fields;

    /// "hero event frostfair" is the hero event "frostfair".
    public string Kind { get; } = Kinds.Records.Keys.Where(k => key.StartsWith(k + ' ')).MaxBy(k => k.Length) ?? "";
    public string Name => Kind == "" ? key : key[(Kind.Length + 1)..];

    /// The name as used in the keys of texts: "wren-kick" is WREN_KICK, "AttackUp" is ATTACK_UP.
    public static string InCapitals(string name) =>
        string.Concat(
            name.Select(
                (c, i) =>
                    c == '-' ? "_"
                    : i > 0 && char.IsUpper(c) && char.IsLower(name[i - 1]) ? "_" + c
                    : char.ToUpperInvariant(c).ToString()
            )
        );
}
