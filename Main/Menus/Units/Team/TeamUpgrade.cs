using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Units;

/// Plans the upgrades that a player can pay for: first stars, which allow more levels, then levels for the lowest hero each time.
/// It works on copies. The heroes themselves change when the server has answered.
public sealed class TeamUpgrade
{
    /// A hero before and after the upgrade.
    public sealed class UppedUnit(PlayableUnitConfig hero)
    {
        public readonly PlayableUnitConfig hero = hero;
        public readonly PlayableUnitConfig grown = Copy(hero);

        public readonly int baseStarLevel = hero.star;
        public readonly int baseLevel = hero.level;

        /// The number of stars and levels gained.
        public int starLevel => grown.star - baseStarLevel;
        public int level => grown.level - baseLevel;

        static PlayableUnitConfig Copy(PlayableUnitConfig hero)
        {
            var copy = new PlayableUnitConfig();
            copy.Init(hero.unitData, hero.star, hero.level, hero.tier, hero.equippedSlots, hero.battleCount);
            return copy;
        }
    }

    readonly List<UppedUnit> all;
    readonly Dictionary<ItemData, long> spent = [];

    public TeamUpgrade(IEnumerable<PlayableUnitConfig> team)
    {
        all = [.. team.Select(hero => new UppedUnit(hero))];
        foreach (var unit in all)
            while (AddStar(unit.grown)) { }
        while (GetNext() is { } next)
        {
            Spend(next.grown.GetLevelingCosts()!);
            next.grown.IncreaseLevel();
        }
    }

    /// The heroes that gain something.
    public IEnumerable<UppedUnit> Units => all.Where(u => u.starLevel > 0 || u.level > 0);

    /// Without shards, which have no other use.
    public List<Cost> Costs => [.. spent.Where(s => s.Key is CurrencyItemData).Select(s => new Cost(s.Key, (int)s.Value))];

    /// Whether there is at least one upgrade.
    public static bool IsPossible(PlayableUnitConfig hero) =>
        new UnitItemUtils(hero.unitData!, hero) is { canLevelUp: true } or { upgradeAvailable: true };

    /// By lowest level, then power, then position.
    UppedUnit? GetNext() =>
        all.Where(u => !u.hero.IsLinkedLvl && u.grown.IsNotMaxLevel() && HasEnoughResources(u.grown.GetLevelingCosts()))
            .OrderBy(u => u.grown.level)
            .ThenByDescending(u => u.grown.GetPower())
            .ThenBy(u => u.hero.unitData!.positionPriority)
            .FirstOrDefault();

    bool AddStar(PlayableUnitConfig grown)
    {
        var next = new UnitItemUtils(grown.unitData!, grown);
        var shard = grown.unitData!.shard;
        if (shard == null || !next.upgradeAvailable || next.availableShards - spent.GetValueOrDefault(shard) < next.shardsRequired)
            return false;
        spent[shard] = spent.GetValueOrDefault(shard) + next.shardsRequired;
        grown.IncreaseStarLevel();
        return true;
    }

    static ItemData ItemOf(BaseCost cost) => GameDataManager.Current!.GetItemDataList()[cost.costId];

    /// False without a price: the level cannot be bought.
    bool HasEnoughResources(BaseCost[]? costs) =>
        costs != null
        && Array.TrueForAll(costs, c => ItemOf(c) is var item && item.GetQuantity() - spent.GetValueOrDefault(item) >= c.quantity);

    void Spend(BaseCost[] costs)
    {
        foreach (var cost in costs)
            spent[ItemOf(cost)] = spent.GetValueOrDefault(ItemOf(cost)) + cost.quantity;
    }
}
