/*
 * Leads a player through a castle as a chain of requests on one stored run, which Begin creates
 * once per timetable window. Move advances the position and either settles a room at once or marks
 * its battle as unfinished. StartBattle then notes team, path and a token in the account's server
 * record, and EndBattle accepts a result only against that note before it gives loot and perhaps
 * offers blessings. An unfinished battle or an open choice of blessings blocks Move. Run serves
 * calls that need the run's window still open, AnyRun those that may come late.
 */
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Tarnwick.Server.Accounts;

namespace Tarnwick.Server.Rules;

/// Runs through castles. Every answer carries the run as the call leaves it.
static partial class Castles
{
    [Rules]
    static void AddTo(Routes routes)
    {
        routes.On(Calls.StartCastle, Access.Account, (call, request) =>
        {
            // An event's castle is open while the event is played, the other one from a battle of the story on.
            if (HeroOf(call, Castle(call, request.castleId)) is { } hero)
                Events.CheckPlayed(call, hero);
            else if (
                call.Catalogue.GetBattleDataList().ContainsKey(GameConstants.modesBattleId)
                && !call.Facts.IsBattleFinished(GameConstants.modesBattleId)
            )
                throw new Refusal("CASTLE_CLOSED");
            // A repeated start within the same window returns the stored run, so it resets
            // nothing.
            return new() { castle = Begin(call, request.castleId) };
        });
        routes.On(Calls.ChooseCastleDifficulty, Access.Account, ChooseDifficulty);
        routes.On(Calls.MoveToCell, Access.Account, Move);
        routes.On(Calls.StartCastleBattle, Access.Account, StartBattle);
        routes.On(Calls.EndCastleBattle, Access.Account, EndBattle);
        routes.On(Calls.SelectBlessing, Access.Account, SelectBlessing);
        routes.On(Calls.UsePotion, Access.Account, UsePotion);
    }

    static CastleData Castle(Call call, int id) => call.Catalogue.registryCastleData.Find(id) ?? throw new Refusal("CASTLE_NOT_FOUND");

    static TimetableEntry Window(Call call, CastleData castle) =>
        call.Open(ScheduleKind.Castle, castle.internalId) ?? throw new Refusal("CASTLE_CLOSED");

    /// The run of the castle's present window; a new one if there is none yet.
    public static AccountCastle Begin(Call call, int id)
    {
        var castle = Castle(call, id);
        var window = Window(call, castle);
        var runs = call.Player.accountCastleManager.accountCastleMap;
        // The map holds one run per castle, and the window's id tells whether it is current. A run
        // of an earlier window falls through and is replaced below; only its victory count passes
        // on, while position, team and blessings begin anew.
        if (runs.TryGetValue(castle.internalId, out var known) && known.schedulerEventId == window.Id)
            return known;
        // A battle of the last run must not count for this one.
        if (call.Account.server.castleBattle?.castleId == castle.internalId)
            call.Account.server.castleBattle = null;
        var run = runs[castle.internalId] = new()
        {
            castleId = castle.internalId,
            castleSeed = Random.Shared.Next(1, int.MaxValue),
            castleCode = CastleCode.Write(castle.floorDatas.Select(f => f.mapString)),
            schedulerEventId = window.Id,
            endTimeTicks = window.End.Ticks,
            freePotionRefreshTime = call.ServerTime,
            // Achievements count the victories of all runs.
            victoryCount = known?.victoryCount ?? 0,
            // Events have blessings of their own.
            blessingList = castle.castleType == CastleType.EVENT ? [] : castle.startingBlessingList.ConvertAll(b => b.internalId),
        };
        // Sets the run's starting power and, for a hero event's castle, the power of each path.
        // ChooseDifficulty reads those later, so they must be there before the run is handed out.
        Measure(call, run, castle);
        return run;
    }

    /// The run, even if its time is over: a battle that was begun in time is still paid out.
    static AccountCastle AnyRun(Call call, int id) =>
        call.Changes.Castle = call.Player.accountCastleManager.accountCastleMap.GetValueOrDefault(id) ?? throw new Refusal("CASTLE_CLOSED");

    /// <summary>
    /// Compares ids and not just openness: when the castle is open again in a later window, a run
    /// of the earlier one still does not go on.
    /// </summary>
    static bool GoesOn(Call call, AccountCastle run) =>
        call.Open(ScheduleKind.Castle, run.castleId) is { } window && window.Id == run.schedulerEventId;

    /// <summary>
    /// A missing run and one whose window is over give the same refusal.
    /// </summary>
    static AccountCastle Run(Call call, int id) =>
        AnyRun(call, id) is var run && GoesOn(call, run) ? run : throw new Refusal("CASTLE_CLOSED");

    static CastleMoveToCellResponse Move(Call call, CastleMoveToCellRequest request)
    {
        var run = Run(call, request.castleId);
        var castle = Castle(call, request.castleId);
        var to = request.castlePosition;
        // The player must win the pending battle or take one of the offered blessings before
        // moving on.
        if (run.lastCastleBattle.lastBattleUnfinished || run.chooseOneBlessingList.Count > 0)
            throw new Refusal("CASTLE_MOVE_NOT_ALLOWED");
        // The map is read from the code saved with the run. Positions count from 1 but the code's
        // indexes from 0, hence the many subtractions of 1 below.
        var code = CastleCode.Read(run.castleCode)!;
        var at = run.currentPosition;
        // The stairs lead from the end of a floor to the beginning of the next one.
        if (to.floor == at.floor + 1 && to.line == 1 && at.line == code.ColumnsOf(at.floor - 1) && to.floor <= code.FloorCount)
        {
            run.MoveUpAFloor();
            return call.Changes.In(new CastleMoveToCellResponse());
        }
        if (
            to.floor != at.floor
            || to.line != at.line + 1
            || code.CellAt(to.floor - 1, to.line - 1, to.cell - 1) is not { } type
            || (int)type != request.actionData.actionId
            || type.Room.IsClosed
            || !code.IsNext(at.floor - 1, at.line - 1, at.cell - 1, to.cell - 1)
        )
            throw new Refusal("CASTLE_MOVE_NOT_ALLOWED");
        run.MoveToOtherCell(to.cell);
        if (type.Room.Battle == null)
        {
            Visit(call, run, castle, type);
            return call.Changes.In(new CastleMoveToCellResponse());
        }
        // A fresh record drops what the previous battle left, except the charge of the ultimate,
        // which carries over from battle to battle. The token drawn here is not the one that
        // EndBattle checks; StartBattle draws that.
        run.lastCastleBattle = new()
        {
            lastBattleUnfinished = true,
            battleToken = Random.Shared.Next(1, int.MaxValue),
            ultimate = run.lastCastleBattle.ultimate,
        };
        return call.Changes.In(new CastleMoveToCellResponse { baseSource = null, battleToken = run.lastCastleBattle.battleToken });
    }

    /// What happens in a room without a battle.
    static void Visit(Call call, AccountCastle run, CastleData castle, CastleCellType room)
    {
        switch (room)
        {
            case CastleCellType.CHEST:
                call.Changes.Give(castle.chestLoots, ReceivableSourceEnum.CASTLE_CHEST);
                break;
            case CastleCellType.FLOOR_END_CHEST:
                call.Changes.Give(castle.GetFloorData(run.GetFloorId()).lootEndChest, ReceivableSourceEnum.CASTLE_CHEST);
                break;
            case CastleCellType.CAMP_FIRE:
                // The camp fire warms only the living, up to 100, and leaves the fallen at 0. The
                // alchemic circle below does the reverse: it raises the fallen and leaves the
                // living as they are.
                Heal(call, run, u => u.currentHp > 0 ? Math.Min(100, u.currentHp + CastleData.Warmth) : 0);
                break;
            case CastleCellType.ALCHEMIC_CIRCLE:
                Heal(call, run, u => u.currentHp > 0 ? u.currentHp : CastleData.Awakening);
                break;
            default:
                throw new NotSupportedException($"Nothing is known of what happens in {room}");
        }
    }

    static void Heal(Call call, AccountCastle run, Func<AccountCastlePlayerUnit, float> health)
    {
        // Only units whose health really differs are passed on as changes, so a camp fire reports
        // nothing for a unit already at 100.
        foreach (var unit in run.unitList)
            if (health(unit) is var now && now != unit.currentHp)
                call.Changes.CastleUnit(run.castleId, unit, now);
    }

    /// <summary>
    /// Checks a team sent by the player: not empty, not too large, no unit twice, all owned. It
    /// pairs each of the run's own units with the health the request states. StartBattle ignores
    /// that health and looks at the stored one; EndBattle takes it over.
    /// </summary>
    static List<(AccountCastlePlayerUnit Unit, float Health)> Team(Call call, AccountCastle run, List<UnitBattleData> team)
    {
        if (team.Count is 0 or > GameConstants.maxUnitsPerTeam || team.DistinctBy(u => (u.id, u.unitType)).Count() != team.Count)
            throw new Refusal("BAD_TEAM");
        if (team.Exists(u => u.unitType != CastleUnitType.OWNED || call.Player.unitInventory.content.TrueForAll(owned => owned.id != u.id)))
            throw new Refusal("UNIT_NOT_OWNED");
        return team.ConvertAll(u => (run.GetPlayerUnit(u.id, u.unitType), u.currentHp));
    }

    static StartBattleResponse StartBattle(Call call, CastleStartBattleRequest request)
    {
        var run = Run(call, request.castleId);
        // The mark is set by Move and stays after a defeat, so the same battle can be started
        // again. Each start overwrites the open battle, and only the latest token can be ended.
        if (!run.lastCastleBattle.lastBattleUnfinished)
            throw new Refusal("BATTLE_LOCKED");
        var team = Team(call, run, request.listUnitHp);
        if (team.Exists(u => u.Unit.currentHp <= 0))
            throw new Refusal("UNIT_DEAD");
        run.team = team.ConvertAll(u => u.Unit);
        // Counts at the start, whatever the outcome will be.
        foreach (var unit in call.Player.unitInventory.content)
            if (team.Exists(u => u.Unit.id == unit.id))
                unit.battleCount++;
        var token = Random.Shared.Next(1, int.MaxValue);
        // Path and enemy power are fixed here because ChooseDifficulty can still change the run
        // before the battle ends, and the loot is reckoned from these values.
        call.Account.server.castleBattle = new()
        {
            token = token,
            castleId = run.castleId,
            unitIds = team.ConvertAll(u => u.Unit.id),
            difficulty = run.difficulty,
            enemyPower = CastleEnemies.Of(Castle(call, run.castleId), run).Power,
        };
        return call.Changes.In(new StartBattleResponse { baseSource = null, battleToken = token });
    }

    /// <summary>
    /// Takes over the health of the team after any result. A defeat leaves the battle unfinished
    /// and keeps the enemies' remaining health in the run.
    /// </summary>
    static EndCastleBattleResponse EndBattle(Call call, CastleEndBattleRequest request)
    {
        var run = AnyRun(call, request.castleId);
        var open = call.Account.server.castleBattle;
        if (open == null || open.castleId != run.castleId || open.token != request.battleToken)
            throw new Refusal("BATTLE_TOKEN_INVALID");
        var team = Team(call, run, request.listUnitHp);
        // Both lists are sorted first, so 7, 3 matches 3, 7; only a different set of units is
        // refused.
        if (!team.Select(u => u.Unit.id).Order().SequenceEqual(open.unitIds.Order()))
            throw new Refusal("BAD_TEAM");
        // Closed before anything is given, so a second request with the same token is refused and
        // the loot is not paid twice.
        call.Account.server.castleBattle = null;
        // Health is a percentage: 130 is stored as 100, and -5 as 0, which counts as fallen.
        foreach (var (unit, health) in team)
            unit.currentHp = Math.Clamp(health, 0, 100);
        run.potionUsed = false;
        run.lastCastleBattle.ultimate = Math.Clamp(request.ultimate, 0, GameConstants.ultimateSkillGaugeSize);
        // A victory without survivors counts, too.
        if (request.isVictory)
        {
            var castle = Castle(call, request.castleId);
            // Move refuses while the battle is unfinished, so the run still stands in the room
            // where it was fought.
            var type = run.GetRoom().Room.Battle ?? throw new NotSupportedException($"There is no battle in {run.GetRoom()}");
            run.lastCastleBattle.Reset(false);
            run.victoryCount++;
            call.Changes.Did(MissionObjectiveType.COMPLETE_CASTLE_TYPE, (int)castle.missionTag);
            // Nothing is offered if the window is over or no battle is left to use a blessing in;
            // the empty list also keeps Move free.
            run.chooseOneBlessingList =
                GoesOn(call, run) && run.HasBattleAhead() ? castle.DrawBlessings(type, Random.Shared).ConvertAll(b => b.internalId) : [];
            call.Changes.Give(Loots(call, run, castle, type, open, request.turns), ReceivableSourceEnum.CASTLE_BATTLE);
        }
        else
            run.lastCastleBattle.mapEnemyHp = request.mapEnemyHp;
        return call.Changes.In(new EndCastleBattleResponse { victory = request.isVictory, blessingsToChoose = run.chooseOneBlessingList });
    }

    /// The battle's loots, multiplied by blessings, and in events by path, heroes and turns.
    static IEnumerable<Loot> Loots(Call call, AccountCastle run, CastleData castle, CastleBattleType type, OpenBattle battle, int turns)
    {
        var world = call.Catalogue;
        // Floors count from 1 in the position but from 0 here, so floor 2 asks for index 1.
        var loots = castle.GetLootsOfBattle(run.currentPosition.floor - 1, type);
        var team = Events.Team(call, battle.unitIds);
        var hero = HeroOf(call, castle);
        // The path alters the loot first, so blessings enrich the path's result, and the event's
        // multiplier comes last. Without a hero event only the blessings apply. Ids that no longer
        // lead to a blessing are left out.
        var enriched = BlessingData.Enrich(
            hero?.OnPath(battle.difficulty, loots) ?? loots,
            [.. run.blessingList.Select(world.registryBlessingData.Find).OfType<BlessingData>()],
            [.. team.Select(u => u.unitData).OfType<UnitData>()]
        );
        // Zero or negative turns count as 1.
        return hero?.Multiply(enriched, battle.enemyPower, team, Math.Max(1, turns)) ?? enriched;
    }

    static BaseLootResponse SelectBlessing(Call call, CastleSelectBlessingRequest request)
    {
        // The choice may still be made after the window has closed.
        var run = AnyRun(call, request.castleId);
        if (!run.chooseOneBlessingList.Contains(request.blessingId))
            throw new Refusal("BLESSING_NOT_OFFERED");
        // Clearing the offer limits the choice to one blessing and lets Move go on.
        run.chooseOneBlessingList.Clear();
        run.blessingList.Add(request.blessingId);
        return call.Changes.In(new BaseLootResponse { baseSource = null });
    }

    /// Heals everybody. The free potion is used before the player's own.
    static BaseLootResponse UsePotion(Call call, CastleUsePotionRequest request)
    {
        var run = Run(call, request.castleId);
        var castle = Castle(call, request.castleId);
        var now = call.ServerTime;
        // Taking the free potion starts its wait anew: with a timer of 30 the next is free half an
        // hour from now. Otherwise one item is paid, or the call is refused if the castle names
        // none.
        if (run.IsFreePotionAvailable(castle, now))
            run.freePotionRefreshTime = now + castle.freeRegenTimer * TimeUnit.MIN_IN_MS;
        else
            call.Changes.Pay([(castle.regenUnitsItemData ?? throw new Refusal("CASTLE_NO_TEA"), 1L)]);
        // Unlike the camp fire, this raises the fallen too.
        Heal(call, run, _ => 100);
        run.potionUsed = true;
        return call.Changes.Answer(ReceivableSourceEnum.CASTLE_BATTLE);
    }
}
