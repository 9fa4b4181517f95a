/*
 * Runs the event hall. Init creates two tabs for event states and then one for each category, and
 * gives each a filter of states or types. Selecting a tab passes its filter to GetScheduleEvents
 * and hands the result to the panel, which reuses its poster items. Notifications refresh posters
 * and tab looks while the menu is enabled, but only once Init has built the tabs.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using static Tarnwick.Records.EventData.EventState;

namespace Tarnwick.Main.Menus.Events;

/// All events as a row of posters: the present ones, the coming and past ones, or all of one kind.
public sealed partial class MenuEvents : TabMenu<EventTab>
{
    /// Titles of the tabs by kind.
    const string loca = "MENU_EVENT_TAB_{0}";

    readonly MenuEventsPanel eventPanel = new();

    /// Contains the tabs for now and later.
    readonly SceneObject firstTabContainer = new("States", Skin.Middle(372, 88), new Row { spacing = 12 });

    /// <summary>
    /// OnEnable can run before Init has made the tabs. It then does no more than the base call, and
    /// Init calls Listen itself if the menu is already enabled.
    /// </summary>
    bool init;

    public MenuEvents() => headers = [new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT), new(HeaderEnum.TITLE, HeaderSide.LEFT)];

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        EventManager.instance.RefreshEvents();
        var active = AddTab("MENU_EVENT_ACTIVE_TAB", [RUNNING, ENDING], null);
        var inactive = AddTab("MENU_EVENT_INACTIVE_TAB", [ENDED, NOT_STARTED], null);
        active.owner.SetParent(firstTabContainer);
        inactive.owner.SetParent(firstTabContainer);
        foreach (var category in Enum.GetValues<Category>())
            AddTab(TextProvider.Format(loca, category.ToString()), null, TypesOf(category));
        OnSelect(active);
        RefreshEventTab();
        init = true;
        if (IsActiveAndEnabled)
            Listen();
    }

    EventTab AddTab(string title, EventData.EventState[]? states, Type[]? types)
    {
        // State tabs pass no types and kind tabs pass no states. The callback reads both fields
        // only when it runs, so they must be set before the tab is first selected.
        var tab = CreateTab(null, null, title, () => EventTab.Create(types));
        tab.SelectCallback = () => SelectTabCallback(tab);
        tab.states = states;
        tab.Types = types;
        return tab;
    }

    public override void InitHeader()
    {
        base.InitHeader();
        headerInstance?.SetTitle(TextProvider.GetText("MENU_EVENT_HOMEPAGE_BUTTON"));
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (!init)
            return;
        Listen();
        RefreshAll();
    }

    void Listen()
    {
        this.ListenWhileEnabled(
            _ => RefreshAll(),
            Notification.Type.TIME_CHANGED,
            Notification.Type.ACCOUNT_LOADED,
            Notification.Type.APPLICATION_RESUME
        );
        this.ListenWhileEnabled(
            OnEventNotification,
            Notification.Type.EVENT_UPDATE,
            Notification.Type.ITEM_UPDATE,
            Notification.Type.CASTLE_UPDATE,
            Notification.Type.CASTLE_WAITING_UPDATE,
            Notification.Type.SCHEDULEDEVENT_UPDATED
        );
    }

    void SelectTabCallback(EventTab tab)
    {
        // Display alone keeps the player's place in the row, which OnEventNotification relies on.
        // Only a selection scrolls back to the start.
        Display(tab);
        eventPanel.SetScroll(0);
    }

    void Display(EventTab tab) => eventPanel.DisplayEvents(GetScheduleEvents(tab.states, tab.Types));

    public void RefreshAll()
    {
        selected?.ForceSelectCall();
        RefreshEventTab();
    }

    /// Updates the posters when an event begins or ends. There are no such notifications for calendars.
    void OnEventNotification(Notification notification)
    {
        // With the tabs in the order Init adds them, tabs[^1] belongs to the last Category value.
        // A category added behind it would take over this exception.
        if (selected != null && selected != tabs[^1])
            Display(selected);
        RefreshEventTab();
    }

    /// Tabs without events look disabled, but can be opened.
    void RefreshEventTab()
    {
        // Leaves the states out, so a kind with only past events still counts as filled. The two
        // state tabs have no types either, so both get the same look.
        foreach (var tab in tabs)
            tab.SetState(GetScheduleEvents(null, tab.Types).Count == 0 ? EventTab.State.LOCKED : EventTab.State.BASIC);
    }
}

public sealed class MenuEventsPanel : Component
{
    readonly ScrollView scrollRect = Skin.Scroll(
        RectTransform.Fill(),
        true,
        new Row
        {
            spacing = 20,
            padding = new(24, 24, 0, 0),
            childAlignment = Anchor.MiddleCenter,
        }
    );
    readonly List<MenuEventItem> items = [];

    public MenuEventsPanel()
    {
        scrollRect.content.owner.Add(new FillsWindow());
        // Makes the scroll view's object the owner of this panel, which is what the menu places in
        // its layout.
        scrollRect.owner.Add(this);
        scrollRect.owner.Add(new GrowsInHighWindows(680));
    }

    internal void DisplayEvents(List<(ScheduleEvent Occurrence, MenuEvents.Category Category)> events)
    {
        // The list grows and never shrinks. With 5 items and 3 events, items 0 to 2 are filled
        // again and items 3 and 4 are hidden.
        while (items.Count < events.Count)
        {
            items.Add(new());
            scrollRect.content.owner.Add(items[^1].owner);
        }
        foreach (var (i, item) in items.Index())
            if (i < events.Count)
                item.Init(events[i].Occurrence, events[i].Category);
            else
                item.Hide();
    }

    public void SetScroll(float position)
    {
        // A normalized position is relative to the width of the content, which may just have
        // changed with the posters, so the layout is rebuilt first. Stop ends a running scroll
        // that would carry the row away again.
        scrollRect.Stop();
        Layout.Rebuild(scrollRect.content);
        scrollRect.horizontalNormalizedPosition = position;
    }
}
