/*
 * Checks battles, regions and game modes against each other, and yields the faulty record with a
 * message for each fault. Each public method is a rule of its own that reads the WorldBuilder and
 * keeps no state for the others, so their order does not matter. They are iterators: nothing is
 * checked until the result is enumerated. The messages speak of the record as "it", so they only
 * make sense together with the record beside them.
 */
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Content.Builder.World;

static class BattleRules
{
    /// <summary>
    /// The link is stored on both sides, as battleDataIds in the region and regionDataId in the
    /// battle, so a change on one side alone is reported here.
    /// </summary>
    public static IEnumerable<(DataAsset, string)> BattlesAndRegionsNameEachOther(WorldBuilder world)
    {
        var regions = world.All<RegionData>().ToList();
        foreach (var region in regions)
        {
            if (region.battleDataIds.Count == 0)
                yield return (region, "a region needs a battle");
            foreach (var battle in region.GetBattleDatas().Where(b => b.mode != region.mode))
                yield return (battle, $"it is a battle of {battle.mode}, and its region {region.name} one of {region.mode}");
            foreach (var battle in region.GetBattleDatas().Where(b => b.regionDataId != region.internalId))
                yield return (battle, $"{region.name} lists it, but it says that it belongs elsewhere");
            foreach (var id in region.bossBattleSequenceIds.Where(id => !region.battleDataIds.Contains(id)))
                yield return (region, $"its tower {id} is none of its battles");
        }
        // Profiles tell how far somebody came in each mode.
        foreach (var mode in world.All<GameModeConfigData>())
        foreach (var region in regions.Where(r => r.mode == mode.modeEnum && !mode.regionListData.regionList.Contains(r)))
            yield return (region, $"add it to the \"regions\" of \"game mode {mode.name}\"");
        // Battles of lessons have no rewards, and belong to no region.
        foreach (var battle in world.All<BattleData>().Where(b => b.mode != BattleModeEnum.CASTLE && b.loots.Count > 0))
            if (regions.Count(r => r.battleDataIds.Contains(battle.internalId)) is not 1 and var count)
                yield return (battle, count == 0 ? "no region lists this battle" : "several regions list this battle");
    }

    public static IEnumerable<(DataAsset, string)> MapsHaveAllPlaces(WorldBuilder world)
    {
        foreach (var region in world.All<RegionData>())
        {
            var towers = region.GetBattleDatas().Where(b => b.nodeType == BattleNodeEnum.Type.CASTLE).ToList();
            // Only regions of the story must list their towers as bosses; the opposite direction,
            // a listed tower that is no battle of the region, is checked in
            // BattlesAndRegionsNameEachOther.
            if (region.mode == BattleModeEnum.NORMAL)
                foreach (var tower in towers.Where(t => !region.bossBattleSequenceIds.Contains(t.internalId)))
                    yield return (tower, $"add this tower to the \"bossBattleSequenceIds\" of {region.name}, or it yields nothing");
            // Without known places for its picture a region is not counted, but its towers have
            // been checked by now.
            if (world.Pictures.PlacesOn(region.regionAssetReference?.Key ?? "") is not { } map)
                continue;
            // A tower counts twice, as a battle and as a tower: a region of 12 battles, 3 of them
            // towers, needs 12 places for battles and 3 for towers.
            if (map.Battles < region.battleDataIds.Count)
                yield return (region, Lacks(map.Battles, region.battleDataIds.Count, "battles", "battles"));
            if (map.Towers < towers.Count)
                yield return (region, Lacks(map.Towers, towers.Count, "towers", "things"));
        }

        static string Lacks(int places, int needed, string what, string field) =>
            $"its map has places for {places} of its {needed} {what}: add them to \"{field}\" in Art/Regions";
    }

    public static IEnumerable<(DataAsset, string)> BattlesCanBeFought(WorldBuilder world)
    {
        foreach (var battle in world.All<BattleData>())
        {
            if (battle.internalId <= 0)
                yield return (battle, "the numbers of battles begin at 1");
            if (battle.battleSceneRef == null)
                yield return (battle, "it has no scene");
            // Castle battles only need a number and a scene. The checks below, of enemies, rewards
            // and plays, are not for them.
            if (battle.mode == BattleModeEnum.CASTLE)
                continue;
            // Single empty slots are allowed. An empty list is reported as well, because All is
            // true for it.
            if (battle.GetEnemyList().All(e => e.unitData == null))
                yield return (battle, "it has no enemies");
            // Only a MobUnitData is held to health and attack here; other units pass with zeros.
            foreach (var enemy in battle.GetEnemyList().Where(e => e.unitData is MobUnitData && (e.hp <= 0 || e.attack <= 0)))
                yield return (battle, $"{enemy.unitData!.name} has no health or no attack");
            foreach (var enemy in battle.GetEnemyList().Where(e => e.unitData != null && e.level is < 1 or > GameConstants.maxUnitLevel))
                yield return (battle, $"{enemy.unitData!.name} has the level {enemy.level}: from 1 to {GameConstants.maxUnitLevel}");
            // A negative regionDataId marks a battle without a region, which may give nothing.
            if (battle.loots.Count == 0 && battle.regionDataId >= 0)
                yield return (battle, "it gives nothing");
            // A missing config fails like one with 0 plays, because a comparison with null is
            // false and is then negated.
            if (battle.mode is BattleModeEnum.MIRROR or BattleModeEnum.FARMING && !(battle.GetInstantModeConfig()?.NumPlaysPerDay > 0))
                yield return (battle, "battles of this mode need a battleModeConfig with plays for a day");
        }
    }

    /// Each battle must unlock another one, and the last battle of a region the next region.
    public static IEnumerable<(DataAsset, string)> BattlesUnlockEachOther(WorldBuilder world)
    {
        // Plays through all battles by opening one at a time. A battle without conditions opens at
        // once; if B needs A, and C needs B, the passes open A, B and C, and the next one finds
        // nothing and ends the loop. Two battles that need each other stay shut, as does one whose
        // condition names no battle.
        var opened = new HashSet<BattleData>();
        // The order by mode, region and battle decides which shut battle is reported. Battles
        // outside these lists are not opened, so they cannot open others either.
        var battles = world
            .All<GameModeConfigData>()
            .OrderBy(m => m.modeEnum)
            .SelectMany(m => m.regionListData.regionList)
            .SelectMany(r => r.GetBattleDatas())
            .ToList();
        while (
            battles.Find(b =>
                !opened.Contains(b)
                && b.unlockConditions.TrueForAll(c =>
                    c.GetBattle() is { } before
                    && opened.Contains(before)
                    // Events come and go.
                    && (before.mode == b.mode || before.mode is not (BattleModeEnum.FARMING or BattleModeEnum.SPECIAL))
                )
            )
                is { } next
        )
            opened.Add(next);
        // Only the first one is reported, because it blocks the others.
        if (battles.Find(b => !opened.Contains(b)) is { } shut)
            yield return (shut, "nothing that can be won opens this battle");
        // Side battles require stars from other battles of their region, and bring none themselves.
        foreach (var region in world.All<RegionData>())
        foreach (var spot in region.GetBattleDatas().Where(b => b.nodeType == BattleNodeEnum.Type.SPOT_STAR))
            if (
                3 * region.GetBattleDatas().Count(b => b.nodeType != BattleNodeEnum.Type.SPOT_STAR) is var most
                && spot.numUnlockStars > most
            )
                yield return (spot, $"it asks {spot.numUnlockStars} stars, and {region.name} has {most}");
        // If the story has no region list, the loops below find nothing, and only the last check
        // reports a fault.
        var story = world.Catalogue.GetRegionList(BattleModeEnum.NORMAL)?.regionList ?? [];
        foreach (var region in story.Where(r => r.GetBattleDatas().LastOrDefault()?.nodeType != BattleNodeEnum.Type.CASTLE))
            yield return (region, "its last battle must be a tower (nodeType CASTLE)");
        // Pairs each region with the one after it, so the last has no partner. Takes the first and
        // last battle by index, and so relies on regions that have battles.
        foreach (var (region, next) in story.Zip(story.Skip(1)))
            if (next.GetBattleDatas()[0].GetUnlockConditionWithBattleData(region.GetBattleDatas()[^1]) == null)
                yield return (next, $"its first battle must be opened by the last one of {region.name}");
        // Skips only the very first battle of the story, the one that must be open from the start.
        foreach (var battle in story.SelectMany(r => r.GetBattleDatas()).Skip(1).Where(b => b.unlockConditions.Count == 0))
            yield return (battle, "it is open from the beginning: name the battle before it in \"unlockConditions\"");
        if (!story.Exists(r => r.battleDataIds.Contains(GameConstants.gearsBattleId)))
            yield return (
                world.Catalogue,
                $"gear and the higher stars open with battle {GameConstants.gearsBattleId}, which the story must have"
            );
    }

    public static IEnumerable<(DataAsset, string)> ModesAreComplete(WorldBuilder world)
    {
        // Compares the count with 1, so a mode that is missing and one that exists twice get the
        // same message.
        foreach (var mode in Enum.GetValues<BattleModeEnum>())
            if (world.All<GameModeConfigData>().Count(m => m.modeEnum == mode) != 1)
                yield return (world.Catalogue, $"there must be one game mode for {mode}");
        foreach (var fault in world.Catalogue.TableFaults)
            yield return (world.Catalogue, $"Language/curves.json does not fit: {fault}");
        // The factors of three classes against three are stored in one row, 3 × 3 = 9. Their
        // number can only be checked if the config exists.
        if (world.Catalogue.defaultBattleConfig is not { } rules)
            yield return (world.Catalogue, "defaultBattleConfig is missing");
        else if (rules.elementalModifiersAsSingleArray.Length != 9)
            yield return (rules, "three classes need nine factors");
    }
}
