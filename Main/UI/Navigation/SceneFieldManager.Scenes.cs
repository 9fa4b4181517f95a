using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Changes scenes. If several changes are running, the last one wins.
public sealed partial class SceneFieldManager
{
    static int newest;
    bool cleanupIsDue;

    /// Set after a download, so that the title does not unload the new content at once.
    public static bool preventCleaningDuringNextLoad;

    public static bool IsSceneLoading { get; private set; }

    static bool IsNewest(int load) => load == newest;

    /// Starts a change, and cancels all earlier ones.
    int Begin(SceneType type)
    {
        CurrentSceneType = type;
        fading?.SetTransitionAnimation(AnimatedTransition.SCENE_TRANSITION, null);
        return ++newest;
    }

    /// Closes the curtain, unloads the old scene and loads the new one.
    IEnumerator LoadScene(SceneField scene, SceneType type, int load)
    {
        IsSceneLoading = true;
        GetFadingTransition()?.Transition(false, true);
        while (fading?.IsFadingIn() == true)
            yield return null;
        if (!IsNewest(load))
        {
            if (type == SceneType.SPLASH)
                preventCleaningDuringNextLoad = false;
            yield break;
        }
        // Separately, so that one that fails does not stop the change.
        foreach (var cleanUp in sceneWilleChangeCallback?.GetInvocationList() ?? [])
            yield return StartRoutine(((Func<IEnumerator>)cleanUp)());
        if (Scenes.Active.Name != "load")
        {
            var old = Scenes.Active;
            Scenes.Active = Scenes.CreateEmpty("load");
            yield return Scenes.Unload(old);
        }
        var loading = Scenes.Load(scene);
        loading.allowActivation = false;
        while (loading.Progress < 0.9f)
            yield return null;
        if (!IsNewest(load))
        {
            Log.Info("Scene is discarded");
            yield break;
        }
        loading.allowActivation = true;
        yield return loading;
        yield return null;
        while (LandscapeView.IsLoading)
            yield return null;
        // A newer change has begun in the meantime, and is still loading.
        if (!IsNewest(load))
            yield break;
        IsSceneLoading = false;
        cleanupIsDue = true;
    }

    /// Collects garbage while the curtain is closed, because it takes a moment.
    void CleanUp(FadingTransition.State state)
    {
        if (state != FadingTransition.State.FADE_OUT || !cleanupIsDue)
            return;
        cleanupIsDue = false;
        GC.Collect(2, GCCollectionMode.Aggressive, true, true);
    }

    /// Does nothing if the scene is open already, unless it has to be loaded <paramref name="anew"/>.
    public void OpenSplashScene(bool anew = false)
    {
        if (!anew && !Navigation.CanGoBack && CurrentSceneType == SceneType.SPLASH)
            return;
        Navigation.BeginAnew();
        StartRoutine(SplashScene(Begin(SceneType.SPLASH)));
    }

    IEnumerator SplashScene(int load)
    {
        yield return LoadScene(splashScene, SceneType.SPLASH, load);
        if (!IsNewest(load))
            yield break;
        if (Navigation.CurrentNavigationData is null or { sceneType: SceneType.SPLASH })
            FadeOut();
        sceneLoadedCallback?.Invoke();
    }

    public void OpenMenuScene() => StartRoutine(MenuScene(Begin(SceneType.MENU)));

    IEnumerator MenuScene(int load)
    {
        yield return LoadScene(menuScene, SceneType.MENU, load);
        if (!IsNewest(load))
            yield break;
        Navigation.BeginAnew();
        Navigation.BasicMenuOpen(ScreenType.HOME);
        sceneLoadedCallback?.Invoke();
    }

    /// Loads the scene of a menu to which the player returns.
    internal void ReconstructScene(SceneType type)
    {
        var load = Begin(type);
        if (type == SceneType.SPLASH)
            StartRoutine(SplashScene(load));
        else if (type == SceneType.MENU)
            StartRoutine(OtherScene(menuScene, type, load, Navigation.ReconstructMenus));
        else
            Log.Error("Cannot happen here!");
    }

    public void OpenDLCScene()
    {
        var load = Begin(SceneType.DLC);
        Navigation.AddHistory(new(SceneType.DLC, ScreenType.NOTHING));
        StartRoutine(OtherScene(downloadingScene, SceneType.DLC, load, null));
    }

    IEnumerator OtherScene(SceneField scene, SceneType type, int load, Action? launch)
    {
        yield return LoadScene(scene, type, load);
        if (!IsNewest(load))
            yield break;
        launch?.Invoke();
        sceneLoadedCallback?.Invoke();
    }

    /// Opens another scene, and then calls <paramref name="launch"/>.
    public void LeaveMenus(SceneField scene, SceneType type, Action launch) => StartRoutine(OtherScene(scene, type, Begin(type), launch));
}
