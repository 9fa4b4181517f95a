/*
 * Trades with the market and fills the temple. Nearly everything goes through Buy, which checks
 * the price against the account before it asks the server, so the callers can simply repeat it
 * until it returns false. Adverts and pocket money have their own calls, which reserve first and
 * confirm afterwards. Stall connects the shop's records with this life: it answers from the open
 * schedules, the account and the times at which popups were seen. What is bought here feeds the
 * upgrades of Grow, which is why shards, milk and dust are weighed against the team's needs.
 */
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Diary;

/// Wishes, offers, event coins and the temple.
sealed partial class Life
{
    static readonly string[] stalls = ["moon-exchange", "lantern-stall", "market-stall", "moonrise-stall", "first-moon-stall"];

    const string lastNiche = "the temple's last niche";

    Stall? stall;

    /// Answers the questions of the shop's records, as the game does.
    sealed class Stall(Life life) : ShopFacts
    {
        public override bool IsActive(int sectionId) => life.look.Open(ScheduleKind.ShopRefresh, sectionId) != null;

        public override bool IsScheduleRunning(int schedulerId) => IsActive(schedulerId);

        public override bool IsUnlockKnown(int unlockId) => life.Me.shopManager.shopUnlockRecordList.Exists(e => e.unlockId == unlockId);

        public override bool IsIAPActive(ShopData offer) => true;

        public override int GetSectionByItemId(int offerId) => life.World.GetShopDataList()[offerId].FindSection();

        /// <summary>
        /// A popup that was not seen yet has the time -1, which no real time can be mistaken for.
        /// </summary>
        public override long GetPopupTime(string popupId) => life.seen.GetValueOrDefault(popupId, -1);

        /// <summary>
        /// Null while the popup's window is closed. Otherwise the window is passed on in ticks.
        /// </summary>
        public override ShopSchedulerBase? GetPopupScheduler(int schedulerId) =>
            life.look.Open(ScheduleKind.ShopPopup, schedulerId) is { } window
                ? new()
                {
                    schedulerEventId = window.Id,
                    startTimeTicks = window.Start.Ticks,
                    endTimeTicks = window.End.Ticks,
                }
                : null;
    }

    bool Buy(string name)
    {
        // The name must exist. An offer without a price in the game's own currencies is refused
        // here, and so is one where any of its costs is not covered.
        var offer = World.names.Find<ShopData>(name)!;
        if (
            offer.GetConfig<VirtualCurrencyConfig>() is not { } price
            || !price.isFree && !price.costs.TrueForAll(c => Facts.GetQuantity(c.item) >= c.quantity)
        )
            return false;
        // An offer can bring several heroes. Those behind the old count are the new ones: if it
        // was 5 and is now 7, entries 5 and 6 are noted.
        var heroes = Me.unitInventory.content.Count;
        if (Ask(Calls.BuyOffer, new() { shopId = offer.internalId, listId = -1 }) == null)
            return false;
        for (; heroes < Me.unitInventory.content.Count; heroes++)
            Notes.New("came", $"{World.GetPlayableUnitDataList()[Me.unitInventory.content[heroes].id].name} ({name})");
        return true;
    }

    void MakeFreeWishes()
    {
        Buy("first-wish");
        Buy("free-dip");
        foreach (var gift in (string[])["leftovers", "second-helpings"])
            if (Buy(gift))
                Notes.New("market", gift);
        if (!habit.Adverts)
            return;
        place = "adverts";
        // Each advert is watched until the server refuses the reservation or the reward; nothing
        // else ends the loop.
        foreach (var offer in World.GetShopDataList().Values.Where(o => o.IsAdvert).ToList())
            while (
                Ask(Calls.ReserveAdvert, new() { shopId = offer.internalId, listId = offer.FindSection() }) is { } agreed
                && Ask(Calls.RewardAdvert, new() { reservedToken = agreed.reservedToken }) != null
            ) { }
        Ask(Calls.ActivateBoost, new());
    }

    /// First what costs the money of a whole week.
    void SpendPocketMoney()
    {
        // Each purchase has three steps: reserve, pay, validate. If paying fails, the loop goes on
        // to the next name, so money that is too little for one offer can still buy a later one.
        foreach (
            var name in (string[])
                ["season-ticket", "thank-you-chest", "harvest-chest", "first-steps", "dragons-bed", "cartful", "hatful", "pocketful"]
        )
            if (
                World.names.Find<ShopData>(name) is { } offer
                && Ask(Calls.ReservePurchase, new() { shopId = offer.internalId, shopSectionId = offer.FindSection() }) is { } agreed
                && line.Pay(agreed.iapId) is { } paid
            )
            {
                Ask(Calls.ValidatePurchase, new() { reservationId = agreed.reservationId, data = paid });
                Notes.New("pocket money", name);
            }
    }

    /// Buys the weekend's basket, milk if there is much more gold, or else a small thing for the daily errand.
    void RunErrands()
    {
        Buy("weekend-basket");
        // With 500 gold and 200 milk, 500 is more than 400, so milk is bought. If that fails, the
        // gold is bought instead, unless daily mission 6 is already claimed.
        var hasMilk = Has("gold") > 2 * Has("milk") && Buy("churn-of-milk");
        if (!hasMilk && !Facts.IsMissionClaimed(World.names.Find<MissionListData>("daily")!.internalId, 6))
            Buy("sack-of-gold");
    }

    /// Buys shards for heroes who need another star for their next level. Those in the temple wait for them, too.
    void HelpTheStuck()
    {
        // Stuck means at the cap of the present stars, with another star still in range. Buying
        // stops as soon as the shards cover that star, or when the offer cannot be bought any
        // more.
        foreach (var hero in Tactics.Lenders(Team(), Heroes()).Where(h => h.level == Tactics.CapOf(h) && h.star < GameConstants.starRange))
        foreach (var offer in World.GetShopDataList().Values.Where(o => Sells(o, hero.unitData!.shard)).ToList())
            while (Facts.GetQuantity(hero.unitData!.shard!) < PriceOfStar(hero.star + 1) && Buy(offer.name)) { }

        // Only offers with nothing but these shards count. The test for null keeps a hero without
        // shards from matching offers whose loot has no item.
        static bool Sells(ShopData offer, ItemData? pieces) =>
            offer.loots.Count == 1 && offer.loots[0].simpleLootDataV2?.itemData == pieces && pieces != null;
    }

    void MakeWishes()
    {
        // Shards for stuck heroes come before the wishes, so they have the first claim on whatever
        // both cost. After that ten dips are tried before each single one.
        HelpTheStuck();
        while (Buy("ten-dips") || Buy("dip")) { }
        // More gold than the next levels cost.
        if (Has("gold") > 4 * Team().Max(h => h.GetLevelingCost(CurrencyEnum.GOLD)))
            Buy("penny-dip");
        // Dust is saved once gear will soon be needed.
        if (Team().Min(h => h.level) < GameConstants.gearsUnitLevel - 16 || Has("dust") > 200)
            Buy("under-the-counter");
    }

    /// Spends the coins of castles and events on shards and wishes.
    void SpendCoins()
    {
        // Takes wishes, and offers whose first loot is a shard, in the order of the stalls. An
        // offer that costs any CurrencyItemData is left out, so gold and the like are not spent
        // here.
        foreach (var section in stalls)
        foreach (
            var offer in World
                .names.Find<ShopSectionData>(section)!
                .shopDatas.Where(o => o.scope == ShopData.Scope.GACHA || o.loots[0].simpleLootDataV2?.itemData is ShardItemData)
        )
            if (offer.GetConfig<VirtualCurrencyConfig>()?.costs.TrueForAll(c => c.item is not CurrencyItemData) == true)
                while (Buy(offer.name)) { }
    }

    /// The temple needs all clover until its last niche is open.
    bool IsTempleFull => Me.accountCelestialTempleManager.slots.Count == World.linkedLvlData!.slots.Count;

    void GoToTemple()
    {
        var temple = Me.accountCelestialTempleManager;
        // Opens at most one niche for each call, the first in the list that is still closed. A
        // refusal does not keep the empty ones from being filled below.
        if (
            World.linkedLvlData.slots.Find(s => !temple.slots.ContainsKey(s.id)) is { } next
            && Ask(Calls.UnlockSlot, new() { slotId = next.id }) != null
        )
        {
            Notes.New("temple", $"niche {next.id}");
            if (next == World.linkedLvlData.slots[^1])
                Notes.Reach(lastNiche);
        }
        // The slots are read again, so a niche opened just now gets a guest at once. They are
        // copied to a list because UseSlot may change them during the loop, and each guest is
        // chosen from fresh heroes, so that one already placed can be taken into account.
        foreach (var (id, slot) in Me.accountCelestialTempleManager.slots.Where(s => s.Value.unitId <= 0).ToList())
            if (tactics.Guest(Heroes()) is { } guest)
                Ask(Calls.UseSlot, new() { slotId = id, unitId = guest.unitData!.internalId });
    }
}
