/*
 * Plays a cinematic as a row of steps in a scene of its own. StartCinematic leaves the menus and
 * hands the config to the scene's manager, whose Launch loads the scenery, builds a FilmStage,
 * waits for it and calls LaunchNextAction. That method runs steps until one has to be waited for;
 * the end of that dialog, timeline or delay calls it again. When the list is used up, it goes back
 * in the navigation and invokes the callback. OnDestroy releases sound and scenery.
 */
using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Story;

/// The callback is called once, at the end.
public sealed class CinematicConfig(CinematicData cinematicData)
{
    public readonly CinematicData cinematicData = cinematicData;
    public Action? callback;
}

/// Plays a cinematic in a scene of its own. Its steps cannot be skipped.
public sealed class CinematicManager : Singleton<CinematicManager>
{
    const float Patience = 10;

    public required SceneObject baseCamera;

    CinematicConfig? cinematicConfig;
    /// <summary>
    /// Kept apart from cinematicConfig, which is cleared at the end, because OnDestroy still has to
    /// release the sound.
    /// </summary>
    CinematicData? film;
    AssetHandle<SceneryData>? sceneAsyncLoadHandler;
    /// <summary>
    /// Index of the step begun last. It is raised before each read, so -1 makes step 0 the first.
    /// </summary>
    int currentAction = -1;

    public void LaunchCinematic(CinematicConfig config) => StartRoutine(Launch(config));

    IEnumerator Launch(CinematicConfig config)
    {
        Navigation.AddHistory(new(SceneType.CINEMATIC, ScreenType.NOTHING));
        (currentAction, cinematicConfig) = (-1, config);
        var (data, scenery) = (film = config.cinematicData, new SceneryData());
        if (Assets.IsKnown(data.sceneBackground))
        {
            var loading = sceneAsyncLoadHandler = Assets.Load<SceneryData>(data.sceneBackground!);
            yield return loading;
            // A failed load is only logged: the empty SceneryData stays in use and the film plays
            // all the same.
            if (loading.Result != null)
                scenery = loading.Result;
            else
                Log.Error($"The stage \"{data.sceneBackground}\" cannot be loaded: {loading.Error}");
        }
        var stage = FilmStage.Create(data, scenery);
        owner.Add(stage);
        // Starts without pictures that take too long.
        for (var waited = 0f; !stage.Need<FilmStage>().IsReady && waited < Patience; waited += Clock.UnscaledStep)
            yield return null;
        SceneFieldManager.instance.FadeOut();
        baseCamera.Active = false;
        data.LoadSound();
        if (data.musicConfig is { IsSet: true } music)
            SoundManager.instance.PlayMusic(new MusicConfigAssetReference(music.Key));
        LaunchNextAction();
    }

    void LaunchNextAction()
    {
        while (cinematicConfig is { } config)
        {
            // Past the end this yields null: with three steps, the fourth pass reads index 3 and
            // ends the cinematic.
            if (config.cinematicData.cinematicActions.ElementAtOrDefault(++currentAction) is not { } action)
            {
                Close();
                // Cleared before the callback, so that a cinematic launched from there keeps its
                // config and a late call finds nothing to play.
                cinematicConfig = null;
                config.callback?.Invoke();
                return;
            }
            switch (action.cinematicType)
            {
                case CinematicActionType.DIALOG:
                    PopupManager.LaunchDialog(action.dialogSequence, DialogRunner.AtEnd(LaunchNextAction));
                    return;
                // Does not wait: the loop goes straight on, so the animation runs during the steps
                // that follow.
                case CinematicActionType.BACKGROUND_ANIMATION:
                    LaunchBackgroundAnimation(action);
                    break;
                case CinematicActionType.TIMELINE:
                    if (LaunchTimeline(action))
                        return;
                    break;
                case CinematicActionType.DELAY:
                    Delay(LaunchNextAction, action.delayTime);
                    return;
                case CinematicActionType.SOUND:
                    SoundManager.instance.PlayMenuSound(action.soundToPlay?.GetMenuSound());
                    break;
            }
        }
    }

    static void LaunchBackgroundAnimation(CinematicAction action)
    {
        if (World.Find(action.nodeName) is not { } node)
            return;
        if (node.Get<ISkeletonView>()?.Skeleton is { } figure)
            figure.Tracks.Set(action.animationName, action.animationLoop);
        else
            Log.Error($"\"{action.nodeName}\" is no figure and cannot play \"{action.animationName}\"");
    }

    /// False when there is nothing to wait for.
    bool LaunchTimeline(CinematicAction action)
    {
        if (World.Find(action.timelineName) is not { } found)
            Log.Error("Timeline object was not found");
        else if (found.GetBelow<Timeline>() is not { } timeline)
            Log.Error($"\"{action.timelineName}\" has no timeline");
        else
        {
            // Subscribed before Play, so that even a timeline that stops at once moves the film
            // on. Without autoStart the step still waits for the stop.
            timeline.Stopped += OnTimelineStopped;
            if (action.autoStart)
                timeline.Play();
            return true;

            void OnTimelineStopped()
            {
                // Otherwise a later step with the same timeline would advance the film twice.
                timeline.Stopped -= OnTimelineStopped;
                LaunchNextAction();
            }
        }
        return false;
    }

    static void Close()
    {
        Navigation.NavigationGoBack();
    }

    protected override void OnDestroy()
    {
        film?.RealeaseSound();
        sceneAsyncLoadHandler?.Release();
        base.OnDestroy();
    }
}

static class CinematicScene
{
    public static IEnumerable<SceneObject> Create()
    {
        var camera = SceneParts.MainCamera();
        var screens = SceneParts.Screens(out _);
        screens.Find("Bar")?.Active = false;
        return [camera, new SceneObject("Cinematic", new CinematicManager { baseCamera = camera }), screens];
    }
}

public static class WayToCinematic
{
    extension(SceneFieldManager scenes)
    {
        // The instance is looked up only when the lambda runs, since the manager is made together
        // with its scene.
        public void StartCinematic(CinematicConfig config) =>
            scenes.LeaveMenus(new("Cinematic"), SceneType.CINEMATIC, () => CinematicManager.instance!.LaunchCinematic(config));
    }
}
