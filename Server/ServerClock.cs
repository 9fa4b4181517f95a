using System.Globalization;

namespace Tarnwick.Server;

/// The server's clock. It never goes back, because a day that came twice would bring its rewards twice. When the machine's clock is put
/// back, this one goes on from where it was, a little slower until both agree, or differ by whole days.
public sealed class ServerClock
{
    /// The share of the time by which it slows down: a difference of an hour is gone after two days.
    const int patience = 50;

    /// The machine's clock was put forward if it moved so much more than its timer.
    static readonly TimeSpan leap = TimeSpan.FromMinutes(1);

    /// While this clock is ahead, a pause of the server counts as this much at most: the machine's clock may have been put forward.
    static readonly TimeSpan longestPause = TimeSpan.FromDays(1);

    readonly Store store;
    readonly TimeProvider machine;
    readonly Lock gate = new();
    TimeSpan offset;
    TimeSpan ahead;
    DateTime latest;

    /// The machine's timer when its clock was last read; 0 before that.
    long read;

    public ServerClock(Store store, TimeProvider machine)
    {
        (this.store, this.machine) = (store, machine);
        offset = Read("clockOffset");
        ahead = Read("clockAhead");
        latest = DateTime.UnixEpoch + Read("clockLatest");
    }

    /// Set by developers. It survives a restart, so that times in accounts stay in order.
    public TimeSpan Offset
    {
        get => offset;
        set => Write("clockOffset", offset = value);
    }

    public DateTime Now
    {
        get => Steady() + offset;
        set => Offset += value - Now;
    }

    /// Milliseconds since 1970.
    public long Milliseconds => new DateTimeOffset(Now).ToUnixTimeMilliseconds();

    /// Stores the time for the next start, together with each change of an account: no account is ahead of the clock, even if the server is
    /// killed.
    public void Keep()
    {
        var now = Steady();
        store.Execute(
            "INSERT OR REPLACE INTO settings VALUES ('clockAhead', $1), ('clockLatest', $2)",
            Text(ahead),
            Text(now - DateTime.UnixEpoch)
        );
    }

    DateTime Steady()
    {
        lock (gate)
        {
            var time = machine.GetUtcNow().UtcDateTime;
            var passed = time - (latest - ahead);
            var tooMuch = passed - (read == 0 ? longestPause : machine.GetElapsedTime(read));
            read = machine.GetTimestamp();
            if (time >= latest)
                ahead = TimeSpan.Zero;
            else if (passed < TimeSpan.Zero)
                ahead = latest - time;
            else if (tooMuch > leap)
                ahead = Max(latest - time, ahead - Common(tooMuch + leap, ahead));
            else
                ahead -= TimeSpan.FromTicks(Math.Min(ahead.Ticks % TimeSpan.TicksPerDay, passed.Ticks / patience));
            return latest = time + ahead;
        }
    }

    /// The whole days that both have, and the hours. A night's sleep of the machine looks like a clock that was put forward; it must not
    /// shift the beginning of the day.
    static TimeSpan Common(TimeSpan one, TimeSpan other) =>
        TimeSpan.FromDays(Math.Min(one.Days, other.Days))
        + TimeSpan.FromTicks(Math.Min(one.Ticks % TimeSpan.TicksPerDay, other.Ticks % TimeSpan.TicksPerDay));

    static TimeSpan Max(TimeSpan one, TimeSpan other) => one > other ? one : other;

    TimeSpan Read(string name) =>
        TimeSpan.FromMilliseconds(long.TryParse(store.GetSetting(name), CultureInfo.InvariantCulture, out var ms) ? ms : 0);

    void Write(string name, TimeSpan value) => store.SetSetting(name, Text(value));

    static string Text(TimeSpan value) => ((long)value.TotalMilliseconds).ToString(CultureInfo.InvariantCulture);
}
