/*
 * Leads from the start screen into the game. OnStart asks the registry for a server, or takes it
 * as known if an account is loaded, and only then are the waiting objects shown. GoToServer checks
 * for new content: before the FTUE is finished it waits on the spot, later OnUpdateStart and
 * OnUpdateEnd lead through the download scene and back. Both ways can reach EnterWhenReady, whose
 * routine calls Enter when the data is there. These later steps are static, because the scene and
 * this instance may change in the meantime.
 */
using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Start;

/// Controls the start screen: finds the servers, rejects outdated versions, and after the player's tap starts the download and the game.
public sealed partial class ServerListManager : SingletonCurrentInstance<ServerListManager>
{
    /// Shown once the server is known.
    public List<SceneObject> objectsToDisplayWhenServerIsReady = [];

    /// <summary>
    /// This and the next flag are set together in GoToServer, and cleared together when an account
    /// notification reports a failure or the loading is cancelled.
    /// </summary>
    bool isLoadingServer;
    bool goToServerWhenReadyCalled;
    /// <summary>
    /// GoToServer starts nothing until this is true. A rejected game version leaves it false.
    /// </summary>
    bool serverReturnedByRegistry;

    /// Begins the game when its content is there.
    public static Action Enter { get; set; } = () => { };

    /// Waits for the content. It continues while the download has a scene of its own.
    static Routine? entering;

    public event Action<string>? OnServerSelected;

    public bool IsLoadingServer() => isLoadingServer || goToServerWhenReadyCalled;

    protected override void OnStart()
    {
        Show(false);
        this.Listen(OnAccount, Notification.Type.ACCOUNT_REGISTERED, Notification.Type.ACCOUNT_LOGGED_IN, Notification.Type.ACCOUNT_LOADED);
        // Players who return from the game are already connected.
        serverReturnedByRegistry = User.instance.IsAccountLoaded();
        if (serverReturnedByRegistry)
            ShowObjectsWhenReady();
        else
            AskRegistry();
    }

    void OnAccount(Notification notification)
    {
        if (notification is not AccountNotification { success: var success })
            return;
        // After a failure GoToServer must let the next attempt pass. The schedule waits for the
        // loaded account, as a registration or login alone is not enough.
        if (!success)
            isLoadingServer = goToServerWhenReadyCalled = false;
        else if (notification is AccountLoadedNotification)
            ScheduleManager.instance.StartUpdateSchedule();
    }

    void Show(bool show)
    {
        foreach (var part in objectsToDisplayWhenServerIsReady)
            part.Active = show;
    }

    public void ShowObjectsWhenReady() => Show(true);

    void AskRegistry() =>
        NetworkHelper.instance.GetCurrentServerFromRegistry(result =>
        {
            // The answer may come after the scene is gone, when there is nothing left to show it
            // on.
            if (!this.IsAlive())
                return;
            // Another web service may answer, too.
            if (!result.Succeeded(out DefaultServerResponse? answer) || answer.app.endpoints.Count == 0)
            {
                Log.Warning($"There is no server at {NetworkHelper.instance.baseRegistryUrl}");
                var popup =
                    result.error == ServerError.WORLD_DAMAGED
                        ? GenericErrorPopup.ShowError("START_FAILED_TITLE", "START_FAILED_DAMAGED", false, null)
                        : GenericErrorPopup.ShowError("FIND_SERVER_ERROR_TITLE", "FIND_SERVER_ERROR_TEXT", false, null);
                // Each failed attempt brings a new popup, whose retry asks again. It cannot be
                // clicked away.
                popup?.AddRetryButton(_ => AskRegistry());
                popup?.SetCanClickToClose(false);
                return;
            }
            var environment = answer.app;
            // An empty list admits every version. Otherwise one form of the version must be
            // listed: for 1.4.2, an entry 1.4 admits all its patches, while 1.4.2 admits just that
            // one.
            if (
                environment.allowedVersions.Count > 0
                && !environment.allowedVersions.Contains(Versioning.GetGameVersionWithoutPatch())
                && !environment.allowedVersions.Contains(Versioning.GetGameVersion())
            )
            {
                User.instance.OnInvalidGameVersion();
                return;
            }
            NetworkHelper.instance.UpdateEnvironment(environment);
            if (environment.dlcTag.Length > 5)
                DLCManager.instance.GetActiveRevisionFromAppEnvInfo(environment);
            serverReturnedByRegistry = true;
            ShowObjectsWhenReady();
            OnServerSelected?.Invoke(environment.env);
        });

    /// Called when the player taps the start screen.
    public void GoToServer()
    {
        if (IsLoadingServer())
            return;
        // An early tap is not remembered. It can at most repeat the request, and the player has to
        // tap again when the server is known.
        if (!serverReturnedByRegistry)
        {
            // The request may have been dropped together with other calls.
            if (NetworkHelper.instance.IsIdle)
                AskRegistry();
            return;
        }
        Navigation.ClearHistory();
        goToServerWhenReadyCalled = isLoadingServer = true;
        var content = DLCManager.instance;
        // Here the download handlers are not attached, so no download scene is opened from this
        // class. The start screen stays and EnterWhenReady waits beside the download.
        if (!UserHelper.IsFtueFinished())
        {
            if (UserHelper.GetFTUEValidateTerms() != 0)
                TrackingManager.InitializeTracker();
            content.CheckForUpdates(true);
            EnterWhenReady();
            return;
        }
        TrackingManager.InitializeTracker();
        // Both handlers are attached before the check, so that an event raised during the call is
        // not missed.
        content.OnDlcUpdateStart += OnUpdateStart;
        content.OnDlcUpdateEnd += OnUpdateEnd;
        content.CheckForUpdates(false);
    }

    static void OnUpdateStart()
    {
        DLCManager.instance.DisableLoadingOverlay();
        SceneFieldManager.instance.OpenDLCScene();
    }

    static void OnUpdateEnd(bool success)
    {
        var content = DLCManager.instance;
        // The handlers serve one attempt. If they stayed, the next GoToServer would add them a
        // second time and a later download would run them twice.
        content.OnDlcUpdateStart -= OnUpdateStart;
        content.OnDlcUpdateEnd -= OnUpdateEnd;
        var scenes = SceneFieldManager.instance;
        if (!success)
        {
            scenes.OpenSplashScene();
            // There may be no instance at this moment. That does no harm to the next attempt,
            // because a new manager begins with its flags cleared.
            instance?.OnLoadingCancelled();
        }
        else if (UserInfo.Get().Guidance.AreFirstStepsRunning)
            return;
        else
        {
            Log.Info("DLC check done, starting game");
            if (scenes.CurrentSceneType == SceneType.DLC)
            {
                // Set before the scene is opened, because MenuStart reads it in OnStart and would
                // otherwise unload the content if no account is loaded.
                SceneFieldManager.preventCleaningDuringNextLoad = true;
                scenes.OpenSplashScene();
            }
            EnterWhenReady();
        }
    }

    static void EnterWhenReady()
    {
        // After a cancelled download, the last attempt still waits.
        entering?.Stop();
        // The routine runs on GameManager, as one on this component would end with its scene.
        entering = GameManager.instance.StartRoutine(StartGameWhenReady());
    }

    static IEnumerator StartGameWhenReady()
    {
        // Checked once a frame. Both are needed: the game data in memory and the "data" tag
        // downloaded.
        while (GameDataManager.Current == null || !DLCManager.instance.IsTagDownloaded("data"))
            yield return null;
        Log.Info("start FTUE");
        Enter();
    }

    public void OnLoadingCancelled()
    {
        isLoadingServer = goToServerWhenReadyCalled = false;
        // A known server is kept, so the player can tap again at once. Without one, only an active
        // manager asks, and an inactive one does nothing.
        if (serverReturnedByRegistry)
            ShowObjectsWhenReady();
        else if (IsActiveAndEnabled)
            AskRegistry();
    }

    /// Deletes a guest's account and starts again.
    public void ResetAccount()
    {
        // Someone without a known account is treated like a guest. For a signed-in player only
        // UserHelper.Reset is called.
        if (UserHelper.IsGuest || UserHelper.IsUnknown)
            User.instance.ResetGuestAccount();
        else
            UserHelper.Reset();
    }
}
