using Tarnwick.Main.Story;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Tests.Play;

/// Remembers which dialogs were shown, including those in cinematics and battles.
static class Tale
{
    static readonly List<string> told = [];
    static DialogSequence? last;

    /// To be called once a frame.
    public static void Listen()
    {
        var now = PopupManager.instance?.CurrentDialogRunner?.dialogSequence;
        if (now == last)
            return;
        last = now;
        if (now != null)
            told.Add(now.name);
    }

    /// Compares the dialogs since the last call.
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
