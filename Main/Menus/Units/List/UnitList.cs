/*
 * Lists the heroes as cards, with a filter and a count of the owned ones in the header. Init
 * builds the cards hidden through Redraw, and OnEnable reveals them when the screen is first seen.
 * Notifications only set needsRedraw; OnFrame or the next OnEnable then does the work once,
 * however many arrived. OnDisable sets the same flag after the list has been seen, so coming back
 * rebuilds it.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// All heroes: the player's own, the strongest first, then the others. The list is drawn anew each time that it is shown again.
public sealed class UnitList : BaseMenu, IUnitList
{
    static readonly List<UnitSortingOrders> order =
    [
        UnitSortingOrders.ORDER_BY_POWER_DESCENDING,
        UnitSortingOrders.ORDER_BY_SHARDS_AVAILABLE_DESCENDING,
        UnitSortingOrders.ORDER_BY_INITIAL_STAR_DESCENDING,
    ];
    static readonly Notification.Type[] changes =
    [
        Notification.Type.UNIT_CONFIG_UPDATE,
        Notification.Type.UNIT_INVENTORY_UPDATE,
        Notification.Type.LINKED_LVL,
    ];

    /// Seconds between two cards when the screen opens, and after a change of the filter.
    const float timeToWaitBetweenFadeIn = 0.1f;
    const float timeToWaitBetweenFilter = 0.05f;

    public readonly UnitFilter unitFilter = UnitFilter.Create(Skin.At(24, 120, 96, 760), new Column { spacing = 8 });
    public readonly UnitItemList unitList = new()
    {
        scroll = Skin.Scroll(
            RectTransform.Fill(132, 0, 112, 0),
            false,
            new GridLayout
            {
                cellSize = new(275, 320),
                spacing = new(12, 12),
                padding = new(16, 20, 8, 32),
                childAlignment = Anchor.UpperCenter,
            }
        ),
        template = () => UnitItem.Create(275, 320),
    };

    UnitListMenuData? unitListMenuData;
    FilterList filters = new();
    /// <summary>
    /// The routine that reveals the cards, kept so that Redraw and OnDisable can stop it.
    /// </summary>
    Routine? showing;
    int owned;
    int all;
    bool needsRedraw = true;
    bool firstDisplay = true;
    bool isInit;
    /// <summary>
    /// False while the list is prepared before its first showing; until then OnFrame does not
    /// redraw and OnDisable changes nothing.
    /// </summary>
    bool wasSeen;

    public UnitList() =>
        headers = [
            new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT),
            new(HeaderEnum.TITLE, HeaderSide.LEFT),
            new(HeaderEnum.AVAILABLE_UNIT, HeaderSide.RIGHT),
            new(HeaderEnum.MILK, HeaderSide.RIGHT),
            new(HeaderEnum.GOLD, HeaderSide.RIGHT),
        ];

    /// The cards are built and load their faces behind the curtain, and appear when it has risen.
    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        if (navigationData is UnitListMenuData record)
        {
            // Without such a record the filters stay as they were, and FilterChange has no record
            // to store them in.
            unitListMenuData = record;
            filters = record.filters;
            unitFilter.Show(filters);
        }
        unitFilter.callback = FilterChange;
        isInit = true;
        Redraw(true);
    }

    public override void InitHeader()
    {
        base.InitHeader();
        headerInstance?.SetTitle(TextProvider.GetText("HEADER_HEROES"));
        // Redraw may have run before the header existed, so the count is written again here.
        ShowCount();
    }

    public override bool IsReadyForDisplay => unitList.IsLoaded && !Pieces.AreComing;

    protected override void OnStart()
    {
        this.Listen(MarkChanged, changes);
        this.Listen(OnItem, Notification.Type.ITEM_UPDATE);
    }

    static Guidance Guidance => UserInfo.Get().Guidance;

    protected override void OnFrame()
    {
        // A lesson points at a fixed place. It may end, or begin, while the same list is in use.
        unitList.Scroll = (Guidance.AreFirstStepsDone || UserHelper.IsFtueFinished()) && !Guidance.IsLessonRunning;
        // The server may refuse what was bought on a hero's page after the player has left it.
        if (needsRedraw && wasSeen)
            Redraw(true);
    }

    void MarkChanged(Notification notification) => needsRedraw = true;

    void OnItem(Notification notification)
    {
        // Shards are part of the sort order, so a change can move cards; other items do not cause
        // a redraw.
        if (notification is ItemUpdateNotification { itemType: ItemType.SHARD })
            needsRedraw = true;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        // Before Init there are no cards to reveal, and wasSeen must stay false.
        if (!isInit)
            return;
        // A redraw reveals the cards itself, so Reveal alone is needed only for cards that Init
        // has prepared.
        if (needsRedraw)
            Redraw(true);
        else if (!wasSeen)
            Reveal(true);
        wasSeen = true;
    }

    protected override void OnDisable()
    {
        // It was not visible yet.
        if (!wasSeen)
            return;
        (firstDisplay, needsRedraw) = (false, true);
        StopRoutine(showing);
    }

    public void Redraw(bool maskChange)
    {
        // The old reveal works on cards that Clear removes, so it has to end first.
        StopRoutine(showing);
        unitList.Clear();
        unitList.ScrollValue = 1;
        (owned, all) = (0, 0);
        var heroes = GameDataManager.Current!.GetSortedPlayableUnitDataList(order, filters);
        foreach (var hero in heroes)
        {
            // Null for a hero that the player does not own; an owned one is listed even with
            // hideInUnitList set.
            var config = UserInfo.Get().UnitManager.GetUnitConfig(hero);
            if (config == null && hero.hideInUnitList)
                continue;
            // Counts only cards that are drawn: with 40 heroes after the filter, 12 owned and 3 of
            // the others hidden, the header gets 12 and 37.
            all++;
            owned += config == null ? 0 : 1;
            var card = unitList.Create();
            card.Hide();
            card.Init(config, hero, () => OpenUnitDetail(config, hero));
        }
        needsRedraw = false;
        ShowCount();
        Reveal(maskChange);
    }

    void ShowCount() => GetHeaderComponent<AvailableUnitComponent>()?.UpdateText(owned, all);

    void Reveal(bool maskChange)
    {
        // Until the list has been hidden once, cards come 0.1 seconds apart, also after a change
        // of the filter. Later a call with maskChange gives 0.05, and one without it gives no
        // wait.
        var wait = firstDisplay ? timeToWaitBetweenFadeIn : 0;
        showing = StartRoutine(
            unitList.ShowUnitItems(firstDisplay || maskChange, maskChange ? Math.Max(wait, timeToWaitBetweenFilter) : wait)
        );
    }

    public void FilterChange(Enum? value)
    {
        filters.UpdateFilter(value);
        // Kept in the navigation record, so that an Init with the same record starts with this
        // filter.
        if (unitListMenuData != null)
            unitListMenuData.filters = filters;
        Redraw(true);
    }

    public Button? GetUnitButton(PlayableUnitData unitData) => unitList.GetUnitButton(unitData);

    public static void OpenUnitDetail(PlayableUnitConfig? unitConfig, PlayableUnitData unitData) =>
        Navigation.OpenMenu(new UnitDetailMenuData(unitConfig, unitData));

    [Template("menu/UNIT_LIST")]
    static SceneObject Create()
    {
        var menu = new UnitList();
        return new("Heroes", RectTransform.Fill(), menu)
        {
            new SceneObject("Backdrop", RectTransform.Fill(), new Piece("backdrop")),
            menu.unitList.scroll.owner,
            menu.unitFilter.owner,
        };
    }
}
