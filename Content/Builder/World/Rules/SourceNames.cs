using System.Text.RegularExpressions;

namespace Tarnwick.Content.Builder.World;

/// The words that stand in quotation marks in the source code of the game. By them the content names scenes, and the things in the rooms of
/// the little games.
sealed partial class SourceNames(string folder)
{
    [GeneratedRegex("""(?<=")[\w/-]+(?=")""")]
    private static partial Regex Word { get; }

    readonly HashSet<string> words = Directory.Exists(folder)
        ?
        [
            .. Directory
                .GetFiles(folder, "*.cs", SearchOption.AllDirectories)
                .AsParallel()
                .SelectMany(f => Word.Matches(File.ReadAllText(f)).Select(m => m.Value)),
        ]
        : [];

    public bool Has(string name) => words.Count == 0 || words.Contains(name);
}
