namespace BattleLib;

/// Reports, once per cause, that the content asks for something the library cannot do. The battle continues.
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
