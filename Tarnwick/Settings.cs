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

    static string? AddressOf(string server) =>
        server == "own" ? null
        : server.Contains("://") ? server.TrimEnd('/')
        : "http://" + server.TrimEnd('/');

    /// Returns what is wrong with the arguments, or null.
    public static string? Read(string[] args, out Settings settings)
    {
        settings = new();
        for (var i = 0; i < args.Length; i += 2)
        {
            if (args[i] is not ("--data" or "--content" or "--builder" or "--server" or "--size" or "--developer" or "--day"))
                return $"There is no option \"{args[i]}\". There are --data FOLDER, --server ADDRESS, --size 1600x900 and --content FOLDER.";
            if (i + 1 == args.Length || args[i + 1] is not { Length: > 0 } value)
                return $"{args[i]} needs a value.";
            switch (args[i])
            {
                case "--data":
                    settings = settings with { Data = Path.GetFullPath(value) };
                    break;
                case "--content":
                    settings = settings with { Content = Path.GetFullPath(value) };
                    break;
                case "--builder":
                    settings = settings with { Builder = Path.GetFullPath(value) };
                    break;
                case "--developer":
                    settings = settings with { Developer = value == "yes" };
                    break;
                case "--day":
                    if (!int.TryParse(value, out var minutes) || minutes <= 0)
                        return $"\"{value}\" is no number of minutes.";
                    settings = settings with { Day = minutes, Developer = true };
                    break;
                case "--server":
                    settings = settings with { Servers = [.. value.Split(',').Select(AddressOf)] };
                    if (settings.Servers.FirstOrDefault(s => s != null && !Uri.IsWellFormedUriString(s, UriKind.Absolute)) is { } wrong)
                        return $"\"{wrong}\" is no address of a server. An example is http://192.168.1.20:5000.";
                    break;
                default:
                    if (value.Split('x') is not [var w, var h] || !int.TryParse(w, out var width) || !int.TryParse(h, out var height))
                        return $"\"{value}\" is no size. An example is 1600x900.";
                    settings = settings with { Width = width, Height = height };
                    break;
            }
        }
        // Other servers provide the content themselves.
        return !settings.Servers.Contains(null) || settings.Builder != null || PublishedContent.IsIn(settings.Content) ? null
            : args.Contains("--content") ? $"There is no content of the game in {settings.Content}."
            : PublishedContent.Missing;
    }
}
