using Tarnwick.Client;
using Tarnwick.Records.Core;

namespace Tarnwick;

/// The command line of the program. All of it is optional.
public sealed record Settings
{
    public string Data { get; init; } =
        Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
            "tarnwick"
        );
    public string Content { get; init; } = PublishedContent.Folder;

    /// The program that builds the content at the start, if any.
    public string? Builder { get; init; }

    /// The first one is used at the start; null is the program's own server. Developers can switch between them at the title.
    public IReadOnlyList<string?> Servers { get; init; } = [null];

    /// The folder for the player's data. Each server has its own accounts, so each gets its own folder.
    public string StoryOn(string? server) =>
        server == null
            ? Data
            : Path.Combine(
                Data,
                "servers",
                string.Concat(server.Split("://")[^1].Select(c => char.IsAsciiLetterOrDigit(c) || c is '.' or '-' ? c : '_'))
            );

    /// Zero uses the last size and position of the window.
    public int Width { get; init; }
    public int Height { get; init; }

    /// Enables the developers' drawer, and the server's switches for developers.
    public bool Developer { get; init; }
#if DEBUG
        = true;
#endif

    /// For developers: the length of a day in minutes, 0 for a real one.
    public int Day { get; init; }

    static string? AddressOf(string server)
    {
        if (server == "own")
            return null;
        var address = (server.Contains("://") ? "" : "http://") + server.TrimEnd('/');
        return Uri.IsWellFormedUriString(address, UriKind.Absolute)
            ? address
            : throw new FormatException($"\"{address}\" is no address of a server. An example is http://192.168.1.20:5000.");
    }

    public const string Help = "There are --data FOLDER, --server ADDRESS, --size 1600x900 and --content FOLDER.";

    static readonly OptionTable<Settings> table = new(Help)
    {
        ["--data"] = (settings, value) => settings with { Data = Path.GetFullPath(value) },
        ["--content"] = (settings, value) => settings with { Content = Path.GetFullPath(value) },
        ["--builder"] = (settings, value) => settings with { Builder = Path.GetFullPath(value) },
        ["--developer"] = (settings, value) => settings with { Developer = value == "yes" },
        ["--day"] = (settings, value) =>
            int.TryParse(value, out var minutes) && minutes > 0
                ? settings with
                {
                    Day = minutes,
                    Developer = true,
                }
                : throw new FormatException($"\"{value}\" is no number of minutes."),
        ["--server"] = (settings, value) => settings with { Servers = [.. value.Split(',').Select(AddressOf)] },
        ["--size"] = (settings, value) =>
            value.Split('x') is [var w, var h] && int.TryParse(w, out var width) && int.TryParse(h, out var height)
                ? settings with
                {
                    Width = width,
                    Height = height,
                }
                : throw new FormatException($"\"{value}\" is no size. An example is 1600x900."),
    };

    /// Returns what is wrong with the arguments, or null.
    public static string? Read(string[] args, out Settings settings)
    {
        settings = new();
        if (table.Read(args, ref settings) is { } fault)
            return fault;
        // Other servers provide the content themselves.
        return !settings.Servers.Contains(null) || settings.Builder != null || PublishedContent.IsIn(settings.Content) ? null
            : args.Contains("--content") ? $"There is no content of the game in {settings.Content}."
            : PublishedContent.CanBeBuilt ? PublishedContent.Missing
            : StartTexts.Get("START_FAILED_UNPACK");
    }
}
