using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Content.Builder.World;

/// Whom a made-up player sends into battle, and what defeats teach. Those who keep a diary (`Tests/Diary`) think in the same way.
sealed class Tactics(Arena arena, Random dice)
{
    /// Who is in stays in until somebody is clearly better.
    const double loyalty = 1.15;

    /// After a defeat the teams of so many heroes are thought through, each in so many imagined fights, and the most promising ones once more.
    /// What comes of it holds for so many defeats.
    const int candidates = 7,
        thoughts = 2,
        promising = 5,
        secondThoughts = 10,
        patience = 2;

    /// How often each battle was lost since it was won, and who is to win it.
    readonly Dictionary<BattleData, (int Defeats, List<PlayableUnitData> Plan)> lost = [];
    List<PlayableUnitData> usual = [];

    /// The four who are raised first: one to stand in front, one to heal, and the strongest others, by what they would be once they had caught up.
    public List<PlayableUnitConfig> Usual(IReadOnlyCollection<PlayableUnitConfig> heroes)
    {
        var top = heroes.Max(h => h.level) + 3;
        var team = Choose(heroes, h => Grown(h, Math.Min(CapOf(h), top)).GetPower() * (usual.Contains(h.unitData!) ? loyalty : 1));
        usual = Names(team);
        return team;
    }

    /// The usual team, until it has lost. Then whoever is likely to win this battle, as somebody would find out who reads what everybody can do.
    public List<PlayableUnitConfig> Against(BattleData battle, List<PlayableUnitConfig> heroes, bool isRestricted)
    {
        if (!lost.TryGetValue(battle, out var known))
            return isRestricted ? Choose(heroes, h => h.GetPower()) : Usual(heroes);
        if ((known.Defeats - 1) % patience == 0)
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
            .OrderByDescending(team => Promise(team, battle, thoughts))
            .Take(promising)
            .MaxBy(team => Promise(team, battle, secondThoughts))!;

    /// A victory now and then is worth more than always falling a little short.
    double Promise(List<PlayableUnitConfig> team, BattleData battle, int fights) =>
        Enumerable
            .Range(0, fights)
            .Select(_ => arena.Play(team, battle, dice.Next(1, int.MaxValue)))
            .Sum(outcome => outcome.Won ? 1 : -outcome.Left);

    /// Every choice of so many; everybody where there are no more.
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

    /// Who is raised. Whoever borrows a level in the temple has that of the fourth of these.
    public static List<PlayableUnitConfig> Lenders(IEnumerable<PlayableUnitConfig> team, IReadOnlyCollection<PlayableUnitConfig> heroes) =>
        [
            .. team.Concat(heroes.OrderByDescending(h => h.level))
                .Where(h => !h.IsLinkedLvl)
                .DistinctBy(h => h.unitData)
                .Take(GameConstants.linkedLvlCount),
        ];

    /// Who moves into a free niche of the temple: the best of those who would be left behind. Whoever fights anyway lends.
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
