namespace Tarnwick.Server;

/// How often somebody may do something within a time. The server forgets it at its end.
public sealed class Allowance(ServerClock clock, int most, TimeSpan time)
{
    readonly Dictionary<string, Queue<DateTime>> done = [];

    /// Notes that somebody does it now; false if that would be too often.
    public bool Take(string who)
    {
        lock (done)
        {
            foreach (var (name, times) in done)
            {
                while (times.TryPeek(out var first) && first < clock.Now - time)
                    times.Dequeue();
                if (times.Count == 0)
                    done.Remove(name);
            }
            if (!done.TryGetValue(who, out var mine))
                done[who] = mine = [];
            if (mine.Count >= most)
                return false;
            mine.Enqueue(clock.Now);
            return true;
        }
    }
}
