/*
 * Runs the page for one piece of gear: what the hero can do with it, and which heroes need it.
 * Init receives the hero and the slot as navigation data, and all later work reads them through
 * Record. UpdateDisplay fills the hero list and the info box, on Init and again when the page is
 * enabled with data. Equip and Craft send a request and redraw only the info box after a
 * successful answer.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Units;

/// <summary>
/// The slot tells which piece the page is about; the hero decides what the button offers and which
/// card comes first.
/// </summary>
public sealed class GearOverviewNavigationData(PlayableUnitConfig unitConfig, GearSetData.SlotConfig gearSlotConfig)
    : NavigationLayerData(SceneType.MENU, ScreenType.GEAR_OVERVIEW)
{
    public readonly PlayableUnitConfig unitConfig = unitConfig;
    public readonly GearSetData.SlotConfig gearSlotConfig = gearSlotConfig;
}

/// A piece of gear, and all heroes who need it.
public sealed partial class MenuGearOverview : BaseMenu
{
    static readonly List<UnitSortingOrders> order =
    [
        UnitSortingOrders.ORDER_BY_POWER_DESCENDING,
        UnitSortingOrders.ORDER_BY_INITIAL_STAR_DESCENDING,
    ];

    const float timeToWaitBetweenFadeIn = 0.1f;

    /// <summary>
    /// The running fade-in of the cards, kept so that the next fill can stop it.
    /// </summary>
    Routine? showing;
    /// <summary>
    /// True until the page is first disabled. It tells the list's fade-in whether this is the first
    /// showing or a return.
    /// </summary>
    bool firstDisplay = true;

    /// <summary>
    /// Usable only once data is set, and only with this type of navigation data; anything else
    /// fails in the cast.
    /// </summary>
    GearOverviewNavigationData Record => (GearOverviewNavigationData)data!;
    GearData Gear => Record.gearSlotConfig.gear!;

    MenuGearOverview()
    {
        headers =
        [
            new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT),
            new(HeaderEnum.TITLE, HeaderSide.LEFT),
            new(HeaderEnum.MAGIC_DUST, HeaderSide.RIGHT),
            new(HeaderEnum.GOLD, HeaderSide.RIGHT),
        ];
        increment = new([ReceivableSourceEnum.UNIT_DETAILS_SPENDING]);
        // The two methods read Record when pressed, so they can be handed over before there is any
        // data.
        gearInfobox = GearInfobox.Create(Equip, Craft);
    }

    public override void Init(NavigationLayerData navigationData)
    {
        // Must come first, because Gear and Record below read the navigation data.
        base.Init(navigationData);
        headerItemName.text = TextProvider.GetText(Gear.nameLoca);
        // The stand takes the room of the recipe, so exactly one of the two is shown.
        wearerPlace.Active = Gear.recipe.IsEmpty;
        if (wearerPlace.Active)
        {
            var hero = Record.unitConfig.unitData!;
            wearer.Init(hero, Record.unitConfig, 1, hero.unitDetailScaleModifier, 0, false);
        }
        UpdateDisplay();
    }

    public override void InitHeader()
    {
        base.InitHeader();
        headerInstance?.SetTitle(TextProvider.GetText("GEAR_OVERVIEW_PAGE_TITLE"));
    }

    protected override void OnEnable()
    {
        // The page can be enabled before Init has given it data; Init then fills it. On a return,
        // this refreshes what may have changed meanwhile.
        if (data != null)
            UpdateDisplay();
    }

    /// After a lost answer the hero's gear is only known when the account has been read again.
    protected override void OnStart() => this.Listen(_ => DisplayGearInfobox(), Notification.Type.UNIT_CONFIG_UPDATE);

    protected override void OnDisable() => firstDisplay = false;

    public void UpdateDisplay()
    {
        DisplayUnitList();
        DisplayGearInfobox();
    }

    void DisplayGearInfobox() => gearInfobox.Init(Record.gearSlotConfig, Record.unitConfig, 1);

    /// The hero from whose page the player came, then all others who need the piece.
    void DisplayUnitList()
    {
        // The own hero is put first without the filters, so even one hidden in the unit list
        // appears. The reference check below keeps the same hero from being listed twice.
        var own = Record.unitConfig.unitData!;
        List<PlayableUnitData> wearers =
        [
            own,
            .. GameDataManager
                .Current!.GetSortedPlayableUnitDataList(order)
                .Where(h => !ReferenceEquals(h, own) && !h.hideInUnitList && h.ContainsGearInSet(Record.gearSlotConfig)),
        ];
        // Runs over whichever is longer, cards or heroes. With 5 cards and 3 heroes, cards 3 and 4
        // are switched off; with 7 heroes, two cards are created.
        for (var i = 0; i < Math.Max(wearers.Count, unitList.Count); i++)
        {
            var card = i < unitList.Count ? unitList[i] : unitList.Create();
            card.owner.Active = i < wearers.Count;
            if (i >= wearers.Count)
                continue;
            // The cards start hidden and are brought in by ShowUnitItems below.
            card.Hide();
            card.Init(
                ReferenceEquals(wearers[i], own) ? Record.unitConfig : UserInfo.Get().UnitManager.GetUnitConfig(wearers[i]),
                wearers[i],
                null
            );
        }
        // Without this, an earlier fade-in could still be working on the cards that were just
        // filled again.
        StopRoutine(showing);
        showing = StartRoutine(unitList.ShowUnitItems(firstDisplay, timeToWaitBetweenFadeIn));
    }

    public void Equip() =>
        Calls.EquipGear.Send(new() { unitId = Record.unitConfig.unitData!.internalId, gearId = Gear.internalId }, result =>
        {
            // Take comes first in the condition, so the answer is handled even if the page has
            // closed; only the redraw needs a live page.
            if (GearAnswers.Take(result, "Gear_Equip_Transaction", "GEAR_EQUIP_FAIL") && this.IsAlive())
                DisplayGearInfobox();
        });

    public void Craft() => Calls.CraftGear.Send(new(Gear.internalId), result =>
        {
            // The second check also supplies the answer, whose loot is needed below.
            if (!GearAnswers.Take(result, "Gear_Craft_Transaction", "GEAR_CRAFT_FAIL") || !result.Succeeded(out var answer))
                return;
            var rewards = new ResultRewardsData(ScreenType.SHOP_RESULT_POPUP, answer.loots, ReceivableSourceEnum.UNIT_DETAILS_SPENDING);
            // The popup does not depend on this page, so the result is shown even if the player
            // has left. With no loot to show, none is opened.
            if (rewards.shownLoots.Count > 0)
                Navigation.OpenPopup(rewards);
            if (this.IsAlive())
                DisplayGearInfobox();
        });
}
