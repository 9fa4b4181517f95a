namespace Tarnwick.Content.Builder.World;

/// The source code of the game. By words that stand there in quotation marks, the content names scenes, and the things in the rooms of the
/// little games.
sealed class SourceNames(string folder)
{
    readonly string code = Directory.Exists(folder)
        ? string.Concat(Directory.GetFiles(folder, "*.cs", SearchOption.AllDirectories).Select(File.ReadAllText))
        : "";

    public bool Has(string name) => code == "" || code.Contains($"\"{name}\"", StringComparison.Ordinal);
}
