using System.Globalization;

namespace Tarnwick.Engine;

/// The state of a text that is being edited: caret, selection, limits and undo. It needs no graphics.
public sealed class TextEdit
{
    const int MostSteps = 100;

    readonly List<(string Text, int Caret)> past = [];
    bool writing;

    public string Text { get; private set; } = "";

    /// The number of characters before the caret.
    public int Caret { get; private set; }

    /// The other end of the selection; equal to the caret when nothing is selected.
    public int Mark { get; private set; }

    /// 0 is without limit.
    public int limit;

    public bool multiline;

    /// Decides which characters are allowed.
    public Predicate<char>? accepts;

    public int From => Math.Min(Caret, Mark);
    public int To => Math.Max(Caret, Mark);
    public string Selected => Text[From..To];

    /// Replaces everything, and clears the undo history.
    public void Set(string text)
    {
        Text = text;
        Caret = Mark = text.Length;
        past.Clear();
        writing = false;
    }

    /// Replaces the selection by as much of a text as fits. Tells whether all of it is allowed, and whether that fits.
    public (bool IsAllowed, bool Fits) Insert(string text)
    {
        text = text.ReplaceLineEndings("\n");
        if (!multiline)
            text = text.Replace('\n', ' ');
        text = string.Concat(text.Where(c => c == '\n' || !char.IsControl(c)));
        var allowed = accepts == null ? text : string.Concat(text.Where(c => accepts(c)));
        var room = limit > 0 ? Math.Max(0, limit - Text.Length + (To - From)) : int.MaxValue;
        var written = allowed.Length > room ? Cut(allowed, room) : allowed;
        if (written != "" || From != To)
        {
            // Letters typed in a row are undone together.
            Replace(written, written.Length == 1 && writing);
            writing = written.Length == 1;
        }
        return (allowed == text, written == allowed);
    }

    static string Cut(string text, int length) =>
        length > 0 && char.IsHighSurrogate(text[length - 1]) ? text[..(length - 1)] : text[..length];

    /// Deletes the selection, or what lies between the caret and another position.
    public void Delete(int to)
    {
        if (From == To)
            Mark = to;
        if (From == To)
            return;
        Replace("", false);
        writing = false;
    }

    void Replace(string text, bool goesOn)
    {
        if (!goesOn)
        {
            past.Add((Text, Caret));
            if (past.Count > MostSteps)
                past.RemoveAt(0);
        }
        var at = From;
        Text = string.Concat(Text.AsSpan(0, at), text, Text.AsSpan(To));
        Caret = Mark = at + text.Length;
    }

    public void Undo()
    {
        if (past.Count == 0)
            return;
        (Text, Caret) = past[^1];
        Mark = Caret;
        past.RemoveAt(past.Count - 1);
        writing = false;
    }

    /// Moves the caret, and the other end of the selection with it unless <paramref name="select"/> is set.
    public void Move(int to, bool select)
    {
        Caret = Math.Clamp(to, 0, Text.Length);
        if (!select)
            Mark = Caret;
        writing = false;
    }

    public void SelectAll() => (Mark, Caret) = (0, Text.Length);

    public void SelectWord(int at)
    {
        Mark = at > 0 && !IsBreak(at - 1) ? WordBefore(at) : at;
        Caret = at;
        while (Caret < Text.Length && !IsBreak(Caret))
            Caret++;
    }

    /// The position after the next visible character, which may consist of several: a letter with its accent, or a joined emoji.
    public int After(int at) => at >= Text.Length ? Text.Length : at + StringInfo.GetNextTextElementLength(Text.AsSpan(at));

    public int Before(int at)
    {
        var last = 0;
        for (var i = 0; i < at; i = After(i))
            last = i;
        return last;
    }

    public int WordAfter(int at)
    {
        while (at < Text.Length && !IsBreak(at))
            at++;
        while (at < Text.Length && IsBreak(at))
            at++;
        return at;
    }

    public int WordBefore(int at)
    {
        while (at > 0 && IsBreak(at - 1))
            at--;
        while (at > 0 && !IsBreak(at - 1))
            at--;
        return at;
    }

    bool IsBreak(int at) => char.IsWhiteSpace(Text[at]) || char.IsPunctuation(Text[at]);
}
