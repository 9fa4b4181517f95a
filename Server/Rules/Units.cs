/*
 * Raises heroes in level, stars and gear tier, and unlocks new ones. The handlers look up the hero
 * with Owned or DataOf, check the request, pay through `call.Changes`, and only then change the
 * unit, so that a refusal leaves the hero as it was. LevelUp and StarUp serve both the single
 * requests and UpgradeMultiple, and PayShards both StarUp and Unlock. For gear, Tier decides which
 * pieces are open; Equip fills the slots of that tier, and Merge trades the full tier for the
 * next.
 */
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Rules;

/// Levels, stars and gear of heroes.
static class Units
{
    const int source = (int)ReceivableSourceEnum.UNIT_DETAILS_SPENDING;

    [Rules]
    static void AddTo(Routes routes)
    {
        routes.On(Calls.LevelUpUnit, Access.Account, (call, request) =>
            Answer(call, LevelUp(call, Owned(call, request.unitId), request.targetLevel))
        );
        routes.On(Calls.UpgradeUnit, Access.Account, (call, request) =>
            Answer(call, StarUp(call, Owned(call, request.unitId), request.targetStarLevel))
        );
        routes.On(Calls.UpgradeMultipleUnits, Access.Account, UpgradeMultiple);
        routes.On(Calls.UnlockUnit, Access.Account, Unlock);
        routes.On(Calls.EquipGear, Access.Account, Equip);
        routes.On(Calls.CraftGear, Access.Account, Craft);
        routes.On(Calls.MergeGear, Access.Account, Merge);
    }

    /// <summary>
    /// Units carry the id of their hero in the catalogue, and Unlock refuses a second one, so the
    /// id is enough to find the unit.
    /// </summary>
    static AccountPlayerUnit Owned(Call call, int id) =>
        call.Player.unitInventory.content.Find(u => u.id == id) ?? throw new Refusal("UNIT_NOT_OWNED");

    static PlayableUnitData DataOf(Call call, int id) =>
        call.Catalogue.GetPlayableUnitDataList().GetValueOrDefault(id) ?? throw new Refusal("UNIT_NOT_FOUND");

    /// <summary>
    /// The unit is changed before this runs, as it is an argument, so Records already covers the
    /// payment.
    /// </summary>
    static UnitLevelUpResponse Answer(Call call, AccountPlayerUnit unit) => new() { unit = unit, changes = call.Changes.Records() };

    /// <summary>
    /// A missing table is a failure of the server and not of the request, hence the 500.
    /// </summary>
    static T Table<T>(Call call, JsonGameDataType type)
        where T : JsonGameData => call.Catalogue.GetJsonGameData<T>(type) ?? throw new Refusal("INTERNAL_ERROR", 500);

    static AccountPlayerUnit LevelUp(Call call, AccountPlayerUnit unit, int target)
    {
        // A hero in a temple slot cannot be levelled until it has left the slot.
        var isLent = call.Player.accountCelestialTempleManager.LinkedIds.Contains(unit.id);
        if (isLent || target <= unit.level || target > UnitStatsHelpers.GetUnitMaxAllowedLevel(unit.starLevel))
            throw new Refusal("BAD_LEVEL");
        var table = Table<UnitLevelingCostData>(call, JsonGameDataType.UNIT_LEVELING_COST);
        var items = call.Catalogue.GetItemDataList();
        // Pays for each level gained, without the present one: from 3 to 6, Range(4, 3) gives the
        // costs of 4, 5 and 6. A level that the table lacks is refused.
        call.Changes.Pay(
            Enumerable
                .Range(unit.level + 1, target - unit.level)
                .SelectMany(l => table.GetUnitLevelingCostsForLevel(l)?.costs ?? throw new Refusal("BAD_LEVEL"))
                .Select(c => (items[c.costId], (long)c.quantity)),
            source
        );
        // Must come before the level is set, or the difference would be 0.
        call.Changes.Did(MissionObjectiveType.LEVEL_UP_UNIT, times: target - unit.level);
        unit.level = target;
        return unit;
    }

    static AccountPlayerUnit StarUp(Call call, AccountPlayerUnit unit, int target)
    {
        // One star at a time; UpgradeMultiple repeats the call for more.
        if (target != unit.starLevel + 1 || target > GameConstants.maxStarLevel)
            throw new Refusal("BAD_STAR");
        // The present star counts: a hero who has reached `starRange` needs the battle for the
        // next star, while the step up to `starRange` itself does not.
        if (unit.starLevel >= GameConstants.starRange && !call.Facts.IsBattleFinished(GameConstants.starsBattleId[1]))
            throw new Refusal("BATTLE_LOCKED");
        PayShards(call, DataOf(call, unit.id), target, target);
        unit.starLevel = target;
        call.Changes.Did(MissionObjectiveType.EVOLVE_HERO);
        return unit;
    }

    static UpgradeMultipleUnitsResponse UpgradeMultiple(Call call, UpgradeMultipleUnitsRequest request)
    {
        // A hero named twice is refused, so each unit appears in the answer once and has one wish.
        if (request.units.DistinctBy(wish => wish.id).Count() < request.units.Count)
            throw new Refusal("BAD_REQUEST");
        return call.Changes.In(
            new UpgradeMultipleUnitsResponse
            {
                units = request.units.ConvertAll(wish =>
                {
                    var unit = Owned(call, wish.id);
                    // Stars come before levels, because the star level sets the highest level
                    // allowed: a wish for both may need the new star to be valid.
                    while (unit.starLevel < wish.starLevel)
                        StarUp(call, unit, unit.starLevel + 1);
                    // A wish at or below the present level changes nothing, where LevelUp would
                    // refuse it, so a wish can be for stars alone.
                    return wish.level > unit.level ? LevelUp(call, unit, wish.level) : unit;
                }),
            }
        );
    }

    /// <summary>
    /// Pays the shards for the stars from `first` to `last`, both included, as one sum. Unlocking a
    /// hero who starts with 3 stars costs stars 1, 2 and 3 together, while StarUp to 4 passes 4
    /// twice and pays only for that one.
    /// </summary>
    static void PayShards(Call call, PlayableUnitData hero, int first, int last)
    {
        var table = Table<UnitUpgradingCostData>(call, JsonGameDataType.UNIT_UPGRADING_COST);
        var shard = hero.shard ?? throw new Refusal("UNIT_NOT_FOUND");
        call.Changes.Pay(
            [
                (
                    shard,
                    Enumerable
                        .Range(first, last - first + 1)
                        .Sum(s => (long)(table.GetUnitUpgradingCost(s)?.quantity ?? throw new Refusal("BAD_STAR")))
                ),
            ],
            source
        );
    }

    static UnitLevelUpResponse Unlock(Call call, UnitBaseRequest request)
    {
        var hero = DataOf(call, request.unitId);
        // Checked before the shards are paid, so a repeated request costs nothing.
        if (call.Player.unitInventory.content.Exists(u => u.id == hero.internalId))
            throw new Refusal("UNIT_ALREADY_OWNED");
        PayShards(call, hero, 1, hero.initialStarLevel);
        // The game adds the hero by itself, so the answer must not report a new one.
        var unit = new AccountPlayerUnit
        {
            id = hero.internalId,
            starLevel = hero.initialStarLevel,
            level = 1,
        };
        call.Player.unitInventory.content.Add(unit);
        return Answer(call, unit);
    }

    /// With the level that the temple lends.
    static int ShownLevel(Call call, AccountPlayerUnit unit) => call.Facts.GetUnitConfig(unit.id)?.GetLevel() ?? unit.level;

    /// The gear of a hero's tier. It stays open for heroes who have worn some.
    static GearSetData.TierConfig Tier(Call call, AccountPlayerUnit unit, out PlayableUnitData hero)
    {
        hero = DataOf(call, unit.id);
        // The tier must be tested as well as the slots, because Merge empties the slots. For a
        // hero with neither, both the level and the battle are needed.
        if (
            unit.tier == 0
            && unit.equippedSlots.Count == 0
            && (ShownLevel(call, unit) < GameConstants.gearsUnitLevel || !call.Facts.IsBattleFinished(GameConstants.gearsBattleId))
        )
            throw new Refusal("GEAR_LOCKED");
        // Tiers count from 0 and are the index into the gear set, so a tier equal to the count has
        // no gear.
        return hero.gearSet is { } set && unit.tier < set.Count ? set[unit.tier] : throw new Refusal("GEAR_LOCKED");
    }

    static GearResponse GearAnswer(Call call, AccountPlayerUnit unit) => call.Changes.In(new GearResponse { accountPlayerUnit = unit });

    static GearResponse Equip(Call call, EquipGearRequest request)
    {
        var unit = Owned(call, request.unitId);
        var tier = Tier(call, unit, out _);
        // The piece must be gear of the present tier, and its slot must still be empty, or a
        // second piece would be used up for nothing.
        if (
            call.Catalogue.GetItemDataList().GetValueOrDefault(request.gearId) is not GearData gear
            || !tier.Contains(gear)
            || unit.equippedSlots.Contains(gear.slotType)
        )
            throw new Refusal("GEAR_NOT_ALLOWED");
        // The level lent by the temple counts here, not only the hero's own.
        if (ShownLevel(call, unit) < tier[gear.slotType]!.requiredLvl)
            throw new Refusal("BAD_LEVEL");
        // The piece itself is the price: one leaves the player's items, and the unit keeps only
        // the slot type.
        call.Changes.Pay([(gear, 1L)]);
        unit.equippedSlots.Add(gear.slotType);
        return GearAnswer(call, unit);
    }

    static BaseLootResponse Craft(Call call, CraftGearRequest request)
    {
        // Also refuses gear without a recipe, which would otherwise cost nothing.
        if (call.Catalogue.GetItemDataList().GetValueOrDefault(request.itemId) is not GearData { recipe.IsEmpty: false } gear)
            throw new Refusal("GEAR_NOT_ALLOWED");
        // Ingredients and other costs are joined into one payment.
        call.Changes.Pay(
            gear.recipe.ingredients.Select(i => ((ItemData)i.gear!, (long)i.quantity))
                .Concat(gear.recipe.costs.Select(c => (c.item, (long)c.quantity)))
        );
        call.Changes.Give(gear, 1, source);
        return call.Changes.Answer(ReceivableSourceEnum.UNIT_DETAILS_SPENDING);
    }

    static GearResponse Merge(Call call, UnitBaseRequest request)
    {
        var unit = Owned(call, request.unitId);
        var tier = Tier(call, unit, out var hero);
        // Slots for which the tier has no gear need not be filled. The last tier cannot be merged:
        // with four tiers, a hero in tier 2 can reach 3, but 3 + 1 is no longer below 4. Tier has
        // already refused heroes without a gear set.
        if (tier.slots.Any(s => s.Value.gear != null && !unit.equippedSlots.Contains(s.Key)) || unit.tier + 1 >= hero.gearSet!.Count)
            throw new Refusal("GEAR_NOT_COMPLETE");
        call.Changes.Pay(tier.costs);
        unit.tier++;
        // The slots describe the present tier only, so they must be emptied together with the step
        // up, or the new tier would look filled.
        unit.equippedSlots.Clear();
        return GearAnswer(call, unit);
    }
}
