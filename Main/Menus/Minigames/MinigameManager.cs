/*
 * Takes a little game from loading to leaving. LaunchMinigame starts Load, which adds the room's
 * scene to the current one, waits for it within a limit and then prepares the actions, effects and
 * sounds. After the closing results SendEnd asks the server for the reward, and OnEndAnswered
 * stores the status, takes the loot and opens the victory popup or leaves. ExitMinigameScene is
 * the common way out and acts only once, while OnDestroy frees the room and what was loaded for
 * it.
 */
using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Minigames.Rooms;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Minigames;

/// Runs a little game: loads its room, plays the results of each action, and asks the server for the reward.
public sealed partial class MinigameManager : SingletonCurrentInstance<MinigameManager>
{
    /// Seconds to wait for pictures and figures. What takes longer is missing at first.
    const float patience = 10;

    /// Used until the room brings its own.
    public readonly SceneObject baseCamera = SceneParts.MainCamera();
    public readonly SceneObject backButton;
    public readonly Label titleMinigame = Skin.Words("", 50);
    public readonly MinigameController minigameController = new();

    MinigameData? minigameData;
    /// <summary>
    /// Kept so that OnDestroy can unload the room, even when loading has not finished by then.
    /// </summary>
    SceneLoad? sceneAsyncLoadHandler;
    /// <summary>
    /// This list and the next are filled at the end of Load and released in OnDestroy. They are
    /// still empty if the game is left earlier.
    /// </summary>
    List<SkillFxWithoutTarget> effectLoaded = [];
    List<MenuSoundRef> menuSoundRefs = [];
    bool showVictoryScreen = true;
    /// <summary>
    /// Set by the first ExitMinigameScene. It blocks a second exit and keeps a sequence that is
    /// still running from sending the end.
    /// </summary>
    bool isQuitting;

    public MinigameManager() => backButton = Skin.Button("", Tone.Blue, Close, Skin.At(24, 12, 96, 88), 52, "sign-back");

    /// Games of the first evening cannot be left before their end.
    public void LaunchMinigame(MinigameData data, bool showVictoryScreen)
    {
        // A game with an onComplete callback gets no back button.
        backButton.Active = data.onComplete == null;
        this.showVictoryScreen = showVictoryScreen;
        StartRoutine(Load(data));
    }

    IEnumerator Load(MinigameData data)
    {
        // Set before anything else, because ExitMinigameScene does nothing without it and the
        // branch for a missing room relies on that call.
        minigameData = data;
        Navigation.AddHistory(new(SceneType.MINIGAME, ScreenType.NOTHING));
        titleMinigame.text = "";
        var room = data.sceneBackground?.Key ?? "";
        if (!Scenes.IsRegistered(room))
        {
            Log.Error($"There is no room \"{room}\" for \"{data.name}\"");
            ExitMinigameScene();
            yield break;
        }
        yield return sceneAsyncLoadHandler = Scenes.Load(room, additive: true);
        // New objects belong to this scene, not to the room.
        Scenes.Active = owner.Scene!;
        // Ends when the room is ready or when the added unscaled steps reach the limit, so a
        // picture that never loads cannot block the game.
        for (var waited = 0f; !Room.IsReady && waited < patience; waited += Clock.UnscaledStep)
            yield return null;
        SceneFieldManager.instance.FadeOut();
        if (data.musicConfigRef is { IsSet: true } music)
            SoundManager.instance.PlayMusic(new MusicConfigAssetReference(music.Key));
        baseCamera.Active = false;
        titleMinigame.text = TextProvider.GetText(data.minigameTitle);
        // The structure is initialised before its actions, effects and sounds are read below.
        data.structure.Init();
        // Actions other than taps hand their constraint to the object they drag. An empty name, a
        // missing object or one without a drag component is passed over.
        foreach (var action in data.structure.AllActions)
            if (action.actionType != MinigameInteractionType.Tap && action.dragObject != "")
                World.Find(action.dragObject)?.Get<AbstractMinigameDragDropItem>()?.SetConstraint(action);
        (effectLoaded, menuSoundRefs) = (data.structure.GetResultFx(), data.structure.GetResultSound());
        TrackingManager.TrackMinigameStatus(MISSION_STATUS.STARTED, data);
    }

    /// Called by the button and the back key. It has no effect once the game's end has begun.
    public void Close()
    {
        if (!sequenceResultIsLaunch)
            ExitMinigameScene();
    }

    void SendEnd()
    {
        // Close has no effect any more at this point, because the closing results have begun, so
        // its button is hidden as well.
        backButton.Active = false;
        Calls.EndMinigame.Send(new() { minigameId = minigameData!.internalId }, OnEndAnswered, canRetry: false);
    }

    void OnEndAnswered(NetworkResult<MinigameRequestResponse> result)
    {
        // The answer can arrive after this object has been destroyed and is then ignored.
        if (!this.IsAlive() || minigameData is not { } data)
            return;
        if (!result.Succeeded(out var answer))
        {
            // With the popup open, its OK button leads out of the game. If no popup could be
            // opened, the game is left at once, so the player is not stuck.
            if (GenericErrorPopup.ShowError("ERROR", result.Reason, false, null) is { } popup)
            {
                popup.SetCanClickToClose(false);
                popup.AddOkButton(OnErrorOk);
            }
            else
                ExitMinigameScene();
            return;
        }
        // An answer without success changes no status, brings no loot and falls through to the
        // exit.
        if (answer.success)
        {
            UserInfo.Get().MinigameStatusManager.SetStatus(data.internalId, MinigameStatuses.COMPLETED);
            UserInfo
                .Get()
                .TakeLoots(
                    answer,
                    new MissionTransactionData("Minigame_Transaction", "minigame_" + data.internalId, nameof(SceneType.MINIGAME), answer)
                );
            // Once the victory popup is open, leaving is its task: closing it calls
            // ExitMinigameScene. If it is not wanted or does not open, the exit follows here.
            if (showVictoryScreen && Navigation.OpenPopup(new MinigameResultData(data, answer.loots ?? [])) != null)
                return;
        }
        ExitMinigameScene();
    }

    void OnErrorOk(GenericErrorPopup popup) => ExitMinigameScene();

    public void ExitMinigameScene()
    {
        if (isQuitting || minigameData is not { } data)
            return;
        // Set before the callback runs, so a callback that leads back here returns at the guard
        // above.
        isQuitting = true;
        TrackingManager.TrackMinigameStatus(MISSION_STATUS.COMPLETED, data);
        data.onComplete?.Invoke();
        // Checked after onComplete, which may already have moved to another scene; going back from
        // there would leave the wrong one.
        if (SceneFieldManager.instance.CurrentSceneType == SceneType.MINIGAME)
            Navigation.NavigationGoBack();
    }

    /// <summary>
    /// A room that has finished loading is unloaded now. One that is still loading gets a handler
    /// that unloads it on completion, so it does not outlive the game.
    /// </summary>
    protected override void OnDestroy()
    {
        // The room may still be loading.
        if (sceneAsyncLoadHandler is { IsDone: true, Scene: { } room })
            Scenes.Unload(room);
        else if (sceneAsyncLoadHandler is { } loading)
            loading.Completed += () => Scenes.Unload(loading.Scene!);
        effectLoaded.ForEach(e => e.UnloadFx());
        menuSoundRefs.ForEach(s => s.Release());
    }
}

/// Opens the popup with the rewards of a little game.
public sealed class MinigameResultData(MinigameData minigameData, List<Receivable> loots)
    : NavigationLayerData(SceneType.MINIGAME, ScreenType.MINIGAME_RESULT)
{
    public readonly MinigameData minigameData = minigameData;
    public readonly List<Receivable> loots = loots;
}
