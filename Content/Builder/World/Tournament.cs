/*
 * Searches, for each class and each kind of enemy, the enemy level at which the class wins about
 * half of its battles, then measures each hero of the class there and prints the shares as a
 * table. Tell makes the whole run; within it Won plays the battles of one hero, with units built
 * by Enemy and Hero. Since each class gets its own enemy levels, the values compare heroes within
 * a class and not across classes.
 */
using System.Globalization;
using Tarnwick.Records;

namespace Tarnwick.Content.Builder.World;

/// Compares heroes of the same class in an ordinary team against different kinds of enemies. The enemies are so strong that the heroes of a
/// class win half of their battles on average: a value above 50 is a reason to choose this hero.
static class Tournament
{
    /// <summary>
    /// For the final values only; the search makes do with 20. These are played at two levels, so
    /// one more victory moves a printed value by less than 1.
    /// </summary>
    const int Plays = 60;
    static readonly string[] company = ["tilda", "tansy", "meg"];

    /// The fourth member of the team, who is the same for all heroes.
    const string Guest = "honk";

    /// <summary>
    /// A repeated name puts that unit into the battle several times. The names are also headings of
    /// columns that are 9 characters wide.
    /// </summary>
    static readonly (string Name, string[] Units)[] fields =
    [
        ("giant", ["gnaw"]),
        ("crowd", ["brackle", "sackjack", "brackle", "sackjack"]),
        ("armour", ["beadle", "honk", "beadle", "honk"]),
        ("healers", ["honk", "gutter", "gutter", "gutter"]),
        ("hunters", ["blothound", "blothound", "blothound", "blot"]),
        ("curses", ["isaura", "tuft", "cinderjaw", "ansel"]),
        ("heroes", ["dorabel", "wren", "vitra", "moira"]),
    ];

    public static void Tell(WorldBuilder world, int level, TextWriter output)
    {
        // Current is static and still points to this world's catalogue after the run.
        GameDataManager.Current = world.Catalogue;
        world.Catalogue.Init();
        var arena = new Arena(world.Catalogue);
        var growth = world.Growth;
        var heroes = world.All<PlayableUnitData>().ToList();
        var results = new Dictionary<(PlayableUnitData, string), double>();
        foreach (var rivals in heroes.GroupBy(h => h.classMask))
        foreach (var (name, units) in fields)
        {
            // The search takes it that the class wins more than half at low and not at high,
            // without trying these first two bounds. For level 10 it starts with 1 and 80, tries
            // 40, and ends with two neighbouring levels.
            var (low, high) = (1, 8 * level);
            while (high - low > 1)
            {
                var middle = (low + high) / 2;
                if (rivals.Average(h => Won(h, units, middle, 20)) > 0.5)
                    low = middle;
                else
                    high = middle;
            }
            // The even point lies between the two levels, so both count: 0.56 at low and 0.46 at
            // high make 0.51, printed as 51.
            foreach (var hero in rivals)
                results[(hero, name)] = (Won(hero, units, low, Plays) + Won(hero, units, high, Plays)) / 2;
        }
        output.WriteLine($"{"level " + level, -11}{string.Concat(fields.Select(f => $"{f.Name, 9}"))}{"all", 9}   best against");
        foreach (var hero in heroes.OrderBy(h => h.classMask).ThenByDescending(h => fields.Average(f => results[(h, f.Name)])))
        {
            // Equal values share the first place, so a field can be named for several heroes of a
            // class.
            var best = fields.Where(f =>
                results[(hero, f.Name)] >= heroes.Where(h => h.classMask == hero.classMask).Max(h => results[(h, f.Name)])
            );
            output.WriteLine(
                string.Create(
                    CultureInfo.InvariantCulture,
                    $"{hero.name,-11}{string.Concat(fields.Select(f => $"{results[(hero, f.Name)] * 100,9:0}"))}{
                fields.Average(f => results[(hero, f.Name)]) * 100,9:0}   {string.Join(", ", best.Select(f => f.Name))}"
                )
            );
        }

        double Won(PlayableUnitData hero, string[] units, int enemyLevel, int plays)
        {
            // Companions of the hero's class make room, which also keeps a hero who belongs to the
            // company from joining twice. The guest is added after the sorting and stays last.
            var team = company
                .Select(n => world.Catalogue.names.Find<PlayableUnitData>(n)!)
                .Where(h => h.classMask != hero.classMask)
                .Append(hero)
                .OrderBy(h => h.positionPriority)
                .Select(h => (AbstractUnitConfig?)Hero(h, level))
                .Append(Enemy(world.Catalogue.names.Find<UnitData>(Guest)!, level))
                .ToList();
            var enemies = units.Select(n => Enemy(world.Catalogue.names.Find<UnitData>(n)!, enemyLevel)).ToList();
            var won = 0;
            // The seeds from 1 to plays are the same for each hero, so all of them meet the same
            // luck. The battles run in parallel on one arena, team and list of enemies, so Play
            // must leave these as they are; the shared counter needs Interlocked.
            Parallel.For(0, plays, seed =>
            {
                if (arena.Play(team, enemies, seed + 1).Won)
                    Interlocked.Increment(ref won);
            });
            return (double)won / plays;
        }

        AbstractUnitConfig? Enemy(UnitData unit, int enemyLevel) =>
            unit is PlayableUnitData hero
                ? Hero(hero, enemyLevel)
                : MobUnitConfig.Of(
                    new()
                    {
                        unitData = unit,
                        level = enemyLevel,
                        hp = growth.OfEnemy(world.FirstStats[unit.name].Health, enemyLevel),
                        attack = growth.OfEnemy(world.FirstStats[unit.name].Attack, enemyLevel),
                    }
                );
    }

    /// <summary>
    /// Tier 0 and no equipment, so that only the unit, its level and the stars that go with the
    /// level count.
    /// </summary>
    internal static PlayableUnitConfig Hero(PlayableUnitData hero, int level)
    {
        var config = new PlayableUnitConfig();
        config.Init(hero, Growth.StarsAt(level), level, 0, [], 0);
        return config;
    }
}
