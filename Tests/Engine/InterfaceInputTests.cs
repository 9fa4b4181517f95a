using System.Numerics;
using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Engine;

public sealed class InterfaceInputTests : InterfaceTests
{
    /// Characters of 10 × 20 units, from the upper left corner.
    sealed class Letters : Graphic, ICaretText
    {
        public string text { get; set; } = "";
        public override string Words => text;

        /// <summary>
        /// Letters add no quads of their own, which lets a test count the caret and selection marks
        /// in the draw list.
        /// </summary>
        public override void Draw(DrawList list, float alpha) { }

        Vector2 Start => new(owner.rect!.Area.Min.X, owner.rect.Area.Max.Y);

        /// <summary>
        /// Gives an area without width, one row high. In "ab\ncd", index 4 has "ab\nc" before it:
        /// row 1, column 4 - 2 - 1 = 1, so the area starts 10 to the right and 40 below the start.
        /// Without a line break LastIndexOf gives -1 and the column equals the index.
        /// </summary>
        public Area CaretAt(int index)
        {
            var before = text[..index];
            var line = before.Count(c => c == '\n');
            return new(Start + new Vector2((index - before.LastIndexOf('\n') - 1) * 10, -20 * (line + 1)), new(0, 20));
        }

        /// <summary>
        /// Tuples compare the row distance first, so a point beyond the end of a short line stays
        /// in that line. The range includes the place after the last character, and a tie goes to
        /// the lower index.
        /// </summary>
        public int IndexAt(Vector2 point) =>
            Enumerable
                .Range(0, text.Length + 1)
                .MinBy(i => (Math.Abs(CaretAt(i).Center.Y - point.Y), Math.Abs(CaretAt(i).Min.X - point.X)));
    }

    readonly List<string> calls = [];
    readonly InputField field;
    readonly SceneObject box;

    public InterfaceInputTests()
    {
        var letters = new Letters();
        field = new() { textComponent = letters, placeholder = new Label("Write a name") };
        // Both events write to the same list, so their order can be checked too.
        field.onValueChanged.Add(t => calls.Add(t));
        field.onEndEdit.Add(t => calls.Add($"end {t}"));
        box = Box("Field", 0, 0, 200, 100, field);
        box.Add(
            new SceneObject("Window", RectTransform.Fill(10, 10, 10, 10), new RectMask())
            {
                new SceneObject("Letters", RectTransform.Fill(), letters),
                new SceneObject("Hint", RectTransform.Fill(), field.placeholder),
            }
        );
        canvas.Add(box);
        World.Frame(0.02f);
    }

    [Fact]
    public void The_caret_blinks_and_a_selection_is_as_wide_as_its_letters()
    {
        // Returns the width of each mark, taken from two opposite corners of its quad.
        float[] Marks()
        {
            Picture.Compose(isComplete: true);
            var list = Picture.Shots[^1].list;
            // The first one is the field itself.
            return
            [
                .. Enumerable.Range(1, list.Quads - 1).Select(q => list.vertices[q * 4 + 2].position.X - list.vertices[q * 4].position.X),
            ];
        }
        player.Press(box).Type("Tilda");
        Assert.Equal([3], Marks());
        player.Wait(0.7f);
        Assert.Empty(Marks());
        player.Wait(0.5f);
        Assert.Equal([3], Marks());
        // Two letters of 10 units make 20, and the single entry shows that no caret is drawn
        // beside a selection.
        player.Press(Key.Left, shift: true).Press(Key.Left, shift: true);
        Assert.Equal([20], Marks());
        player.Press(Key.Enter);
        Assert.Empty(Marks());
    }

    [Fact]
    public void A_name_is_written_corrected_and_finished()
    {
        Assert.True(player.Sees("Write a name"));
        player.Press(box).Type("Tilda").Press(Key.Backspace).Press(Key.Enter);
        Assert.Equal(["T", "Ti", "Til", "Tild", "Tilda", "Tild", "end Tild"], calls);
        Assert.False(player.Sees("Write a name"));
        // The silent change adds no call, so the count stays at 7. The field has lost its focus
        // and holds text, so the "x" is dropped.
        field.SetTextWithoutNotify("Wren");
        player.Type("x");
        Assert.Equal("Wren", field.text);
        Assert.Equal(7, calls.Count);
    }

    [Fact]
    public void Keys_lead_into_a_field_whose_text_is_then_replaced_and_out_again()
    {
        canvas.Add(Box("Above", 0, 200, 200, 60, new Button()));
        field.SetTextWithoutNotify("Wren");
        // Arriving by key selects the old text: the result is "Sol" and not "WrenSol".
        player.Press(Key.Tab).Press(Key.Down).Type("Sol");
        Assert.Equal(("Sol", true), (field.text, field.isFocused));
        player.Press(Key.Up);
        Assert.Equal("Above", Focus.Current!.owner.name);
    }

    [Fact]
    public void Letters_go_into_the_only_field_but_replace_no_text()
    {
        player.Type("So far").Press(Key.Enter).Type("x");
        Assert.Equal(("So far", false), (field.text, field.isFocused));
    }

    [Fact]
    public void The_first_press_on_a_number_selects_it_and_the_next_one_moves_the_caret()
    {
        field.selectsAll = true;
        field.SetTextWithoutNotify("12");
        // The first press selects "12", so "7" replaces it. The point 711 is 1 unit from the start
        // of the letters, which puts the caret at index 0 and the "5" in front; a caret left at
        // the end would give "75".
        player.Press(box).Type("7").Wait(1).Press(new Vector2(711, 480)).Type("5");
        Assert.Equal("57", field.text);
    }

    [Fact]
    public void A_secret_is_neither_shown_nor_copied()
    {
        // A known value in the clipboard reveals whether the copy wrote anything.
        Input.WriteClipboard("before");
        field.isSecret = true;
        player.Press(box).Type("soup").Press(Key.A, control: true).Press(Key.C, control: true);
        Assert.Equal(("soup", "••••", "before"), (field.text, box.GetBelow<Letters>()!.text, Input.ReadClipboard()));
        // While its form is being sent, nothing can be written.
        field.interactable = false;
        player.Type("x");
        Assert.Equal(("soup", false), (field.text, field.isFocused));
    }

    [Fact]
    public void A_selection_can_be_dragged_cut_and_pasted()
    {
        field.SetTextWithoutNotify("beanstalk");
        // The letters start at 710, 490 on the screen.
        player
            .Drag(new Vector2(711, 480), new Vector2(751, 480), 0.1f)
            .Press(Key.X, control: true)
            .Press(Key.End)
            .Press(Key.V, control: true);
        Assert.Equal("stalkbean", field.text);
        // The selected word is replaced by "s", and undo must bring all of "stalkbean" back before
        // "a " is put in front.
        player.Press(Key.Left, shift: true, control: true).Type("s").Press(Key.Z, control: true).Press(Key.Home).Type("a ");
        Assert.Equal("a stalkbean", field.text);
    }

    [Fact]
    public void Words_are_copied_deleted_and_chosen_with_two_presses()
    {
        player.Press(box).Type("one two").Press(Key.A, control: true).Press(Key.C, control: true).Press(Key.Right).Type(" ");
        player.Press(Key.V, control: true);
        Assert.Equal("one two one two", field.text);
        // Delete leaves "ne two one two"; the caret then skips "ne" and the next key removes "two"
        // with one space.
        player.Press(Key.Home).Press(Key.Delete).Press(Key.Right, control: true).Press(Key.Delete, control: true);
        Assert.Equal("ne one two", field.text);
        // The letters start at 710, 490 on the screen.
        player.Wait(1).Press(new Vector2(755, 480)).Press(new Vector2(755, 480)).Type("1");
        // The point is 45 units from the start, inside "one", which spans 30 to 60.
        Assert.Equal("ne 1 two", field.text);
    }

    [Fact]
    public void The_caret_moves_up_and_down_between_lines()
    {
        field.multiline = true;
        // Up keeps column 3, so "!" lands after "lon". The first Down goes from column 4 to the
        // end of the shorter "two", and the second has no line left to go to. Home returns to the
        // start of the current line, not of the text.
        player
            .Press(box)
            .Type("long line")
            .Press(Key.Enter)
            .Type("two")
            .Press(Key.Up)
            .Type("!")
            .Press(Key.Down)
            .Press(Key.Down)
            .Type("?")
            .Press(Key.Home)
            .Type("-");
        Assert.Equal("lon!g line\n-two?", field.text);
    }

    [Fact]
    public void A_long_line_moves_with_the_caret_and_escape_only_leaves_the_field()
    {
        var closed = false;
        // The watcher looks in each frame, so the result is accumulated; a later frame without the
        // key must not clear it.
        canvas.Add(new Watcher(() => closed |= Input.WasPressed(Key.Escape)));
        player.Press(box).Type("a line that is longer than its window");
        var letters = box.FindDeep("Letters")!;
        // The 37 letters take 370 units and the window shows 180, so the line moves left by about
        // 190 to keep the caret in view.
        Assert.InRange(Shift(letters), -200, -180);
        player.Press(Key.Escape);
        Assert.Equal(0, Shift(letters));
        Assert.False(closed);
        player.Press(Key.Escape);
        Assert.True(closed);

        static float Shift(SceneObject o) => o.rect!.anchoredPosition.X;
    }

    sealed class Watcher(Action look) : Component
    {
        protected override void OnFrame() => look();
    }
}
