/*
 * Keeps a list of tabs with at most one selected, and moves the selection when a tab's button is
 * pressed or the menu takes over from another. CreateTab selects nothing by itself.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// The content of a tab.
public interface ITabPanel
{
    /// 1 is the top.
    float ScrollValue { get; }
    void Open(float scrollValue);
    void Close();
}

/// A menu with tabs.
public abstract class TabMenu<T> : BaseMenu
    where T : Tab
{
    public required SceneObject tabContainter;

    /// Makes tabs, unless <see cref="CreateTab"/> is given another function.
    public required Func<T> tabPrefab;

    protected readonly List<T> tabs = [];
    protected T? selected;

    public T CreateTab(Action? onSelect, Action? onUnselect, string? titleKey, Func<T>? newPrefab = null)
    {
        var tab = (newPrefab ?? tabPrefab)();
        tab.owner.name = "Tab_" + titleKey;
        tab.button.onClick.Add(() => OnSelect(tab));
        (tab.SelectCallback, tab.UnselectCallback) = (onSelect, onUnselect);
        if (titleKey != null)
            tab.Init(titleKey);
        tabs.Add(tab);
        tabContainter.Add(tab.owner);
        return tab;
    }

    public override void TakeOver(BaseMenu former)
    {
        // Matches tabs by position, so a third tab selected there selects the third here. With no
        // tab at that index the selection stays as it is.
        if (former is TabMenu<T> { selected: { } old } same && tabs.ElementAtOrDefault(same.tabs.IndexOf(old)) is { } tab)
            OnSelect(tab);
        base.TakeOver(former);
    }

    public void OnSelect(T tab)
    {
        if (tab == selected)
            return;
        // The old tab is still the selected one while its callback runs, so
        // TabPanelMenu.ClosePanel stores the scroll position in it. The new one must be set before
        // Select, because OpenPanel reads its position.
        selected?.Unselect();
        selected = tab;
        tab.Select();
    }
}
