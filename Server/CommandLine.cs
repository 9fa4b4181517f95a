using System.Net;
using Tarnwick.Records.Core;

namespace Tarnwick.Server;

/// The options of the server when it runs without the game.
static class CommandLine
{
    public const string Help = """
        Runs Tarnwick's server without the game, for several players or for developers.

          --listen ADDRESS   the address of this machine at which others reach it; by default only this machine does
          --port NUMBER      by default any free one
          --data FOLDER      the folder for accounts; by default ~/.local/share/tarnwick/server
          --content FOLDER   the folder with the drawn world
          --developer yes    adds the calls for developers, for this machine only
          --day MINUTES      for developers: the length of a day
        """;

    static string DefaultFolder =>
        Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
            "tarnwick",
            "server"
        );

    /// Returns what is wrong with the arguments, or null.
    public static string? Read(string[] args, out ServerOptions options)
    {
        options = new() { DataFolder = DefaultFolder, ContentFolder = PublishedContent.Folder };
        for (var i = 0; i < args.Length; i += 2)
        {
            if (args[i] is not ("--listen" or "--port" or "--data" or "--content" or "--developer" or "--day"))
                return $"There is no option \"{args[i]}\". See --help.";
            if (i + 1 == args.Length || args[i + 1] is not { Length: > 0 } value)
                return $"{args[i]} needs a value.";
            switch (args[i])
            {
                case "--listen":
                    if (!IPAddress.TryParse(value, out var listen))
                        return $"\"{value}\" is no address of this machine. An example is 192.168.1.20.";
                    options = options with { Listen = listen };
                    break;
                case "--port":
                    if (!ushort.TryParse(value, out var port))
                        return $"\"{value}\" is no port. An example is 5000.";
                    options = options with { Port = port };
                    break;
                case "--data":
                    options = options with { DataFolder = Path.GetFullPath(value) };
                    break;
                case "--content":
                    options = options with { ContentFolder = Path.GetFullPath(value) };
                    break;
                case "--developer":
                    options = options with { Developer = value == "yes" };
                    break;
                default:
                    if (!int.TryParse(value, out var minutes) || minutes <= 0)
                        return $"\"{value}\" is no number of minutes.";
                    options = options with { Day = TimeSpan.FromMinutes(minutes), Developer = true };
                    break;
            }
        }
        if (options.Developer && !IPAddress.IsLoopback(options.Listen))
            return "The calls for developers give everything to everybody, so a server with them cannot listen to other machines.";
        return PublishedContent.IsIn(options.ContentFolder) ? null
            : args.Contains("--content") ? $"There is no content of the game in {options.ContentFolder}."
            : PublishedContent.Missing;
    }
}
