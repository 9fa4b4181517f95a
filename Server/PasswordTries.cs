namespace Tarnwick.Server;

/// Slows down the guessing of passwords: after a few wrong ones for a name, each further try has to wait longer.
/// Calls use it one after the other.
public sealed class PasswordTries(ServerClock clock)
{
    const int free = 5;
    static readonly TimeSpan shortest = TimeSpan.FromSeconds(10);
    static readonly TimeSpan longest = TimeSpan.FromMinutes(5);

    readonly Dictionary<string, (int Wrong, DateTime Next)> names = [];

    public bool MayTry(string name) => !names.TryGetValue(name, out var tries) || clock.Now >= tries.Next;

    public void Fail(string name)
    {
        var wrong = names.GetValueOrDefault(name).Wrong + 1;
        var wait = wrong < free ? TimeSpan.Zero : shortest * Math.Pow(2, Math.Min(wrong - free, 10));
        names[name] = (wrong, clock.Now + (wait < longest ? wait : longest));
    }

    public void Succeed(string name) => names.Remove(name);
}
