using Tarnwick.Engine;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Records;

/// The enemies in a room of a castle, and their strength. Each room has its own seed, so a run always finds the same enemies there. All
/// arithmetic is in single precision and in this order, because the game and the server must get the same result.
public static class CastleEnemies
{
    /// How many levels a unit rises before it is the next one's turn.
    const int upOfUnits = 5;

    /// The strength of the player's best heroes when the run begins. The enemies are measured by it.
    public static long StrengthOf(IEnumerable<PlayableUnitConfig> heroes, CastleData castle) =>
        heroes.Select(h => (long)h.GetPower()).OrderDescending().Take(castle.powerCoefficients.numberOfAverageUnitLevel).Sum();

    /// Floors and columns count from 0, cells from 1.
    public static int SeedOf(long castleSeed, int floor, int column, int cellId) =>
        unchecked((int)castleSeed + floor * 100 + column * 1000 * cellId + 100);

    /// The enemies where the player stands.
    public static (List<PlayableUnitConfig> Units, int Target, int Power) Of(CastleData castle, AccountCastle run)
    {
        var (floor, column) = (run.GetFloorId(), run.GetCurrentColumn());
        var seed = SeedOf(run.castleSeed, floor, column, run.currentPosition.cell);
        return Of(castle, run.GetRoom(), seed, floor, run.GetColumnCompletedCountInPreviousFloors(), column, run.playerPowerAtStart);
    }

    /// Empty for rooms without a fight. <paramref name="columnsBefore"/> is the number of columns on all floors below.
    public static (List<PlayableUnitConfig> Units, int Target, int Power) Of(
        CastleData castle,
        CastleCellType type,
        int seed,
        int floor,
        int columnsBefore,
        int column,
        long startingPower
    )
    {
        var rules = castle.powerCoefficients;
        var (coefficient, group) =
            type.Room.Battle is { } battle ? (rules.GetCoeff(battle), castle.GetCastleBattleData(floor, battle).units)
            : type == CastleCellType.MERCENARY_CAMP ? (rules.mercenaryHireCoeff, castle.mercenariesList)
            : (0, null);
        RandomHelper.SetDetermenisticSeed(seed);
        var power = rules.startingPowerCoeff * startingPower * coefficient;
        if (power == 0 || group == null)
            return ([], 0, 0);
        var chance = (float)RandomHelper.GetNextDeterministicDouble();
        var units = GetCastleUnits(seed, group, true);
        power += power * (column + columnsBefore) * rules.positionIncrementCoeff;
        power += power * ((chance - 0.5f) * 2 * rules.powerRandomRangeCoeff / 100);
        var target = (int)power;
        var reached = UpUnitList(units, target);
        return ([.. units.OrderBy(u => u.unitData!.positionPriority)], target, reached);
    }

    /// Draws up to four different units.
    public static List<PlayableUnitConfig> GetCastleUnits(int seed, MetaLootGroupData group, bool excludeDupplicate)
    {
        RandomHelper.SetDetermenisticSeed(seed);
        var units = new List<PlayableUnitConfig>();
        var banned = new List<LootGroupData>();
        for (var i = 0; i < GameConstants.maxUnitsPerTeam; i++)
        {
            var drawn = group.GetLootGroup(banned);
            if (drawn != null && excludeDupplicate)
                banned.Add(drawn);
            if (drawn is not { quantity: > 0, itemData: UnitItemData item })
                continue;
            if (item.GetPlayableUnitData() is not { } data)
            {
                Log.Error($"Data incorrect for item {item.name}");
                continue;
            }
            var unit = new PlayableUnitConfig { unitData = data };
            unit.Init();
            units.Add(unit);
        }
        return units;
    }

    /// Raises the enemies' levels in turn until the team's power is as close to the target as possible. Returns that power.
    public static int UpUnitList(IReadOnlyList<PlayableUnitConfig> units, int target)
    {
        var power = UnitStatsHelpers.ComputePlayerTeamPower(units);
        while (units.Count > 0 && power < target)
        {
            var before = power;
            foreach (var unit in units)
                for (var steps = 0; steps < upOfUnits; )
                {
                    var (level, star) = (unit.level, unit.star);
                    if (unit.IsNotMaxLevel() || star >= GameConstants.maxStarLevel)
                    {
                        unit.IncreaseLevel();
                        steps++;
                    }
                    else
                        unit.IncreaseStarLevel();
                    var raised = UnitStatsHelpers.ComputePlayerTeamPower(units);
                    if (raised < target)
                    {
                        power = raised;
                        continue;
                    }
                    if (target - power >= raised - target)
                        return raised;
                    unit.UpdateStats(star, level, 0, [], 0);
                    return UnitStatsHelpers.ComputePlayerTeamPower(units);
                }
            // All have reached their highest level.
            if (power == before)
                break;
        }
        return power;
    }
}
