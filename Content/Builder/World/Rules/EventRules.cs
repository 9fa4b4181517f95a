/*
 * Checks events and what hangs on them: their coins, shops, paths, castles, blessings, allowed
 * heroes and leaderboards. Each public method is a rule of its own that yields the faulty record
 * with a message, and none keeps state for another. Those with yield do nothing until they are
 * enumerated, while those that return a query build their lists and lookups at the call and search
 * only afterwards. BattlesOf finds the battles of an event for two of the rules, and Rises
 * compares the ranks and scores of leaderboards.
 */
using System.Globalization;
using Tarnwick.Records;

namespace Tarnwick.Content.Builder.World;

static class EventRules
{
    public static IEnumerable<(DataAsset, string)> EventsAreScheduledOnce(WorldBuilder world)
    {
        var events = world.All<EventData>().ToList();
        // Tutorial copies share the 0, so it is left out. If three events have the same number,
        // only the last is reported, with the name of the first.
        foreach (var twins in events.Where(e => e.schedulerId != 0).GroupBy(e => e.schedulerId).Where(g => g.Count() > 1))
            yield return (twins.Last(), $"{twins.First().name} has the schedulerId {twins.Key}, too; a new event needs none");
        foreach (var one in events)
        {
            // The second half compares two truths, "the number is 0" and "it is a tutorial", which
            // must agree: 0 without a tutorial fails, and so does 5 with one. A negative number
            // needs the first half, since it would pass the second for a normal event.
            if (one.schedulerId < 0 || one.schedulerId == 0 != one.eventSharedData.isTutorial)
                yield return (one, "schedulerId is above 0, and 0 for a tutorial copy");
            if (
                one is HeroEventData { castleData: var castle }
                && (castle.castleType != CastleType.EVENT || castle.GetGachaCoin() == null || castle.GetScoreCoin() == null)
            )
                yield return (one, $"its castle {castle.name} must be an EVENT castle with coins and points of its own");
            // A negative tab skips the check. If the shop or the tab does not exist, tab is null,
            // and each section that the stall names counts as missing.
            if (
                one.ForceSection is { tab: >= 0 } stall
                && world.Catalogue.shopMenuList.ElementAtOrDefault(one.MenuShopId)?.tabs.ElementAtOrDefault(stall.tab) is var tab
                && !stall.section.TrueForAll(id => tab?.sections.Exists(s => s.internalId == id) == true)
            )
                yield return (one, "its stall (forceSection) is not in the shop that it leads to (menuShopID)");
            // For events without difficulties the left side is null, which makes the comparison
            // false, so they pass.
            if ((one as IDifficultyEvent)?.Difficulties.Count > world.Catalogue.eventDifficultySettings.colors.Count)
                yield return (one, "there are fewer colours (eventDifficultySettings) than difficulties");
            // Only prices in virtual currency count. A price equal to fewCoins is still reported;
            // it must be higher.
            if (one is HeroEventData { eventSharedData.isTutorial: true, GachaItem: { } coin })
                foreach (
                    var price in world
                        .All<ShopData>()
                        .SelectMany(o => (o.costConfig as VirtualCurrencyConfig)?.costs ?? [])
                        .Where(c => c.item == coin && c.quantity <= HeroEventData.fewCoins)
                )
                    yield return (
                        one,
                        $"it is gone before the player can spend the last {price.quantity} {coin.name}; the shop must ask for more than {HeroEventData.fewCoins}"
                    );
            // A battle without any cost is reported, too, since its first item is then null.
            if (one is MiningEventData mine)
                foreach (var battle in mine.Battles.Where(b => b.costs.FirstOrDefault()?.item != mine.tryResource))
                    yield return (battle, $"its first cost must be {mine.tryResource.name}");
        }
    }

    /// What a copied event still shares with the other one counts, asks for and brings only the other one's coins.
    public static IEnumerable<(DataAsset, string)> EventsKeepToTheirItems(WorldBuilder world)
    {
        // Maps each coin to the events that have it as their own. A coin that no event owns may be
        // used by all, and one that two events own by both of them; a fault needs an owner and a
        // user who is not among the owners. Each record is reported once, for the first such coin,
        // even if it holds several.
        var events = world.All<RulesEventData>().ToList();
        var owners = events.SelectMany(e => ItemsOf(e).Select(item => (item, e))).ToLookup(p => p.item, p => p.e);
        return from one in events
            from record in PartsOf(one)
            let counted = Walk.Within<MissionObjective>(record)
                .SelectMany(o => o.parameters)
                .Select(world.Catalogue.GetItemDataList().GetValueOrDefault)
            let coin = Walk.Within<EventItemData>(record).Concat(counted).FirstOrDefault(i => owners[i].Any() && !owners[i].Contains(one))
            where coin != null
            select (
                record,
                $"{one.name} uses it, and {coin.name} belongs to {owners[coin].First().name}: {one.name} needs a copy with its own coins"
            );

        // Everything through which an event could hand out or ask for coins, including the shops
        // behind the sections that its stall opens. OfType drops the parts that an event does not
        // have.
        IEnumerable<DataAsset> PartsOf(RulesEventData one) =>
            ((DataAsset?[])[one, one.boostAd.ad, one.MissionList, .. BattlesOf(one), .. (one as SpecialEventData)?.blessings ?? []])
                .OfType<DataAsset>()
                .Concat(
                    world
                        .All<ShopSectionData>()
                        .Where(s => one.ForceSection?.section.Contains(s.internalId) == true)
                        .SelectMany(s => s.shopDatas)
                );
    }

    /// <summary>
    /// The last two exist only for a SpecialEventData, and are null for other events.
    /// </summary>
    static IEnumerable<ItemData?> ItemsOf(RulesEventData one) =>
        [one.ScoreItem, one.GachaItem, (one as SpecialEventData)?.energyConfig.Item, (one as SpecialEventData)?.energyConfig.potion];

    /// Players choose a path by the strength of its strongest enemies.
    public static IEnumerable<(DataAsset, string)> PathsShowTheirStrength(WorldBuilder world)
    {
        // Only paths with the text EVENT_POWER show a number that can be compared.
        foreach (var fair in world.All<SpecialEventData>())
        foreach (var path in fair.difficulties.Where(d => d.power.key == "EVENT_POWER"))
        {
            var strongest = path.region.GetBattleDatas().Max(b => UnitStatsHelpers.ComputeEnemyTeamPower(b.GetEnemyList()));
            // The number is read from the shown text, so "12,500" is 12500, and a missing or
            // unreadable text is a fault. A fiftieth of difference is allowed: for 10,000
            // everything from 9,800 to 10,200 passes.
            if (
                !int.TryParse(path.power.inputs.FirstOrDefault(), NumberStyles.AllowThousands, CultureInfo.InvariantCulture, out var told)
                || Math.Abs(told - strongest) > strongest / 50
            )
                yield return (
                    fair,
                    $"its path {path.region.name} says {path.power.inputs.FirstOrDefault()}, and the strongest there have a power of {strongest}"
                );
        }
    }

    /// The card of a path shows what all its battles bring each time, without favoured heroes.
    public static IEnumerable<(DataAsset, string)> PathsShowTheirRewards(WorldBuilder world) =>
        from fair in world.All<SpecialEventData>()
        from path in fair.difficulties
        let loots = path
            .region.GetBattleDatas()
            .SelectMany(b => fair.Multiply(b.loots, UnitStatsHelpers.ComputeEnemyTeamPower(b.GetEnemyList()), []))
            .Where(l => !l.isFirstLoot)
            .Select(l => l.simpleLootDataV2)
            .ToList()
        from reward in path.rewards
        let brought = loots.Where(l => l?.itemData == reward.item).Sum(l => l!.quantity)
        where reward.quantity != brought
        select ((DataAsset)fair, $"its path {path.region.name} says {reward.quantity} {reward.item.name}, and its battles bring {brought}");

    public static IEnumerable<(DataAsset, string)> CastlesCanBeClimbed(WorldBuilder world)
    {
        foreach (var castle in world.All<CastleData>())
        {
            if (castle.floorDatas.Count == 0)
                yield return (castle, "it has no floors");
            if (castle.scoreResourceItem is not EventItemData || castle.shopResourceItem is not EventItemData)
                yield return (castle, "its two coins must be event items");
        }
        foreach (var floor in world.All<CastleFloorData>())
        {
            // FaultOf returns null for a floor that can be completed, and otherwise only the first
            // fault, so a floor with several shows them one after another.
            if (CastleFloors.FaultOf(floor.mapString) is { } fault)
                yield return (floor, fault);
            if (floor.variousCastleBattles.Length != 3)
                yield return (floor, "it needs a standard, an elite and a boss battle");
            // A battle without units fails as well, because null >= 4 is false. The fault is
            // reported at the floor, once for each such battle.
            foreach (var battle in floor.variousCastleBattles.Where(b => !(b.units?.lootGroupDataPairs.Count >= 4)))
                yield return (floor, "each battle draws its enemies from at least four");
        }
        // The targetType alone restricts nothing here: one effect without startConditions is
        // enough for a fault. Blessings without skillData pass, and are left to the next check.
        foreach (
            var blessing in world
                .All<BlessingData>()
                .Where(b =>
                    b.targetType is BlessingData.TargetType.SpecificClass or BlessingData.TargetType.SpecificRace
                    && b.skillData?.skillEffectDatas.Exists(e => !(e.startConditions?.Count > 0)) == true
                )
        )
            yield return (blessing, "it says that it is for some heroes, but works for all: its effects need startConditions");
        // Loot boosts alone are enough for a blessing to have an effect.
        foreach (var blessing in world.All<BlessingData>().Where(b => b.skillData == null && b.lootBoosts.Count == 0))
            yield return (blessing, "it does nothing");
    }

    /// Both an event and its battles may restrict the heroes.
    public static IEnumerable<(DataAsset, string)> BattlesAllowHeroes(WorldBuilder world)
    {
        // One and the same hero must pass both restrictions. If the event only admits one class
        // and the battle only another, each allows somebody, and still the battle is reported.
        var heroes = world.All<PlayableUnitData>().ToList();
        var homes = world
            .All<EventData>()
            .SelectMany(e => BattlesOf(e).Select(b => (Battle: b, Event: e)))
            .ToLookup(p => p.Battle, p => p.Event);
        // A battle of no event gets null as its home, and then only its own restrictions count. A
        // battle of several events is checked with each of them.
        return from battle in world.All<BattleData>()
            from home in homes[battle].DefaultIfEmpty()
            where
                !heroes.Exists(h =>
                    home?.IsUnitAllowed(h) != false && battle.restrictions.Validate(h.classMask, h.raceMask, h.unitNameReference)
                )
            select ((DataAsset)battle, "no hero may fight it");
    }

    /// <summary>
    /// Other kinds of events have no battles here, so BattlesAllowHeroes checks theirs, if any,
    /// without the event's restriction.
    /// </summary>
    static IEnumerable<BattleData> BattlesOf(EventData record) =>
        record switch
        {
            SpecialEventData fair => fair.difficulties.SelectMany(d => d.region.GetBattleDatas()),
            MiningEventData mine => mine.Battles,
            _ => [],
        };

    /// Blessings, events and battles refer to units by their `unitNameReference`.
    public static IEnumerable<(DataAsset, string)> UnitsHaveTheseNames(WorldBuilder world)
    {
        // Looks through all records of the world, not just events. A wrong name is reported at
        // each place where it stands.
        var known = world.All<UnitData>().Select(u => u.unitNameReference).ToHashSet();
        return from record in world.Records
            from name in NamesIn(record)
            where !known.Contains(name)
            select (record, $"no unit is called {name}");
    }

    /// <summary>
    /// Takes a name only where the type beside it makes it count: boosts of the type UNIT, and
    /// blessings for a SpecificUnit. A name left in such a field under another type is ignored.
    /// </summary>
    static IEnumerable<string> NamesIn(DataAsset record) =>
        Walk.Within<Restriction>(record)
            .SelectMany(r => r.names)
            .Concat(
                Walk.Within<EventBoostScore>(record).Where(b => b.modificatorType == UnitSelecterEnum.UNIT).Select(b => b.unitNameReference)
            )
            .Concat(record is BlessingData { targetType: BlessingData.TargetType.SpecificUnit } blessing ? [blessing.targetUnit] : []);

    public static IEnumerable<(DataAsset, string)> RanksFollowOneAnother(WorldBuilder world)
    {
        foreach (var board in world.All<LeaderboardData>())
        {
            // The board names its event by number, and that event must name the same board in
            // return, in the field for guilds or the one for players.
            var one = world.All<EventData>().FirstOrDefault(e => e.internalId == board.eventInternalId);
            if (one == null)
                yield return (board, "it belongs to no event");
            else if (
                (
                    board.leaderboardType == LeaderboardTypeEnum.GUILD
                        ? one.eventSharedData.guildLeaderBoardData
                        : one.eventSharedData.leaderBoardData
                ) != board
            )
                yield return (board, $"the event {one.name} has another one");
            // Only the first objective of a reward holds its last rank. A reward without one
            // counts as 0, so it can only stand first.
            foreach (var bracket in board.brackets)
                if (!Rises(bracket.rankingRewards.Select(r => r.objectives.FirstOrDefault()?.goal ?? 0)))
                    yield return (board, "the last ranks must rise from reward to reward");
        }
        // The minus turns falling scores into rising numbers: 900, 700, 400 become -900, -700,
        // -400. Equal scores fail.
        foreach (var company in world.All<FakeLeaderboardData>())
            if (!Rises(company.players.Select(p => -(int)p.score)))
                yield return (company, "the highest score stands first");
    }

    /// <summary>
    /// Compares each number with its neighbour, and equal ones do not rise. With one number or none
    /// there are no pairs, and the result is true.
    /// </summary>
    internal static bool Rises(IEnumerable<int> numbers) => numbers.Zip(numbers.Skip(1)).All(n => n.First < n.Second);
}
