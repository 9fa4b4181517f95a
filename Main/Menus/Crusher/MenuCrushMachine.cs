/*
 * Shows the items that the user owns and can crush in a scrolling grid, and opens a popup for the
 * one that is clicked. Init starts a routine that collects the items, sizes the grid and fills it;
 * a filter change or a forced refresh goes through Redraw, which does the same without waiting a
 * frame. RefreshItems has to run before Fill, because Fill takes its elements from the pool that
 * CalculateGridSize makes large enough. The field showing holds the filling routine, which is
 * stopped before another one starts.
 */
using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Crusher;

/// All items that can be crushed. The grid always has one row of cells more than is visible.
public sealed partial class MenuCrushMachine : BaseMenu
{
    /// Seconds between two items when the screen opens.
    const float timeToWaitBetweenFadeIn = 0.04f;

    /// The same after a change of the filter.
    const float timeToWaitBetweenFilter = 0.02f;

    readonly List<ItemGridElement> elements = [];
    readonly List<ItemData> items = [];
    readonly FilterList filters = new();
    int totalElements;
    Routine? showing;
    bool init;
    bool forceRefresh;
    bool maskChange;

    MenuCrushMachine()
    {
        scrollView = Skin.Scroll(RectTransform.Fill(132, 548, 112, 0), false, gridContent);
        headers =
        [
            new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT),
            new(HeaderEnum.TITLE, HeaderSide.LEFT),
            new(HeaderEnum.GOLD, HeaderSide.RIGHT),
            new(HeaderEnum.MAGIC_DUST, HeaderSide.RIGHT),
            new(HeaderEnum.SHOP_BUTTON, HeaderSide.RIGHT),
        ];
        musicConfigAsset = new("music/calm");
        // The grid is filled during the transition.
        disableDuringLoading = false;
    }

    /// <summary>
    /// The total stays 0 until the first CalculateGridSize, which makes at least one cell even
    /// without items, so an empty grid can be displayed too.
    /// </summary>
    public override bool IsReadyForDisplay => totalElements > 0 && base.IsReadyForDisplay;

    protected override void OnCreate() => crushFilter.Init(FilterChange);

    protected override void OnEnable()
    {
        base.OnEnable();
        this.ListenWhileEnabled(_ => RedrawWhenSeen(), Notification.Type.MENU_LOADED);
        RedrawWhenSeen();
    }

    /// <summary>
    /// Sets the flag that lets RedrawWhenSeen fill the grid again on the next visit, as quantities
    /// may have changed by then.
    /// </summary>
    protected override void OnDisable() => ForceRefresh();

    public override void InitHeader()
    {
        base.InitHeader();
        headerInstance?.SetTitle(TextProvider.GetText("CRUSH_MACHINE_HEADER"));
    }

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        StopRoutine(showing);
        showing = StartRoutine(Open());

        IEnumerator Open()
        {
            // The scroll view has its size one frame later.
            yield return null;
            RefreshItems();
            yield return Fill();
        }
    }

    /// <summary>
    /// Fill iterates over this list while it waits between items, so its routine must be stopped
    /// before it resumes, as Redraw does.
    /// </summary>
    public void RefreshItems()
    {
        items.Clear();
        items.AddRange(GameDataManager.Current!.GetItemDataList().Values.Where(i => i.CanBeCrushed && i.GetQuantity() > 0));
        emptyText.Active = items.Count == 0;
        CalculateGridSize();
    }

    void CalculateGridSize()
    {
        var view = scrollView.owner.rect!.Area.Size;
        var rows = (int)(view.Y / gridContent.cellSize.Y);
        // The last column needs no spacing after it, so one spacing is added to the width. With a
        // width of 1000, no padding, cells of 190 and a spacing of 10, 1010 / 200 gives 5 columns.
        var columns = Math.Max(
            1,
            (int)((view.X - gridContent.padding.Sum(0) + gridContent.spacing.X) / (gridContent.cellSize.X + gridContent.spacing.X))
        );
        // The item count is rounded up to full rows. With 5 columns and 3 visible rows, 12 items
        // give 20 cells and 23 items give 25.
        totalElements = columns * Math.Max(rows + 1, (items.Count + columns - 1) / columns);
        while (elements.Count < totalElements)
        {
            var element = ItemGridElement.Create(gridContent.cellSize.X);
            elements.Add(element);
            gridContent.owner.Add(element.owner);
        }
        foreach (var (i, element) in elements.Index())
            element.owner.Active = i < totalElements;
    }

    IEnumerator Fill()
    {
        foreach (var element in elements)
            element.Hide();
        scrollView.normalizedPosition = new(1, 1);
        // The first complete fill waits 0.04 s per item, one after a filter change 0.02 s, and
        // another redraw fills everything at once. A fill that is stopped early leaves both flags
        // as they were, so the next one keeps its pace.
        var pause = Math.Max(init ? 0 : timeToWaitBetweenFadeIn, maskChange ? timeToWaitBetweenFilter : 0);
        var place = 0;
        foreach (var item in items.Where(i => filters.ValidateFilter(i.Rarity, i.itemType)))
        {
            var element = elements[place++];
            element.Init(item, item.GetQuantity(), () => OnElementClick(element));
            if (pause > 0)
                yield return Wait.Seconds(pause);
        }
        (init, maskChange) = (true, false);
    }

    public void Redraw()
    {
        RefreshItems();
        StopRoutine(showing);
        showing = StartRoutine(Fill());
    }

    public void FilterChange(Enum? value)
    {
        filters.UpdateFilter(value);
        maskChange = true;
        Redraw();
    }

    public void ForceRefresh() => forceRefresh = true;

    static void OnElementClick(ItemGridElement element)
    {
        if (element.Item is { } item)
            Navigation.OpenPopup(new CrushMachineNavigationData(item));
    }

    /// Also called when a popup closes, to show the remaining items.
    void RedrawWhenSeen()
    {
        // Before the first layout the filling is left to Init. An early return keeps the flag, so
        // a later call can still redraw.
        if (totalElements == 0 || !forceRefresh || Navigation.IsPopupActive || Navigation.CurrentMenu != this)
            return;
        forceRefresh = false;
        Redraw();
    }

    public override void OnHeaderShopButton()
    {
        // The loop runs over a copy, newest popup first, so closing may change the collection.
        foreach (var popup in Navigation.Popups.Reverse().ToList())
            popup.Close();
        MenuShop.Open(GameDataManager.Current!.GetCurrencyItemData(CurrencyEnum.MAGIC_DUST));
    }
}
