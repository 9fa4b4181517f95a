namespace Tarnwick.Records.Core;

/// The folder into which `Content/Builder` publishes, for programs that are not told another one.
public static class PublishedContent
{
    public const string Missing = "There is no content of the game yet. This builds it: dotnet run --project Content/Builder -c Release";

    /// In the checkout around the program. What it names may not be there yet: see <see cref="IsIn"/>.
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
