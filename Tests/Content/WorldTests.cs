using Tarnwick.Content.Builder.World;
using Tarnwick.Records;
using Xunit;

namespace Tarnwick.Tests.Content;

public sealed class WorldTests : IDisposable
{
    static readonly string Sources = Path.Combine(ArtTests.Sources, "..", "World");

    readonly string folder = Directory.CreateTempSubdirectory("tarnwick-world").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void The_world_is_sound_and_the_game_can_read_it()
    {
        var numbers = File.ReadAllText(Path.Combine(Sources, "ids.json"));
        var (catalogue, errors) = WorldBuilder.Build(Sources);
        Assert.Empty(errors);
        Assert.Equal(numbers, File.ReadAllText(Path.Combine(Sources, "ids.json")));

        var loader = new ContentLoader();
        loader.Add("catalogue", catalogue);
        var world = loader.Load();
        Assert.Empty(loader.Errors);
        Assert.Contains(world.GetPlayableUnitDataList().Values, h => h.name == "wren");
        var (key, french) = ("fr-FR", default(Dictionary<string, string>));
        french = world.loca.GetLoca(ref key, null);
        Assert.Equal("Wren Sept-Lieues", french!["HERO_WREN"]);
    }

    /// Each break costs one plain line with the place where it was made.
    [Theory]
    [InlineData(
        "Heroes/wren.json",
        "\"ai\": \"attacker\"",
        "\"ai\": \"atacker\"",
        "there is no ai \"atacker\" (did you mean \"attacker\"?)"
    )]
    [InlineData(
        "Heroes/wren.json",
        "\"wren-head-start\", \"family",
        "\"wren-headstart\", \"family",
        "there is no skill \"wren-headstart\" (did you mean \"wren-head-start\"?)"
    )]
    [InlineData("Heroes/tilda.json", "{ \"Shield\":", "{ \"Sheild\":", "a SkillEffectDataWithChance has no \"Sheild\"")]
    [InlineData("Heroes/mirelle.json", "{ \"Drain\": \"1 >", "{ \"Damage\": \"1 >", "SteppedPassive needs a first action that drains")]
    [InlineData("Heroes/thimble.json", "\"skills/Whirl\"", "\"skills/Wirl\"", "there is no picture \"skills/Wirl\"")]
    [InlineData("Regions/frostfen.json", "\"battle frostfen-2\", ", "", "no region lists this battle")]
    [InlineData(
        "Regions/thornwood.json",
        "\"unlockConditions\": [\"thornwood-1\"]",
        "\"unlockConditions\": [\"thornwood-5\"]",
        "nothing that can be won opens this battle"
    )]
    [InlineData("Shop/pond.json", "\"weight\": 70", "\"weight\": 0.7", "weights are whole numbers above 0")]
    [InlineData("Events/gold-mine.json", "\"region\": \"gold-mine\", ", "", "it needs \"region\"")]
    [InlineData("castles.json", "s be fbc be B E", "s be fbc b B E", "\"b\" must have an even number of cells, or no path leads there")]
    [InlineData(
        "timetable.json",
        "\"castle moonwatch\": \"every Monday\"",
        "\"castle moonwatch\": \"every Monday for 6 days\"",
        "there is no castle on 11 January 2026"
    )]
    [InlineData("timetable.json", ", \"modes\": [\"CASTLE\"]", "", "the blessing company works in no battle")]
    [InlineData("Missions/daily.json", "LEVEL_UP_UNIT 3", "LEVEL_UP_UNIT 0", "mission 2 has no goal")]
    [InlineData("Texts/fr/world.json", "\"Val-Bouilloire\"", "\"Val-Bouilloire {0}\"", "REGION_KETTLEDOWN has other gaps in en")]
    public void A_fault_is_told_in_a_plain_line(string file, string sound, string broken, string message)
    {
        CopyWorld();
        var path = Path.Combine(folder, "World", file);
        var text = File.ReadAllText(path);
        Assert.Contains(sound, text);
        var place = text.IndexOf(sound, StringComparison.Ordinal);
        File.WriteAllText(path, text[..place] + broken + text[(place + sound.Length)..]);
        var errors = new WorldBuilder(Path.Combine(folder, "World")).Errors;
        Assert.Contains(errors, e => e.File == file && e.Message.StartsWith(message));
        Assert.True(errors.Count < 6, string.Join('\n', errors));
    }

    void CopyWorld()
    {
        Directory.CreateSymbolicLink(Path.Combine(folder, "Art"), Path.GetFullPath(ArtTests.Sources));
        foreach (var file in Directory.GetFiles(Sources, "*.json", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(folder, "World", Path.GetRelativePath(Sources, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
    }

    /// Whoever plays every day gets through it in a month, and the first region does not stop anybody.
    [Fact]
    public void The_story_can_be_won()
    {
        var world = new WorldBuilder(Sources);
        var results = Balance.OfTheStory(world, 60);
        var story = world.Catalogue.GetRegionList(BattleModeEnum.NORMAL)!.regionList.SelectMany(r => r.GetBattleDatas());
        Assert.Equal(story, results.Select(r => r.Battle));
        Assert.All(results, r => Assert.True(r.Turns <= 20, $"{r.Battle.name} takes {r.Turns:0} turns"));
        Assert.All(results.Take(6), r => Assert.True(r.Won >= 0.9, $"{r.Battle.name} is too hard: {r.Won:P0}"));
    }
}
