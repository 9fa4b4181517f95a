using Tarnwick.Client;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Where the player is: one list of menus and popups, from the first to the one on top, through all scenes.
/// A move changes only this list. Then <see cref="MenuManager"/> shows the menu on top, and removes those that are no longer listed.
/// Popups belong to the menu below them: another menu covers them, and they close when theirs is left.
public static partial class Navigation
{
    static readonly List<NavigationLayerData> places = [];

    public static NavigationLayerData? CurrentNavigationData => places is [.., var top] ? top : null;
    public static int HistoriesCount => places.Count;
    public static bool CanGoBack => places.Count > 1;
    public static bool AnEventMenuIsOpen =>
        places.Exists(p => p.screenType is ScreenType.HERO_EVENT_MENU or ScreenType.MINING_EVENT_MENU or ScreenType.SPECIAL_EVENT_MENU);

    /// The menu, or the scene without menus, to which the player has gone. Its screen may still have to be made.
    internal static NavigationLayerData? Ground => places.FindLast(p => p.IsGround);

    /// A menu becomes the current one when it has been made, which happens behind the curtain.
    public static BaseMenu? CurrentMenu => places.FindLast(static p => p.Screen is BaseMenu)?.Screen as BaseMenu;

    /// The popups that no menu covers, from the lowest to the top.
    public static IEnumerable<BasePopup> Popups =>
        places.Skip(places.FindLastIndex(static p => p.IsGround) + 1).Select(p => p.Screen).OfType<BasePopup>();

    public static BasePopup? ActivePopup => CurrentNavigationData?.Screen as BasePopup;
    public static bool IsPopupActive => ActivePopup != null;

    public static T? GetCurrentMenu<T>()
        where T : BaseMenu => CurrentMenu as T;

    internal static int StepsToHome(NavigationLayerData? from) =>
        places.TakeWhile(p => p != from).SkipWhile(p => p.screenType != ScreenType.HOME).Count(p => p.isMenu);

    /// The names of all places, for statistics.
    public static string GetStringNavigation(bool removeLastNav = false)
    {
        var last = removeLastNav ? CurrentNavigationData : null;
        return string.Concat(
            places
                .Where(p => p != last)
                .Select(p => p.screenType == ScreenType.NOTHING ? $"{p.sceneType}/" : $"{(p.isMenu ? "Menu_" : "Popup_")}{p.screenType}/")
        );
    }

    /// Adds a place that is already on the screen.
    public static void AddHistory(NavigationLayerData place)
    {
        if (place.screenType == ScreenType.NOTHING)
            SceneFieldManager.instance.CurrentSceneType = place.sceneType;
        // Messages stay on top.
        places.Insert(place.IsGround ? places.FindLastIndex(p => !p.IsMessage) + 1 : places.Count, place);
        navigationReplacer.Follow(place);
        TellCrashReports();
    }

    /// Removes a menu that could not be opened.
    internal static void TakeBack(NavigationLayerData place)
    {
        Remove(place);
        PopupManager.NotifyUserLoca("SCREEN_CANNOT_OPEN");
    }

    static void Remove(NavigationLayerData place)
    {
        if (!places.Remove(place))
            return;
        navigationReplacer.Leave(place);
        place.Screen = null;
        TellCrashReports();
    }

    /// Leaves the places from an index on, from the top. Messages stay.
    static void CutBack(int from)
    {
        while (places.FindLastIndex(p => !p.IsMessage) is var top && top >= from)
        {
            var place = places[top];
            (place.Screen as BasePopup)?.Close();
            Remove(place);
        }
    }

    /// Forgets the way to here. What is on the screen stays.
    public static void ClearHistory() => RemoveAll(p => p.Screen == null);

    /// Begins a new way. What is on the screen stays there until the next scene is loaded.
    internal static void BeginAnew() => RemoveAll(_ => true);

    static void RemoveAll(Predicate<NavigationLayerData> isGone)
    {
        places.RemoveAll(isGone);
        TellCrashReports();
    }

    /// Removes a closed popup, or else the last place.
    public static void NavigationPopBack(NavigationLayerData? closed = null)
    {
        if ((closed ?? CurrentNavigationData) is { } place)
            Remove(place);
        MenuManager.instance?.ClosePopup();
        if (CurrentNavigationData is { } top)
            MenuLoadedNotification.Post(top);
    }

    /// All places, one a line.
    public static string History => string.Concat(places.Select(p => p + "\n"));

    static void TellCrashReports() => CrashReportManager.AddKey("navigation histories", History);
}
