/*
 * Walks one player through a castle, floor by floor and column by column. Climb picks the next
 * cell by Effort, and Enter heals there or fights until the battle is won or hopeless. Health, the
 * ultimate gauge, blessings and cups carry over from cell to cell, so an instance serves for a
 * single climb. Fight runs each battle in the arena and stores what both sides have left.
 */
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Content.Builder.World;

/// Simulates a player in a castle, with the usual four heroes, others in place of the dead, and so many cups of tea. The easy way avoids
/// battles, the hard one takes elites and chests. A lost battle is repeated while any hero is alive.
sealed class Climber(GameDataManager world, CastleData castle, Balance.Result player, int cups, bool isHard, int seed)
{
    /// With less health on average, in percent, the heroes drink tea before a battle.
    const float thirsty = 45;

    readonly Arena arena = new(world);
    /// <summary>
    /// Blessings and battle tokens share this sequence, so an additional draw changes all later
    /// ones.
    /// </summary>
    readonly Random dice = new(seed);
    readonly CastleCode code = CastleCode.Read(CastleCode.Write(castle.floorDatas.Select(f => f.mapString)))!;
    readonly List<BlessingData> blessings = [.. castle.startingBlessingList];
    /// <summary>
    /// Copies, because the climb changes the heroes' health while parallel climbs read the same
    /// player.
    /// </summary>
    readonly List<PlayableUnitConfig> household =
    [
        .. player.Household.Select(h =>
        {
            var own = new PlayableUnitConfig();
            own.Init(h.unitData, h.star, h.level, h.tier, h.equippedSlots, 0);
            return own;
        }),
    ];
    /// <summary>
    /// The team's ultimate energy after the last battle, with which the next one begins.
    /// </summary>
    float gauge;
    /// <summary>
    /// Set by tea and cleared by the next battle, which then starts with a full gauge.
    /// </summary>
    bool hasDrunk;

    public int CupsLeft { get; private set; } = cups;

    /// Living heroes, the usual ones first.
    List<PlayableUnitConfig> Team() =>
        [
            .. household
                .Where(h => h.startingHpPercentage > 0)
                .OrderByDescending(h => player.Team.Any(t => t.unitData == h.unitData))
                .ThenByDescending(h => h.GetPower() * h.startingHpPercentage)
                .Take(GameConstants.maxUnitsPerTeam)
                .OrderBy(h => h.unitData!.positionPriority),
        ];

    /// The number of completed floors.
    public int Climb()
    {
        // Enemies are measured against the household at the start, but at least against the
        // minimum for the player's level. Later deaths do not make them weaker.
        var least = world.GetJsonGameData<PlayerLevelData>(JsonGameDataType.PLAYER_LEVEL)?.Get(player.Level)?.castleInitialPower ?? 0;
        var strength = Math.Max(least, CastleEnemies.StrengthOf(household, castle));
        for (var floor = 0; floor < code.FloorCount; floor++)
        {
            var cell = 0;
            // The first column is the start and the last is not entered: of 7 columns, 1 to 5 are
            // played.
            for (var column = 1; column < code.ColumnsOf(floor) - 1; column++)
            {
                // Looks just one column ahead. Ties go to the lowest cell. The map has to offer a
                // reachable cell with an effort below 9, as MinBy throws on an empty list of
                // numbers.
                cell = Enumerable
                    .Range(0, code.CellsIn(floor, column))
                    .Where(next => code.IsNext(floor, column - 1, cell, next) && Effort(code.CellAt(floor, column, next)) < 9)
                    .MinBy(next => Effort(code.CellAt(floor, column, next)));
                // Floors count from 0, so failing on floor 2 means that 2 are completed.
                if (!Enter(floor, column, cell, strength))
                    return floor;
            }
        }
        return code.FloorCount;
    }

    /// <summary>
    /// Only the order matters, except for 9, which bars a cell. The hard way goes for chests, then
    /// elites, then standard battles, and rests last.
    /// </summary>
    int Effort(CastleCellType? type) =>
        type switch
        {
            CastleCellType.CAMP_FIRE or CastleCellType.ALCHEMIC_CIRCLE => isHard ? 3 : 0,
            CastleCellType.CHEST => isHard ? 0 : 1,
            CastleCellType.STANDARD_BATTLE => 2,
            CastleCellType.ELITE_BATTLE or CastleCellType.BOSS_BATTLE => isHard ? 1 : 3,
            _ => 9,
        };

    /// <summary>
    /// Tea also revives the dead, as it fills the health of the whole household.
    /// </summary>
    void Drink()
    {
        CupsLeft--;
        hasDrunk = true;
        household.ForEach(h => h.startingHpPercentage = 100);
    }

    /// <summary>
    /// True if the climb can go on. Chests are passed without a gain.
    /// </summary>
    bool Enter(int floor, int column, int cell, long strength)
    {
        var type = code.CellAt(floor, column, cell)!.Value;
        // A camp fire heals only the living and an alchemic circle only the dead, both up to 100.
        if (type is CastleCellType.CAMP_FIRE or CastleCellType.ALCHEMIC_CIRCLE)
            foreach (var hero in household.Where(h => h.startingHpPercentage > 0 == (type == CastleCellType.CAMP_FIRE)))
                hero.startingHpPercentage = Math.Min(
                    100,
                    hero.startingHpPercentage + (type == CastleCellType.CAMP_FIRE ? CastleData.Warmth : CastleData.Awakening)
                );
        if (type is not (CastleCellType.STANDARD_BATTLE or CastleCellType.ELITE_BATTLE or CastleCellType.BOSS_BATTLE))
            return true;
        // Drawn once, before the loop, so a repeated battle meets the same enemies with the health
        // they have left. The cell is part of the seed.
        var (enemies, _, _) = CastleEnemies.Of(
            castle,
            type,
            CastleEnemies.SeedOf(seed * 7919L, floor, column, cell + 1),
            floor,
            code.ColumnsBefore(floor),
            column,
            strength
        );
        while (true)
        {
            var team = Team();
            // A full team is checked first, so Average runs only on one. After tea the team is
            // chosen again, since the usual heroes may be back.
            if (CupsLeft > 0 && (team.Count < GameConstants.maxUnitsPerTeam || team.Average(h => h.startingHpPercentage) < thirsty))
            {
                Drink();
                team = Team();
            }
            if (team.Count == 0)
                return false;
            var end = Fight(team, enemies);
            if (!end.victory)
            {
                // Both sides heal faster than they are hurt. Without tea the next battle would end in the same way.
                if (CupsLeft == 0 && end.turnCount >= BattleRunnerInstant.MostTurns)
                    return false;
                // The dead now have no health, so the next team has others in their place.
                continue;
            }
            var kind =
                type == CastleCellType.BOSS_BATTLE ? CastleBattleType.Boss
                : type == CastleCellType.ELITE_BATTLE ? CastleBattleType.Elite
                : CastleBattleType.Standard;
            // Takes the strongest blessing on offer, or none if the draw is empty.
            if (castle.DrawBlessings(kind, dice).MaxBy(b => b.powerValue) is { } chosen)
                blessings.Add(chosen);
            return true;
        }
    }

    BattleExecutionResult Fight(List<PlayableUnitConfig> team, List<PlayableUnitConfig> enemies)
    {
        // The first castle battle serves as a frame. It is copied before it gets its enemies, as
        // the catalogue is shared by parallel climbs.
        var battle = world.GetBattleDataList().Values.First(b => b.mode == BattleModeEnum.CASTLE).Copy();
        battle.SetEnemies(enemies);
        var runner = arena.Fight(
            new()
            {
                battle = battle,
                playerUnitList = team,
                blessings = blessings,
                initialUltimateGauge = hasDrunk ? GameConstants.ultimateSkillGaugeSize : gauge,
                battleToken = dice.Next(1, int.MaxValue),
            },
            out var result
        );
        hasDrunk = false;
        gauge = runner.GetPlayers()[0].BattleLibPlayer.ultimateSkillEnergy;
        Remember(runner, 0, team);
        Remember(runner, 1, enemies);
        return result;
    }

    /// Both sides keep their health for the next battle.
    static void Remember(BattleRunnerInstant runner, int side, List<PlayableUnitConfig> units)
    {
        // Pairs slots and units by position, so both have to be in the same order. An empty slot
        // or a summoned unit means that the hero is dead. With 30 of 120 health, 25 remains.
        foreach (var (slot, unit) in runner.GetPlayers()[side].GetUnitSlotList().Zip(units))
            unit.startingHpPercentage =
                slot.unit is { } fighter && !fighter.IsSummon()
                    ? Math.Clamp(100 * fighter.currentHp / fighter.GetTotalStats().hp, 0, 100)
                    : 0;
    }
}
