/*
 * Climbs a castle as a loop over the run that the account holds: ClimbCastle starts it, then takes
 * the step that the run calls for, a blessing, a battle or a move, until a step fails or the
 * castle is completed. FightInRoom sees to the heroes' health, calculates the battle in the arena
 * and reports what both sides have left. MoveOn reads the castle's code to pick the next cell and
 * notes finished floors. RunOf decides whether there is a run at all, so each step depends on the
 * castle's schedule. Events with a hero send their own castles through the same loop.
 */
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Diary;

/// Castles, room by room, as far as health and tea last. A later visit continues the climb.
sealed partial class Life
{
    /// With less health on average, in percent, the heroes drink tea before a battle.
    const float healthForTea = 45;

    /// With less health, and without tea, the climb ends for this visit.
    const float healthForBreak = 30;

    public static string FloorOf(CastleData castle, int floor) => $"{castle.name}, floor {floor}";

    void ClimbCastle() => ClimbCastle(World.castleId);

    /// <summary>
    /// Also false while no run belongs to the present opening, because RunOf then gives null.
    /// </summary>
    bool IsCastleDone => RunOf(World.castleId)?.IsCompleted() == true;

    /// <summary>
    /// A stored run counts only if it was started in the opening that is running now. If the castle
    /// is closed, the Id is null and equals no event, so an old run is ignored, too.
    /// </summary>
    AccountCastle? RunOf(int castle) =>
        Me.accountCastleManager.accountCastleMap.GetValueOrDefault(castle) is { } run
        && look.Open(ScheduleKind.Castle, castle)?.Id == run.schedulerEventId
            ? run
            : null;

    void ClimbCastle(int id)
    {
        var castle = World.registryCastleData.Find(id)!;
        if (Ask(Calls.StartCastle, new() { castleId = id }) == null)
            return;
        // The run is looked up again for each step, so the loop sees what the last call changed
        // and ends when the castle closes.
        while (RunOf(id) is { } run)
        {
            // Blessings come before battles and moves, so a card that is still waiting helps in
            // the next fight. Of the cards, the one with the highest powerValue is taken.
            if (run.chooseOneBlessingList is { Count: > 0 } cards)
                Ask(
                    Calls.SelectBlessing,
                    new() { castleId = id, blessingId = cards.MaxBy(c => World.registryBlessingData.Find(c)!.powerValue) }
                );
            else if (run.lastCastleBattle.lastBattleUnfinished)
            {
                if (!FightInRoom(castle, run))
                    return;
            }
            else if (run.IsCompleted() || !MoveOn(castle, run))
                return;
        }
    }

    /// Chooses the easiest of the next rooms, if possible one without a battle.
    bool MoveOn(CastleData castle, AccountCastle run)
    {
        var (code, at) = (CastleCode.Read(run.castleCode)!, run.currentPosition);
        if (at.line == code.ColumnsOf(at.floor - 1))
            return Move(castle, new(at.floor + 1, 1, 1), CastleCellType.START_NODE);
        // Keeps the connected cells of the next column whose rooms are not closed. The sort is
        // stable, so among equal rooms the lowest cell wins.
        var ways = Enumerable
            .Range(1, code.CellsIn(at.floor - 1, at.line))
            .Where(next => code.IsNext(at.floor - 1, at.line - 1, at.cell - 1, next - 1))
            .Select(next => (Cell: next, Type: code.CellAt(at.floor - 1, at.line, next - 1)!.Value))
            .Where(way => !way.Type.Room.IsClosed)
            .OrderBy(way => way.Type.Room.Battle)
            .ToList();
        if (ways.Count == 0)
            return false;
        var (cell, type) = ways[0];
        var hasMoved = Move(castle, new(at.floor, cell, at.line + 1), type);
        // The chest at the end marks a floor as done. Castles of events get these notes as well,
        // but Notes.Climb counts the main castle alone.
        if (hasMoved && type == CastleCellType.FLOOR_END_CHEST)
        {
            Notes.New(castle.name, at.floor == code.FloorCount ? "the roof" : $"floor {at.floor}");
            Notes.Reach(FloorOf(castle, at.floor));
            if (castle.internalId == World.castleId)
                Notes.Climb(at.floor);
        }
        return hasMoved;
    }

    /// <summary>
    /// The call carries the type of the target cell as its action, so the type must match the
    /// position. A null answer means that the heroes stay where they are.
    /// </summary>
    bool Move(CastleData castle, CastlePosition to, CastleCellType type) =>
        Ask(
            Calls.MoveToCell,
            new()
            {
                castleId = castle.internalId,
                castlePosition = to,
                actionData = new() { actionId = (int)type },
            }
        ) != null;

    /// False if the heroes are too weak to continue.
    bool FightInRoom(CastleData castle, AccountCastle run)
    {
        // The count is tested before the average, because an empty team has no average. At 40
        // percent the heroes ask for tea, but without it they still fight if they are at least
        // three; at 25 percent they stop.
        var team = TeamInCastle(run);
        if (team.Count < GameConstants.maxUnitsPerTeam || team.Average(h => h.startingHpPercentage) < healthForTea)
        {
            // Buys tea only while the free one is still to come and none is left.
            if (habit.OnlyCastles && run.freePotionRefreshTime > Facts.ServerTime && Has("moon-tea") == 0)
                Buy("moon-tea-pot");
            // Tea changes the health, so run and team are both read again before the fight.
            if (Ask(Calls.UsePotion, new() { castleId = castle.internalId }) != null)
                (run, team) = (RunOf(castle.internalId)!, TeamInCastle(RunOf(castle.internalId)!));
            else if (team.Count < 3 || team.Average(h => h.startingHpPercentage) < healthForBreak)
                return false;
        }
        // Enemies start with the health that the last battle left them, found by their index. One
        // without an entry starts at 100 percent.
        var (enemies, _, power) = CastleEnemies.Of(castle, run);
        foreach (var (enemy, i) in enemies.Select((e, i) => (e, i)))
            enemy.startingHpPercentage = run.lastCastleBattle.mapEnemyHp.GetValueOrDefault(i, 100);
        // In the order of the team, which the update after the battle relies on. The same list
        // goes out with the start and, with new values, with the end.
        var health = team.ConvertAll(h => new UnitBattleData { id = h.unitData!.internalId, currentHp = h.startingHpPercentage });
        if (Ask(Calls.StartCastleBattle, new() { castleId = castle.internalId, listUnitHp = health }) is not { } started)
            return false;
        // The opponents are set on a copy, so that the battle in the world's list is not the one
        // that changes.
        var battle = World.GetBattleDataList().Values.First(b => b.mode == BattleModeEnum.CASTLE).Copy();
        battle.SetEnemies(enemies);
        var runner = arena.Fight(
            new()
            {
                battle = battle,
                playerUnitList = team,
                blessings =
                [
                    .. run.blessingList.Select(World.registryBlessingData.Find).OfType<BlessingData>(),
                    .. Facts.GetScheduledBlessings(BattleModeEnum.CASTLE, -1),
                ],
                initialUltimateGauge = run.potionUsed ? GameConstants.ultimateSkillGaugeSize : run.lastCastleBattle.ultimate,
                battleToken = started.battleToken,
            },
            out var result
        );
        foreach (var (unit, left) in health.Zip(HealthOf(runner, 0, team.Count)))
            unit.currentHp = left;
        // Defeats are reported as well, with the health of both sides. The enemies' health is
        // keyed by the same index that is read before the battle.
        Ask(
            Calls.EndCastleBattle,
            new()
            {
                castleId = castle.internalId,
                battleToken = started.battleToken,
                isVictory = result.victory,
                turns = result.turnCount,
                enemyPower = power,
                listUnitHp = health,
                mapEnemyHp = HealthOf(runner, 1, enemies.Count).Select((hp, i) => (hp, i)).ToDictionary(e => e.i, e => e.hp),
                ultimate = runner.GetPlayers()[0].BattleLibPlayer.ultimateSkillEnergy,
            }
        );
        // A defeat before the limit of turns still returns true, so ClimbCastle can try the room
        // again with the heroes who are left.
        if (!result.victory)
            Notes.Lose($"{castle.name} floor {run.currentPosition.floor}");
        // A battle that reaches the limit of turns would repeat itself for ever.
        return result.victory || result.turnCount < BattleRunnerInstant.MostTurns;
    }

    /// The four strongest, with others in place of the fallen.
    List<PlayableUnitConfig> TeamInCastle(AccountCastle run)
    {
        // The usual team is chosen before the castle's health is written to the heroes. Its living
        // members come first, then the others by power times health: 600 at 100 percent goes
        // before 1000 at 50. The last sort only puts the chosen ones in their places.
        var first = Team();
        var heroes = Heroes();
        heroes.ForEach(h => h.startingHpPercentage = run.GetUnitHp(h.unitData!.internalId));
        return
        [
            .. heroes
                .Where(h => h.startingHpPercentage > 0)
                .OrderByDescending(h => first.Exists(f => f.unitData == h.unitData))
                .ThenByDescending(h => h.GetPower() * h.startingHpPercentage)
                .Take(GameConstants.maxUnitsPerTeam)
                .OrderBy(h => h.unitData!.positionPriority),
        ];
    }

    /// <summary>
    /// In percent, so 50 of 200 gives 25. An empty slot or a summoned fighter gives 0, which keeps
    /// the list in step with the slots.
    /// </summary>
    static IEnumerable<float> HealthOf(BattleRunnerInstant runner, int side, int count) =>
        runner
            .GetPlayers()[side]
            .GetUnitSlotList()
            .Take(count)
            .Select(slot =>
                slot.unit is { } fighter && !fighter.IsSummon()
                    ? Math.Clamp(100 * fighter.currentHp / fighter.GetTotalStats().hp, 0, 100)
                    : 0
            );
}
