using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Content.Builder.World;

/// The story is played here as a new player would, so that nobody can be caught in it, wherever the mistake is.
static class PlayRules
{
    /// Nobody has more at the first steps than the start of an account, and the steps before, have given.
    public static IEnumerable<(DataAsset, string)> FirstStepsCanBePaid(WorldBuilder world)
    {
        if (world.All<StartData>().FirstOrDefault() is not { } start)
            yield break;
        if (start.wonBattles.Count > 0)
            yield return (start, "it stands first, so every new player would begin with these victories");
        foreach (var list in world.All<FtueStepListData>())
        {
            var purse = start.items.GroupBy(c => c.item).ToDictionary(g => g.Key, g => g.Sum(c => c.quantity));
            var levels = start.heroes.DistinctBy(h => h.unitData).ToDictionary(h => h.unitData!, h => h.level);
            foreach (var (i, step) in list.stepList.Index())
            {
                var name = step.stepName.Length > 0 ? $"the step \"{step.stepName}\"" : $"step {i + 1}";
                foreach (var hero in HeroesOf(step).OfType<PlayableUnitData>().Where(h => levels.TryAdd(h, 1)))
                    yield return (list, $"{name} needs {hero.name}, whom a new player does not have by then");
                foreach (var (item, price) in PriceOf(step, levels, world.Catalogue))
                {
                    var held = purse.GetValueOrDefault(item);
                    if (held < price)
                    {
                        yield return (list, $"{name} costs {price} {item.name}, and a new player (start {start.name}) has {held} by then");
                        yield break;
                    }
                    purse[item] = held - price;
                }
                if (step is FtueForceLevelUpStepData { unitData: { } grown } growth)
                    levels[grown] = growth.targetLevel;
                if (
                    step is FtueForceShopItemStepData { shopData: { } offer }
                    && (
                        offer.IsSpecial
                        || !offer.IsNotLocked()
                        || !world.Catalogue.shopMenuList.Exists(s => s.tabs.Exists(t => t.IsShopDataAvailable(offer) != null))
                    )
                )
                    yield return (list, $"{name} points at {offer.name}, which no shop shows to a new player");
                foreach (var loot in LootsOf(step))
                    if (SureHero(loot) is { } hero)
                        levels.TryAdd(hero, 1);
                    else if (loot.GetLootData() is SimpleLootData { itemData: { } item } gain)
                        purse[item] = purse.GetValueOrDefault(item) + gain.quantity;
            }
        }
    }

    static IEnumerable<Loot> LootsOf(FtueStepData step) =>
        step switch
        {
            FtueForceShopItemStepData { shopData: { } offer } => offer.loots,
            FtueBattleStepData { offlineBattle: false, battle: { } battle } => battle.loots,
            _ => [],
        };

    static IEnumerable<PlayableUnitData?> HeroesOf(FtueStepData step) =>
        step switch
        {
            FtueForceUnitItemStepData choice => [choice.unitData],
            FtueForceLevelUpStepData growth => [growth.unitData],
            FtueBattleStepData { usePlayerTeam: true } battle => battle.units.Where(u => u != null).Select(u => u!.unitData),
            _ => [],
        };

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
                .Select(c => (world.GetItemDataList()[c.costId], c.quantity)),
            _ => [],
        };

    /// The hero whom a draw brings in any case.
    static PlayableUnitData? SureHero(Loot loot) =>
        LootRules.AverageOf(loot).Select(i => (i.Item as UnitItemData)?.GetPlayableUnitData()).Distinct().ToList() is [var hero]
            ? hero
            : null;

    /// What a battle costs must be something that comes back by itself.
    public static IEnumerable<(DataAsset, string)> BattlesCanBeEntered(WorldBuilder world)
    {
        var limits = world.Catalogue.GetJsonGameData<PlayerLevelData>(JsonGameDataType.PLAYER_LEVEL)?.Get(1)?.currenciesMax ?? [];
        foreach (var battle in world.All<BattleData>())
        foreach (var cost in battle.costs)
            if (MostOf(cost.item) is var most && cost.quantity > most)
                yield return (battle, $"it costs {cost.quantity} {cost.item.name}, and players can only be sure of {most}");
        var heroes = world.All<StartData>().Take(1).SelectMany(s => s.heroes).Select(h => h.unitData).ToList();
        var strongest = int.MaxValue;
        foreach (var battle in world.Catalogue.GetRegionList(BattleModeEnum.NORMAL)?.regionList.SelectMany(r => r.GetBattleDatas()) ?? [])
        {
            // Nobody may have met others than those whom the story itself gives.
            if (heroes.Count > 0 && !heroes.Exists(h => battle.restrictions.Validate(h!.classMask, h.raceMask, h.unitNameReference)))
                yield return (battle, "none of the heroes whom the story has given by then may fight it");
            heroes.AddRange(battle.loots.Select(SureHero).Where(h => h != null));
            var power = UnitStatsHelpers.ComputeEnemyTeamPower(battle.GetEnemyList());
            if (power / 3 > strongest)
                yield return (battle, $"it is {power / strongest} times as strong as all battles before it: players would wait for weeks");
            strongest = strongest == int.MaxValue ? power : Math.Max(strongest, power);
        }

        int MostOf(ItemData item) =>
            world.All<RefreshItemConfig>().FirstOrDefault(r => r.item == item)?.limit
            ?? world.All<MiningEventData>().FirstOrDefault(m => m.tryResource == item)?.tryCount
            ?? (item is CurrencyItemData currency ? limits.GetValueOrDefault((int)currency.currencyType, int.MaxValue) : 0);
    }

    /// Passive skills work before the first turn, and can take all health.
    public static IEnumerable<(DataAsset, string)> EverybodyBeginsAlive(WorldBuilder world)
    {
        var battles = world.All<BattleData>().Where(b => b.mode != BattleModeEnum.CASTLE).ToList();
        foreach (var hero in world.All<PlayableUnitData>().Where(_ => battles.Count > 0))
            if (LiesDown(0, battles[0], [.. Enumerable.Repeat(Tournament.Hero(hero, GameConstants.maxUnitLevel), 2)]))
                yield return (hero, "its passive skills leave its team without health when a battle begins");
        foreach (var battle in battles.Where(b => LiesDown(1, b, [])))
            yield return (battle, "the passive skills there leave enemies without health when it begins");

        bool LiesDown(int side, BattleData battle, List<PlayableUnitConfig> team)
        {
            var runner = new BattleRunnerInstant();
            runner.LoadBattle(new() { battle = battle, playerUnitList = team }, world.Catalogue.defaultBattleConfig!);
            return runner.GetPlayers()[side].GetUnitSlotList().Any(s => s.unit?.IsDead() == true);
        }
    }

    /// The strength that the game shows for a battle is a promise, so half as much again must be enough for anybody.
    public static IEnumerable<(DataAsset, string)> BattlesCanBeWon(WorldBuilder world)
    {
        const int tries = 10;
        var arena = new Arena(world.Catalogue);
        bool IsLost(BattleData battle, IReadOnlyList<PlayableUnitConfig> team) =>
            !Enumerable.Range(1, tries).Any(seed => arena.Play(team, battle, seed).Won);

        foreach (var list in world.All<FtueStepListData>())
        foreach (var step in list.stepList.OfType<FtueBattleStepData>())
            if (IsLost(step.battle!, [.. step.units.OfType<PlayableUnitConfig>()]))
                yield return (list, $"the heroes of the step \"{step.stepName}\" lose {step.battle!.name} {tries} times of {tries}");
        var heroes = (world.All<StartData>().FirstOrDefault()?.heroes ?? []).Take(GameConstants.maxUnitsPerTeam).ToList();
        if (heroes.Count == 0)
            yield break;
        var teams = Enumerable
            .Range(1, GameConstants.maxUnitLevel)
            .Select(level => heroes.ConvertAll(h => Tournament.Hero(h.unitData!, level)))
            .ToList();
        var lost = world
            .All<BattleData>()
            .Where(b => b.mode != BattleModeEnum.CASTLE && b.GetEnemyList().Any(e => e.unitData != null))
            .AsParallel()
            .AsOrdered()
            .Where(battle =>
            {
                var power = 1.5 * UnitStatsHelpers.ComputeEnemyTeamPower(battle.GetEnemyList());
                return IsLost(battle, teams.Find(t => UnitStatsHelpers.ComputePlayerTeamPower(t) >= power) ?? teams[^1]);
            });
        // One mistake in a skill can have lost all of them.
        if (lost.FirstOrDefault() is { } battle)
            yield return (
                battle,
                $"{string.Join(", ", heroes.Select(h => h.unitData!.name))} lose it {tries} times of {tries} with half as much strength again as it shows: look at its scripts, \"harder\" and the skills there"
            );
    }
}
