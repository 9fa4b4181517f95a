using System.Text.RegularExpressions;

namespace Tarnwick.Server;

/// The published revisions of the content. Each has a "catalog_TAG.json" beside its bundles.
static partial class Revisions
{
    [GeneratedRegex("^[A-Za-z0-9][A-Za-z0-9._]?-?[A-Za-z0-9][A-Za-z0-9._-]{0,60}$")]
    private static partial Regex Safe();

    public static bool IsSafe(string name) => Safe().IsMatch(name) && !name.Contains("..");

    /// The revision in force: mode letter, separator, tag. It is the newest one unless a developer has chosen another.
    public static string? Current(Services services)
    {
        if (services.Store.GetSetting("revision") is { } chosen)
            return chosen;
        var file = Path.Combine(services.Options.ContentFolder, "current");
        try
        {
            return File.Exists(file) && File.ReadAllText(file).Trim() is var tag && IsSafe(tag) ? tag : null;
        }
        catch (IOException)
        {
            return null;
        }
    }
}
