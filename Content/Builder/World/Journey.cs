using Tarnwick.Main.Core;
using Tarnwick.Main.Data;

namespace Tarnwick.Content.Builder.World;

/// A player on the way through the story: earns what battles and towers give, and spends it on the team, always on the hero who is
/// furthest behind. So the levels of a battle's heroes follow from prices and rewards.
sealed class Journey
{
    readonly GameDataManager world;
    readonly Node minutesBetweenBattles;
    readonly Dictionary<ItemData, double> purse = [];
    readonly List<PlayableUnitConfig> heroes = [];
    int towers, battles;

    public Journey(GameDataManager world, Node minutesBetweenBattles)
    {
        (this.world, this.minutesBetweenBattles) = (world, minutesBetweenBattles);
        var start = world.GetStart();
        foreach (var hero in start.heroes) Welcome(hero.unitData!);
        foreach (var item in start.items) Earn(item.item, item.quantity);
        Spend();
    }

    public TimeSpan Time { get; private set; }

    /// One to stand in front, one to heal, and the strongest others. Rarer heroes are worth more in the long run.
    public IReadOnlyList<PlayableUnitConfig> Team
    {
        get
        {
            var best = heroes.OrderByDescending(h => h.unitData!.rarity).ThenByDescending(h => h.GetPower()).ToList();
            var needed = new[] { ClassEnum.Defender, ClassEnum.Support }.Select(c => best.Find(h => h.unitData!.classMask == c)).OfType<PlayableUnitConfig>();
            return [.. needed.Concat(best).Distinct().Take(GameConstants.maxUnitsPerTeam).OrderBy(h => h.unitData!.positionPriority)];
        }
    }

    void Welcome(PlayableUnitData hero)
    {
        if (heroes.Exists(h => h.unitData == hero)) return;
        var config = new PlayableUnitConfig();
        config.Init(hero, 1, 1, 0, [], 0);
        heroes.Add(config);
    }

    void Earn(ItemData item, double quantity)
    {
        if (item is UnitItemData card) Welcome(card.GetPlayableUnitData()!);
        else purse[item] = purse.GetValueOrDefault(item) + quantity;
    }

    /// Takes the rewards of a battle that was won, and what the towers yield until the next one.
    public void GoOn(BattleData won)
    {
        battles++;
        foreach (var loot in won.loots)
            if (loot.simpleLootDataV2 is { } simple) Earn(simple.itemData, simple.quantity);
        if (won.nodeType == BattleNodeEnum.Type.CASTLE) towers++;
        var minutes = Tables.At(minutesBetweenBattles, battles);
        Time += TimeSpan.FromMinutes(minutes);
        foreach (var yield in world.GetJsonGameData<IdleModeLootData>(JsonGameDataType.IDLE_MODE)!.GetIdleModeLoot(towers)!.loots)
            Earn(world.GetItemData(yield.itemId)!, TimeUnit.GetNumCycles(minutes * TimeUnit.MIN_IN_MS, yield.timeUnit) * yield.quantity);
        Spend();
    }

    void Spend()
    {
        var team = Team;
        while (team.MinBy(h => h.level) is { level: < 200 } hero && hero.GetLevelingCosts() is { } costs
            && costs.All(c => purse.GetValueOrDefault(world.GetItemData(c.costId)!) >= c.quantity))
        {
            foreach (var cost in costs) purse[world.GetItemData(cost.costId)!] -= cost.quantity;
            hero.star = Growth.StarsAt(hero.level + 1);
            hero.UpdateLevel(hero.level + 1);
        }
    }
}
