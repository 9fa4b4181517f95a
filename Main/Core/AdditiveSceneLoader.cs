/*
 * Keeps track of scenes loaded on top of the current one. Load starts a routine that moves a scene
 * from loadingScenes to loadedScenes, posts a notification and then calls LoadAll, so that the
 * list in scenes is worked off one by one. UnloadAll continues in the same way until loadedScenes
 * is empty.
 */
using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// The name of a scene, for use in data.
public sealed record SceneField(string sceneName)
{
    public static implicit operator string(SceneField field) => field.sceneName;
}

/// Loads and unloads scenes in addition to the current one.
public sealed class AdditiveSceneLoader : Manager<AdditiveSceneLoader>
{
    /// Still to be loaded, one after another.
    public readonly List<SceneField> scenes = [];
    readonly List<SceneField> loadedScenes = [];
    readonly List<SceneField> loadingScenes = [];

    protected override void OnStart() => Scenes.Unloaded += OnSceneUnloaded;

    protected override void OnDestroy() => Scenes.Unloaded -= OnSceneUnloaded;

    void OnSceneUnloaded(string name)
    {
        // The event may name a scene that was not loaded here; the index is then -1 and nothing
        // changes.
        var index = loadedScenes.FindIndex(s => s.sceneName == name);
        if (index >= 0)
            loadedScenes.RemoveAt(index);
    }

    public bool IsLoaded(SceneField scene) => loadedScenes.Contains(scene);

    public void Load(SceneField scene)
    {
        // SceneField is a record, so two instances with the same name count as the same scene.
        if (loadedScenes.Contains(scene) || loadingScenes.Contains(scene))
            return;
        loadingScenes.Add(scene);
        StartRoutine(LoadRoutine(scene));
    }

    public void LoadAll()
    {
        scenes.RemoveAll(IsLoaded);
        // If the first one is already loading, Load does nothing and the running routine continues
        // the list.
        if (scenes.Count > 0)
            Load(scenes[0]);
    }

    public void Unload(SceneField scene, bool shouldUnloadResources = false)
    {
        if (IsLoaded(scene))
            StartRoutine(UnloadRoutine(scene, shouldUnloadResources, false));
    }

    public void UnloadAll(bool shouldUnloadResources = false)
    {
        if (loadedScenes.Count > 0)
            StartRoutine(UnloadRoutine(loadedScenes[0], shouldUnloadResources, true));
    }

    IEnumerator LoadRoutine(SceneField scene)
    {
        yield return null;
        yield return Scenes.Load(scene, additive: true);
        scenes.Remove(scene);
        loadingScenes.Remove(scene);
        loadedScenes.Add(scene);
        NotificationManager.Post(new AdditiveSceneNotification(scene, AdditiveSceneNotification.Status.LOADED));
        LoadAll();
    }

    IEnumerator UnloadRoutine(SceneField scene, bool shouldUnloadResources, bool all)
    {
        yield return null;
        if (Scenes.Find(scene) is { } loaded)
            yield return Scenes.Unload(loaded);
        // Needed when Find returns nothing, because UnloadAll would otherwise pick the same first
        // scene again without end.
        loadedScenes.Remove(scene);
        if (shouldUnloadResources)
            World.RaiseLowMemory();
        NotificationManager.Post(new AdditiveSceneNotification(scene, AdditiveSceneNotification.Status.UNLOADED));
        if (all)
            UnloadAll(shouldUnloadResources);
    }
}
