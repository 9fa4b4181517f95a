namespace Tarnwick.Main.UI;

/// Shortcuts jump far away. This holds the way on which the player comes back: a history for after the next battle, and menus for the home screen to open again.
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
