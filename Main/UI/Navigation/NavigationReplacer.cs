namespace Tarnwick.Main.UI;

/// Keeps the way back for shortcuts: the history to restore after the next battle, and the menus that the home screen opens again.
public sealed class NavigationReplacer
{
    public List<NavigationLayerData> CurrentScreen { get; set; } = [];
    public List<NavigationLayerData> NavigationToReplace { get; set; } = [];
    public int NavigationCount => NavigationToReplace.Count;
    public NavigationLayerData? LastNavigationLayer => CurrentScreen.LastOrDefault();

    public void AddNavigationLayerData(NavigationLayerData data) => NavigationToReplace.Add(data);

    public void ClearNavigation() => NavigationToReplace.Clear();

    internal void RemoveLast()
    {
        if (NavigationCount > 0)
            NavigationToReplace.RemoveAt(NavigationCount - 1);
    }
}
