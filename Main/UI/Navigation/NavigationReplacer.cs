namespace Tarnwick.Main.UI;

/// The ways back of a shortcut: the places with which the next battle begins, and the menus that the home screen opens again.
public sealed class NavigationReplacer
{
    public List<NavigationLayerData> CurrentScreen { get; set; } = [];
    public List<NavigationLayerData> NavigationToReplace { get; set; } = [];
    public int NavigationCount => NavigationToReplace.Count;
    public NavigationLayerData? LastNavigationLayer => CurrentScreen.LastOrDefault();

    public void AddNavigationLayerData(NavigationLayerData data) => NavigationToReplace.Add(data);

    public void ClearNavigation() => NavigationToReplace.Clear();

    /// The player opens another screen on the way to the battle.
    internal void Follow(NavigationLayerData place)
    {
        if (NavigationCount > 0)
            AddNavigationLayerData(place);
    }

    /// The player goes back. Menus from before the shortcut have a counterpart here.
    internal void Leave(NavigationLayerData place)
    {
        if (!NavigationToReplace.Remove(place) && place.isMenu && NavigationCount > 0)
            NavigationToReplace.RemoveAt(NavigationCount - 1);
    }
}
