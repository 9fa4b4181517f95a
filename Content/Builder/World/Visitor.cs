using Tarnwick.Records;

namespace Tarnwick.Content.Builder.World;

/// The habits of a simulated player: the hours between visits, which repeat, and the activities besides the story.
sealed record Habit(
    string Name,
    int[] Hours,
    bool Errands = false,
    bool Wishes = false,
    bool OtherRoads = false,
    bool Fairs = false,
    int CastleFloors = 0
)
{
    public static readonly IReadOnlyList<Habit> All =
    [
        new("daily", [12], Errands: true, Wishes: true, OtherRoads: true, CastleFloors: 4),
        new("twice a week", [72, 96], Errands: true, Wishes: true, OtherRoads: true, CastleFloors: 3),
        new("only story", [12]),
        new("everything", [8], Errands: true, Wishes: true, OtherRoads: true, Fairs: true, CastleFloors: 5),
    ];
}

/// A simulated player with a habit. Prices, yields, limits and odds come from the records, and all battles run in auto mode. This file has
/// the visits and battles, the others income and expenses.
sealed partial class Visitor
{
    /// After so many defeats the player gives up for this visit.
    const int Patience = 2;

    const int OpensOtherModes = 5;

    readonly GameDataManager world;
    readonly Arena arena;
    readonly Habit habit;
    readonly Random dice;
    readonly List<BattleData> story;
    readonly List<BattleData> beanstalk;
    readonly List<BattleData> mirrors;
    readonly List<MiningEventData> mines;
    readonly Dictionary<BattleData, int> wins = [];
    readonly Dictionary<BattleData, int> stars = [];
    readonly Dictionary<BattleData, int> playsToday = [];
    readonly Tactics tactics;
    int towers;
    int visits;

    public double Day { get; private set; }
    public Dictionary<BattleData, double> FirstWin { get; } = [];

    /// The heroes who won each battle first, as they were at that time.
    public Dictionary<BattleData, IReadOnlyList<PlayableUnitConfig>> FirstTeam { get; } = [];

    /// The player's level at that time.
    public Dictionary<BattleData, int> FirstLevel { get; } = [];

    /// All heroes of the player at that time.
    public Dictionary<BattleData, IReadOnlyList<PlayableUnitConfig>> FirstHousehold { get; } = [];

    public Visitor(WorldBuilder builder, Arena arena, Habit habit, int seed)
    {
        world = builder.Catalogue;
        this.arena = arena;
        this.habit = habit;
        dice = new(seed);
        tactics = new(arena, dice);
        story = Battles(BattleModeEnum.NORMAL);
        beanstalk = Battles(BattleModeEnum.MAGIC_BEAN);
        mirrors = Battles(BattleModeEnum.MIRROR);
        mines = [.. builder.All<MiningEventData>().OrderBy(m => m.schedulerId)];
        missions =
        [
            .. builder
                .All<MissionListData>()
                .Where(m =>
                    m.name == "achievements"
                    || habit.Errands && m.name is "daily" or "weekly" or "season"
                    || habit.Fairs && m.name.EndsWith("-errands") && m.name != "golden-errands"
                ),
        ];
        fairs = [.. builder.All<SpecialEventData>().OrderBy(e => e.schedulerId)];
        var start = world.GetStart();
        foreach (var hero in start.heroes)
            Welcome(hero.unitData!);
        foreach (var item in start.items)
            Earn(item.item, item.quantity);

        List<BattleData> Battles(BattleModeEnum mode) => [.. world.GetRegionList(mode)!.regionList.SelectMany(r => r.GetBattleDatas())];
    }

    public void Live(int untilDay)
    {
        if (visits == 0)
        {
            // On the first evening the player comes back after an hour.
            Visit(0, true);
            Visit(1, false);
        }
        while (Day < untilDay)
        {
            var hours = habit.Hours[visits++ % habit.Hours.Length];
            var today = Math.Floor(Day);
            Day += hours / 24.0;
            Visit(hours, Math.Floor(Day) > today);
        }
    }

    void Visit(int hours, bool newDay)
    {
        // The lent level belongs to the thread, which simulates several players.
        LendLevels();
        if (newDay)
            BeginDay();
        GatherFromTowers(hours);
        if (habit.Wishes)
            Buy("free-dip");
        TakeLeftovers();
        Spend();
        Climb(story, Patience);
        // On the first evening there is only the story.
        if (habit.OtherRoads && Day > 0 && Won(OpensOtherModes))
        {
            Climb(beanstalk, 1);
            foreach (var mirror in mirrors.AsEnumerable().Reverse())
                PlayMirror(mirror);
            if (newDay)
                PlayMine(mines[(int)Day % mines.Count]);
            if (newDay && castleWeek != (int)Day / 7)
            {
                castleWeek = (int)Day / 7;
                ClimbCastle("moonwatch", habit.CastleFloors);
            }
            if (habit.Fairs)
                VisitFair(hours);
        }
        // Errands need victories: first in battles with fewer than three stars, then in the last one.
        if (habit.Errands)
            for (
                var fights = 0;
                fights < 2 && (story.Find(b => stars.GetValueOrDefault(b, 3) < 3) ?? story.LastOrDefault(wins.ContainsKey)) is { } again;
                fights++
            )
                Fight(again, "story");
        ClaimMissions();
        Spend();
    }

    /// The longest time between two victories of the story, including a battle that is not won yet.
    public (double Days, string Before) LongestWait
    {
        get
        {
            var way = story.Where(b => b.nodeType != BattleNodeEnum.Type.SPOT_STAR).ToList();
            return way.Select(
                    (b, i) => (FirstWin.GetValueOrDefault(b, Day) - (i == 0 ? 0 : FirstWin.GetValueOrDefault(way[i - 1], Day)), b.name)
                )
                .MaxBy(w => w.Item1);
        }
    }

    bool Won(int battle) => wins.Keys.Any(b => b.internalId == battle);

    bool IsOpen(BattleData battle) =>
        battle.unlockConditions.TrueForAll(c => wins.ContainsKey(c.GetBattle()!) && (!c.require3Stars || stars[c.GetBattle()!] == 3))
        && (
            battle.nodeType != BattleNodeEnum.Type.SPOT_STAR
            || stars.Where(s => s.Key.regionDataId == battle.regionDataId).Sum(s => s.Value) >= battle.numUnlockStars
        );

    void Climb(List<BattleData> road, int patience)
    {
        while (patience > 0 && road.Find(b => !wins.ContainsKey(b) && IsOpen(b) && b.nodeType != BattleNodeEnum.Type.SPOT_STAR) is { } next)
            if (Fight(next, road == story ? "story" : "beanstalk"))
                Spend();
            else
                patience--;
        if (road.Find(b => !wins.ContainsKey(b) && IsOpen(b)) is { } aside)
            Fight(aside, "story");
    }

    void PlayMirror(BattleData mirror)
    {
        while (
            IsOpen(mirror) && playsToday.GetValueOrDefault(mirror) < mirror.GetInstantModeConfig()!.NumPlaysPerDay && CanPay(mirror.costs)
        )
        {
            playsToday[mirror] = playsToday.GetValueOrDefault(mirror) + 1;
            Pay(mirror.costs, "Glassmere");
            if (!Fight(mirror, "Glassmere"))
                return;
        }
    }

    /// Begins at the deepest open place, and moves up after each defeat.
    void PlayMine(MiningEventData mine)
    {
        var depth = mine.Battles.Count - 1;
        for (var tries = mine.tryCount; tries > 0 && depth >= 0; )
            if (!IsOpen(mine.Battles[depth]))
                depth--;
            else if (tries-- > 0 && !Fight(mine.Battles[depth], "mines"))
                depth--;
    }

    bool Fight(BattleData battle, string where)
    {
        var allowed = heroes.FindAll(h =>
            battle.restrictions.Validate(h.unitData!.classMask, h.unitData.raceMask, h.unitData.unitNameReference)
        );
        var team = tactics.Against(battle, allowed, battle.HasRestrictions);
        var outcome = arena.Play(team, battle, dice.Next(1, int.MaxValue));
        tactics.Learn(battle, outcome.Won);
        if (!outcome.Won)
            return false;
        var first = !wins.ContainsKey(battle);
        wins[battle] = wins.GetValueOrDefault(battle) + 1;
        stars[battle] = Math.Max(stars.GetValueOrDefault(battle), Math.Clamp(3 - outcome.Fallen, 1, 3));
        if (first)
        {
            (FirstWin[battle], FirstTeam[battle]) = (Day, [.. team.Select(h => Tactics.Grown(h, h.level))]);
            FirstLevel[battle] = level;
            FirstHousehold[battle] = [.. heroes.Select(h => Tactics.Grown(h, h.level))];
            if (battle.mode == BattleModeEnum.NORMAL && battle.nodeType == BattleNodeEnum.Type.CASTLE)
                towers++;
        }
        foreach (var loot in battle.loots)
            Take(loot, first, where);
        Did(MissionObjectiveType.CLEAR_BATTLE_IN_MODE, (int)battle.mode);
        return true;
    }
}
