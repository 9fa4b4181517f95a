namespace Tarnwick.Records.Core;

/// The folder into which `Content/Builder` publishes; the default for programs that are given no other.
public static class PublishedContent
{
    public static string Missing =>
        CanBeBuilt
            ? "There is no content of the game yet. This builds it: dotnet run --project Content/Builder -c Release"
            : "There is no content of the game here. --content names the folder that has it: \"content\" in that of a published game.";

    /// Within the checkout that contains the program. It may not exist yet: see <see cref="IsIn"/>.
    public static string Folder { get; } = Find();

    /// Whether the program lies in a checkout. Players get the content together with the program.
    public static bool CanBeBuilt { get; } = Around().Any(f => File.Exists(Path.Combine(f, "Content", "Builder", "Builder.csproj")));

    public static bool IsIn(string folder) => File.Exists(Path.Combine(folder, "current"));

    static string Find() =>
        Around().Select(f => Path.Combine(f, ".built", "content")).FirstOrDefault(IsIn)
        ?? Path.Combine(AppContext.BaseDirectory, "content");

    /// The program's folder, and all those that contain it.
    static IEnumerable<string> Around()
    {
        for (var folder = AppContext.BaseDirectory; folder != null; folder = Path.GetDirectoryName(folder))
            yield return folder;
    }
}
