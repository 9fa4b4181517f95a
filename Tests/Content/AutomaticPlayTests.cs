/*
 * Measures how well automatic play does against play with well-chosen targets. Twelve teams, three
 * line-ups at four levels, fight the battles of the map and castle rooms generated for them; only
 * fights that Led wins at least twice in four tries count. Both runners then fight these with the
 * same new seeds, and their victories are compared. The static current catalogue must be set and
 * initialized before teams and battles are made.
 */
using Tarnwick.Content.Builder.World;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Xunit;

namespace Tarnwick.Tests.Content;

/// In automatic play all heroes attack the first living enemy of the line-up. So the enemies that players would attack first must stand
/// first.
public sealed class AutomaticPlayTests
{
    /// Before each action the player marks the enemy with the most attack for each hit that it takes to kill it.
    sealed class Led : BattleRunnerInstant
    {
        public override void UpdateAutoTarget()
        {
            // Empty places count as an attack of 0 and lower the average.
            var blow = GetPlayers()[0].GetUnitSlotList().Average(s => s.unit?.GetTotalStats().attack ?? 0);
            // An enemy that dies from less than one blow still costs one. With a blow of 100, an
            // enemy with 90 attack and 250 health scores 90 / 3 = 30, one with 60 attack and 40
            // health 60 / 1.5 = 40, so the weaker one is marked.
            AutoTarget = GetPlayers()[1]
                .GetUnitSlotList()
                .Where(s => s.unit?.IsDead() == false)
                .MaxBy(s => s.unit!.GetTotalStats().attack / (0.5 + Math.Max(1, s.unit.currentHp / blow)));
        }
    }

    static readonly WorldBuilder world = new(Path.Combine(ArtTests.Sources, "..", "World"));

    static readonly string[][] teams =
    [
        ["tilda", "tansy", "meg", "ansel"],
        ["grumbald", "mirelle", "wren", "tuft"],
        ["ambrose", "vitra", "tempest", "moira"],
    ];

    static readonly int[] levels = [20, 45, 70, 100];

    /// <summary>
    /// Returns 0 to 4, the victories with four consecutive seeds.
    /// </summary>
    static int Wins<T>(BattleData battle, List<PlayableUnitConfig> team, int firstSeed)
        where T : BattleRunnerInstant, new() => Enumerable.Range(firstSeed, 4).Count(seed => IsWon<T>(world.Catalogue, battle, team, seed));

    /// Whether a team wins that plays by itself.
    internal static bool IsWon<T>(GameDataManager catalogue, BattleData battle, List<PlayableUnitConfig> team, int seed)
        where T : BattleRunnerInstant, new()
    {
        var runner = new T();
        runner.LoadBattle(
            new()
            {
                battle = battle,
                playerUnitList = team,
                battleToken = seed,
                hasAutoTarget = true,
            },
            catalogue.defaultBattleConfig!
        );
        runner.ExecuteBattle(out var result);
        return result.victory;
    }

    static List<PlayableUnitConfig> Team(string[] names, int level) =>
        [
            .. names.Select(name =>
            {
                var hero = new PlayableUnitConfig();
                // Division rounded up: if a star allowed 20 levels, level 45 would need (45 + 19)
                // / 20 = 3 stars.
                var stars = (level + GameConstants.maxLevelPerStarLevel - 1) / GameConstants.maxLevelPerStarLevel;
                hero.Init(world.Catalogue.names.Find<PlayableUnitData>(name)!, stars, level, 0, [], 0);
                return hero;
            }),
        ];

    /// Rooms of the castle for such a team, from easy ones to hard ones.
    static IEnumerable<BattleData> Rooms(List<PlayableUnitConfig> team)
    {
        var castle = world.Catalogue.registryCastleData.Find(world.Catalogue.castleId)!;
        // Nine rooms for each floor: three types in columns 0, 4 and 8.
        for (var floor = 0; floor < castle.floorDatas.Count; floor++)
            foreach (var type in new[] { CastleCellType.STANDARD_BATTLE, CastleCellType.ELITE_BATTLE, CastleCellType.BOSS_BATTLE })
                for (var column = 0; column < 12; column += 4)
                {
                    // Copied, because the enemies are replaced and the catalogue's battle serves
                    // for all rooms.
                    var room = world.Catalogue.names.Find<BattleData>("castle-fight")!.Copy();
                    var seed = CastleEnemies.SeedOf(column, floor, column, 1);
                    room.SetEnemies(CastleEnemies.Of(castle, type, seed, floor, 0, column, CastleEnemies.StrengthOf(team, castle)).Units);
                    yield return room;
                }
    }

    [Fact]
    public void Automatic_play_wins_nine_of_ten_fights_that_are_won_by_pointing()
    {
        GameDataManager.Current = world.Catalogue;
        world.Catalogue.Init();
        var onTheMap = world.Catalogue.names.All<BattleData>().Where(b => b.mode != BattleModeEnum.CASTLE && b.loots.Count > 0).ToList();
        var (alone, led) = (0, 0);
        foreach (var team in teams.SelectMany(names => levels.Select(level => Team(names, level))))
        foreach (var battle in onTheMap.Concat(Rooms(team)).Where(b => Wins<Led>(b, team, 1) >= 2))
        {
            // Seeds 100 to 103 differ from the 1 to 4 that selected the fight; otherwise the lucky
            // victories of the selection would count in favour of the marked targets.
            alone += Wins<BattleRunnerInstant>(battle, team, 100);
            led += Wins<Led>(battle, team, 100);
        }
        // The minimum keeps the ratio from resting on a handful of fights. With 1200 led
        // victories, more than 1080 alone are needed.
        Assert.True(led > 1000 && alone > 0.9 * led, $"{alone} victories alone, {led} with marked targets");
    }
}
