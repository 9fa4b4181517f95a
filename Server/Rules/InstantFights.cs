/*
 * Repeats battles without playing them and sells further rounds for the day. Fight and Refresh
 * both start with Find, which refuses battles that have no instant mode or that the player has no
 * history of. InstantsLeft decides between them: Fight needs enough instants for the chosen
 * number, while Refresh needs too few for even the smallest. Both send the battle's history
 * summary back with the answer.
 */
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Rules;

/// Wins battles again at once that were won with three stars. Price and loots are those of the battle.
static class InstantFights
{
    [Rules]
    static void AddTo(Routes routes)
    {
        routes.On(Calls.InstantReplay, Access.Account, Fight);
        routes.On(Calls.RefreshInstantReplay, Access.Account, Refresh);
    }

    static (BattleData Battle, InstantModeConfig Mode, BattleHistorySummary Summary) Find(Call call, int battleId)
    {
        var battle = Battles.Find(call, battleId);
        return battle.GetInstantModeConfig() is { } mode && Battles.Progress(call).GetBattleHistorySummary(battle) is { } summary
            ? (battle, mode, summary)
            : throw new Refusal("BATTLE_LOCKED");
    }

    static int InstantsLeft(Call call, BattleData battle) => Battles.Progress(call).InstantsLeft(battle, call.Today);

    static InstantFightRequestResponse Fight(Call call, InstantFightRequest request)
    {
        var (battle, mode, summary) = Find(call, request.battleId);
        if (summary.GetBestBattleStarCount() < 3)
            throw new Refusal("BATTLE_LOCKED");
        // countReplayId is an index into the allowed numbers of fights. With the numbers 1 and 5,
        // id 1 means 5 fights, while id 2 or a negative one gives 0 and is refused.
        var fights = mode.numInstantFightPossible.ElementAtOrDefault(request.countReplayId);
        if (fights <= 0)
            throw new Refusal("BAD_REQUEST");
        Battles.Admit(call, battle);
        if (InstantsLeft(call, battle) < fights)
            throw new Refusal("NO_PLAYS_LEFT");
        // Checked for all fights together before any is paid, as the loop pays for one at a time.
        call.Changes.Check(battle.costs, fights);
        // First loots are left out, since only a battle that was won before gets here.
        var loots = battle.loots.FindAll(l => !l.isFirstLoot);
        var team = (summary as SpecialBattleHistorySummary)?.team ?? [];
        // Each counts as a battle of its own.
        for (var i = 0; i < fights; i++)
        {
            call.Changes.Pay(battle.costs);
            Battles.Count(call, battle, summary, loots.Count, true);
            call.Changes.Give(Events.LootsOf(call, battle, loots, team), ReceivableSourceEnum.INSTANT_REPLAY);
        }
        return call.Changes.In(new InstantFightRequestResponse { battleHistorySummary = summary });
    }

    /// Buys another round for today. Its price rises with each one bought that day, for whichever battle, and their number is limited.
    static InstantFightRequestResponse Refresh(Call call, InstantFightRefreshRequest request)
    {
        var (battle, mode, summary) = Find(call, request.battleId);
        // If the smallest number of fights is 3, a player with 2 instants left may buy and one
        // with 3 may not.
        if (summary is not MirrorBattleHistorySummary daily || InstantsLeft(call, battle) >= mode.numInstantFightPossible.Min())
            throw new Refusal("PLAYS_LEFT");
        var (history, today) = (Battles.Progress(call), call.Today);
        var prices = call.Catalogue.registryGameModeConfig.GetGameModeConfigData(battle.mode);
        // The rounds already bought today pick the price. Having no prices for the mode, or none
        // for that number, ends the sale for today.
        if (prices?.GetCost(history.RefreshesOn(today)) is not { Count: > 0 } price)
            throw new Refusal("NO_PLAYS_LEFT");
        // Paid before the counters are reset, so a payment that throws leaves them as they were.
        call.Changes.Pay(price);
        (daily.dailyCount, daily.instantsCount) = (0, 0);
        // Counted after the price was chosen, so this round raises only the price of the next.
        history.CountRefresh(today);
        return call.Changes.In(new InstantFightRequestResponse { battleHistorySummary = daily });
    }
}
