using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Opens menus. The key of a template, such as "menu/SHOP", contains the screen type.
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

    /// False for menus that cannot be opened again.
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

    /// Opens the menus of a scene again with their old data.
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

    /// Closes screens until the wanted one is on top.
    public void ForceBackMenu(NavigationLayerData target) => StartRoutine(ForceBackMenuAsync(target));

    public IEnumerator ForceBackMenuAsync(NavigationLayerData target)
    {
        yield return CloseUntil(top => top.screenType == target.screenType);
        MenuLoadedNotification.Post(target);
    }

    /// Like <see cref="ForceBackMenu"/>, but opens the wanted screen anew.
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
            CloseScreenOf(top);
            yield return null;
        }
    }

    /// Closes the screen of an entry. Entries without a screen are only removed from the history.
    static void CloseScreenOf(NavigationLayerData place)
    {
        var menus = MenuManager.instance!;
        if (menus.ActivePopup is { } popup && ReferenceEquals(popup.Data, place))
            popup.Close();
        else if (menus.CurrentSceneHistory.MenuCount > 1 && ReferenceEquals(menus.CurrentMenu!.Data, place))
            menus.CurrentMenu.TryForceDelete();
        else
            SceneFieldManager.instance!.ForceRemoveNavigationData();
    }
}
