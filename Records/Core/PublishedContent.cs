namespace Tarnwick.Records.Core;

/// The folder into which `Content/Builder` publishes; the default for programs that are given no other.
public static class PublishedContent
{
    public const string Missing = "There is no content of the game yet. This builds it: dotnet run --project Content/Builder -c Release";

    /// Within the checkout that contains the program. It may not exist yet: see <see cref="IsIn"/>.
    public static string Folder { get; } = Find();

    public static bool IsIn(string folder) => File.Exists(Path.Combine(folder, "current"));

    static string Find()
    {
        for (var around = AppContext.BaseDirectory; around != null; around = Path.GetDirectoryName(around))
            if (Path.Combine(around, ".built", "content") is var folder && IsIn(folder))
                return folder;
        return Path.Combine(AppContext.BaseDirectory, "content");
    }
}
