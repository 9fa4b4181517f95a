using Tarnwick.Content.Builder.World;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Diary;

/// Battles on the map. They are calculated immediately, with the random seed that the server gives.
sealed partial class Life
{
    /// After so many defeats the player gives up for this visit.
    const int patience = 2;

    /// The share of the enemies' power that the team must have.
    const double hope = 0.95;

    /// So often a team fights a new battle in thought, to know its chance.
    const int trials = 40;

    readonly Arena arena;
    readonly Tactics tactics;

    bool CastleIsOpen => Facts.IsBattleFinished(GameConstants.modesBattleId);

    IEnumerable<BattleData> Road(BattleModeEnum mode) => World.GetRegionList(mode)!.regionList.SelectMany(r => r.GetBattleDatas());

    void FightOn()
    {
        Climb(BattleModeEnum.NORMAL, patience);
        if (!Me.hasCompletedTheFTUE && Facts.IsBattleFinished(3))
            Ask(Calls.CompleteFtue, new());
    }

    void Climb(BattleModeEnum mode, int patience)
    {
        while (
            patience > 0
            && Road(mode).FirstOrDefault(b => !Facts.IsBattleCompleted(b) && b.nodeType != BattleNodeEnum.Type.SPOT_STAR) is { } next
        )
            if (!Dares(next) || Fight(next) is not { } won)
                break;
            else if (won)
                Grow();
            else
                patience--;
        foreach (var aside in Road(mode).Where(b => b.nodeType == BattleNodeEnum.Type.SPOT_STAR && !Facts.IsBattleCompleted(b)).ToList())
            Fight(aside);
    }

    /// Whether the two powers that the game shows before a battle leave hope.
    bool Dares(BattleData battle) =>
        habit.IsStubborn || UnitStatsHelpers.ComputePlayerTeamPower(Tactics.Strongest(Allowed(battle, null))) >= hope * PowerOf(battle);

    static int PowerOf(BattleData battle) => UnitStatsHelpers.ComputeEnemyTeamPower(battle.GetEnemyList());

    FirstTry Judge(BattleData battle, List<PlayableUnitConfig> team) =>
        new(
            UnitStatsHelpers.ComputePlayerTeamPower(team),
            PowerOf(battle),
            100 * Enumerable.Range(1, trials).Count(seed => arena.Play(team, battle, seed).Won) / trials
        );

    /// Repeats a battle with fewer than three stars, or else the last one that was won.
    void FightForErrands()
    {
        for (var fights = 0; fights < 2; fights++)
        {
            var won = Road(BattleModeEnum.NORMAL).Where(Facts.IsBattleCompleted).ToList();
            if (won.Count > 0)
                Fight(won.Find(b => StarsOf(b) < 3) ?? won[^1]);
        }
    }

    int StarsOf(BattleData battle) =>
        Me.accountBattleHistoryManager.battleHistorySummaries.GetValueOrDefault(battle.regionDataId)
            ?.regionBattleHistories.GetValueOrDefault(battle.internalId)
            ?.bestBattle?.star
        ?? 0;

    void PlayMirrors()
    {
        // From the deepest open mirror up, each as often as today's limit allows.
        foreach (var mirror in Road(BattleModeEnum.MIRROR).Reverse().ToList())
            while (Fight(mirror) == true) { }
    }

    /// Returns null if the server refuses the battle.
    bool? Fight(BattleData battle, EventData? happening = null)
    {
        var team = TeamFor(battle, happening);
        if (team.Count == 0)
            return null;
        var ids = team.ConvertAll(h => h.unitData!.internalId);
        var isFirst = !Facts.IsBattleCompleted(battle);
        if (Ask(Calls.StartBattle, new() { battleId = battle.internalId, unitIds = ids }) is not { } started)
            return null;
        if (Notes.Way.Contains(battle.name) && Notes.FirstTryOf(battle.name) == null)
            Notes.Meet(battle.name, Judge(battle, team));
        var runner = arena.Fight(
            new()
            {
                battle = battle,
                playerUnitList = team,
                blessings = (happening as RulesEventData)?.GetStartingBlessings() ?? [],
                battleToken = started.battleToken,
            },
            out var result
        );
        var alive = runner
            .GetPlayers()[0]
            .GetUnitSlotList()
            .Zip(ids)
            .Where(s => s.First.unit?.IsDead() == false)
            .Select(s => s.Second)
            .ToList();
        Ask(
            Calls.EndBattle,
            new()
            {
                battleId = battle.internalId,
                battleToken = started.battleToken,
                isVictory = result.victory,
                unitIds = ids,
                aliveUnitIds = result.victory ? alive : [],
            }
        );
        if (!habit.IsStubborn)
            tactics.Learn(battle, result.victory);
        if (!result.victory)
            Notes.Lose(battle.name);
        else if (isFirst)
        {
            Notes.New("won", battle.name);
            Notes.Reach(battle.name);
        }
        return result.victory;
    }

    List<PlayableUnitConfig> TeamFor(BattleData battle, EventData? happening) => tactics.Against(battle, Allowed(battle, happening));

    List<PlayableUnitConfig> Allowed(BattleData battle, EventData? happening) =>
        Heroes()
            .FindAll(h =>
                h.unitData is { } hero
                && happening?.IsUnitAllowed(hero) != false
                && battle.restrictions.Validate(hero.classMask, hero.raceMask, hero.unitNameReference)
            );

    List<PlayableUnitConfig> Heroes() => [.. Facts.GetUnitList()];

    List<PlayableUnitConfig> Team() => tactics.Usual(Heroes());
}
