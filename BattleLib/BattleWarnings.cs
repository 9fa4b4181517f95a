namespace BattleLib;

/// Where the library tells, once for each cause, that content asked for something it cannot do. The battle goes on.
public static class BattleWarnings
{
    static readonly HashSet<string> told = [];

    public static event Action<string>? Written;

    internal static void Once(string text)
    {
        lock (told)
            if (!told.Add(text))
                return;
        Written?.Invoke(text);
    }
}
