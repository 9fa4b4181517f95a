/*
 * Checks how TextEdit filters, selects, moves and undoes, without a scene or any drawing. Each
 * test makes its own editor, loads it with Set, changes it through Insert, Delete or Move, and
 * then reads Text and Caret. Positions count UTF-16 units, so one visible sign can span several of
 * them.
 */
using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Engine;

public sealed class TextEditTests
{
    /// <summary>
    /// A limit of 0 means no limit. On a single line "\r\n" becomes one blank, in a multiline text
    /// one "\n".
    /// </summary>
    [Theory]
    [InlineData(5, false, "ab", "cdefgh", "abcde")]
    [InlineData(0, false, "a", "b\r\nc", "ab c")]
    [InlineData(0, true, "a", "b\r\nc", "ab\nc")]
    [InlineData(3, false, "ab", "😀", "ab")] // half a sign never gets in
    [InlineData(0, false, "", "a\u0007\tb", "ab")]
    public void Only_allowed_characters_are_accepted(int limit, bool multiline, string before, string inserted, string after)
    {
        var edit = new TextEdit { limit = limit, multiline = multiline };
        edit.Set(before);
        edit.Insert(inserted);
        Assert.Equal(after, edit.Text);
    }

    [Fact]
    public void A_selection_can_be_replaced_even_when_the_text_is_full()
    {
        // The text fills all 9 places. Replacing "oak" frees three, so "elms" loses its last
        // letter and the caret ends at 4 + 3 = 7.
        var edit = new TextEdit { limit = 9 };
        edit.Set("old oak 1");
        edit.SelectWord(5);
        Assert.Equal("oak", edit.Selected);
        edit.Insert("elms");
        Assert.Equal("old elm 1", edit.Text);
        Assert.Equal(7, edit.Caret);
    }

    [Fact]
    public void The_caret_moves_by_whole_characters()
    {
        var edit = new TextEdit();
        // The accented e takes 2 units and the farmer 2 + 1 + 2 = 5, hence the stops at 2 and 7.
        edit.Set("e\u0301👩‍🌾x");
        var first = edit.After(0);
        var second = edit.After(first);
        Assert.Equal((2, 7), (first, second));
        Assert.Equal(first, edit.Before(second));
        edit.Move(second, false);
        edit.Delete(edit.Before(edit.Caret));
        Assert.Equal("e\u0301x", edit.Text);
    }

    [Fact]
    public void Words_and_single_changes_are_undone_step_by_step()
    {
        var edit = new TextEdit();
        foreach (var letter in "bean")
            edit.Insert(letter.ToString());
        edit.Delete(edit.Before(edit.Caret));
        edit.SelectAll();
        edit.Insert("stalk and more");
        edit.Undo();
        Assert.Equal("bea", edit.Text);
        edit.Undo();
        Assert.Equal("bean", edit.Text);
        // Two undos must empty four typed letters, so typing is grouped and not undone letter by
        // letter.
        edit.Undo();
        edit.Undo();
        Assert.Equal("", edit.Text);
        // What was written before and after a move of the caret is undone separately.
        edit.Insert("b");
        edit.Move(0, false);
        edit.Insert("a");
        edit.Undo();
        Assert.Equal("b", edit.Text);
        // The text of another player does not become this one again.
        edit.Set("next");
        edit.Undo();
        Assert.Equal("next", edit.Text);
    }
}
