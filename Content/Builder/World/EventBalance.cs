using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Content.Builder.World;

/// Calculates how hard each event is for a player who has just won the battle that unlocks it.
public static class EventBalance
{
    /// The cups of tea that a player has on the first evening in an event's castle.
    const int Cups = 2;

    /// <param name="Place">A battle, or the roof of a castle.</param>
    /// <param name="Won">How often it is won, as a share of 1.</param>
    public sealed record Result(EventData Event, string Place, double Won, string Team);

    public static IEnumerable<Result> Of(WorldBuilder world, IReadOnlyDictionary<BattleData, Balance.Result> story, int plays)
    {
        var arena = new Arena(world.Catalogue);
        foreach (var record in world.All<EventData>())
        foreach (var (condition, battles) in PathsOf(record))
        {
            // Events whose battle nobody wins within forty days are left out.
            if (
                story.GetValueOrDefault((condition?.battleToUnlock ?? record.eventSharedData.unlockCondtion?.battleToUnlock)!)
                is not { } opened
            )
                continue;
            if (record is HeroEventData hero)
            {
                yield return new(hero, hero.castleData.name, Share(seed => Climb(world, hero, opened, seed)), Names(opened.Team));
                continue;
            }
            foreach (var battle in battles)
            {
                var team = TeamFor(record, battle, opened);
                var blessings = (record as RulesEventData)?.StartingBlessings;
                var won = team.Count > 0 ? Share(seed => arena.Play(team, battle, seed, blessings).Won) : 0;
                yield return new(record, battle.name, won, Names(team));
            }
        }

        double Share(Func<int, bool> play)
        {
            var won = 0;
            Parallel.For(0, plays, seed =>
            {
                GameDataManager.Current = world.Catalogue;
                if (play(seed + 1))
                    Interlocked.Increment(ref won);
            });
            return (double)won / plays;
        }
    }

    static IEnumerable<(GlobalUnlockCondition?, IEnumerable<BattleData>)> PathsOf(EventData record) =>
        record switch
        {
            SpecialEventData fair => fair.difficulties.Select(d =>
                ((GlobalUnlockCondition?)d.condition, d.region.GetBattleDatas().AsEnumerable())
            ),
            MiningEventData mine => [(null, mine.Battles)],
            _ => [(null, [])],
        };

    static bool Climb(WorldBuilder world, HeroEventData hero, Balance.Result opened, int seed) =>
        new Climber(world.Catalogue, hero.castleData, opened, Cups, false, seed).Climb() == hero.castleData.GetFloorCount();

    /// The usual team, or the strongest allowed heroes.
    static IReadOnlyList<PlayableUnitConfig> TeamFor(EventData record, BattleData battle, Balance.Result opened) =>
        !battle.HasRestrictions && !record.HasRestrictions
            ? opened.Team
            :
            [
                .. opened
                    .Household.Where(h =>
                        h.unitData is { } hero
                        && record.IsUnitAllowed(hero)
                        && battle.restrictions.Validate(hero.classMask, hero.raceMask, hero.unitNameReference)
                    )
                    .OrderByDescending(h => h.GetPower())
                    .Take(GameConstants.maxUnitsPerTeam),
            ];

    static string Names(IEnumerable<PlayableUnitConfig> team) => string.Join(", ", team.Select(h => $"{h.unitData!.name} {h.level}"));
}
