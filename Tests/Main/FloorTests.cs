using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using Xunit;

namespace Tarnwick.Tests.Main;

public sealed class FloorTests
{
    /// From the lowest to the highest.
    static readonly string[] floors = ["Core", "UI", "Story", "Battle", "Menus", "Onboarding"];

    static string SourcesOfMain([CallerFilePath] string test = "") => Path.GetFullPath(Path.Combine(test, "../../../Main"));

    /// What a lower floor needs from a higher one, it gets by an event, a property that is set at the start (see `Game`), or a method that
    /// the higher floor adds to its class.
    [Fact]
    public void No_folder_of_the_game_uses_one_above_it() =>
        Assert.Empty(
            from floor in floors.Index()
            from file in Directory.EnumerateFiles(Path.Combine(SourcesOfMain(), floor.Item), "*.cs", SearchOption.AllDirectories)
            from used in Regex.Matches(File.ReadAllText(file), @"^using .*?\bTarnwick\.Main\.(\w+)", RegexOptions.Multiline)
            where Array.IndexOf(floors, used.Groups[1].Value) is var above && (above < 0 || above > floor.Index)
            select $"{Path.GetFileName(file)}: {used.Value}"
        );
}
