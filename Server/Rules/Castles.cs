using System.Text.Json.Nodes;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Tarnwick.Server.Accounts;

namespace Tarnwick.Server.Rules;

/// Runs through a castle: one for each week, cell by cell, with the wounds that were taken on the way.
static class Castles
{
    const int mostUnits = 4,
        cardsToChoose = 3;

    /// What a camp fire gives to the living and an alchemic circle to the fallen, in percent.
    const float warmth = 30,
        awakening = 50;

    [Rules]
    static void AddTo(Routes routes)
    {
        routes.On(Calls.StartCastle, Access.Account, (call, request) => new() { castle = Begin(call, request.castleId) });
        routes.On(Calls.MoveToCell, Access.Account, Move);
        routes.On(Calls.StartCastleBattle, Access.Account, StartBattle);
        routes.On(Calls.EndCastleBattle, Access.Account, EndBattle);
        routes.On(Calls.SelectBlessing, Access.Account, SelectBlessing);
        routes.On(Calls.UsePotion, Access.Account, UsePotion);
    }

    static CastleData Castle(Call call, int id) =>
        call.Services.World.Catalogue.GetRegistryCastleData().Find(id) ?? throw new Refusal("CASTLE_NOT_FOUND");

    static TimetableEntry Window(Call call, CastleData castle) =>
        call.Open(ScheduleKind.Castle, castle.internalId) ?? throw new Refusal("CASTLE_CLOSED");

    /// The run of the present window. Asking twice gives the same one.
    static AccountCastle Begin(Call call, int id)
    {
        var castle = Castle(call, id);
        var window = Window(call, castle);
        var runs = call.Account.player.accountCastleManager.accountCastleMap;
        if (runs.TryGetValue(castle.internalId, out var known) && known.schedulerEventId == window.Id)
            return known;
        var level = call
            .Services.World.Catalogue.GetJsonGameData<PlayerLevelData>(JsonGameDataType.PLAYER_LEVEL)
            ?.Get(call.Account.player.level);
        var strongest = call
            .Facts.GetUnitList()
            .Select(u => u.GetPower())
            .OrderDescending()
            .Take(castle.powerCoefficients.numberOfAverageUnitLevel)
            .Sum();
        return runs[castle.internalId] = new()
        {
            castleId = castle.internalId,
            castleSeed = Random.Shared.Next(1, int.MaxValue),
            castleCode = CastleCode.Write(castle.floorDatas.Select(f => f.mapString)),
            playerPowerAtStart = Math.Max(strongest, level?.castleInitialPower ?? 0),
            schedulerEventId = window.Id,
            endTimeTick = window.End.Ticks,
            freePotionRefreshTime = call.Services.Clock.Milliseconds,
        };
    }

    static AccountCastle Run(Call call, int id)
    {
        var castle = Castle(call, id);
        return
            call.Account.player.accountCastleManager.accountCastleMap.TryGetValue(castle.internalId, out var run)
            && run.schedulerEventId == Window(call, castle).Id
            ? run
            : throw new Refusal("CASTLE_CLOSED");
    }

    /// Neighbours in two columns lie half a cell apart; the chest at the end of a floor lies beside the last one.
    static float Height(CastleCode code, int floor, int column, int cell) =>
        column == code.ColumnsOf(floor) - 1 ? 0.5f : cell - code.CellsIn(floor, column) / 2f + 0.5f;

    static CastleMoveToCellResponse Move(Call call, CastleMoveToCellRequest request)
    {
        var run = Run(call, request.castleId);
        var castle = Castle(call, request.castleId);
        var to = request.castlePosition;
        if (run.lastCastleBattle.lastBattleUnfinished || run.chooseOneBlessingList.Count > 0)
            throw new Refusal("CASTLE_MOVE_NOT_ALLOWED");
        var code = CastleCode.Read(run.castleCode)!;
        var at = run.currentPosition;
        // The stairs are taken with the first step on the next floor.
        if (to.floor == at.floor + 1 && at.line == code.ColumnsOf(at.floor - 1) && to.floor <= code.FloorCount)
        {
            run.selectedCellHistory.Add(at.cell);
            run.currentPosition = at = new() { floor = to.floor };
        }
        if (
            to.floor != at.floor
            || to.line != at.line + 1
            || code.CellAt(to.floor - 1, to.line - 1, to.cell - 1) is not { } type
            || (int)type != request.actionData.actionId
            || type is CastleCellType.EMPTY or CastleCellType.MERCENARY_CAMP or CastleCellType.START_NODE
            || Math.Abs(Height(code, at.floor - 1, at.line - 1, at.cell - 1) - Height(code, to.floor - 1, to.line - 1, to.cell - 1)) != 0.5f
        )
            throw new Refusal("CASTLE_MOVE_NOT_ALLOWED");
        run.selectedCellHistory.Add(at.cell);
        run.currentPosition = to;
        switch (type)
        {
            case CastleCellType.CHEST:
                call.Changes.Give(castle.chestLoots, ReceivableSourceEnum.CASTLE_CHEST);
                break;
            case CastleCellType.FLOOR_END_CHEST:
                call.Changes.Give(castle.GetFloorData(to.floor - 1).lootEndChest, ReceivableSourceEnum.CASTLE_CHEST);
                break;
            case CastleCellType.CAMP_FIRE:
                Heal(call, run, u => u.currentHp > 0 ? Math.Min(100, u.currentHp + warmth) : 0);
                break;
            case CastleCellType.ALCHEMIC_CIRCLE:
                Heal(call, run, u => u.currentHp > 0 ? u.currentHp : awakening);
                break;
            default:
                run.lastCastleBattle = new()
                {
                    lastBattleUnfinished = true,
                    battleToken = Random.Shared.Next(1, int.MaxValue),
                    ultimate = run.lastCastleBattle.ultimate,
                };
                return new() { baseSource = null, battleToken = run.lastCastleBattle.battleToken };
        }
        return call.Changes.In(new CastleMoveToCellResponse());
    }

    static void Heal(Call call, AccountCastle run, Func<AccountCastlePlayerUnit, float> health)
    {
        foreach (var unit in run.unitList)
            if (health(unit) is var now && now != unit.currentHp)
                call.Changes.CastleUnit(run.castleId, unit, now);
    }

    static List<(AccountCastlePlayerUnit Unit, float Health)> Team(Call call, AccountCastle run, List<UnitBattleData> team)
    {
        if (team.Count is 0 or > mostUnits || team.DistinctBy(u => (u.id, u.unitType)).Count() != team.Count)
            throw new Refusal("BAD_TEAM");
        if (
            team.Exists(u =>
                u.unitType != CastleUnitType.OWNED || call.Account.player.unitInventory.content.TrueForAll(owned => owned.id != u.id)
            )
        )
            throw new Refusal("UNIT_NOT_OWNED");
        return team.ConvertAll(u => (run.GetPlayerUnit(u.id, u.unitType), u.currentHp));
    }

    static StartBattleResponse StartBattle(Call call, CastleStartBattleRequest request)
    {
        var run = Run(call, request.castleId);
        if (!run.lastCastleBattle.lastBattleUnfinished)
            throw new Refusal("BATTLE_LOCKED");
        var team = Team(call, run, request.listUnitHp);
        if (team.Exists(u => u.Unit.currentHp <= 0))
            throw new Refusal("UNIT_DEAD");
        run.team = team.ConvertAll(u => u.Unit);
        var token = Random.Shared.Next(1, int.MaxValue);
        call.Account.server.castleBattle = new()
        {
            token = token,
            castleId = run.castleId,
            unitIds = team.ConvertAll(u => u.Unit.id),
        };
        return new() { baseSource = null, battleToken = token };
    }

    static CastleBattleType TypeOf(AccountCastle run) =>
        CastleCode
            .Read(run.castleCode)!
            .CellAt(run.currentPosition.floor - 1, run.currentPosition.line - 1, run.currentPosition.cell - 1) switch
        {
            CastleCellType.BOSS_BATTLE => CastleBattleType.Boss,
            CastleCellType.ELITE_BATTLE => CastleBattleType.Elite,
            _ => CastleBattleType.Standard,
        };

    static EndCastleBattleResponse EndBattle(Call call, CastleEndBattleRequest request)
    {
        var run = Run(call, request.castleId);
        var open = call.Account.server.castleBattle;
        if (open == null || open.castleId != run.castleId || open.token != request.battleToken)
            throw new Refusal("BATTLE_TOKEN_INVALID");
        var team = Team(call, run, request.listUnitHp);
        if (!team.Select(u => u.Unit.id).Order().SequenceEqual(open.unitIds.Order()))
            throw new Refusal("BAD_TEAM");
        call.Account.server.castleBattle = null;
        foreach (var (unit, health) in team)
            unit.currentHp = Math.Clamp(health, 0, 100);
        run.potionUsed = false;
        // When both sides fall together, the player has won.
        var victory = request.isVictory;
        if (victory)
        {
            var castle = Castle(call, request.castleId);
            var type = TypeOf(run);
            run.lastCastleBattle = new() { ultimate = Math.Clamp(request.ultimate, 0, 100) };
            run.victoryCount++;
            run.chooseOneBlessingList = Cards(castle, type);
            call.Changes.Give(castle.GetLootsOfBattle(run.currentPosition.floor - 1, type), ReceivableSourceEnum.CASTLE_BATTLE);
        }
        else
            run.lastCastleBattle.mapEnemyHp = request.mapEnemyHp;
        return call.Changes.In(new EndCastleBattleResponse { victory = victory, blessingsToChoose = run.chooseOneBlessingList });
    }

    /// Three different blessings, each of a rarity that the kind of battle decides.
    static List<int> Cards(CastleData castle, CastleBattleType type)
    {
        if (!castle.battlesGivingBlessings.HasFlag((CastleBattleTypeFlag)(1 << (int)type)) || castle.blessingList.Count < cardsToChoose)
            return [];
        var rates = (int)type < castle.blessingRateRules.Length ? castle.blessingRateRules[(int)type].rateOnBattle : [];
        var left = castle.blessingList.ToList();
        var cards = new List<int>();
        while (cards.Count < cardsToChoose)
        {
            var dice = Random.Shared.Next(Math.Max(1, rates.Sum()));
            var rarity = 0;
            while (rarity < rates.Length && (dice -= rates[rarity]) >= 0)
                rarity++;
            var choices = left.FindAll(b => (int)b.rarity == rarity);
            if (choices.Count == 0)
                choices = left;
            var card = choices[Random.Shared.Next(choices.Count)];
            left.Remove(card);
            cards.Add(card.internalId);
        }
        return cards;
    }

    static BaseResponse SelectBlessing(Call call, CastleSelectBlessingRequest request)
    {
        var run = Run(call, request.castleId);
        if (!run.chooseOneBlessingList.Contains(request.blessingId))
            throw new Refusal("BLESSING_NOT_OFFERED");
        run.chooseOneBlessingList.Clear();
        run.blessingList.Add(request.blessingId);
        return new();
    }

    /// The free one first, then one of the player's own. It wakes everybody.
    static BaseLootResponse UsePotion(Call call, CastleUsePotionRequest request)
    {
        var run = Run(call, request.castleId);
        var castle = Castle(call, request.castleId);
        if (castle.freeRegenTimer > 0 && run.freePotionRefreshTime <= call.Services.Clock.Milliseconds)
            run.freePotionRefreshTime = call.Services.Clock.Milliseconds + castle.freeRegenTimer * TimeUnit.MIN_IN_MS;
        else
            call.Changes.Pay([(castle.regenUnitsItemData ?? throw new Refusal("NOT_ENOUGH_ITEM"), 1L)]);
        Heal(call, run, _ => 100);
        run.potionUsed = true;
        return call.Changes.Answer(ReceivableSourceEnum.CASTLE_BATTLE);
    }
}
