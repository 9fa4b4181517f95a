using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Tests.Play;

/// Remembers which dialogs have been heard, in films and battles, too.
static class Tale
{
    static readonly List<string> told = [];
    static DialogSequence? last;

    /// Once a frame.
    public static void Listen()
    {
        var now = PopupManager.instance?.CurrentDialogRunner?.dialogSequence;
        if (now == last)
            return;
        last = now;
        if (now != null)
            told.Add(now.name);
    }

    /// The next comparison begins where this one ends.
    public static void Compare(string[] expected)
    {
        var heard = told.ToList();
        told.Clear();
        if (expected.Length == 0)
            Console.WriteLine("        " + string.Join(' ', heard));
        else if (!heard.SequenceEqual(expected))
            throw new InvalidOperationException(
                $"Not told: {Names(expected.Except(heard))}; not expected: {Names(heard.Except(expected))}; told: {Names(heard)}"
            );
    }

    static string Names(IEnumerable<string> names) => string.Join(' ', names) is { Length: > 0 } list ? list : "nothing";
}
