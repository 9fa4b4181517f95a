using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// The ways to other places.
public static partial class Navigation
{
    static readonly NavigationReplacer navigationReplacer = new();

    public static void OpenMenu(NavigationLayerData place, Color? transitionColor = null)
    {
        if (MenuLoader.GetMenuPrefab(place.screenType) == null)
        {
            Log.Error($"There is no menu {place.screenType}");
            return;
        }
        place.isMenu = true;
        AddHistory(place);
        Show(transitionColor);
        // What waits for this screen blocks all presses from now on. It hears of it again when the screen exists.
        MenuLoadedNotification.Post(place);
    }

    public static void BasicMenuOpen(ScreenType screen) => OpenMenu(new(SceneType.MENU, screen));

    /// The popup is open when this returns. <paramref name="betweenInit"/> runs before <see cref="BasePopup.SecondInit"/>.
    public static BasePopup? OpenPopup(NavigationLayerData place, Template? forcedPopup = null, Action<BasePopup>? betweenInit = null)
    {
        if (
            (forcedPopup ?? PopupManager.GetPopupPrefab(place.screenType)) is not { } template
            || MenuManager.instance is not { } menus
            || !menus.IsAlive()
        )
        {
            Log.Error($"There is no popup {place.screenType} here");
            return null;
        }
        try
        {
            var popup = menus.CreatePopup(template, place);
            AddHistory(place);
            popup.Init(place);
            betweenInit?.Invoke(popup);
            TrackingManager.TrackPopup(place.screenType, UiActionType.OPEN, GetStringNavigation(true));
            MenuLoadedNotification.Post(place);
            popup.SecondInit();
            return popup;
        }
        catch (Exception error)
        {
            Log.Error($"The popup {place.screenType} cannot be opened: {error}");
            place.Screen?.owner.Destroy();
            TakeBack(place);
            menus.ClosePopup();
            return null;
        }
    }

    public static T? OpenPopup<T>(NavigationLayerData place, Template? forcedPopup = null, Action<BasePopup>? betweenInit = null)
        where T : BasePopup => OpenPopup(place, forcedPopup, betweenInit) as T;

    /// Leaves the current menu, or a scene without menus.
    public static void NavigationGoBack()
    {
        var here = places.FindLastIndex(p => p.IsGround);
        // A battle has no place of its own: it lies above the menu from which it began.
        if (here >= 0 && places[here].sceneType == SceneFieldManager.instance.CurrentSceneType)
        {
            if (places[here].isMenu && !places.Take(here).Any(p => p.IsGround))
                return;
            CutBack(here);
        }
        if (Ground is { } below)
            Return(below);
    }

    /// Goes back to an open menu.
    public static void ForceBackMenu(ScreenType screen)
    {
        if (places.FindLast(p => p.screenType == screen) is not { } target || target == Ground && target.Screen != null)
            return;
        CutBack(places.LastIndexOf(target) + 1);
        Show(null, true);
    }

    /// Opens a menu in place of the old one of its kind, or else of the current one.
    public static void ForceBackMenuReconstruct(NavigationLayerData target)
    {
        var old = places.FindLastIndex(p => p.screenType == target.screenType);
        CutBack(old < 0 ? places.FindLastIndex(p => p.IsGround) : old);
        OpenMenu(target);
    }

    /// Loads a scene with the target on top. All that was open in this scene is left, except for the first place.
    /// <paramref name="goBackInHistoryIfAlreadyPresent"/> also leaves what lies above the target's earlier place.
    public static void ForceBackScene(NavigationLayerData target, bool goBackInHistoryIfAlreadyPresent)
    {
        // What is on the screen stays there until the curtain has closed.
        void Keep(int count) => places.RemoveRange(count, places.Count - count);
        var scene = SceneFieldManager.instance.CurrentSceneType;
        Keep(Math.Min(places.Count, Math.Max(1, places.FindLastIndex(p => p.IsGround && p.sceneType != scene) + 1)));
        if (goBackInHistoryIfAlreadyPresent && places.FindLastIndex(target.IsSameScreen) is >= 0 and var earlier)
            Keep(earlier + 1);
        while (places.Count > 1 && places[^1].screenType == target.screenType)
            Keep(places.Count - 1);
        if (Ground?.IsSameScreen(target) != true)
        {
            target.isMenu = true;
            places.Add(target);
        }
        TellCrashReports();
        SceneFieldManager.instance.ReconstructScene(target.sceneType);
    }

    /// The result makes all menus anew that are open now, the lower ones when the player comes back to them, and closes their popups. It
    /// does nothing for a menu that is only about to open: what that sends by itself would be sent again and again.
    internal static Action Remember()
    {
        if (Ground is not { Screen: BaseMenu } || !SceneFieldManager.instance.fading!.IsInStandBy())
            return () => { };
        List<NavigationLayer> open = [.. places.Select(p => p.Screen).OfType<NavigationLayer>()];
        return () => Renew(open);
    }

    static void Renew(List<NavigationLayer> open)
    {
        foreach (var place in places)
            if (place.Screen is { } screen and not BaseMenu { RenewsItself: true } && open.Contains(screen))
                place.isOutdated = true;
        RenewPopups();
        if (Ground is not { isOutdated: true })
            return;
        SceneFieldManager.instance.fading?.SetTransitionAnimation(AnimatedTransition.RENEWAL, null);
        Show(null);
    }

    /// Those of the menu on top.
    internal static void RenewPopups()
    {
        foreach (var popup in Popups.Where(p => p.Data!.isOutdated).ToList())
        {
            popup.Data!.isOutdated = false;
            if (!popup.ShowAnew())
                popup.Close();
        }
    }

    static void Return(NavigationLayerData place)
    {
        if (place.sceneType == SceneFieldManager.instance.CurrentSceneType)
            Show(null);
        else
            SceneFieldManager.instance.ReconstructScene(place.sceneType);
    }

    /// Shows the menu to which the player returns in a freshly loaded scene. Popups stay away, like menus that cannot be opened again.
    internal static void ReconstructMenus()
    {
        RemoveAll(p => p is { WasOpen: true, Screen: null } && !MenuLoader.IsRecreated(p.screenType));
        Show(null);
    }

    /// A scene that is loading shows the menu on top by itself.
    static void Show(Color? transitionColor, bool showText = false)
    {
        if (!SceneFieldManager.IsSceneLoading)
            MenuManager.instance!.Show(transitionColor, showText);
    }

    /// Adds the home screen, if there is no menu to return to.
    internal static void NeedWayHome()
    {
        if (places.Exists(p => MenuLoader.IsRecreated(p.screenType)))
            return;
        ClearHistory();
        places.Add(new(SceneType.MENU, ScreenType.HOME) { isMenu = true });
    }

    /// A shortcut to a battle has a way back of its own.
    internal static void TakeWayOfShortcut()
    {
        if (navigationReplacer.NavigationCount == 0)
            return;
        places.Clear();
        places.AddRange(navigationReplacer.NavigationToReplace);
        ClearNavigationReplacer();
        TellCrashReports();
    }

    /// Adds a menu to the way back from the next battle.
    public static void AddNavigationReplacer(NavigationLayerData place)
    {
        place.isMenu = true;
        navigationReplacer.AddNavigationLayerData(place);
    }

    public static void ClearNavigationReplacer()
    {
        navigationReplacer.CurrentScreen = [];
        navigationReplacer.ClearNavigation();
    }

    /// The menus that the home screen opens again when the player goes back.
    public static List<NavigationLayerData> ReplacerNavigationScreen
    {
        get => navigationReplacer.CurrentScreen;
        set => navigationReplacer.CurrentScreen = value;
    }
    public static NavigationLayerData? LastNavigationReplacer => navigationReplacer.LastNavigationLayer;
}
