/*
 * Turns what the simulated player owns into heroes, stars, levels, gear and market goods. Visit
 * runs Spend before and after its battles, and Climb runs it again after a victory on its road, so
 * new income counts in the next fight. Spend works through its purchases in a fixed order, and
 * each one takes from the same purse, so earlier steps have first claim. The steps check the
 * price, then call Pay, and report to the missions through Did. Levels lent to linked heroes pass
 * through the static PlayableUnitConfig.LinkedLvl, which LendLevels must renew whenever the
 * lenders change.
 */
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Content.Builder.World;

/// Buys first stars, then levels, then gear. The rest is spent in the market.
sealed partial class Visitor
{
    /// So many further heroes are upgraded, for castles and battles that exclude others.
    const int Reserves = 4;

    /// The reserves stay so many levels below the first four.
    const int ReserveGap = 10;

    static readonly string[] markets = ["moon-exchange", "lantern-stall", "market-stall"];

    /// <summary>
    /// Ids of the slots already paid for. Their count is also the number of heroes who may be
    /// linked.
    /// </summary>
    readonly HashSet<int> templeSlots = [];

    void Spend()
    {
        foreach (var hero in world.GetPlayableUnitDataList().Values)
            if (!heroes.Exists(h => h.unitData == hero) && NextStar(0) is { } call && purse.GetValueOrDefault(hero.shard!) >= call)
            {
                Pay(hero.shard!, call, "heroes called");
                Welcome(hero);
            }
        // Until the gears battle is won, stars stop at starRange. The price is read anew for each
        // star, and a missing price ends the loop.
        foreach (var hero in heroes)
            while (
                hero.star < (Won(GameConstants.gearsBattleId) ? GameConstants.maxStarLevel : GameConstants.starRange)
                && NextStar(hero.star) is { } price
                && purse.GetValueOrDefault(hero.unitData!.shard!) >= price
            )
            {
                Pay(hero.unitData.shard!, price, "stars");
                hero.UpdateStarLevel(hero.star + 1);
                Did(MissionObjectiveType.EVOLVE_HERO);
            }
        var team = tactics.Usual(heroes);
        var lenders = Tactics.Lenders(team, heroes);
        // The lowest lender always goes first, so levels 12, 11, 11 become 12, 12, 12 before any
        // reaches 13. If that one cannot be paid for, the loop stops without trying the others.
        while (lenders.Where(h => h.level < Tactics.CapOf(h)).MinBy(h => h.level) is { } hero && RaiseLevel(hero)) { }
        LendLevels();
        Dress(team);
        if (habit.Wishes)
            GoToMarket(team);
        if (habit.OtherRoads)
        {
            // With the resources that the first four cannot use.
            var most = team.Min(h => h.level) - ReserveGap;
            // Reserves wait until each hero of the team is linked or at the cap. If the lowest of
            // the team has level 60, they rise to 50 at most.
            if (team.TrueForAll(h => h.IsLinkedLvl || h.level == Tactics.CapOf(h)))
                while (
                    heroes
                        .Except(team)
                        .Where(h => !h.IsLinkedLvl)
                        .OrderByDescending(h => h.GetPower())
                        .Take(Reserves)
                        .Where(h => h.level < Math.Min(Tactics.CapOf(h), most))
                        .MinBy(h => h.level)
                        is { } other
                    && RaiseLevel(other)
                ) { }
            GoToTemple();
        }
    }

    void GoToTemple()
    {
        // At most one slot is bought per call. If the first missing one is too expensive, later
        // ones are not tried.
        if (world.linkedLvlData!.slots.Find(s => !templeSlots.Contains(s.id)) is { } next && CanPay(next.costs))
        {
            Pay(next.costs, "temple");
            templeSlots.Add(next.id);
        }
        while (heroes.Count(h => h.IsLinkedLvl) < templeSlots.Count && tactics.Guest(heroes) is { } guest)
            guest.IsLinkedLvl = true;
        // A new guest no longer counts among the lenders, so the lent level has to be found again.
        LendLevels();
    }

    void LendLevels()
    {
        // The lent level is that of the last lender who counts: with a count of 5 and levels 30,
        // 28, 25, 25, 20, 9 it is 20. With fewer unlinked heroes than the count it is 0.
        PlayableUnitConfig.LinkedLvl = heroes
            .Where(h => !h.IsLinkedLvl)
            .Select(h => h.level)
            .OrderDescending()
            .ElementAtOrDefault(GameConstants.linkedLvlCount - 1);
        foreach (var guest in heroes.Where(h => h.IsLinkedLvl))
            guest.ComputeStatsValues();
    }

    /// <summary>
    /// The shards needed to go from this star to the next; star 0 stands for a hero not yet called.
    /// Null means that there is no further star.
    /// </summary>
    int? NextStar(int star) =>
        world.GetJsonGameData<UnitUpgradingCostData>(JsonGameDataType.UNIT_UPGRADING_COST)!.GetUnitUpgradingCost(star + 1)?.quantity;

    bool RaiseLevel(PlayableUnitConfig hero)
    {
        // All costs are checked before any is paid, so a refusal leaves the purse as it was.
        if (
            hero.GetLevelingCosts() is not { } costs
            || !costs.All(c => purse.GetValueOrDefault(world.GetItemData(c.costId)!) >= c.quantity)
        )
            return false;
        foreach (var cost in costs)
            Pay(world.GetItemData(cost.costId)!, cost.quantity, "levels");
        hero.UpdateLevel(hero.level + 1);
        Did(MissionObjectiveType.LEVEL_UP_UNIT);
        // Only a hero who has just reached the gear level can complete the team. If a team has
        // five, the fifth such hero sets the day, and a sixth makes the count 6 and changes
        // nothing.
        if (
            hero.level == GameConstants.gearsUnitLevel
            && heroes.Count(h => h.level >= GameConstants.gearsUnitLevel) == GameConstants.maxUnitsPerTeam
        )
            GearDay = Day;
        return true;
    }

    void GoToMarket(List<PlayableUnitConfig> team)
    {
        // Single dips are bought only when ten at once are refused.
        while (Buy("ten-dips") || Buy("dip")) { }
        // Each offer is repeated until Buy refuses, so it needs a price, a pull limit or a refresh
        // time above one minute, or the loop would not end.
        foreach (var section in markets)
        foreach (
            var offer in world
                .names.Find<ShopSectionData>(section)!
                .shopDatas.Where(o => o.loots[0].simpleLootDataV2?.itemData is ShardItemData)
        )
            while (Buy(offer.name)) { }
        // More gold than the next levels cost.
        var next = team.Max(h => h.GetLevelingCost(CurrencyEnum.GOLD));
        if (Has("gold") > 4 * next)
            Buy("penny-dip");
        // Dust is saved once gear will soon be needed.
        if (team.Min(h => h.level) < GameConstants.gearsUnitLevel - 16 || Has("dust") > 200)
            Buy("under-the-counter");
    }

    bool Buy(string name)
    {
        var offer = world.names.Find<ShopData>(name)!;
        if (offer.GetConfig<VirtualCurrencyConfig>() is not { } price || !price.isFree && !CanPay(price.costs))
            return false;
        // Zero means no required battle, or no limit.
        if (
            offer.requiredBattleId > 0 && !Won(offer.requiredBattleId)
            || offer.maxPull > 0 && pulls.GetValueOrDefault(offer) >= offer.maxPull
        )
            return false;
        // Day counts days and the refresh time minutes. The spare minute absorbs rounding in Day,
        // a sum of fractions such as 8/24. With 1440 minutes, an offer bought on day 1.5 is
        // refused on day 2 and sold on day 2.5.
        if (offer.activeRefreshTime > 0 && bought.TryGetValue(offer, out var last) && (Day - last) * 24 * 60 < offer.activeRefreshTime - 1)
            return false;
        if (world.names.Find<ShopSectionData>("back-room")!.shopDatas.Contains(offer) && !Won(OpensFairs))
            return false;
        Pay(price.costs, offer.name);
        (bought[offer], pulls[offer]) = (Day, pulls.GetValueOrDefault(offer) + 1);
        foreach (var loot in offer.loots)
            for (var drop = 0; drop < loot.numDrops; drop++)
                if (offer.scope == ShopData.Scope.GACHA && offer.name != "penny-dip")
                    Wish(loot);
                else
                    Take(loot, true, offer.name);
        // Counts once per purchase, while Wish counts each drop: ten drops are ten summons but one
        // collection.
        if (offer.scope == ShopData.Scope.GACHA)
            Did(MissionObjectiveType.COLLECT_GACHA, offer.internalId);
        if (world.names.Find<ShopSectionData>("odds-and-ends") is { } odds && odds.shopDatas.Contains(offer))
            Did(MissionObjectiveType.BUY_ITEM_FROM_SECTION, odds.internalId);
        return true;
    }

    void Wish(Loot loot)
    {
        // Must be read before the loot is taken. A hero counts once however many shards are owned:
        // at a price of 30, going from 25 to 35 is a success, from 30 to 40 is not.
        var (friends, rich) = (heroes.Count, Ready());
        Take(loot, true, "wishes");
        Wishes.Add((Day, heroes.Count > friends || Ready() > rich));
        Did(MissionObjectiveType.SUMMON_UNIT);

        // Heroes and stars that can be bought with the owned shards.
        int Ready() =>
            world
                .GetPlayableUnitDataList()
                .Values.Count(h => purse.GetValueOrDefault(h.shard!) >= NextStar(heroes.Find(o => o.unitData == h)?.star ?? 0));
    }

    void Dress(List<PlayableUnitConfig> team)
    {
        if (!Won(GameConstants.gearsBattleId))
            return;
        foreach (var hero in team.Where(h => h.level >= GameConstants.gearsUnitLevel && h.tier < h.unitData!.gearSet!.Count))
        {
            var tier = hero.unitData!.gearSet![hero.tier];
            // Find may spend, so it comes last, after the checks that cost nothing.
            foreach (var (place, slot) in tier.slots)
                if (slot.gear != null && hero.level >= slot.requiredLvl && !hero.equippedSlots.Contains(place) && Find(slot.gear))
                {
                    purse[slot.gear]--;
                    hero.equippedSlots.Add(place);
                }
            // The last tier is kept even when full. A hero moves up one tier per call at most, and
            // the new slots are filled by the next Spend.
            if (hero.equippedSlots.Count == tier.slots.Count && hero.tier + 1 < hero.unitData.gearSet.Count && CanPay(tier.costs))
            {
                Pay(tier.costs, "gear");
                (hero.tier, hero.equippedSlots) = (hero.tier + 1, []);
            }
            hero.ComputeStatsValues();
        }
    }

    /// Owned already, crafted, or bought.
    bool Find(GearData gear)
    {
        // Success means that the piece lies in the purse; the caller takes it out.
        if (purse.GetValueOrDefault(gear) >= 1)
            return true;
        if (gear.recipe.IsEmpty)
        {
            if (gear.slotType == SlotType.COMPONENT)
                return false;
            if (Has("dust") < 10)
                Buy("swept-up");
            // The wardrobe may yield another piece, which stays in the purse while this one counts
            // as not found.
            return Buy("wardrobe") && purse.GetValueOrDefault(gear) >= 1;
        }
        // Only a part needed once is searched for in turn; larger quantities must be owned
        // already. Parts found before a failure remain in the purse.
        if (
            !CanPay(gear.recipe.costs)
            || !gear.recipe.ingredients.TrueForAll(i => purse.GetValueOrDefault(i.gear!) >= i.quantity || i.quantity == 1 && Find(i.gear!))
        )
            return false;
        Pay(gear.recipe.costs, "gear");
        foreach (var part in gear.recipe.ingredients)
            purse[part.gear!] -= part.quantity;
        purse[gear] = purse.GetValueOrDefault(gear) + 1;
        return true;
    }

    public string Tell() =>
        string.Create(
            System.Globalization.CultureInfo.InvariantCulture,
            $"level {level}, {heroes.Count} heroes, {string.Join(", ", tactics.Usual(heroes).Select(h => $"{h.unitData!.name} {h.level}*{h.star}"))}; gold {Has("gold"):0} milk {Has("milk"):0} gems {Has("gems"):0} energy {Has("energy"):0} clover {Has("clover"):0} dust {Has("dust"):0} coins {Has("moon-coin"):0}"
        );
}
