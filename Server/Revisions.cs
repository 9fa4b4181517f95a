using System.Text.RegularExpressions;

namespace Tarnwick.Server;

/// The published revisions of the content. Each has a "catalog_TAG.json" beside its bundles.
sealed partial class Revisions(Store store, PublishedWorld world)
{
    [GeneratedRegex("^[A-Za-z0-9][A-Za-z0-9._]?-?[A-Za-z0-9][A-Za-z0-9._-]{0,60}$")]
    private static partial Regex Safe();

    static bool IsSafe(string name) => Safe().IsMatch(name) && !name.Contains("..");

    string? chosen = store.GetSetting("revision");

    /// The revision in force: mode letter, separator, tag. It is the newest one unless a developer has chosen another.
    public string? Current
    {
        get
        {
            try
            {
                return chosen ?? (world.Newest is var tag && IsSafe(tag) ? tag : null);
            }
            catch (IOException)
            {
                return null;
            }
        }
    }

    public void Choose(string? tag) => store.SetSetting("revision", chosen = tag);
}
