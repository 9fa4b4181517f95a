/*
 * Runs a battle from its start to its reward, and saves the teams that players put together. Start
 * checks the battle and the team, takes the costs and keeps a token in the account. End accepts
 * only that token, clears it and, after a victory, records the result, gives the loot and unlocks
 * what follows. Record has to run before the loot and the unlocking, because both go by the count
 * of victories that it raises.
 */
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Rules;

/// Battles on the map. Only one is open at a time, and it is paid out once.
static class Battles
{
    [Rules]
    static void AddTo(Routes routes)
    {
        routes.On(Calls.EditTeam, Access.Account, (call, request) =>
        {
            var team = request.teamConfig ?? throw new Refusal("BAD_TEAM");
            SaveTeam(call, team);
            return new() { team = new() { id = team.id } };
        });
        routes.On(Calls.StartBattle, Access.Account, Start);
        routes.On(Calls.EndBattle, Access.Account, End);
    }

    /// <summary>
    /// An id that the catalogue lacks ends the call here, so callers never get null.
    /// </summary>
    internal static BattleData Find(Call call, int id) =>
        call.Catalogue.GetBattleDataList().GetValueOrDefault(id) ?? throw new Refusal("BATTLE_NOT_FOUND");

    internal static AccountProgress Progress(Call call) => call.Player.accountBattleHistoryManager;

    static StartBattleResponse Start(Call call, StartBattleRequest request)
    {
        var battle = Find(call, request.battleId);
        var player = call.Player;
        // Whether the battle is open to the player and the team is allowed is settled before the
        // costs are taken.
        Admit(call, battle);
        var ids = request.unitIds;
        // A lent team need not be owned, so it skips those checks, and the empty list means that
        // no hero's battles are counted. It has to match the step's units in their order, with 0
        // for an empty place.
        var team = IsLent(call, battle, ids) ? [] : Team(call, battle, ids);
        call.Changes.Pay(battle.costs);
        if (request.teamConfig != null)
            SaveTeam(call, request.teamConfig);
        foreach (var unit in team)
            unit.battleCount++;
        // The token is also the seed of the battle's dice.
        var token = Random.Shared.Next(1, int.MaxValue);
        // Replaces a battle that is still open, whose token is refused from then on.
        call.Account.server.battle = new()
        {
            token = token,
            battleId = battle.internalId,
            // A lent team has 0 for empty places.
            unitIds = ids.FindAll(id => id != 0),
        };
        return call.Changes.In(new StartBattleResponse { battleToken = token });
    }

    /// <summary>
    /// Gives the player's own unit records, so that raising battleCount in Start changes the
    /// account. An empty team, one above the limit or one with the same hero twice is refused.
    /// </summary>
    static List<AccountPlayerUnit> Team(Call call, BattleData battle, List<int> ids)
    {
        if (ids.Count is 0 or > GameConstants.maxUnitsPerTeam || ids.Distinct().Count() != ids.Count)
            throw new Refusal("BAD_TEAM");
        var team = ids.ConvertAll(id => call.Player.unitInventory.content.Find(u => u.id == id) ?? throw new Refusal("UNIT_NOT_OWNED"));
        // Each hero must pass both the battle's own restrictions and those of Events; one that
        // fails refuses the whole team.
        if (
            ids.Exists(id =>
                call.Catalogue.GetPlayableUnitDataList()[id] is var hero
                && !(
                    battle.restrictions.Validate(hero.classMask, hero.raceMask, hero.unitNameReference) && Events.LetsIn(call, battle, hero)
                )
            )
        )
            throw new Refusal("UNIT_NOT_ALLOWED");
        return team;
    }

    /// Whether the team is the one that a first step of a new player lends.
    static bool IsLent(Call call, BattleData battle, List<int> ids) =>
        !call.Player.hasCompletedTheFTUE
        && call.Catalogue.firstSteps?.stepList.Exists(s =>
            s is FtueBattleStepData { offlineBattle: false, usePlayerTeam: false } step
            && step.battle == battle
            && step.units.Select(u => u?.unitData?.internalId ?? 0).SequenceEqual(ids)
        ) == true;

    /// <summary>
    /// Refuses too many heroes, duplicates and heroes that the player does not own, but lets an
    /// empty team pass. A known id gets the new heroes. A new id is added only while fewer than 100
    /// teams are stored; beyond that the team is not kept and the call goes on.
    /// </summary>
    static void SaveTeam(Call call, TeamConfig wanted)
    {
        var player = call.Player;
        if (
            wanted.teamUnitIds.Count > GameConstants.maxUnitsPerTeam
            || wanted.teamUnitIds.Distinct().Count() != wanted.teamUnitIds.Count
            || wanted.teamUnitIds.Exists(id => player.unitInventory.content.TrueForAll(u => u.id != id))
        )
            throw new Refusal("BAD_TEAM");
        var teams = player.teamManager.teams;
        if (teams.Find(t => t.id == wanted.id) is { } known)
            known.teamUnitIds = wanted.teamUnitIds;
        else if (teams.Count < 100)
            teams.Add(wanted);
    }

    /// <summary>
    /// The order decides which refusal the game gets: a locked battle is reported as such even when
    /// no plays are left.
    /// </summary>
    internal static void Admit(Call call, BattleData battle)
    {
        if (!Progress(call).CheckUnlockedBattle(battle))
            throw new Refusal("BATTLE_LOCKED");
        Events.Admit(call, battle);
        if (Progress(call).PlaysLeft(battle, call.Today) < 1)
            throw new Refusal("NO_PLAYS_LEFT");
    }

    /// <summary>
    /// Stars depend on the fallen: heroes that started, are still in the team at the end and are
    /// not alive. Started with 1, 2, 3, ended with 1, 2, 4 and alive 1, 4 leaves only hero 2, so
    /// StarsFor gets 1.
    /// </summary>
    static EndBattleResponse End(Call call, EndBattleRequest request)
    {
        var open = call.Account.server.battle;
        if (open == null || open.token != request.battleToken || open.battleId != request.battleId)
            throw new Refusal("BATTLE_TOKEN_INVALID");
        // Cleared after a defeat as well, so that the same token cannot end a battle twice.
        call.Account.server.battle = null;
        if (!request.isVictory)
            return call.Changes.In(new EndBattleResponse());

        var battle = Find(call, request.battleId);
        var player = call.Player;
        // A fallen hero whose place has been taken costs no star.
        var star = BattleHistory.StarsFor(open.unitIds.Intersect(request.unitIds).Except(request.aliveUnitIds).Count());
        var summary = Record(call, battle, star, open.unitIds);
        call.Changes.Give(Events.LootsOf(call, battle, LootsOf(battle, summary), open.unitIds), ReceivableSourceEnum.BATTLE);
        if (summary.count == 1)
            Market.Unlock(call, battle);
        // The members are set in this order, so TakeTower has already added a new tower when
        // takenTowers is read. The idle manager is sent only when this victory took one.
        return call.Changes.In(
            new EndBattleResponse
            {
                battleHistorySummary = summary,
                idleManager = TakeTower(call, battle) ? player.idleManager : null,
                takenTowers = Progress(call).takenTowers,
            }
        );
    }

    /// The first victory at a tower takes it. From then on it produces idle rewards.
    public static bool TakeTower(Call call, BattleData battle)
    {
        // An unknown region and a battle that is not among its boss battles both end in false. So
        // does a later victory, because Add returns false for a tower that is already in the set.
        var region = call.Catalogue.registryRegionData.Find(battle.regionDataId);
        if (
            region?.bossBattleSequenceIds.Contains(battle.internalId) != true
            || !(Progress(call).takenTowers ??= []).Add(battle.internalId)
        )
            return false;
        Idle.RaiseTier(call);
        return true;
    }

    /// <summary>
    /// Creates the entries of the region and the battle at the first victory. Call it for victories
    /// only, since it raises the count each time.
    /// </summary>
    public static BattleHistorySummary Record(Call call, BattleData battle, int star, List<int> team)
    {
        var regions = Progress(call).battleHistorySummaries;
        if (!regions.TryGetValue(battle.regionDataId, out var region))
            regions[battle.regionDataId] = region = new();
        if (!region.regionBattleHistories.TryGetValue(battle.internalId, out var summary))
            region.regionBattleHistories[battle.internalId] = summary = BattleHistorySummary.Of(battle.mode);
        summary.count++;
        if (star > (summary.bestBattle?.star ?? 0))
        {
            // Only the gain is added: going from 1 star to 3 adds 2, so the total stays the sum of
            // the best results.
            region.totalStars += star - (summary.bestBattle?.star ?? 0);
            summary.bestBattle = new()
            {
                isVictory = true,
                star = star,
                gameMode = (int)battle.mode,
            };
        }
        if (summary is SpecialBattleHistorySummary special)
            special.team = team;
        Count(call, battle, summary, LootsOf(battle, summary).Count());
        return summary;
    }

    /// <summary>
    /// Expects a count that includes the present victory: at 1 all loots are given, from 2 on those
    /// marked as first loot drop out.
    /// </summary>
    static IEnumerable<Loot> LootsOf(BattleData battle, BattleHistorySummary summary) =>
        battle.loots.Where(l => !l.isFirstLoot || summary.count == 1);

    /// Counts a victory, fought or instant, for the day and for missions.
    internal static void Count(Call call, BattleData battle, BattleHistorySummary summary, int loots, bool isInstant = false)
    {
        (summary as MirrorBattleHistorySummary)?.Count(call.Today, isInstant);
        // Instant victories count for missions like fought ones; the difference only reaches the
        // summary of a mirror battle.
        call.Changes.Did(MissionObjectiveType.CLEAR_BATTLE_IN_MODE, (int)battle.mode);
        // Each loot counts as one item, whatever its quantity.
        call.Changes.Did(MissionObjectiveType.COLLECT_ITEM_IN_MODE, (int)battle.mode, loots);
    }
}
