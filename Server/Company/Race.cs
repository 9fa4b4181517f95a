using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Server.Company;

/// How readers gain points in an event, with the energy, battles and rewards of a player.
/// Points are added visit by visit, so that boards change over time.
abstract class Race
{
    readonly int opensAfter;
    readonly List<float> boosts;

    /// The position of each battle in the story, from 1.
    protected IReadOnlyDictionary<int, int> Story { get; }

    /// How well a reader does in this event, from 0 to 1.
    protected static double Luck(Reader reader, DateTime start) => Fate.Of(reader.Id, 40, start.Ticks);

    protected Race(GameDataManager world, RulesEventData e)
    {
        var battles = world.GetRegionList(BattleModeEnum.NORMAL)?.regionList.SelectMany(r => r.battleDataIds) ?? [];
        Story = battles.Index().ToDictionary(b => b.Item, b => b.Index + 1);
        opensAfter = PlaceOf(e.eventSharedData.unlockCondtion);
        boosts = [.. e.eventSharedData.eventScore.eventBoost.Where(b => b.itemData == e.ScoreItem).Select(b => b.multiplier)];
    }

    /// Some readers have heroes whom the event favours.
    protected double Boost(Reader reader) => 1 + boosts.Where((_, place) => Fate.Of(reader.Id, 42, place) < 0.5).Sum();

    public static Race Of(GameDataManager world, RulesEventData e) =>
        e switch
        {
            SpecialEventData special => new FairRace(world, special),
            HeroEventData hero => new CastleRace(world, hero),
            _ => throw new ArgumentException($"Nobody races in {e.name}"),
        };

    protected int PlaceOf(GlobalUnlockCondition? condition) =>
        condition?.battleToUnlock is { } battle ? Story.GetValueOrDefault(battle.internalId) : 0;

    protected static int Points(IEnumerable<Loot> loots, ItemData? score) =>
        loots
            .Where(l => !l.isFirstLoot)
            .Select(l => l.GetLootData())
            .OfType<SimpleLootData>()
            .Where(l => l.itemData == score)
            .Sum(l => l.quantity);

    /// The points of a reader at a time; 0 if the event is locked for the reader.
    public long Score(Reader reader, DateTime start, DateTime now)
    {
        var battles = reader.Growth(start).battles;
        return battles < opensAfter ? 0 : Score(reader, battles, start, now);
    }

    protected abstract long Score(Reader reader, double battles, DateTime start, DateTime now);
}

/// Each visit spends the energy on the best battle that the reader can win.
sealed class FairRace : Race
{
    readonly List<(int OpensAfter, int Points)> levels = [];
    readonly int limit;
    readonly int refillTime;

    public FairRace(GameDataManager world, SpecialEventData e)
        : base(world, e)
    {
        (limit, refillTime) = (e.energyConfig.Limit, Math.Max(1, e.energyConfig.refillTime));
        foreach (var difficulty in e.difficulties)
        foreach (var (place, battle) in difficulty.region.GetBattleDatas().Index())
            levels.Add(
                (
                    PlaceOf(difficulty.condition) + place,
                    (Points(battle.loots, e.ScoreItem) + EventPoints.Worth(UnitStatsHelpers.ComputeEnemyTeamPower(battle.GetEnemyList())))
                        / Math.Max(1, battle.costs.Sum(c => c.quantity))
                )
            );
    }

    protected override long Score(Reader reader, double battles, DateTime start, DateTime now)
    {
        var luck = Luck(reader, start);
        var points = levels.Where(l => l.OpensAfter <= battles * (0.7 + 0.3 * luck)).Select(l => l.Points).DefaultIfEmpty().Max();
        var (wins, last) = (0L, DateTime.MinValue);
        foreach (var (time, _) in reader.Visits(start, now))
        {
            var energy = Math.Min(limit, (time - last).TotalMinutes / refillTime);
            wins += (long)(energy * (0.5 + 0.5 * luck));
            last = time;
        }
        return wins * (long)(points * Boost(reader));
    }
}

/// Each visit climbs a few rooms, until the enemies are too strong.
sealed class CastleRace : Race
{
    /// The rooms of each column: their points, and how strong their enemies are compared with the reader.
    readonly List<List<(int Points, float Strength)>> rooms = [];
    readonly List<int> difficulties;
    readonly CastleData castle;
    readonly PlayableUnitData somebody;

    public CastleRace(GameDataManager world, HeroEventData e)
        : base(world, e)
    {
        difficulties = [.. e.difficulties.Select(d => d.scoreBoost).DefaultIfEmpty()];
        (castle, somebody) = (e.castleData, world.GetPlayableUnitDataList().Values.First());
        var rules = castle.powerCoefficients;
        foreach (var floor in castle.floorDatas)
        foreach (var column in CastleRooms.Read(floor.mapString).Skip(1))
            rooms.Add([.. column.Select(type => (Points(floor.GetLootsOfRoom(type), e.ScoreItem), StrengthOf(type)))]);

        float StrengthOf(CastleCellType type) => type.Room.Battle is { } battle ? rules.startingPowerCoeff * rules.GetCoeff(battle) : 0;
    }

    /// The power of a team as far as the reader's.
    long StrengthOf(Reader reader, DateTime start)
    {
        var growth = reader.Growth(start);
        var hero = new PlayableUnitConfig();
        hero.Init(somebody, Math.Max(somebody.initialStarLevel, (int)growth.star), Math.Max(1, (int)growth.heroLevel), 0, [], 0);
        return CastleEnemies.StrengthOf(Enumerable.Repeat(hero, GameConstants.maxUnitsPerTeam), castle);
    }

    protected override long Score(Reader reader, double battles, DateTime start, DateTime now)
    {
        var luck = Luck(reader, start);
        var climbed = 0.0;
        foreach (var (time, _) in reader.Visits(start, now))
            climbed += 0.5 + 2 * Fate.Of(reader.Id, 41, time.Ticks);
        var reach = (int)Math.Min(climbed, rooms.Count * (0.4 + 0.8 * luck));
        var difficulty = (int)(difficulties.Count * battles * (0.5 + 0.5 * luck) / Math.Max(1, Story.Count));
        var boost = Boost(reader) * (100 + difficulties[Math.Min(difficulty, difficulties.Count - 1)]) / 100;
        var strength = StrengthOf(reader, start);
        return rooms
            .Take(reach)
            .Select((column, place) => Fate.Pick(column, reader.Id, start.Ticks, place))
            .Sum(room => (long)((room.Points + EventPoints.Worth((int)(room.Strength * strength))) * boost));
    }
}
