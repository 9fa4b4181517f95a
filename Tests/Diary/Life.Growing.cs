/*
 * Spends what the player owns on stronger heroes, in the order that Grow sets: calling new heroes,
 * stars, levels, gear, and then levels for the reserves. The order matters because new heroes and
 * stars can change the team and the cap of its levels, so team and heroes are read again between
 * the steps. RaiseLevels plans on paper and then makes its calls, while Dress obtains each piece
 * through Find, which may craft or buy it. Reserves get their turn when the whole team has reached
 * its cap.
 */
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Diary;

/// Upgrades heroes: first stars, then levels, then gear.
sealed partial class Life
{
    /// So many further heroes are upgraded, for castles and battles that exclude others.
    const int reserves = 4;

    /// The reserves stay so many levels below the first four.
    const int reserveGap = 10;

    const string firstGear = "the first gear";
    const string allGear = "gear for all four";

    void Grow()
    {
        Do("heroes called", CallHeroes);
        Do("stars", RaiseStars);
        var team = Team();
        Do("levels", () => RaiseLevels(Tactics.Lenders(team, Heroes()), int.MaxValue));
        Do("gear", () => Dress(Tactics.Lenders(team, Heroes())));
        // With the resources that the first four cannot use.
        team = Team();
        // The reserves share gold and milk with the team, so they wait until nobody in it can
        // rise. If the lowest of the team is at 60, they are raised to 50 at most.
        if (team.TrueForAll(h => h.level == Tactics.CapOf(h)))
            Do("levels", () =>
                RaiseLevels(
                    [
                        .. Heroes()
                            .Where(h => team.TrueForAll(t => t.unitData != h.unitData))
                            .OrderByDescending(h => h.GetPower())
                            .Take(reserves),
                    ],
                    team.Min(h => h.level) - reserveGap
                )
            );
    }

    /// <summary>
    /// A star without a price costs int.MaxValue, so it looks too expensive instead of free.
    /// CallHeroes adds such prices as long, where the sum does not overflow.
    /// </summary>
    int PriceOfStar(int star) =>
        World.GetJsonGameData<UnitUpgradingCostData>(JsonGameDataType.UNIT_UPGRADING_COST)!.GetUnitUpgradingCost(star)?.quantity
        ?? int.MaxValue;

    void CallHeroes()
    {
        // A new hero costs the shards of all the stars that he starts with. At prices of 10, 20
        // and 30, one who starts with three stars needs 60.
        foreach (var hero in World.GetPlayableUnitDataList().Values.ToList())
            if (
                hero.shard is { } shard
                && Facts.GetUnitConfig(hero.internalId) == null
                && Facts.GetQuantity(shard) >= Enumerable.Range(1, hero.initialStarLevel).Sum(s => (long)PriceOfStar(s))
                && Ask(Calls.UnlockUnit, new(hero.internalId)) != null
            )
                Notes.New("came", hero.name);
    }

    void RaiseStars()
    {
        // The second battle in starsBattleId opens the stars above starRange.
        var most = Facts.IsBattleFinished(GameConstants.starsBattleId[1]) ? GameConstants.maxStarLevel : GameConstants.starRange;
        // One call for each star, with the shards counted anew each time. The loop counts the
        // stars itself, so it does not depend on hero.star being updated.
        foreach (var hero in Heroes())
            for (
                var star = hero.star + 1;
                star <= most && hero.unitData!.shard is { } shard && Facts.GetQuantity(shard) >= PriceOfStar(star);
                star++
            )
                if (Ask(Calls.UpgradeUnit, new() { unitId = hero.unitData.internalId, targetStarLevel = star }) == null)
                    break;
                else
                    Notes.New("stars", $"{hero.unitData.name} {star}★");
    }

    /// Raises the lowest levels first, as far as gold and milk last, with one call for each hero.
    void RaiseLevels(List<PlayableUnitConfig> heroes, int most)
    {
        // What would be left of each item after the planned levels. Nothing is paid until the
        // calls below, so the account alone would show too much.
        var purse = new Dictionary<int, long>();
        // Linked heroes have a lent level and cannot be raised themselves. This removes them from
        // the caller's list, and it must happen before the plans are made, because heroes and
        // plans are paired by position.
        heroes.RemoveAll(h => h.IsLinkedLvl);
        var plans = heroes.Select(h => Tactics.Grown(h, h.level)).ToList();
        // Always the lowest level next: from 10 and 12, the first hero rises to 12 before the
        // second gets anything. If that level is too expensive the planning ends, even if another
        // hero's would be affordable.
        while (
            plans.Where(h => h.level < Math.Min(Tactics.CapOf(h), most)).MinBy(h => h.level) is { } next
            && next.GetLevelingCosts() is { } costs
            && costs.All(c => Left(c.costId) >= c.quantity)
        )
        {
            foreach (var cost in costs)
                purse[cost.costId] = Left(cost.costId) - cost.quantity;
            next.UpdateLevel(next.level + 1);
        }
        // Each hero still has the old level and the plan the new one, so heroes without a gain
        // cost no call.
        foreach (var (hero, plan) in heroes.Zip(plans))
        {
            if (plan.level == hero.level || Ask(Calls.LevelUpUnit, new(hero.unitData!.internalId, plan.level)) == null)
                continue;
            if (plan.overallSkillLevel > hero.overallSkillLevel)
                Notes.New("learned", hero.unitData.name);
        }

        // The planned rest if the item was already used in the plan, or else the amount in the
        // account.
        long Left(int item) => purse.TryGetValue(item, out var left) ? left : Facts.GetQuantity(World.GetItemData(item)!);
    }

    /// Heroes whose level is lent by the temple cannot wear gear.
    void Dress(List<PlayableUnitConfig> raised)
    {
        // A hero without a gear set is skipped, because a comparison with null is false. The tier
        // is also the index of the set being collected.
        foreach (var hero in raised.Where(h => h.level >= GameConstants.gearsUnitLevel && h.tier < h.unitData!.gearSet?.Count))
        {
            var tier = hero.unitData!.gearSet![hero.tier];
            // Find comes last, because it can spend materials and money. It should not run for a
            // slot that is filled or needs a higher level.
            foreach (var (slot, place) in tier.slots)
                if (place.gear is { } gear && hero.level >= place.requiredLvl && !hero.equippedSlots.Contains(slot) && Find(gear))
                    if (Ask(Calls.EquipGear, new() { unitId = hero.unitData.internalId, gearId = gear.internalId }) != null)
                        Notes.New("gear", $"{gear.name} for {hero.unitData.name}");
            if (Ask(Calls.MergeGear, new(hero.unitData.internalId)) != null)
                Notes.New("gear", $"{hero.unitData.name} tier {hero.tier + 1}");
        }
        // Counts from a fresh list, so that the pieces just put on are included.
        var dressed = Tactics.Lenders(Team(), Heroes()).Count(h => h.tier > 0 || h.equippedSlots.Count > 0);
        if (dressed > 0)
            Notes.Reach(firstGear);
        if (dressed == GameConstants.maxUnitsPerTeam)
            Notes.Reach(allGear);
    }

    /// Owned already, crafted, or bought.
    bool Find(GearData gear)
    {
        if (Facts.GetQuantity(gear) >= 1)
            return true;
        // Missing parts are sought only where a single one is needed: a recipe that wants two and
        // finds one fails. Parts made on the way stay in the inventory even if a later one is
        // missing.
        if (!gear.recipe.IsEmpty)
            return gear.recipe.ingredients.TrueForAll(i => Facts.GetQuantity(i.gear!) >= i.quantity || i.quantity == 1 && Find(i.gear!))
                && Ask(Calls.CraftGear, new(gear.internalId)) != null;
        // Components are not looked for in the market, and only habits with errands buy gear.
        if (gear.slotType == SlotType.COMPONENT || !habit.Errands)
            return false;
        // Dust is topped up only once the temple is full, since clover is kept for its niches
        // until then.
        if (Has("dust") < 10 && IsTempleFull)
            Buy("swept-up");
        // Buying from the wardrobe may bring another piece, so the inventory has the last word.
        return Buy("wardrobe") && Facts.GetQuantity(gear) >= 1;
    }
}
