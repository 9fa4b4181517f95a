namespace Tarnwick.Server;

/// Slows down the guessing of passwords: whoever has tried a few wrong ones for a name has to wait longer before each further try.
public sealed class PasswordTries(ServerClock clock)
{
    const int free = 5;
    static readonly TimeSpan shortest = TimeSpan.FromSeconds(10);
    static readonly TimeSpan longest = TimeSpan.FromMinutes(5);

    readonly Dictionary<string, (int Wrong, DateTime Next)> guessers = [];

    /// Counts a try as a wrong one until it <see cref="Succeed"/>s. False if it comes too early.
    public bool Begin(string guesser)
    {
        lock (guessers)
        {
            foreach (var (old, tries) in guessers)
                if (tries.Next < clock.Now.AddDays(-1))
                    guessers.Remove(old);
            var (before, next) = guessers.GetValueOrDefault(guesser);
            if (clock.Now < next)
                return false;
            var wait = before + 1 < free ? TimeSpan.Zero : shortest * Math.Pow(2, Math.Min(before + 1 - free, 10));
            guessers[guesser] = (before + 1, clock.Now + (wait < longest ? wait : longest));
            return true;
        }
    }

    public void Succeed(string guesser)
    {
        lock (guessers)
            guessers.Remove(guesser);
    }
}
