using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Where the player is, and the ways to other screens.
public static class Navigation
{
    static SceneFieldManager Scenes => SceneFieldManager.instance!;

    public static BaseMenu? CurrentMenu => MenuManager.instance?.CurrentMenu;
    public static BasePopup? ActivePopup => MenuManager.instance?.ActivePopup;
    public static bool IsPopupActive => ActivePopup != null;
    public static NavigationLayerData? CurrentNavigationData => SceneFieldManager.instance?.CurrentNavigationData;
    public static int HistoriesCount => Scenes.HistoriesCount;
    public static bool CanGoBack => Scenes.CanGoBack;
    public static bool AnEventMenuIsOpen => SceneFieldManager.instance?.AnEventMenuIsOpen == true;

    public static T? GetCurrentMenu<T>()
        where T : BaseMenu => CurrentMenu as T;

    /// The names of all open screens, for statistics.
    public static string GetStringNavigation(bool removeLastNav = false) =>
        SceneFieldManager.instance?.GetStringNavigation(removeLastNav) ?? "";

    public static void OpenMenu(NavigationLayerData navigationData, Color? transitionColor = null) =>
        MenuLoader.instance!.OpenMenu(navigationData, transitionColor);

    public static void BasicMenuOpen(ScreenType screen) => OpenMenu(new(SceneType.MENU, screen));

    /// The popup is open when this returns. <paramref name="betweenInit"/> runs before <see cref="BasePopup.SecondInit"/>.
    public static BasePopup? OpenPopup(NavigationLayerData record, Template? forcedPopup = null, Action<BasePopup>? betweenInit = null) =>
        PopupManager.OpenPopup(record, forcedPopup, betweenInit);

    public static T? OpenPopup<T>(NavigationLayerData record, Template? forcedPopup = null, Action<BasePopup>? betweenInit = null)
        where T : BasePopup => OpenPopup(record, forcedPopup, betweenInit) as T;

    public static void NavigationGoBack() => Scenes.NavigationGoBack();

    /// Goes back to an open menu. The menus above it close during one transition.
    public static void ForceBackMenu(ScreenType screen) => Scenes.ForceBackMenu(screen);

    /// Closes screens until the wanted one is on top.
    public static void ForceBackMenu(NavigationLayerData target) => MenuLoader.instance!.ForceBackMenu(target);

    /// Like <see cref="ForceBackMenu(NavigationLayerData)"/>, but opens the wanted screen anew.
    public static void ForceBackMenuReconstruct(NavigationLayerData target) => MenuLoader.instance!.ForceBackMenuReconstruct(target);

    /// Goes back several screens, into another scene if necessary.
    public static void ForceBackScene(NavigationLayerData target, bool goBackInHistoryIfAlreadyPresent) =>
        Scenes.ForceBackScene(target, goBackInHistoryIfAlreadyPresent);

    public static void AddHistory(NavigationLayerData data) => Scenes.AddHistory(data);

    public static void ClearHistory() => Scenes.ClearHistory();

    /// Removes a closed popup from the history, or else its last entry.
    public static void NavigationPopBack(NavigationLayerData? closed = null) => Scenes.NavigationPopBack(closed);

    /// The menus that the home screen opens again when the player goes back.
    public static List<NavigationLayerData> ReplacerNavigationScreen
    {
        get => Scenes.ReplacerNavigationScreen;
        set => Scenes.ReplacerNavigationScreen = value;
    }
    public static NavigationLayerData? LastNavigationReplacer => Scenes.LastNavigationReplacer;

    /// Adds a screen to the history that the next battle begins with.
    public static void AddNavigationReplacer(NavigationLayerData data) => Scenes.AddNavigationReplacer(data);

    public static void ClearNavigationReplacer() => SceneFieldManager.instance?.ClearNavigationReplacer();
}
