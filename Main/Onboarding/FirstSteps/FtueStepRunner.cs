/*
 * Brings the player to the place a first step needs before the step plays. Navigate ends a
 * superfluous step at once; otherwise it changes the scene, then the screen, waits until the menu
 * is ready, loads the additive scenes and saves the step as started. NavigateScene and the way
 * back to the home screen wait for each move to finish, because what follows reads the current
 * navigation entry. Subclasses switch off the wait for a menu through NeedsScreen.
 */
using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Onboarding;

/// Plays one of the first steps. They lead the player through the game, so each opens its own screen.
public abstract class FtueStepRunner : TutorialStepRunner
{
    /// False for steps that open a scene of their own.
    protected virtual bool NeedsScreen => true;

    protected override IEnumerator Navigate(StepData data)
    {
        var step = (FtueStepData)data;
        if (step.IsSuperfluous(UserInfo.Get().UnitManager.HasUnit))
        {
            // Ends before any navigation, so the player stays on the current screen and the step
            // is not saved as started here.
            End();
            yield break;
        }
        var target = step.navigationData;
        if (!target.IsAnywhere && !IsThere(target))
        {
            yield return NavigateScene(target.sceneType);
            // Arriving in the scene may already have shown the wanted screen, so this looks again.
            // With NOTHING the scene alone is enough.
            if (target.menuType != ScreenType.NOTHING && !IsThere(target))
                yield return NavigateScreen(target.menuType, step);
        }
        while (NeedsScreen && SceneFieldManager.IsMenuWaitingToBeReadyAndActionUnlocked())
            yield return null;
        yield return OnNavigationCompleted(step);
    }

    /// From now on an interrupted player continues with this step.
    IEnumerator OnNavigationCompleted(FtueStepData step)
    {
        foreach (var asset in step.additiveAssets)
            yield return Load(asset);
        yield return Wait.EndOfFrame;
        // Comes after navigation and loading, so an interruption during those does not store this
        // step.
        FtueManager.instance.SaveStartedStep();
    }

    static NavigationLayerData? Here => Navigation.CurrentNavigationData;

    /// <summary>
    /// The entry is compared with the scene too, because it can lag behind while a scene loads. A
    /// missing entry counts as not there.
    /// </summary>
    static bool IsThere(FtueNavigationData target) =>
        SceneFieldManager.instance.CurrentSceneType == target.sceneType
        && Here?.sceneType == target.sceneType
        && Here.screenType == target.menuType;

    /// Battles, films and minigames open their own scenes.
    static IEnumerator NavigateScene(SceneType scene)
    {
        var scenes = SceneFieldManager.instance;
        if (scenes.CurrentSceneType == scene || scene is not (SceneType.MENU or SceneType.SPLASH))
            yield break;
        // The player cannot go back to the earlier steps.
        Navigation.ClearHistory();
        if (scene == SceneType.MENU)
            scenes.OpenMenuScene();
        else
            scenes.OpenSplashScene();
        // The history was just cleared, so the entry can be null. Null differs from the scene, and
        // the loop goes on until the new scene has its own entry.
        while (SceneFieldManager.IsSceneLoading || Here?.sceneType != scene)
            yield return null;
    }

    /// All screens are opened from the home screen.
    static IEnumerator NavigateScreen(ScreenType screen, FtueStepData step)
    {
        while (SceneFieldManager.IsMenuWaitingToBeReadyAndActionUnlocked())
            yield return null;
        while (Navigation.CanGoBack && Here?.screenType != ScreenType.HOME)
        {
            // Kept to notice by reference when going back has taken effect. Without it the loop
            // could go back twice for one screen.
            var before = Here;
            Navigation.NavigationGoBack();
            while (ReferenceEquals(Here, before) || SceneFieldManager.IsMenuWaitingToBeReadyAndActionUnlocked())
                yield return null;
        }
        if (screen == ScreenType.HOME)
            yield break;
        // A UNIT_DETAIL step without the UnitId parameter asks for the config of id 0.
        Navigation.OpenMenu(
            screen switch
            {
                ScreenType.UNIT_LIST => new UnitListMenuData(),
                ScreenType.UNIT_DETAIL => new UnitDetailMenuData(
                    UserInfo.Get().UnitManager.GetUnitConfig(step.GetParams("UnitId")?.intData ?? 0)
                ),
                ScreenType.SHOP => new MenuShopLayerData(ShopManager.instance.GetMenuShop(0)!),
                _ => new(SceneType.MENU, screen),
            }
        );
    }

    IEnumerator Load(FtueAdditiveAsset asset)
    {
        var (loader, scene) = (AdditiveSceneLoader.instance, new SceneField(asset.scene));
        loader.Load(scene);
        while (!loader.IsLoaded(scene))
            yield return null;
        // The scene stays loaded during the step and is unloaded when this runner is destroyed, if
        // the asset asks for it.
        if (asset.unloadAfterStep)
            WhenDestroyed(() => loader.Unload(scene, asset.unloadUnusedResources));
    }
}
