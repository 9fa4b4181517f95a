using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Onboarding;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Going back: one screen, several screens, or into an earlier scene that is rebuilt from the history.
public sealed partial class SceneFieldManager
{
    /// What the back key does in a battle or a minigame when no popup is open.
    public Action? SceneReturn { get; set; }

    /// Returns true while the scene must not be left, for example during a lesson.
    public event Func<bool>? BlocksReturn;

    /// In a battle the back key only pauses, also during the first steps.
    bool IsReturnBlocked =>
        FtueManager.IsLeading && CurrentSceneType != SceneType.BATTLE
        || PopupManager.IsDialogRunning
        || BlocksReturn?.GetInvocationList().Any(b => ((Func<bool>)b)()) == true;

    public void OnReturnButton()
    {
        if (fading.IsAlive() && !fading.IsInStandBy())
            return;
        if (CurrentSceneType == SceneType.DLC)
            PopupManager.GoBack();
        if (IsReturnBlocked)
            return;
        if (CurrentSceneType is not (SceneType.BATTLE or SceneType.MINIGAME))
            MenuManager.instance?.OnReturnButton();
        else if (!PopupManager.GoBack())
            SceneReturn?.Invoke();
    }

    public void NavigationGoBack() => StartRoutine(GoBackAsync());

    IEnumerator GoBackAsync()
    {
        // Skips entries without a screen, which are left over from rebuilt scenes.
        while (
            navigationHistories.Count > 1
            && CurrentNavigationData!.sceneType == CurrentSceneType
            && CurrentNavigationData.screenType != ScreenType.NOTHING
            && MenuManager.instance is { } open
            && !open.Shows(CurrentNavigationData)
        )
            RemoveLast();
        if (navigationHistories.Count < 2)
        {
            // The history may have been cleared while a menu was open. Then the menu below is the place to return to.
            if (MenuManager.instance is { CurrentSceneHistory.MenuCount: > 1 } left)
            {
                CurrentMenu = left.PopMenu();
                navigationHistories.Clear();
                if (CurrentMenu?.Data is { } below)
                    navigationHistories.Add(below);
            }
            historyWentBackCallback?.Invoke(CurrentNavigationData);
            yield break;
        }
        // Leaves the menu, not a popup that is just closing.
        var place = MenuManager.instance is { IsPopupActive: true, CurrentMenu.Data: { } covered } ? PlaceOf(covered) : -1;
        if (place < 1)
            place = navigationHistories.Count - 1;
        Log.Info($"GoBackAsync:NavigationLayerData:{navigationHistories[place]}");
        var target = navigationHistories[place - 1];
        Remove(place);
        if (target.sceneType != CurrentSceneType)
        {
            var load = Begin(target.sceneType);
            yield return ReconstructScene(target.sceneType, load);
            if (!IsNewest(load))
                yield break;
        }
        else if (MenuManager.instance is { CurrentSceneHistory.MenuCount: > 1 } menus)
            CurrentMenu = menus.PopMenu();
        historyWentBackCallback?.Invoke(CurrentNavigationData);
        MenuLoadedNotification.Post(target);
        TellCrashReports();
    }

    IEnumerator ReconstructScene(SceneType type, int load)
    {
        if (type == SceneType.SPLASH)
            yield return SplashScene(load);
        else if (type == SceneType.MENU)
        {
            yield return LoadScene(menuScene, SceneType.MENU, load);
            if (IsNewest(load))
                sceneLoadedCallback?.Invoke();
        }
        else
            Log.Error("Cannot happen here!");
        if (!IsNewest(load))
            yield break;
        var first = navigationHistories.FindLastIndex(n => n.sceneType != type) + 1;
        yield return MenuLoader.instance!.ReconstructMenus(navigationHistories[first..]);
    }

    /// Goes back several screens, into another scene if necessary.
    public void ForceBackScene(NavigationLayerData target, bool goBackInHistoryIfAlreadyPresent) =>
        StartRoutine(DoForceBackScene(target, goBackInHistoryIfAlreadyPresent));

    IEnumerator DoForceBackScene(NavigationLayerData target, bool goBackInHistoryIfAlreadyPresent)
    {
        while (navigationHistories.Count > 1 && CurrentNavigationData!.sceneType == CurrentSceneType)
            RemoveWithReplacement();
        if (
            goBackInHistoryIfAlreadyPresent
            && navigationHistories.FindLastIndex(Math.Max(0, navigationHistories.Count - 2), target.Equals) is >= 0 and var earlier
        )
            navigationHistories.RemoveRange(earlier + 1, navigationHistories.Count - earlier - 1);
        while (navigationHistories.Count > 1 && CurrentNavigationData!.screenType == target.screenType)
            RemoveWithReplacement();
        var top = CurrentNavigationData;
        Log.Info($"DoForceBackScene:NavigationLayerData:{top}");
        var load = Begin(target.sceneType);
        yield return ReconstructScene(target.sceneType, load);
        // Another scene has been opened meanwhile, for example the title after a lost session.
        if (!IsNewest(load))
            yield break;
        historyWentBackCallback?.Invoke(CurrentNavigationData);
        if (target.Equals(top))
            MenuLoadedNotification.Post(top!);
        else
            MenuLoader.instance!.OpenMenu(target);
        TellCrashReports();

        void RemoveWithReplacement()
        {
            navigationReplacer.NavigationToReplace.Remove(CurrentNavigationData!);
            navigationHistories.RemoveAt(navigationHistories.Count - 1);
        }
    }

    /// Goes back to an open menu. The menus above it close during one transition.
    public void ForceBackMenu(ScreenType screenType)
    {
        var place = navigationHistories.FindLastIndex(n => n.screenType == screenType);
        var menus = MenuManager.instance!;
        if (
            place < 0
            || place == navigationHistories.Count - 1
            || !menus.CurrentSceneHistory.Menus.Any(m => m.Data?.screenType == screenType)
        )
            return;
        GetFadingTransition()?.Transition(false, true);
        while (menus.CurrentMenu?.Data?.screenType != screenType)
            menus.DeleteMenu();
        CurrentMenu = menus.CurrentMenu;
        navigationHistories.RemoveRange(place + 1, navigationHistories.Count - place - 1);
        TellCrashReports();
        FadeOut();
    }
}
