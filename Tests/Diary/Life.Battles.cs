using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Diary;

/// Battles on the map. The heroes fight by themselves, with the dice that the server gives.
sealed partial class Life
{
    /// A lost battle is tried again, but not for ever.
    const int patience = 2;

    /// From this battle on the home screen has other doors.
    const int opensDoors = 5;

    const double loyalty = 1.15;

    /// Who fought last.
    List<PlayableUnitData> usual = [];

    /// The last battle, if it was lost.
    BattleData? lost;
    readonly Random whim = new();

    bool CastleIsOpen => Facts.IsBattleFinished(opensDoors);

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
            if (Fight(next) is not { } won)
                break;
            else if (won)
                Grow();
            else
                patience--;
        foreach (var aside in Road(mode).Where(b => b.nodeType == BattleNodeEnum.Type.SPOT_STAR && !Facts.IsBattleCompleted(b)).ToList())
            Fight(aside);
    }

    /// Three stars are still to be had somewhere; otherwise the last victory is repeated.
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

    void ClimbBeanstalk()
    {
        Climb(BattleModeEnum.MAGIC_BEAN, 1);
        // The week asks for things from up there.
        if (Road(BattleModeEnum.MAGIC_BEAN).LastOrDefault(Facts.IsBattleCompleted) is { } again)
            for (
                var fights = 0;
                fights < 2 && !Facts.IsMissionClaimed(World.names.Find<MissionListData>("weekly")!.internalId, 5);
                fights++
            )
                Fight(again);
    }

    void PlayMirrors()
    {
        // The deepest one that is open, as often as it may be played today.
        foreach (var mirror in Road(BattleModeEnum.MIRROR).Reverse().ToList())
            while (Fight(mirror) == true) { }
    }

    /// Null when the server lets nobody in.
    bool? Fight(BattleData battle, EventData? happening = null)
    {
        var team = TeamFor(battle, happening);
        if (team.Count == 0)
            return null;
        if (lost == battle)
            Vary(team, battle);
        var ids = team.ConvertAll(h => h.unitData!.internalId);
        var isFirst = !Facts.IsBattleCompleted(battle);
        if (Ask(Calls.StartBattle, new() { battleId = battle.internalId, unitIds = ids }) is not { } started)
            return null;
        var runner = new BattleRunnerInstant();
        runner.LoadBattle(
            new()
            {
                battle = battle,
                playerUnitList = team,
                blessings = (happening as RulesEventData)?.GetStartingBlessings() ?? [],
                battleToken = started.battleToken,
            },
            World.defaultBattleConfig!
        );
        runner.ExecuteBattle(out var result);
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
        lost = result.victory ? null : battle;
        if (!result.victory)
            Notes.Lose(battle.name);
        else if (isFirst)
        {
            Notes.New("won", battle.name);
            Notes.Reach(battle.name);
        }
        return result.victory;
    }

    List<PlayableUnitConfig> TeamFor(BattleData battle, EventData? happening) =>
        !battle.HasRestrictions && happening?.HasRestrictions != true
            ? Team()
            :
            [
                .. Heroes()
                    .Where(h =>
                        h.unitData is { } hero
                        && happening?.IsUnitAllowed(hero) != false
                        && battle.restrictions.Validate(hero.classMask, hero.raceMask, hero.unitNameReference)
                    )
                    .OrderByDescending(h => h.GetPower())
                    .Take(GameConstants.maxUnitsPerTeam),
            ];

    /// After a defeat somebody else has a go who is not much weaker, and of a class that the battle's window recommends.
    void Vary(List<PlayableUnitConfig> team, BattleData battle)
    {
        var least = 0.75 * team.Min(h => h.GetPower());
        var others = Heroes().Where(h => h.GetPower() >= least && team.TrueForAll(t => t.unitData != h.unitData)).ToList();
        if (others.Count == 0)
            return;
        var advised = battle.GetRecommendedClass();
        var better = others.FindAll(IsAdvised);
        var worse = team.FindAll(h => !IsAdvised(h));
        if (better.Count > 0 && worse.Count > 0)
            team[team.IndexOf(worse[whim.Next(worse.Count)])] = better[whim.Next(better.Count)];
        else
            team[whim.Next(team.Count)] = others[whim.Next(others.Count)];

        bool IsAdvised(PlayableUnitConfig hero) => advised.Exists(c => (c.unitClass & hero.unitData!.classMask) != 0);
    }

    List<PlayableUnitConfig> Heroes() => [.. Facts.GetUnitList()];

    /// One to stand in front, one to heal, and the strongest others, by what they would be once they had caught up. Who is in stays in
    /// until somebody is clearly better.
    List<PlayableUnitConfig> Team()
    {
        var heroes = Heroes();
        var top = heroes.Max(h => h.level) + 3;
        var best = heroes.OrderByDescending(WorthOf).ToList();
        var needed = new[] { ClassEnum.Defender, ClassEnum.Support }
            .Select(c => best.Find(h => (h.unitData!.classMask & c) != 0))
            .OfType<PlayableUnitConfig>();
        var team = needed.Concat(best).Distinct().Take(GameConstants.maxUnitsPerTeam).ToList();
        usual = [.. team.Select(h => h.unitData!)];
        return [.. team.OrderBy(h => h.unitData!.positionPriority)];

        double WorthOf(PlayableUnitConfig hero) =>
            Grown(hero, Math.Min(CapOf(hero), top)).GetPower() * (usual.Contains(hero.unitData!) ? loyalty : 1);
    }

    static PlayableUnitConfig Grown(PlayableUnitConfig hero, int level)
    {
        var copy = new PlayableUnitConfig();
        copy.Init(hero.unitData, hero.star, Math.Max(level, hero.GetLevel()), hero.tier, [.. hero.equippedSlots], 0);
        return copy;
    }

    static int CapOf(PlayableUnitConfig hero) => UnitStatsHelpers.GetUnitMaxAllowedLevel(hero.star);
}
