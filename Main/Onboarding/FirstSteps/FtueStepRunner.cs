using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Onboarding;

public enum FtueStepState
{
    IN_QUEUE,
    STARTED,
    FINISHED,
}

/// Plays one kind of step: opens its screen, runs it and reports its end.
public abstract class FtueStepRunner : Component
{
    static readonly Dictionary<string, SceneField> scenes = [];

    protected FtueStepData? stepData;
    bool fireNavigationCompleted;

    public FtueStepState State { get; private set; }

    /// False for steps that open a scene of their own.
    protected virtual bool NeedsScreen => true;

    protected override void OnStart() => FtueManager.instance.AddRunner(this);

    public virtual void Init(FtueStepData data) => (stepData, State) = (data, FtueStepState.IN_QUEUE);

    public abstract bool CanHandleStepType(FtueStepDataType type);

    /// Called when the player leaves the step before its end.
    public virtual void OnFTUEBreak()
    {
        StopRoutines();
        (stepData, fireNavigationCompleted) = (null, false);
    }

    public void Begin()
    {
        if (stepData is not { } step)
            return;
        State = FtueStepState.STARTED;
        if (IsDone(step))
            End();
        else
            StartRoutine(Navigate(step));
    }

    /// A step that gives a hero is skipped if the player has the hero; a step about a hero is skipped without the hero.
    static bool IsDone(FtueStepData step)
    {
        var heroes = UserInfo.Get().UnitManager;
        return step.additionalParams.Exists(p => p.name == "BypassConditionUnitOwned" && heroes.HasUnit(p.intData))
            || step.GetParams("UnitId") is { } wanted && !heroes.HasUnit(wanted.intData);
    }

    IEnumerator Navigate(FtueStepData step)
    {
        var target = step.navigationData;
        if (!target.IsAnywhere && !IsThere(target))
        {
            yield return GoToScene(target.sceneType);
            if (target.menuType != ScreenType.NOTHING && !IsThere(target))
                yield return GoToScreen(target.menuType, step);
        }
        while (NeedsScreen && SceneFieldManager.IsMenuWaitingToBeReadyAndActionUnlocked())
            yield return null;
        var loader = AdditiveSceneLoader.instance;
        loader.scenes.AddRange(step.additiveAssets.Select(SceneOf));
        loader.LoadAll();
        while (!step.additiveAssets.TrueForAll(a => loader.IsLoaded(SceneOf(a))))
            yield return null;
        fireNavigationCompleted = true;
    }

    static NavigationLayerData? Here => Navigation.CurrentNavigationData;

    static bool IsThere(FtueNavigationData target) => Here?.sceneType == target.sceneType && Here.screenType == target.menuType;

    /// Battles, films and minigames open their own scenes.
    static IEnumerator GoToScene(SceneType scene)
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
        while (SceneFieldManager.IsSceneLoading || Here?.sceneType != scene)
            yield return null;
    }

    /// All screens are opened from the home screen.
    IEnumerator GoToScreen(ScreenType screen, FtueStepData step)
    {
        while (SceneFieldManager.IsMenuWaitingToBeReadyAndActionUnlocked())
            yield return null;
        while (Navigation.CanGoBack && Here?.screenType != ScreenType.HOME)
        {
            var before = Here;
            Navigation.NavigationGoBack();
            while (ReferenceEquals(Here, before) || SceneFieldManager.IsMenuWaitingToBeReadyAndActionUnlocked())
                yield return null;
        }
        if (screen == ScreenType.HOME)
            yield break;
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

    static SceneField SceneOf(FtueAdditiveAsset asset) =>
        scenes.TryGetValue(asset.scene, out var known) ? known : scenes[asset.scene] = new(asset.scene);

    protected override void OnAfterAnimation()
    {
        if (!fireNavigationCompleted)
            return;
        fireNavigationCompleted = false;
        FtueManager.instance.SaveStartedStep();
        OnNavigationCompleted();
    }

    /// Called when the screen of the step is open.
    protected abstract void OnNavigationCompleted();

    protected void End()
    {
        if (stepData is not { } step)
            return;
        (State, stepData) = (FtueStepState.FINISHED, null);
        foreach (var asset in step.additiveAssets)
            if (asset.unloadAfterStep)
                AdditiveSceneLoader.instance.Unload(SceneOf(asset), asset.unloadUnusedResources);
        FtueManager.instance.OnStepEnded();
    }
}
