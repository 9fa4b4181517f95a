/*
 * Runs the temple menu, where heroes are put into slots, taken out again, and slots are bought or
 * their rest is skipped. Init creates one view per slot of the content, and Show then sets them
 * all from the user's data. A tap reaches the handler that Show gave to the slot, which sends the
 * request through LinkedLvlHelper, in most cases after a popup. Once the answer is there and the
 * menu is still alive, Show runs again, so the views follow the stored data and not the tap.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Home.Temple;

/// The celestial temple: the heroes in its slots have the level of the weakest of the four strongest.
public sealed partial class MenuLinkedLvl : BaseMenu
{
    /// <summary>
    /// Kept in the order of the content's slots, which Show and BuySlot rely on to find the next
    /// one for sale.
    /// </summary>
    readonly List<LinkedLvlSlot> slots = [];
    readonly FilterList filters = new();

    /// Heroes who can be put into a slot, the strongest first.
    List<PlayableUnitConfig> availableUnits = [];

    static LinkedLvlManager Temple => UserInfo.Get().LinkedLvlManager;
    static LinkedLvlData Content => GameDataManager.Current!.linkedLvlData;

    public MenuLinkedLvl()
    {
        headers =
        [
            new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT),
            new(HeaderEnum.TITLE, HeaderSide.LEFT),
            new(HeaderEnum.LEVELING_CURRENCY, HeaderSide.RIGHT),
            new(HeaderEnum.HARD_CURRENCY, HeaderSide.RIGHT),
        ];
        musicConfigAsset = new("music/lullaby");
    }

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        uiFilter.callback = UpdateMask;
        foreach (var slot in Content.slots)
        {
            var view = LinkedLvlSlot.Create(slot);
            slotContainer.Add(view.owner);
            slots.Add(view);
        }
        Show();
    }

    public override void InitHeader()
    {
        base.InitHeader();
        headerInstance?.SetTitle(TextProvider.GetText("LINKED_LVL_TITLE"));
    }

    /// Shop offers can be bought here.
    public override bool ShouldIncrementCurrency(ScreenType currentScreen, bool isPopup) =>
        CurrencyIncrementManager.instance?.latestIncrementSource is ReceivableSourceEnum.SHOP or ReceivableSourceEnum.IAP;

    void UpdateMask(Enum? value)
    {
        filters.UpdateFilter(value);
        FilterSlots();
    }

    /// <summary>
    /// Slots without a hero stay visible under every filter, so free, resting and unowned ones can
    /// still be tapped. A slot with a hero is hidden unless class and race pass.
    /// </summary>
    void FilterSlots()
    {
        foreach (var slot in slots)
            slot.owner.Active = slot.UnitConfig?.unitData is not { } hero || filters.ValidateFilter(hero.classMask, hero.raceMask);
    }

    /// <summary>
    /// Brings the whole menu in line with the user's data. A slot missing from Temple.Slots isn't
    /// owned yet; in an owned one a hero counts before a rest time, and a rest time already over
    /// counts as free. When a countdown ends on screen, the view turns free by itself without a new
    /// Show.
    /// </summary>
    void Show()
    {
        ShowLenders();
        // Heroes who are linked already and those who lend their level are left out, so neither
        // can be picked for a slot.
        availableUnits =
        [
            .. UserInfo
                .Get()
                .UnitManager.GetUnitList()
                .Where(h => !h.IsLinkedLvl && !Temple.Highest.Contains(h))
                .Order(PlayableUnitConfig.GetComparer(UnitSortingOrders.ORDER_BY_POWER_DESCENDING)),
        ];
        // True only until the first unowned slot. If the first three of five are owned, the fourth
        // can be bought and the fifth is shown as locked.
        var canBuy = true;
        foreach (var slot in slots)
            if (!Temple.Slots.TryGetValue(slot.ID, out var known))
            {
                // Locked slots get the same handler, which then tells the player to unlock the
                // earlier one first.
                slot.SetForSale(canBuy, BuySlot);
                canBuy = false;
            }
            else if (known.unitId > 0)
                slot.SetUsed(UserInfo.Get().UnitManager.GetUnitConfig(known.unitId), FreeSlot);
            else if (known.refreshEndTime > TimeSyncManager.GetCurrentServerTime())
                slot.SetResting(known.refreshEndTime, SkipRest, rested => rested.SetFree(UseSlot));
            else
                slot.SetFree(UseSlot);
        // Has to follow the loop, because it depends on the hero each slot has just been given.
        FilterSlots();
        // Occupied slots out of those owned, so slots still for sale don't count.
        countText.Set(Temple.Slots.Values.Count(s => s.unitId > 0), Temple.Slots.Count);
    }

    /// Slots are bought in order.
    void BuySlot(LinkedLvlSlot slot)
    {
        // The ways to pay are tried in turn: the normal costs at once and without a question, then
        // the hard costs after a confirmation, then a shop offer that covers the shortfall. If
        // none applies, the slot only draws attention to its price.
        var (costs, hardCosts) = (slot.Slot.costs, slot.Slot.hardCosts);
        if (slots.Find(s => !Temple.Slots.ContainsKey(s.ID)) != slot)
            Notify("LINKED_LVL_UNLOCK_PREV");
        else if (Cost.CanPay(costs, 1))
            LinkedLvlHelper.UnlockSlot(slot.ID, false, Paid);
        else if (hardCosts.Count > 0)
            Ask(
                "LINKED_LVL_BUY_TITLE",
                TextProvider.GetText("LINKED_LVL_BUY_DESC", Tell(costs), Tell(hardCosts)),
                () => LinkedLvlHelper.UnlockSlot(slot.ID, true, Paid),
                hardCosts
            );
        else if (GetPopup(costs) is { } offer)
            Navigation.OpenPopup(new PromoPopupNavigationData([offer], false));
        else
            slot.CostNotify();
    }

    static void Ask(string title, string text, Action yes, List<Cost>? costs = null) =>
        Navigation.OpenPopup(new ConfirmPopupData(TextProvider.GetText(title), text, yes, costs, underHeader: true));

    /// <summary>
    /// Shared answer for buying a slot and skipping a rest. The player may have left the menu while
    /// the request was running.
    /// </summary>
    void Paid()
    {
        if (this.IsAlive())
            Show();
    }

    /// The smallest offer that covers what is missing.
    ShopPromoPopupData? GetPopup(List<Cost> costs)
    {
        // Only the first cost is considered, and an empty list has no offer.
        if (costs is not [var cost, ..])
            return null;
        var missing = cost.quantity - cost.item.GetQuantity();
        // With a price of 300 and 180 owned, 120 are missing. Offers giving 100, 150 and 500 leave
        // -20, 30 and 380, so the first is dropped and the one with 150 is chosen.
        return PromoPopupManager
            .instance.GetPopups<ShopPromoPopupData>(data!.screenType)
            .Select(offer => (Offer: offer, Left: offer.shops.SelectMany(s => s.loots).Sum(Gain) - missing))
            .Where(o => o.Left >= 0)
            .OrderBy(o => o.Left)
            .Select(o => o.Offer)
            .FirstOrDefault();

        // Counts only simple loot of the wanted item that isn't first-time loot. Anything else
        // adds 0, so an offer is never credited with an amount it may not give.
        long Gain(Loot loot) =>
            loot is { isFirstLoot: false, dropCalculationType: LootDropEnum.SIMPLE, simpleLootDataV2: { } simple }
            && simple.itemData == cost.item
                ? simple.quantity
                : 0;
    }

    /// <summary>
    /// The limit is one hero and a new pick replaces the old one, so the player can change their
    /// mind with a single tap.
    /// </summary>
    void UseSlot(LinkedLvlSlot slot) =>
        Navigation.OpenPopup(
            new UnitSelectData(
                TextProvider.GetText("LINKED_LVL_CHOOSE", lvlText.text),
                1,
                true,
                picks =>
                {
                    if (picks is [var hero, ..])
                        LinkedLvlHelper.UseSlot(slot.ID, hero.unitData!.internalId, () =>
                        {
                            if (!this.IsAlive())
                                return;
                            // The slots are refreshed first, so that the hero already sits in
                            // place beneath the celebration.
                            Show();
                            PlayLink(hero);
                        });
                },
                availableUnits
            )
        );

    void FreeSlot(LinkedLvlSlot slot) =>
        Ask(
            "LINKED_LVL_REMOVE_TITLE",
            TextProvider.GetText("LINKED_LVL_REMOVE_DESC", slot.UnitConfig?.unitData?.GetNameLoca() ?? "", $"{Content.restHours}"),
            () => LinkedLvlHelper.FreeSlot(slot.ID, () =>
                {
                    if (this.IsAlive())
                        Show();
                })
        );

    /// Within a sentence, so without the space behind the icon.
    static string Tell(IEnumerable<Cost?> price) => Cost.GetLoca(price).TrimEnd();

    void SkipRest(LinkedLvlSlot slot) =>
        Ask(
            "LINKED_LVL_SKIP_CD_TITLE",
            TextProvider.GetText("LINKED_LVL_SKIP_CD_DESC", Tell(Content.refreshCost)),
            () => LinkedLvlHelper.RefreshSlot(slot.ID, Paid),
            Content.refreshCost
        );
}
