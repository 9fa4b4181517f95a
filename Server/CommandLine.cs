/*
 * Turns the arguments into ServerOptions or into a sentence about what is wrong. Read starts from
 * defaults, lets the table apply one entry per option, and then checks what depends on several
 * options together. Entries reject a malformed value with a FormatException whose text is meant
 * for the user.
 */
using System.Net;
using Tarnwick.Records.Core;

namespace Tarnwick.Server;

/// The options of the server when it runs without the game.
static class CommandLine
{
    /// <summary>
    /// Nothing ties this text to the table below, so a new option has to be added to both.
    /// </summary>
    public static string Help =>
        $"""
            Runs Tarnwick's server without the game, for several players or for developers.

              --listen ADDRESS   the address of this machine at which others reach it; by default only this machine does
              --port NUMBER      by default any free one
              --proxy ADDRESS    a proxy on another machine that tells whose requests it passes on
              --data FOLDER      the folder for accounts; by default {DefaultFolder}
              --content FOLDER   the folder with the drawn world
              --developer yes    adds the calls for developers, for this machine only
              --day MINUTES      for developers: the length of a day
            """;

    /// <summary>
    /// Without DoNotVerify, a system folder that does not exist yet comes back empty, and the path
    /// would become relative to the working directory.
    /// </summary>
    static string DefaultFolder =>
        Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
            "tarnwick",
            "shared"
        );

    /// <summary>
    /// An entry returns a changed copy of the options, so what it does not name keeps its value.
    /// </summary>
    static readonly OptionTable<ServerOptions> table = new("See --help.")
    {
        ["--listen"] = (options, value) => options with { Listen = Address(value) },
        ["--proxy"] = (options, value) => options with { Proxy = Address(value) },
        ["--port"] = (options, value) =>
            options with
            {
                Port = ushort.TryParse(value, out var port)
                    ? port
                    : throw new FormatException($"\"{value}\" is no port. An example is 5000."),
            },
        ["--data"] = (options, value) => options with { DataFolder = Path.GetFullPath(value) },
        ["--content"] = (options, value) => options with { ContentFolder = Path.GetFullPath(value) },
        ["--developer"] = (options, value) => options with { Developer = value == "yes" },
        ["--day"] = (options, value) =>
            int.TryParse(value, out var minutes) && minutes > 0
                ? options with
                {
                    Day = TimeSpan.FromMinutes(minutes),
                    Developer = true,
                }
                : throw new FormatException($"\"{value}\" is no number of minutes."),
    };

    /// <summary>
    /// Takes numeric addresses; the name of a host is refused.
    /// </summary>
    static IPAddress Address(string value) =>
        IPAddress.TryParse(value, out var address)
            ? address
            : throw new FormatException($"\"{value}\" is no address of a machine. An example is 192.168.1.20.");

    /// Returns what is wrong with the arguments, or null.
    public static string? Read(string[] args, out ServerOptions options)
    {
        // Set before anything can fail, as the caller gets `options` even together with a fault.
        options = new() { DataFolder = DefaultFolder, ContentFolder = PublishedContent.Folder };
        if (table.Read(args, ref options) is { } fault)
            return fault;
        // Checked after the whole table has run, so the order of the arguments does not matter
        // here. It also applies to --day, which switches Developer on.
        if (options.Developer && !IPAddress.IsLoopback(options.Listen))
            return "The calls for developers give everything to everybody, so a server with them cannot listen to other machines.";
        // The default folder is checked as well; naming the folder in the message helps just those
        // who chose it.
        return PublishedContent.IsIn(options.ContentFolder) ? null
            : args.Contains("--content") ? $"There is no content of the game in {options.ContentFolder}."
            : PublishedContent.Missing;
    }
}
