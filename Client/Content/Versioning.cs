using System.Globalization;
using System.Reflection;
using Tarnwick.Records.Core;

namespace Tarnwick.Client;

/// Information about the build. The project file embeds branch and commit.
public static class GitInfo
{
    static readonly Dictionary<string, string?> facts = typeof(GitInfo)
        .Assembly.GetCustomAttributes<AssemblyMetadataAttribute>()
        .ToDictionary(a => a.Key, a => a.Value);

    public static readonly string buildBranch = facts.GetValueOrDefault("BuildBranch") ?? "main";
    public static readonly string buildCommit = facts.GetValueOrDefault("BuildCommit") ?? new('0', 40);

    /// A published program is a single file, in which the game has no place of its own.
    public static readonly string buildDate = File.GetLastWriteTime(
            typeof(GitInfo).Assembly.Location is { Length: > 0 } file ? file : Environment.ProcessPath!
        )
        .ToString("M/d/yyyy h:mm:ss tt", CultureInfo.InvariantCulture);
}

public static class Versioning
{
    static string gameVersionWithoutPatch = "";

    public static string GetGameVersion() => typeof(Versioning).Assembly.GetName().Version?.ToString(3) ?? "1.0.0";

    public static string GetGameVersionWithoutPatch()
    {
        if (gameVersionWithoutPatch.Length > 0)
            return gameVersionWithoutPatch;
        var version = GetGameVersion();
        return gameVersionWithoutPatch = version.LastIndexOf('.') is > 0 and var dot ? version[..dot] : version;
    }

    /// The server only knows these two platforms.
    public static string GetPlatform() => OperatingSystem.IsIOS() ? "ios" : "android";

    /// The language for messages to new players.
    public static string GetLangKey() => TextProvider.SavedLanguage();

    public static string GetBuildBranch() => GitInfo.buildBranch;

    public static string GetBuildCommitHash() => GitInfo.buildCommit;

    public static string GetBuildDate() => GitInfo.buildDate;
}
