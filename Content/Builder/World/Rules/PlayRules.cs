/*
 * Simulates what a new player can pay, enter and win. FirstStepsCanBePaid keeps a purse and hero
 * levels while it goes through each list of first steps, using HeroOf, PriceOf and SureHero to
 * learn what a step needs and brings. BattlesCanBeEntered compares the costs of battles with the
 * most anyone can hold, and BattlesCanBeWon fights them in an Arena. Both of the first rules use
 * LootRules.AverageOf, so loot groups must end before these can run.
 */
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Content.Builder.World;

/// The story is played here as a new player would, so that nobody can be caught in it, wherever the mistake is.
static class PlayRules
{
    /// Until the first battle of their own, new players have what an account begins with, and what the steps before have brought.
    public static IEnumerable<(DataAsset, string)> FirstStepsCanBePaid(WorldBuilder world)
    {
        // Only the first start is played; without one there is nothing to check.
        if (world.Catalogue.starts is not [var start, ..])
            yield break;
        if (start.wonBattles.Count > 0)
            yield return (start, "it is the first of the \"starts\" in game.json, so every new player would begin with these victories");
        foreach (var list in world.All<FtueStepListData>())
        {
            // The purse and the levels are made anew for each list, so lists do not pay for each
            // other. Several entries of one item are added up, as the dictionary would throw on a
            // second key.
            var purse = start.items.GroupBy(c => c.item).ToDictionary(g => g.Key, g => g.Sum(c => c.quantity));
            var levels = start.heroes.DistinctBy(h => h.unitData).ToDictionary(h => h.unitData!, h => h.level);
            foreach (var (i, step) in list.stepList.Index())
            {
                // The step is asked with the heroes gained so far, not only those of the start. A
                // superfluous step neither costs nor brings anything here.
                if (step.IsSuperfluous(hero => levels.Keys.Any(h => h.internalId == hero)))
                    continue;
                // From here on there is more than can be counted.
                if (
                    step
                    is FtueBattleStepData { offlineBattle: false }
                        or FtueForceButtonStepData { buttonName: nameof(ScreenPart.CollectButton) }
                )
                    break;
                var name = step.stepName.Length > 0 ? $"the step \"{step.stepName}\"" : $"step {i + 1}";
                // This must come before the prices: PriceOf reads the hero's level from the
                // dictionary and would throw for a hero who is not in it.
                if (HeroOf(step) is { } missing && !levels.ContainsKey(missing))
                {
                    yield return (list, $"{name} needs {missing.name}, whom a new player does not have by then");
                    break;
                }
                foreach (var (item, price) in PriceOf(step, levels, world.Catalogue))
                {
                    // What is spent stays spent: with 100 in the purse, a price of 60 leaves 40,
                    // and a later price of 50 is reported. An item the player never had counts as
                    // 0.
                    var held = purse.GetValueOrDefault(item);
                    if (held < price)
                    {
                        yield return (list, $"{name} costs {price} {item.name}, and a new player (start {start.name}) has {held} by then");
                        yield break;
                    }
                    purse[item] = held - price;
                }
                // The level rises only after the price was counted. If it rose first, PriceOf
                // would find no levels left to pay for.
                if (step is FtueForceLevelUpStepData { unitData: { } grown } growth)
                    levels[grown] = growth.targetLevel;
                // Only offers bring something in this count, so other steps end here.
                if (step is not FtueForceShopItemStepData { shopData: { } offer })
                    continue;
                if (
                    offer.IsSpecial
                    || !offer.IsNotLocked()
                    || !world.Catalogue.shopMenuList.Exists(s => s.tabs.Exists(t => t.IsShopDataAvailable(offer) != null))
                )
                    yield return (list, $"{name} points at {offer.name}, which no shop shows to a new player");
                // Only what is certain is added: a hero whom the draw must bring, or a plain loot
                // with its fixed quantity. Other loots are ignored. TryAdd leaves the level of a
                // hero the player already has.
                foreach (var loot in offer.loots)
                    if (SureHero(loot) is { } hero)
                        levels.TryAdd(hero, 1);
                    else if (loot.GetLootData() is SimpleLootData { itemData: { } item } gain)
                        purse[item] = purse.GetValueOrDefault(item) + gain.quantity;
            }
        }
    }

    static PlayableUnitData? HeroOf(FtueStepData step) =>
        (step as FtueForceUnitItemStepData)?.unitData ?? (step as FtueForceLevelUpStepData)?.unitData;

    /// <summary>
    /// Gives the costs of a step one by one, and the same item may come more than once. From level
    /// 1 to a target of 3, the costs of levels 2 and 3 are taken, because the level already reached
    /// is filtered out. Levels without a cost entry are free.
    /// </summary>
    static IEnumerable<(ItemData Item, int Price)> PriceOf(
        FtueStepData step,
        Dictionary<PlayableUnitData, int> levels,
        GameDataManager world
    ) =>
        step switch
        {
            FtueForceShopItemStepData { shopData.costConfig: VirtualCurrencyConfig price } => price.costs.Select(c => (c.item, c.quantity)),
            FtueForceLevelUpStepData { unitData: { } hero } growth => Enumerable
                .Range(1, growth.targetLevel)
                .Where(level => level > levels[hero])
                .SelectMany(level =>
                    world
                        .GetJsonGameData<UnitLevelingCostData>(JsonGameDataType.UNIT_LEVELING_COST)
                        ?.GetUnitLevelingCostsForLevel(level)
                        ?.costs
                    ?? []
                )
                .Select(c => (world.registryItemData.Find(c.costId)!, c.quantity)),
            _ => [],
        };

    /// The hero whom a draw brings in any case.
    static PlayableUnitData? SureHero(Loot loot) =>
        LootRules.AverageOf(loot).Select(i => (i.Item as UnitItemData)?.GetPlayableUnitData()).Distinct().ToList() is [var hero]
            ? hero
            : null;

    /// Energy and the like come back up to a limit; other things must be found somewhere, more than once.
    public static IEnumerable<(DataAsset, string)> BattlesCanBeEntered(WorldBuilder world)
    {
        // The limits are those of the last player level in the list, so a cost is compared with
        // what a player can hold at the end.
        var limits = world.Catalogue.GetJsonGameData<PlayerLevelData>(JsonGameDataType.PLAYER_LEVEL)?.list.LastOrDefault()?.currenciesMax
            ?? [];
        // First loots are left out, because an item that comes only once cannot pay for a battle
        // again and again. The set is built once, before the battles are compared.
        var found = world
            .Records.SelectMany(Walk.Within<Loot>)
            .Where(l => !l.isFirstLoot)
            .SelectMany(LootRules.AverageOf)
            .Select(i => i.Item)
            .ToHashSet();
        return from battle in world.All<BattleData>()
            from cost in battle.costs
            let most = MostOf(cost.item)
            where cost.quantity > most
            select (
                (DataAsset)battle,
                most == 0
                    ? $"it costs {cost.item.name}, which nothing brings"
                    : $"it costs {cost.quantity} {cost.item.name}, and nobody can have more than {most}"
            );

        // The first source that knows the item decides: the limit of its refill, then the tries of
        // an event, then the limit of the currency. Any other item has no limit if some loot
        // brings it, and 0 if none does, which selects the message that nothing brings it.
        int MostOf(ItemData item) =>
            world.All<RefreshItemConfig>().FirstOrDefault(r => r.item == item)?.limit
            ?? world.All<MiningEventData>().FirstOrDefault(m => m.tryResource == item)?.tryCount
            ?? (
                item is CurrencyItemData currency && limits.TryGetValue((int)currency.currencyType, out var limit) ? limit
                : found.Contains(item) ? int.MaxValue
                : 0
            );
    }

    /// The strength that the game shows for a battle is a promise, so half as much again must be enough for anybody.
    public static IEnumerable<(DataAsset, string)> BattlesCanBeWon(WorldBuilder world)
    {
        const int tries = 10;
        var arena = new Arena(world.Catalogue);
        // Tries the seeds 1 to 10 and stops at the first victory, so a battle is lost only if all
        // of them fail.
        bool IsLost(BattleData battle, IReadOnlyList<PlayableUnitConfig> team) =>
            !Enumerable.Range(1, tries).Any(seed => arena.Play(team, battle, seed).Won);

        // These steps repeat until they are won, so a team that cannot win would hold the player
        // there. They are fought with the units of the step, not with the heroes of the start.
        foreach (var list in world.All<FtueStepListData>())
        foreach (var step in list.stepList.OfType<FtueBattleStepData>().Where(s => s.restartOnLost))
            if (IsLost(step.battle!, [.. step.units.OfType<PlayableUnitConfig>()]))
                yield return (list, $"the heroes of the step \"{step.stepName}\" lose {step.battle!.name} {tries} times out of {tries}");
        var heroes = (world.Catalogue.starts.FirstOrDefault()?.heroes ?? []).Take(GameConstants.maxUnitsPerTeam).ToList();
        if (heroes.Count == 0)
            yield break;
        // One team for each level, in rising order, so that the search below meets the weakest
        // sufficient team first. The list is finished before the battles run in parallel, which
        // then only read it.
        var teams = Enumerable
            .Range(1, GameConstants.maxUnitLevel)
            .Select(level => heroes.ConvertAll(h => Tournament.Hero(h.unitData!, level)))
            .ToList();
        // Castles and battles without a real enemy are left out. The battles share one arena
        // across threads, so Arena.Play must bear calls at the same time. AsOrdered keeps the
        // order of the records, so that the same battle is reported each time.
        var lost = world
            .All<BattleData>()
            .Where(b => b.mode != BattleModeEnum.CASTLE && b.GetEnemyList().Any(e => e.unitData != null))
            .AsParallel()
            .AsOrdered()
            .Where(battle =>
            {
                // A battle that shows 1000 is fought by the first team with at least 1500. If no
                // team is that strong, the one of the highest level fights.
                var power = 1.5 * UnitStatsHelpers.ComputeEnemyTeamPower(battle.GetEnemyList());
                return IsLost(battle, teams.Find(t => UnitStatsHelpers.ComputePlayerTeamPower(t) >= power) ?? teams[^1]);
            });
        // One mistake in a skill can have lost all of them.
        if (lost.FirstOrDefault() is { } battle)
            yield return (
                battle,
                $"{string.Join(", ", heroes.Select(h => h.unitData!.name))} lose it {tries} times out of {tries} with half as much strength again as it shows: look at its scripts, \"harder\" and the skills there"
            );
    }
}
