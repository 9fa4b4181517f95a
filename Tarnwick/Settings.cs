using Tarnwick.Records.Core;

namespace Tarnwick;

/// How the program was started. Everything has a value of its own, so nobody needs to say anything.
public sealed record Settings
{
    public string Data { get; init; } =
        Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
            "tarnwick"
        );
    public string Content { get; init; } = PublishedContent.Folder;

    /// Where the game plays at first; none is the program's own server. Developers can go from one to the other at the title.
    public IReadOnlyList<string?> Servers { get; init; } = [null];

    /// Where the player's own things lie. Another server knows nobody from here, so each has a folder, and the story told alone stays safe.
    public string StoryOn(string? server) =>
        server == null
            ? Data
            : Path.Combine(
                Data,
                "servers",
                string.Concat(server.Split("://")[^1].Select(c => char.IsAsciiLetterOrDigit(c) || c is '.' or '-' ? c : '_'))
            );

    /// Zero for the size and place that the player gave the window last.
    public int Width { get; init; }
    public int Height { get; init; }

    /// The developers' drawer, and the server's switches for developers.
    public bool Developer { get; init; }
#if DEBUG
        = true;
#endif

    /// For developers: a day and its presents last so many minutes. 0 for a real one.
    public int Day { get; init; }

    /// What is wrong with the words that were given; null when nothing is.
    public static string? Read(string[] args, out Settings settings)
    {
        settings = new();
        for (var i = 0; i < args.Length; i += 2)
        {
            if (args[i] is not ("--data" or "--content" or "--server" or "--size" or "--developer" or "--day"))
                return $"\"{args[i]}\" means nothing here. There are --data FOLDER, --server ADDRESS, --size 1600x900 and --content FOLDER.";
            if (i + 1 == args.Length || args[i + 1] is not { Length: > 0 } value)
                return $"{args[i]} needs something behind it.";
            switch (args[i])
            {
                case "--data":
                    settings = settings with { Data = Path.GetFullPath(value) };
                    break;
                case "--content":
                    settings = settings with { Content = Path.GetFullPath(value) };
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
                    settings = settings with { Servers = [.. value.Split(',').Select(s => s == "own" ? null : s.TrimEnd('/'))] };
                    break;
                default:
                    if (value.Split('x') is not [var w, var h] || !int.TryParse(w, out var width) || !int.TryParse(h, out var height))
                        return $"\"{value}\" is no size. It looks like 1600x900.";
                    settings = settings with { Width = width, Height = height };
                    break;
            }
        }
        // A friend's server hands out its own content.
        return !settings.Servers.Contains(null) || PublishedContent.IsIn(settings.Content) ? null
            : args.Contains("--content") ? $"There is no content of the game in {settings.Content}."
            : PublishedContent.Missing;
    }
}
