namespace Tarnwick.Server;

/// Slows down the guessing of passwords: whoever has tried a few wrong ones for a name has to wait longer before each further try.
/// Calls use it one after the other.
public sealed class PasswordTries(ServerClock clock)
{
    const int free = 5;
    static readonly TimeSpan shortest = TimeSpan.FromSeconds(10);
    static readonly TimeSpan longest = TimeSpan.FromMinutes(5);

    readonly Dictionary<string, (int Wrong, DateTime Next)> guessers = [];

    public bool MayTry(string guesser) => !guessers.TryGetValue(guesser, out var tries) || clock.Now >= tries.Next;

    public void Fail(string guesser)
    {
        foreach (var (old, tries) in guessers)
            if (tries.Next < clock.Now.AddDays(-1))
                guessers.Remove(old);
        var wrong = guessers.GetValueOrDefault(guesser).Wrong + 1;
        var wait = wrong < free ? TimeSpan.Zero : shortest * Math.Pow(2, Math.Min(wrong - free, 10));
        guessers[guesser] = (wrong, clock.Now + (wait < longest ? wait : longest));
    }

    public void Succeed(string guesser) => guessers.Remove(guesser);
}
