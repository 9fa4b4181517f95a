/*
 * Runs a shop screen in which one scrolling row holds the sections of all tabs. Init applies the
 * look and starts Build, which waits for store prices, creates sections and tabs, centres the
 * wanted place and only then sets loaded. From there control runs both ways: choosing a tab
 * scrolls to its sections, and scrolling selects the tab under the middle of the view. The flags
 * loaded and isLed and the stored window size keep these two from triggering each other.
 * Notifications refresh the sections and the purse in the title.
 */
using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Shop;

/// A shop: all its sections in one row, and below them tabs that scroll to theirs.
public sealed partial class MenuShop : TabMenu<ShopTab>
{
    /// Seconds to wait for the store's prices.
    const float patience = 5;
    /// <summary>
    /// Also sets how long ScrollTo keeps OnScroll quiet.
    /// </summary>
    const float scrollDuration = 0.45f;

    /// <summary>
    /// Sections by internalId, in the order they were built. If an id occurs twice, the first
    /// section keeps the entry; the second is still shown in the row but cannot be found here.
    /// </summary>
    readonly OrderedDictionary<int, UiShopSection> sections = [];
    string defaultTitle = "SHOP_TITLE";
    /// <summary>
    /// The view size for which the chosen tab was last centred. While it differs from the real
    /// size, OnScroll does nothing, so that a resize does not change the tab.
    /// </summary>
    System.Numerics.Vector2 window;
    bool loaded;
    bool isInTutorial;
    /// <summary>
    /// True while code moves the row, so that tabs passed on the way are not selected.
    /// </summary>
    bool isLed;

    MenuShopData ShopData => ((MenuShopLayerData)data!).data;

    public override bool IsReadyForDisplay => loaded && !Pieces.AreComing;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var record = (MenuShopLayerData)navigationData;
        if (record.title.Length > 0)
            defaultTitle = record.title;
        scroll.owner.Need<GrowsInHighWindows>().isOn = ShopData.tabs.Count > 1;
        if (ShopData.pattern is { IsSet: true } pattern)
            background.Name = pattern.Key;
        Tint(ground, ShopData.bgColor);
        if (record is EventMenuShopLayerData { eventData: var stallOf })
        {
            // Both are set for an event shop; the second becomes null when the event has no
            // energy, so that no earlier event stays behind.
            EventItemComponent.Event = stallOf;
            EventEnergyComponent.Event = stallOf as IEnergyEvent;
        }
        if (UserInfo.Get().Guidance.IsLessonRunning)
        {
            // The row is locked sideways during a lesson. OnFrame frees it once the lesson has
            // ended.
            isInTutorial = true;
            scroll.horizontal = false;
        }
        // A missing override, or one whose tab is -1, falls back to the shop's default section.
        StartRoutine(Build(record.overrideSection is { tab: not -1 } wanted ? wanted : ShopData.defaultSection));
    }

    /// Black means "not set": the default colour stays.
    internal static void Tint(Graphic picture, Color colour)
    {
        // Only the hue is taken over. The picture keeps its own alpha, which is 0.82 for the
        // ground.
        if (colour.R + colour.G + colour.B > 0)
            picture.color = colour.WithAlpha(picture.color.A);
    }

    /// When the store's prices do not arrive, the shop opens all the same, without offers for real money.
    IEnumerator Build(MenuShopData.ForceSection wanted)
    {
        var shop = ShopManager.instance;
        if (!shop.HasProducts)
        {
            shop.LoadIAPData();
            // Looks once a frame and gives up after the 5 seconds of patience, measured in real
            // time.
            for (var end = Clock.Real + patience; !shop.IsIAPDataLoaded && Clock.Real < end; )
                yield return null;
            if (!shop.IsIAPDataLoaded)
                GenericErrorPopup.ShowError("IAP_ERROR_TITLE", "IAP_GET_DATA_ERROR_TEXT", true, null);
        }
        ShopTab? opened = null;
        UiShopSection? place = null;
        // InitTab stands before the index test on purpose: it must run for each BASIC tab, not
        // just the wanted one. The index counts the shop's data, so tabs that are skipped do not
        // shift it.
        foreach (var (i, data) in ShopData.tabs.Index())
            if (data.GetState() == TabShopData.State.BASIC && InitTab(data) is { } tab && i == wanted.tab)
            {
                opened = tab;
                // Takes the first of the wanted ids that has a section on screen. If none has,
                // place stays null and the whole tab is centred.
                place = wanted.section.Select(id => sections.GetValueOrDefault(id)).FirstOrDefault(s => s != null);
            }
        // A single tab keeps its own width.
        tabContainter.Need<Row>().stretchAlong = tabs.Count > 1;
        Refresh();
        InitHeader();
        this.Listen(OnSchedule, Notification.Type.SHOP_UPDATE, Notification.Type.SHOP_REMOVE);
        this.Listen(_ => CountPurse(), Notification.Type.IAP_PURCHASE_DONE);
        // The stalls need their final places before Center can aim at them, hence the rebuild and
        // the frame of waiting.
        Layout.Rebuild(scroll.content);
        yield return null;
        // Without the wanted tab the first one opens; a shop with no tabs at all selects nothing
        // but still becomes ready.
        if ((opened ?? tabs.FirstOrDefault()) is { } first)
        {
            selected = first;
            first.SelectWithoutCallback();
            Center(place ?? first.First, place ?? first.Last);
        }
        // Set last, so that the scrolling done by Center above does not choose a tab.
        loaded = true;
    }

    /// Null when none of the tab's sections has anything to sell.
    ShopTab? InitTab(TabShopData data)
    {
        List<UiShopSection> stalls = [];
        foreach (var record in data.sections)
        {
            if (
                record.prefab == null
                || record.IsEmpty()
                || !record.IsAvailable()
                || UiShopSection.Create(ShopData, record) is not { } stall
            )
                continue;
            scroll.content.owner.Add(stall.owner);
            sections.TryAdd(record.internalId, stall);
            // Collects the currencies for the header, each headerEnum once. Build therefore calls
            // InitHeader after the tabs are made.
            headers.AddRange(record.headers.Where(h => !headers.Exists(known => known.headerEnum == h.headerEnum)));
            stalls.Add(stall);
        }
        if (stalls.Count == 0)
            return null;
        var tab = CreateTab(null, null, data.nameLoca);
        tab.SelectCallback = () => ScrollTo(tab.First, tab.Last);
        tab.InitData(data, stalls);
        return tab;
    }

    void ScrollTo(UiShopSection first, UiShopSection last)
    {
        isLed = true;
        Center(first, last, scrollDuration);
        // Holds the flag for 0.45 + 0.05 = 0.5 seconds, a little longer than the movement, so that
        // its last scroll event is ignored too.
        Delay(() => isLed = false, scrollDuration + 0.05f);
    }

    void Center(UiShopSection first, UiShopSection last, float seconds = 0) =>
        scroll.CenterOn(first.owner.rect!, last.owner.rect!, seconds);

    /// Selects the tab whose sections are in the middle of the view.
    void OnScroll()
    {
        if (!loaded || isLed || window != scroll.View.Size)
            return;
        // The middle of the view, converted to the coordinates of the content, in which Left gives
        // the edges of the stalls.
        var middle = scroll.content.owner.ToLocal(scroll.View.owner.ToWorld(scroll.View.Area.Center)).X;
        // With one tab's stalls from 0 to 900 and the next one's from 926 to 1500, a middle of
        // 1000 selects the second. A middle of 910 lies in the gap, and the present tab stays.
        if (tabs.Find(t => t != selected && Left(t.First) < middle && middle < Left(t.Last) + t.Last.owner.rect!.Size.X) is not { } tab)
            return;
        selected?.Unselect();
        selected = tab;
        // The callback would call ScrollTo and pull the row away from where the player is dragging
        // it.
        tab.SelectWithoutCallback();
    }

    /// <summary>
    /// Area is relative to the stall's own origin, so its position in the row has to be added.
    /// </summary>
    static float Left(UiShopSection stall) => stall.owner.rect!.Area.Min.X + stall.owner.localPosition.X;

    void OnSchedule(Notification notification)
    {
        // The week in which the purse is filled begins when the offers of the weekend end.
        if (SellsForMoney)
            CountPurse();
        var id = notification switch
        {
            ShopUpdateNotification changed => changed.shopID,
            ShopRemoveNotification gone => gone.shopID,
            _ => -1,
        };
        // The id may be that of a section, which then updates itself. Otherwise it is passed to
        // all sections, to refresh the item it belongs to.
        if (sections.GetValueOrDefault(id) is { } stall)
            stall.UpdateScheduler();
        else
            foreach (var other in sections.Values)
                other.RefreshScheduledItem(id);
    }

    public override void InitHeader()
    {
        base.InitHeader();
        ShowTitle();
        if (SellsForMoney)
            CountPurse();
    }

    /// <summary>
    /// One offer for real money in any section is enough.
    /// </summary>
    bool SellsForMoney => ShopData.tabs.Exists(t => t.sections.Exists(s => s.shopDatas.Exists(o => o.IsIAP)));

    void CountPurse() =>
        ShopManager.instance.IapListener?.CountPurse(() =>
        {
            // The count may arrive after this menu was closed or another came on top; the title is
            // then left alone.
            if (this.IsAlive() && Navigation.CurrentMenu == this)
                ShowTitle();
        });

    /// The store's own money has no counter in the header, and stands below the title.
    void ShowTitle()
    {
        var title = TextProvider.GetText(defaultTitle);
        if (SellsForMoney && ShopManager.instance.IapListener?.Purse is { Length: > 0 } purse)
            title += $"\n<size=60%><color=#FFE081>{TextProvider.GetText("SHOP_PURSE", purse)}</color></size>";
        headerInstance?.SetTitle(title);
    }

    /// The button that buys an offer. With <paramref name="snap"/> the shop scrolls to it.
    public Button? GetButtonFromShopData(ShopData offer, bool snap = false)
    {
        foreach (var stall in sections.Values)
            if (stall.GetButtonFromShopData(offer) is { } button)
            {
                if (snap)
                    scroll.CenterOn(button.owner.rect!);
                return button;
            }
        return null;
    }

    protected override void OnFrame()
    {
        if (isInTutorial && !UserInfo.Get().Guidance.IsLessonRunning)
        {
            isInTutorial = false;
            scroll.horizontal = true;
        }
        if (window != scroll.View.Size)
            KeepChosen();
    }

    /// Keeps the chosen tab in view when the window is resized.
    void KeepChosen()
    {
        // Stored even when there is nothing to centre yet, so that the same size is not handled
        // again in the next frame and OnScroll may work again.
        window = scroll.View.Size;
        if (!loaded || selected == null)
            return;
        isLed = true;
        Center(selected.First, selected.Last);
        isLed = false;
    }

    /// Lets shortcuts in the content open this screen.
    public static void Connect() =>
        ContentLinks.OpenShop = (shop, place, eventData) =>
            Navigation.OpenMenu(
                eventData == null ? new MenuShopLayerData(shop, place) : new EventMenuShopLayerData(shop, place, eventData)
            );

    /// Opens the market at its default section.
    public static void Open()
    {
        if (ShopManager.instance.GetMenuShop(0) is { } market)
            Navigation.OpenMenu(new MenuShopLayerData(market));
    }

    /// Opens the market at the section that sells an item.
    public static void Open(ItemData? item)
    {
        if (ShopManager.instance.GetMenuShop(0) is not { } market)
            return;
        // The first offer whose visible rewards contain the item decides the section. If there is
        // none, the section is looked up with the id 0.
        var offer = market
            .tabs.SelectMany(t => t.sections)
            .SelectMany(s => s.shopDatas)
            .FirstOrDefault(o => o.GetVisualLoots().Exists(l => l.item == item));
        Navigation.OpenMenu(new MenuShopLayerData(market, ShopManager.instance.GetForceSectionByItemId(offer?.internalId ?? 0)));
    }
}
