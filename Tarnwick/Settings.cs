namespace Tarnwick;

/// How the program was started. Everything has a value of its own, so nobody needs to say anything.
public sealed record Settings
{
    public string Data { get; init; } =
        Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create),
            "tarnwick"
        );
    public string Content { get; init; } = Path.Combine(AppContext.BaseDirectory, "content");

    /// Another server than the program's own.
    public string? Server { get; init; }

    /// Zero for the size and place that the player gave the window last.
    public int Width { get; init; }
    public int Height { get; init; }

    public static Settings Read(string[] args)
    {
        var settings = new Settings();
        for (var i = 0; i + 1 < args.Length; i += 2)
            settings = args[i] switch
            {
                "--data" => settings with { Data = Path.GetFullPath(args[i + 1]) },
                "--content" => settings with { Content = Path.GetFullPath(args[i + 1]) },
                "--server" => settings with { Server = args[i + 1].TrimEnd('/') },
                "--size"
                    when args[i + 1].Split('x') is [var w, var h] && int.TryParse(w, out var width) && int.TryParse(h, out var height) =>
                    settings with
                    {
                        Width = width,
                        Height = height,
                    },
                _ => settings,
            };
        return settings;
    }
}
