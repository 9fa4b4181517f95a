/*
 * Keeps the accounts of a simulated player: what comes in from towers, calendars, missions,
 * castles and fairs, and what is paid out. Loot goes through Take, and Draw where it is left to
 * chance, to Earn, which turns it into heroes, experience or items in the purse; Pay takes items
 * out again, and both note their changes in the Book. BeginDay has to run once at the start of
 * each day, as it resets the daily and weekly counts that Did fills and ClaimMissions reads.
 */
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Content.Builder.World;

/// Income and expenses of a simulated player.
sealed partial class Visitor
{
    /// <summary>
    /// Both numbers are passed to Won, which has to agree before VisitFair opens the fair or
    /// Moonrise.
    /// </summary>
    const int OpensFairs = 12;
    const int OpensMoonrise = 15;

    readonly List<MissionListData> missions;
    readonly List<SpecialEventData> fairs;
    readonly List<PlayableUnitConfig> heroes = [];
    /// <summary>
    /// Fractions are allowed, because average loot is booked as its mean.
    /// </summary>
    readonly Dictionary<ItemData, double> purse = [];
    /// <summary>
    /// Grows with what really reached the purse and is not reduced by Pay, so spending does not
    /// undo the progress of missions that ask for a total.
    /// </summary>
    readonly Dictionary<ItemData, double> earned = [];
    readonly Dictionary<ShopData, double> bought = [];
    readonly Dictionary<ShopData, int> pulls = [];
    /// <summary>
    /// Counted by the kind of deed and what it was about, with 0 where there is nothing to tell
    /// apart.
    /// </summary>
    readonly Dictionary<(MissionObjectiveType, int), int> today = [];
    readonly Dictionary<(MissionObjectiveType, int), int> thisWeek = [];
    /// <summary>
    /// Holds missions by their id and opened chest steps by the negative of the value they need, so
    /// that the step for 20 and mission 20 do not clash.
    /// </summary>
    readonly HashSet<(MissionListData, int)> claimed = [];
    readonly HashSet<(ShopData, int Week)> leftovers = [];
    /// <summary>
    /// Counts from the start of the current level, not from the start of the game.
    /// </summary>
    double experience;
    int level = 1;
    int castleWeek = -1;
    /// <summary>
    /// The week in which Moonrise was last climbed; -1 matches no week.
    /// </summary>
    int moonrise = -1;
    int missionWeek;
    int daysCounted;
    /// <summary>
    /// Advances only on days on which that calendar is open, unlike daysCounted.
    /// </summary>
    int tuftDays;

    /// By day, item and activity; expenses are negative.
    public Dictionary<(int Day, string Item, string Where), double> Book { get; } = [];

    /// The day of each wish, and whether it brought a new hero or star.
    public List<(double Day, bool New)> Wishes { get; } = [];
    /// <summary>
    /// Infinity is later than any day, so comparisons hold while no day has been set.
    /// </summary>
    public double GearDay { get; private set; } = double.PositiveInfinity;

    ItemData Item(string name) => world.names.Find<ItemData>(name)!;

    public double Has(string item) => purse.GetValueOrDefault(Item(item));

    PlayerLevelData Levels => world.GetJsonGameData<PlayerLevelData>(JsonGameDataType.PLAYER_LEVEL)!;

    /// <summary>
    /// A hero who is already there becomes shards, which go back through Earn. A new one starts at
    /// level 1 with the initial stars and leaves no line in the Book.
    /// </summary>
    void Welcome(PlayableUnitData hero, string where = "start")
    {
        if (heroes.Exists(h => h.unitData == hero))
        {
            Earn(hero.shard!, hero.numShardsReplacement, where);
            return;
        }
        var config = new PlayableUnitConfig();
        config.Init(hero, hero.initialStarLevel, 1, 0, [], 0);
        heroes.Add(config);
    }

    /// <summary>
    /// Cards, idle hours and experience are turned into something else and return early, so they
    /// never appear in purse, earned or Book themselves. Everything else reaches the three lines at
    /// the end.
    /// </summary>
    void Earn(ItemData item, double quantity, string where = "start")
    {
        switch (item)
        {
            case UnitItemData card:
                // A fraction counts as a whole card: 1.5 brings two.
                for (var i = 0; i < quantity; i++)
                    Welcome(card.GetPlayableUnitData()!, where);
                return;
            // Pays the towers' yield of one resource for quantity hours at once. Without towers it
            // uses the row for one tower, and the limit on hours in GatherFromTowers does not
            // apply.
            case IdleHoursItem nap:
                var yields = world
                    .GetJsonGameData<IdleModeLootData>(JsonGameDataType.IDLE_MODE)!
                    .GetIdleModeLoot(Math.Max(1, towers))!
                    .loots;
                foreach (var yield in yields.Where(y => y.itemId == nap.resources!.internalId))
                    Earn(nap.resources!, Yield(yield, quantity), where);
                return;
            case CurrencyItemData { currencyType: CurrencyEnum.PLAYER_XP }:
                experience += quantity;
                // One gain can cross several levels: if levels 1 and 2 need 100 and 120, then 250
                // lead to level 3 with 30 left. At the last level experience only piles up.
                while (
                    Levels.Get(level) is { upgrade: { upgradePlayerXP: > 0 } now }
                    && experience >= now.upgradePlayerXP
                    && Levels.Get(level + 1) != null
                )
                {
                    // Experience and level change before the rewards are paid, because Earn calls
                    // itself here: the rewards then meet the purse limits of the new level, and
                    // experience among them is counted from the right place.
                    experience -= now.upgradePlayerXP;
                    level++;
                    foreach (var reward in now.rewards)
                        Earn(world.GetItemData(reward.costId)!, reward.quantity, "player levels");
                }
                return;
            // What does not fit is lost and not booked: with 950 in the purse and a limit of 1000,
            // 100 bring only 50. If the purse is already above the limit, the result is 0. A
            // negative quantity would make Clamp throw, so expenses belong in Pay.
            case CurrencyItemData { itemType: ItemType.CURRENCY } currency
                when Levels.Get(level)!.currenciesMax.TryGetValue((int)currency.currencyType, out var most):
                quantity = Math.Clamp(most - purse.GetValueOrDefault(item), 0, quantity);
                break;
        }
        purse[item] = purse.GetValueOrDefault(item) + quantity;
        earned[item] = earned.GetValueOrDefault(item) + quantity;
        Write(item, quantity, where);
    }

    void Write(ItemData item, double quantity, string where)
    {
        // Shards of all heroes share one line, and parts of a day are cut off, so entries of the
        // same day, item and activity add up.
        var line = ((int)Day, item is ShardItemData ? "shards" : item.name, where);
        Book[line] = Book.GetValueOrDefault(line) + quantity;
    }

    bool CanPay(IEnumerable<Cost> costs) => costs.All(c => purse.GetValueOrDefault(c.item) >= c.quantity);

    void Pay(IEnumerable<Cost> costs, string where)
    {
        foreach (var cost in costs)
            Pay(cost.item, cost.quantity, where);
    }

    /// <summary>
    /// Does not check the balance, so CanPay comes first. The item needs an entry in the purse,
    /// otherwise reading it throws.
    /// </summary>
    void Pay(ItemData item, double quantity, string where)
    {
        purse[item] -= quantity;
        Write(item, -quantity, where);
    }

    /// <summary>
    /// Loot marked isFirstLoot is skipped unless first is true. Average loot is not drawn but
    /// booked as its mean, so 1 to 4 pieces count as 2.5; only weighted groups use the dice.
    /// </summary>
    void Take(Loot loot, bool first, string where)
    {
        if (loot.isFirstLoot && !first)
            return;
        switch (loot.GetLootData())
        {
            case SimpleLootData simple:
                Earn(simple.itemData, simple.quantity, where);
                break;
            case AverageLootData average:
                Earn(average.itemData, (average.min + average.max) / 2.0, where);
                break;
            case SpecifiedLootData some:
                Draw(Choose(some.lootGroupDatas, g => g.weight), where);
                break;
            case NestedLootData nested:
                Draw(nested.lootGroupData!, where);
                break;
        }
    }

    void Draw(LootGroupData group, string where)
    {
        // Groups can contain groups, so this draws again at each branch until it reaches one with
        // an item.
        while (group is MetaLootGroupData branch)
            group = Choose(branch.lootGroupDataPairs, p => p.weight).lootGroupData!;
        var leaf = (NormalLootGroupData)group;
        Earn(leaf.itemData, leaf.quantity, where);
    }

    T Choose<T>(IReadOnlyList<T> all, Func<T, float> weight)
    {
        // Weights need not add up to 1. With weights 1 and 3, a throw of 0.5 gives 2; the first
        // leaves 1, the second falls below 0 and is chosen. If rounding leaves nothing below 0,
        // the last one is taken.
        var left = dice.NextSingle() * all.Sum(weight);
        return all.FirstOrDefault(one => (left -= weight(one)) < 0) ?? all[^1];
    }

    // ---- income

    static double Yield(IdleModeBaseLoot yield, double hours) =>
        Math.Floor(TimeUnit.GetNumCycles((long)(hours * TimeUnit.HOUR_IN_MS), yield.timeUnit) * yield.quantity);

    void GatherFromTowers(int hours)
    {
        if (
            hours == 0
            || world.GetJsonGameData<IdleModeLootData>(JsonGameDataType.IDLE_MODE)!.GetIdleModeLoot(towers) is not { } tier
            || towers == 0
        )
            return;
        // Hours beyond idleModeDuration bring nothing. Each yield is rounded down on each visit,
        // so the remainder is not carried over to the next.
        foreach (var yield in tier.loots)
            Earn(world.GetItemData(yield.itemId)!, Yield(yield, Math.Min(hours, GameConstants.idleModeDuration)), "towers");
        Did(MissionObjectiveType.COLLECT_NOT_EMPTY_IDLE_LOOT);
    }

    /// The market's presents, from Thursday and from Saturday on.
    void TakeLeftovers()
    {
        foreach (var (name, from) in new[] { ("leftovers", 3), ("second-helpings", 5) })
        {
            var offer = world.names.Find<ShopData>(name)!;
            // Day 0 is a Monday, so 3 is Thursday. Add stands last because it also marks the offer
            // as taken for this week, which may happen only when the other conditions hold; it is
            // false the second time.
            if (habit.Errands && Won(offer.requiredBattleId) && (int)Day % 7 >= from && leftovers.Add((offer, (int)Day / 7)))
                foreach (var loot in offer.loots)
                    Take(loot, true, offer.name);
        }
    }

    void BeginDay()
    {
        playsToday.Clear();
        today.Clear();
        claimed.RemoveWhere(c => c.Item1.name == "daily");
        // Unused stars expire with their day or week. They are removed, not paid, so the Book
        // shows no expense.
        purse.Remove(Item("daily-star"));
        if ((int)Day / 7 != missionWeek)
        {
            missionWeek = (int)Day / 7;
            thisWeek.Clear();
            claimed.RemoveWhere(c => c.Item1.name == "weekly");
            purse.Remove(Item("weekly-star"));
        }
        // This calendar starts again after 7 days, whereas the next one runs once: past its end
        // Open finds no day and gives nothing.
        Open("week", daysCounted++ % 7);
        if (Won(6))
            Open("tuft-week", tuftDays++);

        void Open(string calendar, int day)
        {
            foreach (var loot in world.names.Find<DailyLoginData>(calendar)!.days.ElementAtOrDefault(day)?.loots ?? [])
                Take(loot, true, "calendars");
        }
    }

    /// <summary>
    /// The number in about must equal the first parameter of an objective, or 0 if it has none, for
    /// Reached to find the count.
    /// </summary>
    void Did(MissionObjectiveType what, int about = 0, int times = 1)
    {
        foreach (var list in new[] { today, thisWeek })
            list[(what, about)] = list.GetValueOrDefault((what, about)) + times;
    }

    void ClaimMissions()
    {
        foreach (
            var list in missions.Where(m =>
                m.unlockConditions.TrueForAll(c => c.battleToUnlock is not { } before || wins.ContainsKey(before))
            )
        )
        {
            // ToList fixes the choice before anything is claimed. A mission whose predecessor is
            // claimed in this round therefore has to wait for the next call.
            foreach (
                var mission in list
                    .missions.Where(m =>
                        !claimed.Contains((list, m.id)) && (m.previousMissionId == -1 || claimed.Contains((list, m.previousMissionId)))
                    )
                    .ToList()
            )
                if (mission.objectives.TrueForAll(o => Reached(o, list.name == "daily" ? today : thisWeek) >= o.goal))
                {
                    claimed.Add((list, mission.id));
                    foreach (var loot in mission.loots)
                        Take(loot, true, list.name);
                    // Objectives are checked one mission at a time, so a later mission in this
                    // loop can already count this one.
                    Did(MissionObjectiveType.COMPLETE_MISSION_IN_LIST, list.internalId);
                }
            // Reaching the value is enough; the chest item is not spent. Add comes after the
            // comparison, so only reached steps are marked, and ToList completes the choice before
            // their rewards can change the purse.
            foreach (
                var step in list
                    .chestData.chestSteps.Where(s =>
                        purse.GetValueOrDefault(list.chestData.chestItem!) >= s.currencyValueNeeded
                        && claimed.Add((list, -s.currencyValueNeeded))
                    )
                    .ToList()
            )
            foreach (var loot in step.stepRewards)
                Take(loot, true, list.name);
        }
    }

    /// <summary>
    /// Only the last case looks at deeds, which are today's for the daily list and this week's for
    /// others. The other cases read the state or totals since the start. TOTAL_CURRENCY means gold
    /// whatever its parameters, and HAS_ITEM still counts items that have been spent.
    /// </summary>
    double Reached(MissionObjective aim, Dictionary<(MissionObjectiveType, int), int> deeds) =>
        aim.type switch
        {
            MissionObjectiveType.COMPLETE_BATTLE_WITH_ID => wins.Where(w => w.Key.internalId == aim.parameters[0]).Sum(w => w.Value),
            MissionObjectiveType.GET_STARS_IN_MODE => stars.Where(s => s.Key.mode == (BattleModeEnum)aim.parameters[0]).Sum(s => s.Value),
            MissionObjectiveType.UPGRADE_UNITS_TO_LEVEL => heroes.Count(h => h.level >= aim.parameters[0]),
            MissionObjectiveType.COLLECT_HEROES => heroes.Count,
            MissionObjectiveType.TOTAL_CURRENCY => earned.GetValueOrDefault(Item("gold")),
            MissionObjectiveType.UP_PLAYER_LEVEL => level,
            MissionObjectiveType.TOTAL_ITEM or MissionObjectiveType.HAS_ITEM => earned
                .Where(e => e.Key.internalId == aim.parameters[0])
                .Sum(e => e.Value),
            MissionObjectiveType.HAS_UNIT => heroes.Count(h => h.unitData!.internalId == aim.parameters[0]),
            _ => deeds.GetValueOrDefault((aim.type, aim.parameters.FirstOrDefault())),
        };

    /// Takes the middle way on each floor. The number of floors is set by the habit, not calculated.
    void ClimbCastle(string name, int floors)
    {
        var castle = world.names.Find<CastleData>(name)!;
        foreach (var floor in castle.floorDatas.Take(floors))
        {
            // The first and last words of the map are left out, and the middle letter of each
            // other word is the cell on the way: "xbx" gives b, and of two letters the second
            // counts.
            foreach (var cell in floor.mapString.Split(' ').Skip(1).SkipLast(1).Select(c => c[c.Length / 2]))
            {
                foreach (
                    var loot in cell switch
                    {
                        'b' => floor.variousCastleBattles[0].lootBattle,
                        'e' => floor.variousCastleBattles[1].lootBattle,
                        'B' => floor.variousCastleBattles[2].lootBattle,
                        'c' => castle.chestLoots,
                        _ => [],
                    }
                )
                    Take(loot, true, "castle");
                // No battle is played here; each battle cell on the way counts as won, for its
                // loot as well as for missions.
                if (cell is 'b' or 'e' or 'B')
                    Did(MissionObjectiveType.COMPLETE_CASTLE_TYPE, (int)castle.missionTag);
            }
            foreach (var loot in floor.lootEndChest)
                Take(loot, true, "castle");
        }
    }

    /// There is a fair every other week, and Moonrise between them.
    void VisitFair(int hours)
    {
        var week = (int)Day / 7;
        // Weeks count from 0, so odd ones belong to Moonrise. Remembering the week limits the
        // climb to one, however many visits there are.
        if (week % 2 == 1 && moonrise != week && Won(OpensMoonrise))
        {
            moonrise = week;
            ClimbCastle("moonrise-tower", int.MaxValue);
        }
        // Buys until Buy refuses, in any week, and therefore stands before the return below.
        while (Buy("moonrise-dip")) { }
        if (week % 2 == 1 || !Won(OpensFairs))
            return;
        // Halving the week moves on by one fair every two weeks: with three fairs, weeks 0, 2, 4
        // and 6 give the first, second, third and first again.
        var fair = fairs[week / 2 % fairs.Count];
        // One fight for each refill since hours began, up to the limit: 8 hours at 30 minutes make
        // 16. A defeat uses up a fight too and leads on to the next battle in the reversed order.
        var fights = Math.Min(fair.Energy.Limit, hours * 60 / fair.energyConfig.refillTime);
        // The hardest battle that can be won, repeatedly.
        foreach (
            var battle in fair
                .difficulties.Where(d => d.condition.battleToUnlock is not { } before || wins.ContainsKey(before))
                .SelectMany(d => d.region.GetBattleDatas())
                .Reverse()
        )
            while (fights > 0 && fights-- > 0 && Fight(battle, "fairs")) { }
    }
}
