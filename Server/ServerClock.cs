namespace Tarnwick.Server;

/// The server's clock. When the machine's clock is put back by a day or more, this one stays whole days ahead until the machine has caught up:
/// otherwise timers in accounts would wait as long, and days would come whose rewards have been collected.
public sealed class ServerClock
{
    /// Smaller steps back, such as the end of summer time, are followed.
    static readonly TimeSpan harmless = TimeSpan.FromHours(12);

    readonly Store store;
    readonly TimeProvider machine;
    readonly Lock gate = new();
    TimeSpan offset;
    TimeSpan ahead;
    DateTime latest;

    public ServerClock(Store store, TimeProvider? machine = null)
    {
        (this.store, this.machine) = (store, machine ?? TimeProvider.System);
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

    public DateTime Now => Steady() + offset;

    /// Milliseconds since 1970.
    public long Milliseconds => new DateTimeOffset(Now).ToUnixTimeMilliseconds();

    /// 00:00 UTC of the present day.
    public DateTime Today => Now.Date;

    /// Stores the time for the next start. Called at each login, because a killed server could not do it at its end.
    public void Keep()
    {
        var now = Steady();
        Write("clockAhead", ahead);
        Write("clockLatest", now - DateTime.UnixEpoch);
    }

    DateTime Steady()
    {
        lock (gate)
        {
            var time = machine.GetUtcNow().UtcDateTime;
            if (time >= latest - harmless)
                ahead = TimeSpan.Zero;
            else if (time + ahead < latest - harmless)
                ahead = TimeSpan.FromDays(Math.Round((latest - time).TotalDays));
            time += ahead;
            if (time > latest)
                latest = time;
            return time;
        }
    }

    TimeSpan Read(string name) => TimeSpan.FromMilliseconds(long.TryParse(store.GetSetting(name), out var ms) ? ms : 0);

    void Write(string name, TimeSpan value) => store.SetSetting(name, ((long)value.TotalMilliseconds).ToString());
}
