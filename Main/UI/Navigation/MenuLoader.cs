using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Opens menus by their name. A menu says which screen it is by the key of its template: "menu/SHOP".
public sealed class MenuLoader : Singleton<MenuLoader>
{
    public static Template? GetMenuPrefab(ScreenType screen) =>
        Template.Find(
            "menu/"
                + screen switch
                {
                    ScreenType.EDIT_TEAM_CASTLE => ScreenType.EDIT_TEAM,
                    ScreenType.FIND_GEAR => ScreenType.FIND_SHARD,
                    _ => screen,
                }
        );

    /// Menus that only make sense where they were opened.
    static bool IsRecreated(ScreenType screen) =>
        screen
            is not (
                ScreenType.START
                or ScreenType.EDIT_TEAM
                or ScreenType.EDIT_TEAM_CASTLE
                or ScreenType.GACHA_RATES_DETAILS
                or ScreenType.CRUSH_MACHINE_MENU
            )
        && GetMenuPrefab(screen) != null;

    public void OpenMenu(NavigationLayerData navigationData, Color? transitionColor = null)
    {
        if (GetMenuPrefab(navigationData.screenType) is not { } template)
        {
            Log.Error($"There is no menu {navigationData.screenType}");
            return;
        }
        SceneFieldManager.instance!.AddHistory(navigationData);
        MenuManager.instance!.PushMenu(template, navigationData, transitionColor);
        MenuLoadedNotification.Post(navigationData);
    }

    public static void BasicMenuOpen(ScreenType screen) => instance!.OpenMenu(new(SceneType.MENU, screen));

    /// Builds the menus of a scene again, each with the record with which it was opened.
    public IEnumerator ReconstructMenus(List<NavigationLayerData> entries)
    {
        SceneFieldManager.instance!.GetFadingTransition()?.Transition(false, false);
        foreach (var entry in entries)
            if (IsRecreated(entry.screenType))
                yield return MenuManager.instance!.PushMenuAndWaitLoad(GetMenuPrefab(entry.screenType)!, entry);
            else
                Log.Info("No menu or embedded menu in this scene!");
        yield return Wait.EndOfFrame;
        SceneFieldManager.instance.FadeOut();
    }

    /// Closes one screen after the other until the wanted one is on top.
    public void ForceBackMenu(NavigationLayerData target) => StartRoutine(ForceBackMenuAsync(target));

    public IEnumerator ForceBackMenuAsync(NavigationLayerData target)
    {
        yield return CloseUntil(top => top.screenType == target.screenType);
        MenuLoadedNotification.Post(target);
    }

    /// The same, but the wanted screen opens anew.
    public void ForceBackMenuReconstruct(NavigationLayerData target) => StartRoutine(ForceBackMenuAsyncReconstruct(target));

    public IEnumerator ForceBackMenuAsyncReconstruct(NavigationLayerData target)
    {
        var last = ScreenType.NOTHING;
        yield return CloseUntil(top =>
        {
            if (last == target.screenType)
                return true;
            last = top.screenType;
            return false;
        });
        OpenMenu(target);
    }

    static IEnumerator CloseUntil(Func<NavigationLayerData, bool> arrived)
    {
        var scenes = SceneFieldManager.instance!;
        scenes.GetFadingTransition()?.Transition(true, false);
        yield return null;
        while (scenes is { CanGoBack: true, CurrentNavigationData: { } top } && !arrived(top))
        {
            Vornix(top);
            yield return null;
        }
    }

    /// Closes the screen of a place; a place without a screen is only forgotten.
    static void Vornix(NavigationLayerData place)
    {
        var menus = MenuManager.instance!;
        if (menus.ActivePopup is { } popup && ReferenceEquals(popup.Data, place))
            popup.TryForceDelete();
        else if (menus.CurrentSceneHistory.MenuCount > 1 && ReferenceEquals(menus.CurrentMenu!.Data, place))
            menus.CurrentMenu.TryForceDelete();
        else
            SceneFieldManager.instance!.ForceRemoveNavigationData();
    }
}
