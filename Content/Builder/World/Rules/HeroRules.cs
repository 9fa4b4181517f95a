/*
 * Checks heroes, units and gear and yields a record with a message for each fault found, lazily,
 * while the caller enumerates. The rules keep no state between them and read their records from
 * the world. The rule on hero pages rests on LootRules.AverageOf, so loot groups must not lead
 * back to themselves, or it would not end. The gear rules compare sets and tiers slot by slot.
 */
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Content.Builder.World;

static class HeroRules
{
    public static IEnumerable<(DataAsset, string)> HeroesAreComplete(WorldBuilder world)
    {
        foreach (var unit in world.All<UnitData>())
        {
            if (unit.classMask == 0 || unit.raceMask == 0)
                yield return (unit, "it needs a class and a race");
            if (unit.defaultAI == null)
                yield return (unit, "it needs an ai");
            if (unit.forwardSpeed <= 0 || unit.backwardSpeed <= 0)
                yield return (unit, "it would never arrive: its speed must be above 0");
        }
        // Groups keep the order of the records, so the last twin is reported and the first is
        // named. Three units with one reference still give one message.
        foreach (var twins in world.All<UnitData>().GroupBy(u => u.unitNameReference).Where(g => g.Count() > 1))
            yield return (twins.Last(), $"{twins.First().name} has the unitNameReference \"{twins.Key}\", too");
        foreach (var hero in world.All<PlayableUnitData>())
        {
            if (hero.ComputeHealth(1, 1) <= 0 || hero.ComputeAttack(1, 1) <= 0)
                yield return (hero, "it needs health and attack, both above 0");
            if (hero.internalId <= 0)
                yield return (hero, "the numbers of heroes begin at 1");
            // This goes from the hero to its shard and back. A missing shard, or an item of
            // another kind, becomes null and is reported as well.
            if ((hero.shard as ShardItemData)?.GetPlayableUnitData() != hero)
                yield return (hero, "its shard must be the shard of this hero");
            if (hero.classMask.SplitFlags().Count() > 1 || hero.raceMask.SplitFlags().Count() > 1)
                yield return (hero, "filters only find heroes of one class and one race");
            // A last passive without the prefix is not judged. Case is ignored, so a race printed
            // as "Elf" fits "family-elf".
            if (hero.GetLastPassiveSkill(hero.GetPassiveSkillCount() - 1, 1)?.name is { } trait && trait.StartsWith("family-"))
                if (!trait.Equals($"family-{hero.raceMask}", StringComparison.OrdinalIgnoreCase))
                    yield return (hero, $"its family is {hero.raceMask}, and its last passive {trait}");
        }
    }

    /// Each place for a passive opens at a level of its own, and the last one shows the trait of the hero's family. Enemies that are
    /// written like heroes may have fewer skills.
    public static IEnumerable<(DataAsset, string)> HeroesHaveTheirSkills(WorldBuilder world) =>
        from hero in world.All<PlayableUnitData>()
        where
            !hero.hideInUnitList
            && (
                hero.GetActionSkillCount() != 2
                || hero.GetUltimateSkills().Count == 0
                || hero.GetPassiveSkillCount() != GameConstants.passiveSkillUpgrading.Count
            )
        select (
            (DataAsset)hero,
            $"it needs 2 actions, an ultimate and {GameConstants.passiveSkillUpgrading.Count} passives, of which the last is that of its family"
        );

    /// The page of a hero names offers and battles that give the hero or its shards.
    public static IEnumerable<(DataAsset, string)> HeroesAreFoundWhereTheirPagesLead(WorldBuilder world)
    {
        var battles = world.Catalogue.GetBattleDataList();
        foreach (var hero in world.All<PlayableUnitData>())
        {
            var offers = hero.shortcuts.OfType<PurchaseShortcutData>().SelectMany(s => s.shopDatas);
            // Ids without a battle become null and OfType drops them, so they are passed over in
            // silence. Offers are examined in the same way as battles.
            foreach (var place in hero.battleShortcutIds.Select(battles.GetValueOrDefault).OfType<DataAsset>().Concat(offers))
                if (
                    !Walk.Within<Loot>(place)
                        .SelectMany(LootRules.AverageOf)
                        .Any(i => (i.Item as ShardItemData)?.GetPlayableUnitData() == hero)
                )
                    yield return (hero, $"its page leads to {place.name}, which does not give it");
        }
    }

    /// Required levels are defined for each slot.
    public static IEnumerable<(DataAsset, string)> GearFits(WorldBuilder world)
    {
        // Only direct ingredients are compared; a circle through a second piece of gear is not
        // found here.
        foreach (var gear in world.All<GearData>().Where(g => g.recipe.ingredients.Exists(i => i.gear == g)))
            yield return (gear, "it is made of itself");
        foreach (var tier in world.All<GearTierData>())
            if (tier.slots.DistinctBy(s => s.type).Count() != tier.slots.Count)
                yield return (tier, "a place stands here twice");
        foreach (var set in world.All<GearSetData>())
        foreach (var tier in set.gears)
        {
            // Both number and order count: "ring, weapon" against "weapon, ring" is reported, and
            // so is a missing slot.
            if (!tier.slots.Select(s => s.type).SequenceEqual(tier.tier.slots.Select(s => s.type)))
                yield return (set, $"its places must stand in the order of the tier {tier.tier.name}");
            // An empty slot has a null type, which differs from the slot's own, so it is reported
            // as "nothing".
            foreach (var slot in tier.slots.Where(s => s.gear?.slotType != s.type))
                yield return (set, $"{slot.gear?.name ?? "nothing"} is no {slot.type}");
        }
    }
}
