using System.Globalization;
using Tarnwick.Engine;

namespace Tarnwick.Records.Core;

/// Two clocks in milliseconds: the local one, and the server's, which every answer corrects. All countdowns use the server's.
public sealed partial class TimeSyncManager : Component
{
    public static readonly int TIME_DIFFERENCE_THRESHOLD = 3000;
    public static readonly DateTime UNIX_START = new(1970, 1, 1);

    static readonly TimeSpan realDay = TimeSpan.FromHours(GameConstants.mirrorModeRefreshInterval);
    static readonly DateTime defaultLocalDateTime = new(1970, 1, 1, 0, 0, 0, DateTimeKind.Local);
    static readonly DateTime defaultUTCDateTime = new(1970, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    /// The length of a day on development servers, in <see cref="customDevNewDayTimeUnit"/>; 0 for a real day.
    public int customDevNewDayDuration;
    public TimeUnitEnum customDevNewDayTimeUnit;

    static long serverTimeDifference;
    static long serverTime;
    static long localStartTime;
    static double startTimeSinceStartup;
    static bool initialized;
    static bool dateTimeDirty = true;
    static DateTime currentLocalTimeAsDateTime;
    static DateTime currentServerTimeAsUTCDateTime;

    public static long CurrentLocalTime { get; private set; }

    /// How long a day of the server lasts.
    public static TimeSpan Day { get; private set; } = realDay;

    /// The server's clock changed by more than the threshold, relative to the local one. Carries the new difference.
    public static event Action<long>? ServerTimeMoved;

    protected override void OnStart()
    {
        Day = customDevNewDayDuration > 0 ? Length(customDevNewDayTimeUnit) * customDevNewDayDuration : realDay;
        localStartTime = (long)(DateTime.Now - UNIX_START).TotalMilliseconds;
        startTimeSinceStartup = Clock.Real;
        var offset = (long)TimeZoneInfo.Local.GetUtcOffset(DateTime.Now).TotalMilliseconds;
        serverTime = localStartTime - offset;
        serverTimeDifference = offset;
        UpdateLocalTime();
    }

    protected override void OnFrame() => UpdateLocalTime();

    public static void UpdateLocalTime()
    {
        CurrentLocalTime = localStartTime + (long)((Clock.Real - startTimeSinceStartup) * 1000);
        dateTimeDirty = true;
    }

    /// Corrects the server's clock by the time in an answer.
    public static void Update(long time)
    {
        var old = serverTimeDifference;
        serverTimeDifference = CurrentLocalTime - time;
        serverTime = time;
        dateTimeDirty = true;
        if (old != 0 && Math.Abs((float)(old - serverTimeDifference)) > TIME_DIFFERENCE_THRESHOLD)
            ServerTimeMoved?.Invoke(serverTimeDifference);
        initialized = true;
    }

    public static bool IsInitialized() => initialized;

    public static long GetCurrentServerTime() => CurrentLocalTime - serverTimeDifference;

    public static long GetLocalTimeByOffset(long timestampOnServer) => timestampOnServer + serverTimeDifference;

    public static DateTime MillisecondsToDateTime(long ms) => defaultLocalDateTime.AddMilliseconds(ms);

    public static DateTime MillisecondsToServerDateTime(long ms) => defaultUTCDateTime.AddMilliseconds(ms);

    static void Refresh()
    {
        if (!dateTimeDirty)
            return;
        currentLocalTimeAsDateTime = MillisecondsToDateTime(CurrentLocalTime);
        currentServerTimeAsUTCDateTime = MillisecondsToServerDateTime(GetCurrentServerTime());
        dateTimeDirty = false;
    }

    public static DateTime GetCurrentServerTimeAsUTCDateTime()
    {
        Refresh();
        return currentServerTimeAsUTCDateTime;
    }

    public static long GetCurrentServerTimeAsUTCDateTimeTicks() => GetCurrentServerTimeAsUTCDateTime().Ticks;

    public static string GetDateStringFromServer(long dateTicks, string format) =>
        new DateTime(dateTicks).AddMilliseconds(serverTimeDifference).ToString(format, TextProvider.culture);

    /// A date in the wire format; null for 0 ticks.
    public static string? ToServerTimeString(long utcTicks) =>
        utcTicks == 0 ? null : new DateTime(utcTicks, DateTimeKind.Utc).ToString("O", CultureInfo.InvariantCulture);

    /// A date in the wire format. Without a time zone it is UTC; an empty text is the earliest date.
    public static DateTime ParseServerTimeString(string? text) =>
        string.IsNullOrEmpty(text)
            ? new(0, DateTimeKind.Utc)
            : DateTime.Parse(text, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal);

    static long ToMilliseconds(DateTime utc) => (long)(utc - defaultUTCDateTime).TotalMilliseconds;

    static TimeSpan Length(TimeUnitEnum unit) =>
        unit switch
        {
            TimeUnitEnum.SECONDS => TimeSpan.FromSeconds(1),
            TimeUnitEnum.MINUTES => TimeSpan.FromMinutes(1),
            _ => TimeSpan.FromHours(1),
        };

    /// The start of the day that contains a moment, for days of any length.
    public static DateTime StartOfDay(DateTime utc, TimeSpan length) => utc.AddTicks(-(utc.Ticks % length.Ticks));

    /// When the server's present day has begun, for presents, daily battles and everything else that comes back each day.
    public static long GetServerNewDayTime() => ToMilliseconds(StartOfDay(GetCurrentServerTimeAsUTCDateTime(), Day));
}
