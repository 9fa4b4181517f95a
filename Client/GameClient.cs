/*
 * Points the saved data, crash reports, events and the inbox to one data folder, then starts the
 * managers by adding them to the active scene as one object, with the options as their initial
 * values.
 */
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Client;

/// The game without its screens: makes all managers of the player's state and of the connection. They exist as long as the program.
public static class GameClient
{
    public static void Start(GameOptions options)
    {
        // These paths and Screens.Current are set before the managers exist, so that their first
        // steps can already use them.
        UserHelper.Open(options.DataFolder);
        CrashReportManager.Start(Path.Combine(options.DataFolder, "crashes"));
        EventLog.Path = Path.Combine(options.DataFolder, "events.jsonl");
        Inbox.Folder = options.DataFolder;
        Screens.Current = new();
        // GameManager.OnStart uses the instances of NetworkHelper, DLCManager and ScheduleManager,
        // so none of them may be missing from this list.
        Scenes.Active.Add(
            new SceneObject(
                "Client",
                new DontDestroy(),
                new NotificationManager(),
                new TimeSyncManager { customDevNewDayDuration = options.MinutesOfDay, customDevNewDayTimeUnit = TimeUnitEnum.MINUTES },
                new TextProvider { defaultLoca = StartTexts.Read() },
                new NetworkHelper { baseRegistryUrl = options.RegistryUrl },
                new FederatedLogin(),
                new User { enableLoginLogs = options.Developer },
                new DLCManager(),
                new GameManager
                {
                    termsOfUseUrl = options.TermsUrl,
                    policyUrl = options.PolicyUrl,
                    storeUrl = options.StoreUrl,
                },
                new ScheduleManager(),
                new EventManager(),
                new ShopManager(),
                new OnlineTimeHelper(),
                new ChatManager(),
                new LocalNotificationsManager { folder = options.DataFolder, debugNotifications = options.Developer },
                new Framerate()
            )
        );
    }
}
