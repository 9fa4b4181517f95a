/*
 * Reports the player's presence to the server and turns the times of other players into text. The
 * component reports on resuming, after an account was loaded and every half hour;
 * UserGeneratedContentHelper adds a report after each successful upload. GetOnlineTime fetches the
 * times that GetTimeGone describes.
 */
using Tarnwick.Engine;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

public enum OnlineTimeState
{
    NONE,
    ONLINE,
    /// <summary>
    /// Also the result for a recent time if the caller passes online as false.
    /// </summary>
    AFK,
}

/// Reports that the player is online, and describes when others last were.
public sealed class OnlineTimeHelper : Component
{
    /// <summary>
    /// In seconds.
    /// </summary>
    const float halfHour = 1800;

    protected override void OnStart()
    {
        this.ListenFromLast(Report, Notification.Type.APPLICATION_RESUME, Notification.Type.ACCOUNT_LOADED);
        // Players count as offline after an hour without a report, and a window can stay open for longer.
        Repeat(Report, halfHour, halfHour);
    }

    static void Report(Notification _) => Report();

    static void Report()
    {
        // The timer also runs while no account is loaded. Such a report is dropped, and
        // ACCOUNT_LOADED brings the next one.
        if (User.instance.IsAccountLoaded())
            UpdateOnlineTime();
    }

    public static void UpdateOnlineTime() =>
        NetworkHelper.instance.ExecuteImmediately(
            new NetworkConnection<BaseResponse>(Calls.SetOnlineTime)
            {
                getAdditionalData = $"{User.appId}/{Uri.EscapeDataString(UserHelper.GetUserId())}",
            },
            displayLoading: false,
            canRetry: false
        );

    /// <summary>
    /// The callback receives null if the call failed.
    /// </summary>
    public static void GetOnlineTime(List<string> players, Action<Dictionary<string, DateTime>?> callback) =>
        NetworkHelper.instance.ExecuteImmediately(
            new NetworkConnection<OnlineTimeResponse>(
                Calls.GetOnlineTime,
                new OnlineTimeRequest { entry = players.ConvertAll(p => new OnlineTimeRequest.Entry { player = p }) }
            ),
            result => callback(result.Succeeded(out OnlineTimeResponse? answer) ? answer.Format() : null),
            displayLoading: false,
            canRetry: false
        );

    public static (string, OnlineTimeState) GetTimeGone(DateTime lastOnline, bool online)
    {
        // Year 1 is that of an unset DateTime, so no time is known.
        if (lastOnline.Year == 1)
            return (TextProvider.GetText("ONLINE_TIME_RIGHT_MISSING_TEXT"), OnlineTimeState.NONE);
        var milliseconds = (TimeSyncManager.GetCurrentServerTimeAsUTCDateTimeTicks() - lastOnline.Ticks) / TimeSpan.TicksPerMillisecond;
        // With online set, 20 minutes or 1,200,000 ms give ONLINE, while a full hour gives AFK. So
        // does a time equal to the server's or ahead of it, where the difference is below 1.
        return online && milliseconds >= 1 && milliseconds < TimeUnit.HOUR_IN_MS
            ? (TextProvider.GetText("ONLINE_TIME_TEXT"), OnlineTimeState.ONLINE)
            : (TextProvider.GetText("ONLINE_TIME_RIGHT_TEXT", TimeSyncManager.GetOnlineTimeString(milliseconds)), OnlineTimeState.AFK);
    }
}
