using System.Numerics;

namespace Tarnwick.Engine;

/// A graphic that shows a text and knows the positions of its characters.
public interface ICaretText
{
    string text { get; set; }

    /// The position of the caret before a character, as an area without width in the object's own space.
    Area CaretAt(int index);

    /// The caret position that is nearest to a point in the object's own space.
    int IndexAt(Vector2 point);
}

/// A text field with one or several lines, with selection, clipboard and undo.
public class InputField : Control, IDrag, IDragAtOnce
{
    readonly TextEdit edit = new();
    Graphic? written;
    Marks? marks;
    Vector2 home;

    public InputField() => isSoft = false;

    /// Shows the text: an <see cref="ICaretText"/>. Its parent is the window in which a long text scrolls, and should have a mask.
    public required Graphic textComponent
    {
        get => written!;
        init =>
            written =
                value is ICaretText ? value : throw new ArgumentException($"{value.GetType().Name} cannot show where its characters stand");
    }

    /// Visible while the field is empty.
    public Graphic? placeholder;

    static readonly Color caretColor = Color.Hex("#4A2F63");
    static readonly Color selectionColor = Color.Hex("#5AB8F066");

    /// Shows dots, and copies nothing to the clipboard.
    public bool isSecret;

    /// The first press selects the whole text, so that a typed number replaces the old one instead of growing by a digit.
    public bool selectsAll;

    bool hasJustSelectedAll;

    /// Raised for every change by the player.
    public readonly Listeners<string> onValueChanged = new();

    /// Raised when a part of what was typed or pasted is left out: with true if the text is full, otherwise because of characters that are
    /// not allowed.
    public readonly Listeners<bool> onLeftOut = new();

    /// Raised at the end of the input: by Enter, Escape or a press elsewhere.
    public readonly Listeners<string> onEndEdit = new();

    /// 0 is without limit.
    public int characterLimit
    {
        get => edit.limit;
        set => edit.limit = value;
    }

    public bool multiline
    {
        get => edit.multiline;
        set => edit.multiline = value;
    }

    /// Decides which characters are allowed.
    public Predicate<char>? accepts
    {
        get => edit.accepts;
        set => edit.accepts = value;
    }

    public string text
    {
        get => edit.Text;
        set
        {
            if (edit.Text == value)
                return;
            SetTextWithoutNotify(value);
            onValueChanged.Invoke(value);
        }
    }

    public bool isFocused => Focus.Current == this;

    /// What was here before the player began to write.
    string? former;

    /// Whether the player has written something that would be lost with the field.
    public bool IsWritten => former != null && former != edit.Text;

    /// Goes on with what was written in another field.
    public void TakeOver(InputField other) => (former, text) = (other.former, other.text);

    ICaretText Line => (ICaretText)written!;

    public void SetTextWithoutNotify(string value)
    {
        edit.Set(value);
        Show();
    }

    /// Moves the keyboard focus to the field.
    public void Activate() => Focus.Lend(this);

    /// Players who have reached a single line with the arrow keys also leave it with those that would not move the caret.
    internal override bool TakesKeys =>
        multiline
        || !Focus.IsVisible
        || !(
            Input.WasPressed(Key.Up)
            || Input.WasPressed(Key.Down)
            || edit.Text == "" && (Input.WasPressed(Key.Left) || Input.WasPressed(Key.Right))
        );

    protected override void OnCreate()
    {
        home = written!.owner.rect!.anchoredPosition;
        // The input may contain tags, which are not markup, and a single line may be longer than its window.
        if (written is Label label)
            (label.richText, label.wrap) = (false, multiline);
        marks = written.owner.Add(new Marks { field = this, raycastTarget = false });
        // The first graphic of an object is drawn first.
        written.owner.components.Remove(marks);
        written.owner.components.Insert(0, marks);
        Show();
    }

    protected internal override void OnChosen(bool chosen)
    {
        if (chosen)
        {
            // In a long text the next key would replace everything.
            if (!multiline)
                edit.SelectAll();
            Restart();
        }
        else
        {
            edit.Move(edit.Text.Length, false);
            if (written.IsAlive())
                written.owner.rect!.anchoredPosition = home;
            onEndEdit.Invoke(edit.Text);
        }
    }

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        if (!IsInteractable)
            return;
        hasJustSelectedAll = selectsAll && !isFocused;
        Focus.Set(this);
        var at = IndexAt(e);
        if (Pointer.IsSecondPress)
            edit.SelectWord(at);
        else if (!hasJustSelectedAll)
            edit.Move(at, Input.Shift);
        Restart();
    }

    public void OnDrag(PointerEvent e)
    {
        if (!isFocused || hasJustSelectedAll)
            return;
        edit.Move(IndexAt(e), true);
        Restart();
    }

    int IndexAt(PointerEvent e) => Math.Clamp(Line.IndexAt(written!.owner.rect!.ScreenToLocal(e.position)), 0, edit.Text.Length);

    internal override void OnKeys()
    {
        if (!IsInteractable)
        {
            Focus.Forget(this);
            return;
        }
        var (old, caret, mark) = (edit.Text, edit.Caret, edit.Mark);
        if (!Shortcut())
        {
            Walk();
            if (Input.WasPressed(Key.Backspace))
                edit.Delete(Input.Control ? edit.WordBefore(edit.Caret) : edit.Before(edit.Caret));
            if (Input.WasPressed(Key.Delete))
                edit.Delete(Input.Control ? edit.WordAfter(edit.Caret) : edit.After(edit.Caret));
            if (Input.Typed != "")
                Insert(Input.Typed);
            if (Input.WasPressed(Key.Enter) && multiline)
                Insert("\n");
        }
        if (old != edit.Text)
        {
            former ??= old;
            Show();
            onValueChanged.Invoke(edit.Text);
        }
        if ((caret, mark) != (edit.Caret, edit.Mark))
            Restart();
        if (Input.WasPressed(Key.Escape))
        {
            // The same key would also leave the screen that contains the field.
            if (IsWritten)
                Input.Take(Key.Escape);
            Focus.Forget(this, returns: false);
        }
        else if (Input.WasPressed(Key.Enter) && !multiline)
            Focus.Forget(this);
    }

    void Insert(string text)
    {
        var (isAllowed, fits) = edit.Insert(text);
        if (!isAllowed || !fits)
            onLeftOut.Invoke(!fits);
    }

    bool Shortcut()
    {
        if (!Input.Control)
            return false;
        if (Input.WasPressed(Key.A))
            edit.SelectAll();
        else if (Input.WasPressed(Key.C))
            Copy();
        else if (Input.WasPressed(Key.X))
        {
            Copy();
            if (edit.Selected != "")
                edit.Delete(edit.Caret);
        }
        else if (Input.WasPressed(Key.V))
            Insert(Input.ReadClipboard() ?? "");
        else if (Input.WasPressed(Key.Z))
            edit.Undo();
        else
            return false;
        return true;
    }

    void Copy()
    {
        if (edit.Selected != "" && !isSecret)
            Input.WriteClipboard(edit.Selected);
    }

    void Walk()
    {
        var (at, select) = (edit.Caret, Input.Shift);
        var selected = edit.From != edit.To && !select;
        if (Input.WasPressed(Key.Left))
            edit.Move(
                selected ? edit.From
                    : Input.Control ? edit.WordBefore(at)
                    : edit.Before(at),
                select
            );
        if (Input.WasPressed(Key.Right))
            edit.Move(
                selected ? edit.To
                    : Input.Control ? edit.WordAfter(at)
                    : edit.After(at),
                select
            );
        if (Input.WasPressed(Key.Home))
            edit.Move(Input.Control ? 0 : Beside(-1e6f, 0), select);
        if (Input.WasPressed(Key.End))
            edit.Move(Input.Control ? edit.Text.Length : Beside(1e6f, 0), select);
        if (Input.WasPressed(Key.Up))
            edit.Move(Beside(0, 1), select);
        if (Input.WasPressed(Key.Down))
            edit.Move(Beside(0, -1), select);
    }

    /// The caret position a given distance to the right and some lines higher.
    int Beside(float right, int up)
    {
        var caret = Line.CaretAt(edit.Caret);
        var target = caret.Center + new Vector2(right, up * caret.Height);
        var (first, last) = (Line.CaretAt(0), Line.CaretAt(edit.Text.Length));
        if (target.Y > first.Max.Y)
            return 0;
        return target.Y < last.Min.Y ? edit.Text.Length : Line.IndexAt(target);
    }

    void Show()
    {
        if (written is not { HasOwner: true })
            return;
        Line.text = isSecret ? new('•', edit.Text.Length) : edit.Text;
        if (placeholder.IsAlive())
            placeholder.Enabled = edit.Text == "";
    }

    /// Shows the caret, which then blinks, and scrolls to it.
    void Restart()
    {
        if (marks == null)
            return;
        marks.since = Clock.UnscaledNow;
        var rect = written!.owner.rect!;
        if (written.owner.Parent?.rect is not { } window)
            return;
        var caret = Line.CaretAt(edit.Caret);
        var view = window.Area;
        var place = rect.anchoredPosition;
        for (var axis = 0; axis < (multiline ? 2 : 1); axis++)
        {
            var (from, to) = (rect.Place[axis] + caret.Min[axis], rect.Place[axis] + caret.Max[axis]);
            if (to > view.Max[axis])
                place[axis] -= to - view.Max[axis] + 2;
            else if (from < view.Min[axis])
                place[axis] += view.Min[axis] - from + 2;
        }
        // A text that fits stays in its original place.
        if (edit.Caret == 0)
            place = home;
        rect.anchoredPosition = place;
    }

    /// The caret and the selection.
    sealed class Marks : Graphic
    {
        const double Blink = 0.53;
        const float Thickness = 3;

        public required InputField field;
        public double since;

        public override void Draw(DrawList list, float alpha)
        {
            if (!field.isFocused)
                return;
            var outer = list.view;
            list.view = owner.World * outer;
            var (edit, line) = (field.edit, field.Line);
            if (edit.From != edit.To)
            {
                // One rectangle for each line.
                var start = line.CaretAt(edit.From);
                var last = start;
                for (var i = edit.From + 1; i <= edit.To; i++)
                {
                    var here = line.CaretAt(i);
                    if (Math.Abs(here.Min.Y - start.Min.Y) > 1)
                    {
                        Paint(list, start.Min, last.Max, selectionColor, alpha);
                        start = here;
                    }
                    last = here;
                }
                Paint(list, start.Min, last.Max, selectionColor, alpha);
            }
            else if ((Clock.UnscaledNow - since) % (2 * Blink) < Blink)
            {
                var caret = line.CaretAt(edit.Caret);
                Paint(list, caret.Min - new Vector2(Thickness / 2, 0), caret.Max + new Vector2(Thickness / 2, 0), caretColor, alpha);
            }
            list.view = outer;
        }

        static void Paint(DrawList list, Vector2 min, Vector2 max, Color color, float alpha) =>
            new Brush(list, color.WithAlpha(color.A * alpha).Pack(), 0, null, 1).Paint(
                Texture.White,
                min,
                max,
                new(0.5f),
                new(0.5f),
                default
            );
    }
}
