namespace Tarnwick.Records.Core;

/// Remaining time as text.
public sealed partial class TimeSyncManager
{
    /// HH:MM:SS, or days if there is more than one. Null when the time is up.
    public static string? GetTimeString(long remainingTime, bool upRounded = false)
    {
        if (remainingTime < 0)
            return null;
        if (remainingTime > TimeUnit.DAY_IN_MS)
            return GetDaysLeftString(remainingTime);
        var rest = remainingTime % TimeUnit.HOUR_IN_MS;
        return CustomTimeScheduler.ToString(
            (int)(remainingTime / TimeUnit.HOUR_IN_MS),
            (int)(rest / TimeUnit.MIN_IN_MS),
            (int)(rest % TimeUnit.MIN_IN_MS / TimeUnit.SEC_IN_MS),
            (int)(rest % TimeUnit.SEC_IN_MS),
            upRounded
        );
    }

    public static string GetDaysLeftString(long remainingTime) =>
        TextProvider.GetText("SCHEDULER_DAYS_LEFT_TEXT", $"{remainingTime / TimeUnit.DAY_IN_MS}", HoursOfDay(remainingTime));

    static string HoursOfDay(long time) => (time % TimeUnit.DAY_IN_MS / TimeUnit.HOUR_IN_MS).ToString();

    /// Only the largest unit; its name is inserted into the text <paramref name="locaKey"/>.
    public static string GetTimeString(long remainingTime, string locaKey)
    {
        if (remainingTime < 0)
            return "?";
        if (remainingTime / TimeUnit.DAY_IN_MS is > 0 and var days)
            return Text("DAYS", days);
        if (remainingTime / TimeUnit.HOUR_IN_MS is > 0 and var hours)
            return Text("HOURS", hours);
        return Text("MINUTES", Math.Max(1, remainingTime / TimeUnit.MIN_IN_MS));

        // Texts for days can also have a place for the hours.
        string Text(string unit, long count) =>
            TextProvider.GetText(locaKey.Replace("{0}", unit), count.ToString(), HoursOfDay(remainingTime));
    }

    public static string GetOnlineTimeString(long remainingTime) => GetTimeString(remainingTime, "SCHEDULER_{0}_LEFT_TEXT");

    public static string? GetRemainingTimeString(long serverEndTime) =>
        serverEndTime - GetCurrentServerTime() is > 0 and var remaining ? GetTimeString(remaining, true) : null;
}
