using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Rules;

/// Battles that were won by hand with all their stars, won again at once. Each costs and brings what it would on the field.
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
        return
            battle.GetInstantModeConfig() is { } mode
            && Battles.Progress(call).GetBattleHistorySummary(battle) is { bestBattle.star: 3 } summary
            ? (battle, mode, summary)
            : throw new Refusal("BATTLE_LOCKED");
    }

    static InstantFightRequestResponse Fight(Call call, InstantFightRequest request)
    {
        var (battle, mode, summary) = Find(call, request.battleId);
        var fights = mode.numInstantFightPossible.ElementAtOrDefault(request.countReplayId);
        if (fights <= 0)
            throw new Refusal("BAD_REQUEST");
        Battles.Admit(call, battle, fights);
        call.Changes.Check(battle.costs, fights);
        var loots = battle.loots.FindAll(l => !l.isFirstLoot);
        var team = (summary as SpecialBattleHistorySummary)?.team ?? [];
        // One after the other, as by hand: a full purse or a new level on the way counts for the fights after it.
        for (var i = 0; i < fights; i++)
        {
            call.Changes.Pay(battle.costs);
            Battles.Count(call, battle, summary, loots.Count);
            call.Changes.Give(Events.LootsOf(call, battle, loots, team), ReceivableSourceEnum.INSTANT_REPLAY);
        }
        return call.Changes.In(new InstantFightRequestResponse { battleHistorySummary = summary });
    }

    /// Another round for today. Each costs more than the one before, whichever battle it is for, and some day's last one is the last.
    static InstantFightRequestResponse Refresh(Call call, InstantFightRefreshRequest request)
    {
        var (battle, mode, summary) = Find(call, request.battleId);
        if (summary is not MirrorBattleHistorySummary daily || Battles.PlaysLeft(call, battle) >= mode.numInstantFightPossible.Min())
            throw new Refusal("PLAYS_LEFT");
        var history = Battles.Progress(call);
        var today = Battles.Today(call);
        var prices = call.Services.World.Catalogue.registryGameModeConfig.GetGameModeConfigData(battle.mode);
        if (prices?.GetCost(history.RefreshesOn(today)) is not { Count: > 0 } price)
            throw new Refusal("NO_PLAYS_LEFT");
        call.Changes.Pay(price);
        daily.dailyCount = 0;
        history.CountRefresh(today);
        return call.Changes.In(new InstantFightRequestResponse { battleHistorySummary = daily });
    }
}
