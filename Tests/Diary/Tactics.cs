using Tarnwick.Content.Builder.World;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Diary;

/// How a simulated player chooses teams, and learns from defeats.
sealed class Tactics(Arena arena, Random dice)
{
    /// A hero of the usual team who can still grow is only replaced by one who is stronger by this factor.
    const double loyalty = 1.3;

    /// So many levels a hero can catch up within a day or two.
    const int reach = 25;

    /// After a defeat all teams of so many heroes are compared in simulated battles.
    const int candidates = 7;

    /// The number of simulated battles for each team.
    const int firstTrials = 2;

    /// So many of the best teams are compared again.
    const int finalists = 5;

    /// The number of further battles for each of these.
    const int finalTrials = 10;

    /// After so many defeats the next team is chosen.
    const int defeatsPerTeam = 2;

    /// For each lost battle the number of defeats since the last victory, and the team for the next attempt.
    readonly Dictionary<BattleData, (int Defeats, List<PlayableUnitData> Plan)> lost = [];
    List<PlayableUnitData> usual = [];

    /// The four heroes who are upgraded first: a Defender, a Support, and the strongest others. They are compared at the same level, as far
    /// as their stars allow it and as they can catch up soon.
    public List<PlayableUnitConfig> Usual(IReadOnlyCollection<PlayableUnitConfig> heroes)
    {
        var top = heroes.Max(h => h.level) + 3;
        var team = Choose(heroes, h => Soon(h).GetPower() * (usual.Contains(h.unitData!) && h.level < CapOf(h) ? loyalty : 1));
        usual = Names(team);
        return team;

        PlayableUnitConfig Soon(PlayableUnitConfig h) => Grown(h, Math.Min(CapOf(h), Math.Min(h.level + reach, top)));
    }

    /// The team that shows the most power today.
    public static List<PlayableUnitConfig> Strongest(IReadOnlyCollection<PlayableUnitConfig> heroes) => Choose(heroes, h => h.GetPower());

    /// The strongest team. After a defeat it is the team with the best chance in simulated battles, as experienced players would choose.
    public List<PlayableUnitConfig> Against(BattleData battle, List<PlayableUnitConfig> heroes)
    {
        if (!lost.TryGetValue(battle, out var known))
            return Strongest(heroes);
        if ((known.Defeats - 1) % defeatsPerTeam == 0)
            lost[battle] = known = (known.Defeats, Names(Counter(battle, heroes)));
        return InOrder(heroes.Where(h => known.Plan.Contains(h.unitData!)));
    }

    public void Learn(BattleData battle, bool won)
    {
        if (won)
            lost.Remove(battle);
        else
            lost[battle] = lost.TryGetValue(battle, out var known) ? (known.Defeats + 1, known.Plan) : (1, []);
    }

    List<PlayableUnitConfig> Counter(BattleData battle, List<PlayableUnitConfig> heroes) =>
        Teams([.. heroes.OrderByDescending(h => h.GetPower()).Take(candidates)], GameConstants.maxUnitsPerTeam)
            .Select(InOrder)
            .OrderByDescending(team => Promise(team, battle, firstTrials))
            .Take(finalists)
            .MaxBy(team => Promise(team, battle, finalTrials))!;

    /// Chooses a team that wins sometimes over one that always loses narrowly.
    double Promise(List<PlayableUnitConfig> team, BattleData battle, int fights) =>
        Enumerable
            .Range(0, fights)
            .Select(_ => arena.Play(team, battle, dice.Next(1, int.MaxValue)))
            .Sum(outcome => outcome.Won ? 1 : -outcome.Left);

    /// All combinations of this size, or all heroes if there are not more.
    static IEnumerable<List<PlayableUnitConfig>> Teams(List<PlayableUnitConfig> heroes, int size) =>
        size == 0 || heroes.Count <= size
            ? [heroes[..Math.Min(size, heroes.Count)]]
            : Teams(heroes[1..], size - 1).Select(rest => rest.Prepend(heroes[0]).ToList()).Concat(Teams(heroes[1..], size));

    static List<PlayableUnitConfig> Choose(IReadOnlyCollection<PlayableUnitConfig> heroes, Func<PlayableUnitConfig, double> worth)
    {
        var best = heroes.OrderByDescending(worth).ToList();
        var needed = new[] { ClassEnum.Defender, ClassEnum.Support }
            .Select(c => best.Find(h => (h.unitData!.classMask & c) != 0))
            .OfType<PlayableUnitConfig>();
        return InOrder(needed.Concat(best).Distinct().Take(GameConstants.maxUnitsPerTeam));
    }

    static List<PlayableUnitConfig> InOrder(IEnumerable<PlayableUnitConfig> team) => [.. team.OrderBy(h => h.unitData!.positionPriority)];

    static List<PlayableUnitData> Names(List<PlayableUnitConfig> team) => team.ConvertAll(h => h.unitData!);

    /// The heroes whose levels are raised. The temple lends the level of the fourth one.
    public static List<PlayableUnitConfig> Lenders(IEnumerable<PlayableUnitConfig> team, IReadOnlyCollection<PlayableUnitConfig> heroes) =>
        [
            .. team.Concat(heroes.OrderByDescending(h => h.level))
                .Where(h => !h.IsLinkedLvl)
                .DistinctBy(h => h.unitData)
                .Take(GameConstants.linkedLvlCount),
        ];

    /// The best hero for a free niche of the temple, among those who are not upgraded and not in the usual team.
    public PlayableUnitConfig? Guest(IReadOnlyCollection<PlayableUnitConfig> heroes) =>
        heroes
            .Where(h => !h.IsLinkedLvl)
            .OrderByDescending(h => h.level)
            .Skip(GameConstants.linkedLvlCount)
            .Where(h => !usual.Contains(h.unitData!))
            .MaxBy(h => h.star);

    public static PlayableUnitConfig Grown(PlayableUnitConfig hero, int level)
    {
        var copy = new PlayableUnitConfig();
        copy.Init(hero.unitData, hero.star, Math.Max(level, hero.GetLevel()), hero.tier, [.. hero.equippedSlots], 0);
        return copy;
    }

    public static int CapOf(PlayableUnitConfig hero) => UnitStatsHelpers.GetUnitMaxAllowedLevel(hero.star);
}
