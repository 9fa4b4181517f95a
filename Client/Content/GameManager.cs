/*
 * Links the connection, the content and the texts. OnCreate registers how a catalogue is read, and
 * OnStart subscribes to the other managers: answers of the server move the clock and announce
 * revisions, and the events of DLCManager decide when the catalogue is unloaded and loaded again.
 * The result is shared through GameDataManager.Current, which is null while no catalogue is
 * loaded; the field loading tells which load is still wanted. Addresses are given to the system,
 * and to the player if that fails.
 */
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// Loads the catalogue, opens addresses and quits the game.
public sealed class GameManager : Manager<GameManager>
{
    /// The key of the catalogue among the assets.
    const string gameDataManager = "catalogue";
    public string termsOfUseUrl = "";
    public string policyUrl = "";
    public string storeUrl = "";

    /// <summary>
    /// Kept after a successful load as well, until UnloadAddressableContent releases it. While it
    /// is set, no other load begins.
    /// </summary>
    AssetHandle<GameDataManager>? loading;
    bool quitAppRunning;

    protected override void OnCreate()
    {
        base.OnCreate();
        Assets.Register(s =>
        {
            // On a thread of its own: tables and texts take longer than a frame.
            var catalogue = ContentLoader.Read(s.Bytes(), s.Key);
            catalogue.Init();
            catalogue.loca.ReadAhead(TextProvider.instance?.CurrentKey ?? "");
            return catalogue;
        });
        PlayerFacts.Current = new LivePlayerFacts();
        ShopFacts.Current = new LiveShopFacts();
        // Evaluated at each call, so a new catalogue takes effect without a new assignment. Null
        // means that the catalogue or its texts are not there.
        TextProvider.CatalogueLoca = () => GameDataManager.Current is { loca: { HasTexts: true } texts } ? texts : null;
        TextProvider.SavedLanguage = UserHelper.GetLang;
    }

    protected override void OnStart()
    {
        TrackingManager.AppOpenEvent();
        var network = NetworkHelper.instance;
        network.genericNetworkCallback += OnNetworkCallback;
        WhenDestroyed(() => network.genericNetworkCallback -= OnNetworkCallback);
        TimeSyncManager.ServerTimeMoved += OnServerTimeMoved;
        WhenDestroyed(() => TimeSyncManager.ServerTimeMoved -= OnServerTimeMoved);
        var content = DLCManager.instance;
        network.EnvironmentRead += content.GetActiveRevisionFromAppEnvInfo;
        content.OnDlcUpdateStartPreparation += UnloadAddressableContent;
        content.OnDlcStepDownloadCompleted += OnDlcUpdateStepCompleted;
        // The step event may have begun the load already; LoadAddressableContent then does
        // nothing.
        content.OnDlcUpdateEnd += success =>
        {
            if (success)
                LoadAddressableContent();
            TextProvider.instance?.OnContentUpdated(success);
        };
        ScheduleManager.instance.EndUpdateSchedule();
    }

    static void OnNetworkCallback(NetworkResult result)
    {
        // An answer without data or with time 0 leaves the clock alone.
        if (result.responseData is { serverTime: not 0 and var time })
            TimeSyncManager.Update(time);
        ParseMetadata(result.responseMetadata);
    }

    static void ParseMetadata(BaseResponseMetadata? metadata)
    {
        if (metadata?.activeDataRevision is { Length: > 1 } revision)
            DLCManager.instance.SetDLCActiveDataRevision(revision);
    }

    static void OnServerTimeMoved(long difference) => NotificationManager.Post(new TimeChangeNotification(difference));

    protected override void OnPause(bool paused)
    {
        if (paused)
            return;
        // Before the notification, so that its receivers find the updated time.
        TimeSyncManager.UpdateLocalTime();
        NotificationManager.Post(new Notification(Notification.Type.APPLICATION_RESUME), true);
    }

    void OnDlcUpdateStepCompleted()
    {
        // After "start" there is nothing to load yet. In the order of the first steps, the
        // catalogue is loaded after "data,audiomixer", while "all" is still to come.
        if (DLCManager.instance.IsTagDownloaded("data"))
            LoadAddressableContent();
    }

    public void LoadAddressableContent()
    {
        if (GameDataManager.Current != null || loading != null)
            return;
        var load = loading = Assets.Load<GameDataManager>(gameDataManager);
        load.Completed += () =>
        {
            // The content was unloaded while this load ran. Its late result must not replace the
            // current state.
            if (loading != load)
            {
                load.Release();
                return;
            }
            if (load.Result is not { } catalogue)
            {
                Log.Error($"The game's data cannot be loaded: {load.Error}");
                // Otherwise the next attempt would be taken for a second load and ignored.
                loading = null;
                // A damaged file has been deleted and is downloaded again. If all files are complete, they are for another version of the
                // game.
                if (AssetUpdates.IsAllThere("data"))
                    User.instance.OnInvalidGameVersion();
                else
                    DLCManager.instance.CheckForUpdates(false);
                return;
            }
            // First the catalogue, then the texts: CatalogueLoca reads it from Current.
            GameDataManager.Current = catalogue;
            TextProvider.instance?.OnContentUpdated(true);
        };
    }

    public void UnloadAddressableContent()
    {
        loading?.Release();
        loading = null;
        GameDataManager.Current = null;
    }

    public void OpenStoreLink() => OpenUrl(storeUrl);

    /// Opens a web address in the browser, or a mail address in the mail program. Ignores all others.
    public static void OpenUrl(string address)
    {
        // The address goes to the system's shell, which would also open files and programs, so
        // only these schemes pass. A relative address is ignored, too.
        if (!Uri.TryCreate(address, UriKind.Absolute, out var url) || url.Scheme is not ("http" or "https" or "mailto"))
        {
            Log.Warning($"\"{address}\" is no web address");
            return;
        }
        try
        {
            if (OperatingSystem.IsWindows())
            {
                System.Diagnostics.Process.Start(new System.Diagnostics.ProcessStartInfo(url.AbsoluteUri) { UseShellExecute = true });
                return;
            }
            var asked = System.Diagnostics.Stopwatch.StartNew();
            var browser = new System.Diagnostics.Process
            {
                StartInfo = new("xdg-open")
                {
                    ArgumentList = { url.AbsoluteUri },
                    RedirectStandardError = true,
                    RedirectStandardOutput = true,
                },
                EnableRaisingEvents = true,
            };
            // Only an early error means that nothing can open the address.
            browser.Exited += (_, _) =>
            {
                // Runs on another thread, hence the post. An exit with 3 after 0.2 seconds tells
                // the player; one with 1 after a minute does not, since a browser may have run
                // until then.
                var code = browser.ExitCode;
                if (code != 0 && asked.Elapsed.TotalSeconds < 5)
                    MainThread.Post(() => TellAddress(url, $"xdg-open ended with {code}"));
            };
            browser.Start();
            // Both streams must be read, or the browser blocks once its pipe is full.
            browser.BeginOutputReadLine();
            browser.BeginErrorReadLine();
        }
        catch (Exception error) when (error is System.ComponentModel.Win32Exception or InvalidOperationException)
        {
            // Reached if the program cannot be started at all, for example because xdg-open is not
            // installed.
            TellAddress(url, error.Message);
        }
    }

    /// Shows the address and copies it to the clipboard, so that the player can open it by hand.
    static void TellAddress(Uri url, string why)
    {
        Log.Warning($"There is no browser: {why}");
        Input.WriteClipboard(url.OriginalString);
        // Only a short form is shown: a mail address without its scheme and parameters, a web
        // address without query and fragment. The clipboard gets the whole.
        Screens.Current.Notify(
            url.Scheme == "mailto" ? url.AbsoluteUri["mailto:".Length..].Split('?')[0] : url.GetLeftPart(UriPartial.Path)
        );
    }

    public void QuitApplication()
    {
        if (quitAppRunning)
            return;
        quitAppRunning = true;
        World.Quit();
    }
}
