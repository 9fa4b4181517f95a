/*
 * Checks the server clock of TimeSyncManager and what is built on it: countdowns, texts for times
 * and dates, units, and the change of day. The clock is static and shared, so the constructor sets
 * it to noon before each test, and SetTime moves it within one.
 */
using System.Globalization;
using Tarnwick.Client;
using Tarnwick.Records.Core;
using Xunit;

namespace Tarnwick.Tests.Client.Core;

public sealed class TimeTests : CoreFixture
{
    static readonly DateTime noon = new(2026, 12, 22, 12, 0, 0, DateTimeKind.Utc);

    static void SetTime(DateTime utc) => TimeSyncManager.Update((long)(utc - DateTime.UnixEpoch).TotalMilliseconds);

    public TimeTests() => SetTime(noon);

    /// Compares with a countdown that is computed anew each second.
    [Fact]
    public void A_countdown_shows_each_second_once()
    {
        var start = TimeSyncManager.GetCurrentServerTime();
        // This is 2:01:01, so the countdown passes full minutes and full hours.
        const int length = 2 * 3600 + 61;
        var countdown = new ServerTimeScheduler(start + length * 1000);
        // The loop does not wait, so each Tick must take off one second by itself. The first
        // already shows one second less than the length, and after 00:00:00 comes null.
        for (var left = length - 1; left >= 0; left--)
            Assert.Equal(TimeSpan.FromSeconds(left).ToString("c", CultureInfo.InvariantCulture), countdown.Tick());
        Assert.Null(countdown.Tick());
    }

    [Fact]
    public void Remaining_time_is_rounded_up_to_whole_seconds()
    {
        // Steps of 59.5 seconds reach half and whole seconds in turn: 500, 60,000, 119,500 and so
        // on.
        for (var milliseconds = 500L; milliseconds < TimeUnit.DAY_IN_MS; milliseconds += 59_500)
        {
            // Adding 999 before the whole-number division rounds up: 500 gives 1 second, and
            // 60,000 stays at 60.
            var up = TimeSpan.FromSeconds((milliseconds + 999) / 1000);
            Assert.Equal($"{(int)up.TotalHours:00}:{up:mm\\:ss}", TimeSyncManager.GetTimeString(milliseconds, true));
        }
    }

    /// <summary>
    /// At exactly 24 hours the exact text still shows a clock, while the rough one has changed to
    /// days. The rough text cuts 23:59 to 23 hours and shows 1 min even for 0.
    /// </summary>
    [Theory]
    [InlineData(25 * 60, "1 d 1 h", "1 d 1 h")]
    [InlineData(24 * 60, "24:00:00", "1 d 0 h")]
    [InlineData(24 * 60 - 1, "23:59:00", "23 h")]
    [InlineData(59, "00:59:00", "59 min")]
    [InlineData(0, "00:00:00", "1 min")]
    public void Long_times_are_shown_in_days(int minutes, string exact, string rough)
    {
        var texts = new Translations
        {
            ["en"] = new()
            {
                ["SCHEDULER_DAYS_LEFT_TEXT"] = "{0} d {1} h",
                ["SCHEDULER_HOURS_LEFT_TEXT"] = "{0} h",
                ["SCHEDULER_MINUTES_LEFT_TEXT"] = "{0} min",
            },
        };
        texts.FillGaps();
        root.Add(new TextProvider { defaultLoca = texts.ToLocaSettings() });
        var time = minutes * TimeUnit.MIN_IN_MS;
        Assert.Equal((exact, rough), (TimeSyncManager.GetTimeString(time), TimeSyncManager.GetOnlineTimeString(time)));
    }

    /// <summary>
    /// 2500 times the seconds of a unit is two and a half units in milliseconds, so the number of
    /// cycles must keep its fraction.
    /// </summary>
    [Theory]
    [InlineData(TimeUnit.Type.PER_MIN, 60)]
    [InlineData(TimeUnit.Type.PER_HOUR, 3600)]
    [InlineData(TimeUnit.Type.PER_DAY, 86_400)]
    public void Units_of_time_are_as_long_as_their_names_say(TimeUnit.Type unit, int seconds) =>
        Assert.Equal((3000L * seconds, 2.5f), (TimeUnit.GetDurationInMilliseconds(unit, 3), TimeUnit.GetNumCycles(2500L * seconds, unit)));

    /// Small differences come from the connection.
    [Fact]
    public void Only_a_real_change_of_the_servers_clock_is_reported()
    {
        List<long> moved = [];
        void Listen(long difference) => moved.Add(difference);
        TimeSyncManager.ServerTimeMoved += Listen;
        // Neither step of two seconds is reported, although together they make four.
        SetTime(noon.AddSeconds(2));
        SetTime(noon.AddSeconds(4));
        Assert.Empty(moved);
        SetTime(noon.AddSeconds(8));
        SetTime(noon);
        // The event is static and would keep calling Listen during later tests.
        TimeSyncManager.ServerTimeMoved -= Listen;
        // The reported values are differences between clocks, not the sizes of the jumps. Going
        // back from eight seconds after noon to noon raises the difference by 8000.
        Assert.Equal(8000, moved[1] - moved[0]);
        Assert.False(new TimeChangeNotification(moved[0]).IsEquals(new TimeChangeNotification(moved[1])));
    }

    [Fact]
    public void Dates_are_shown_in_the_players_own_time()
    {
        // Noon is the present time of the server, so its text must equal that of the present local
        // time, whatever the time zone.
        var local = TimeSyncManager.MillisecondsToDateTime(TimeSyncManager.CurrentLocalTime);
        Assert.Equal(local.ToString("HH:mm", CultureInfo.InvariantCulture), TimeSyncManager.GetDateStringFromServer(noon.Ticks, "HH:mm"));
    }

    [Fact]
    public void The_servers_day_begins_at_midnight_utc()
    {
        // The value must move on by one day exactly at midnight, and then stay the same up to the
        // last second of that day.
        SetTime(noon.Date.AddSeconds(-1));
        var before = TimeSyncManager.GetServerNewDayTime();
        SetTime(noon.Date);
        Assert.Equal(TimeUnit.DAY_IN_MS, TimeSyncManager.GetServerNewDayTime() - before);
        SetTime(noon.Date.AddDays(1).AddSeconds(-1));
        Assert.Equal(TimeUnit.DAY_IN_MS, TimeSyncManager.GetServerNewDayTime() - before);
    }
}
