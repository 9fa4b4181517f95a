/*
 * Checks how Label measures, breaks, places and draws its text. Tests of size alone call Measure
 * on a label outside any scene; the others put it on the page with Show, which runs a frame, and
 * then ask for carets, line ends or links. Tests of drawing go on to Picture.Compose and read the
 * quads of the last entry in Picture.Shots. World, Screen, Log and Picture are static and shared,
 * so the constructor and Dispose reset the world, and tests that change other static state put it
 * back themselves.
 */
using System.Numerics;
using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Engine;

public sealed class TextTests : IDisposable
{
    readonly SceneObject page;

    public TextTests()
    {
        World.Reset();
        Screen.Resize(1600, 900);
        page = Scenes.Active.Add(new SceneObject("Page", new Canvas()));
    }

    public void Dispose() => World.Reset();

    /// <summary>
    /// Puts the label on the page and runs one frame before handing it back, so that callers ask
    /// about lines and carets only after the label has been through a frame at its given size.
    /// </summary>
    Label Show(Label label, float width = 400, float height = 300)
    {
        page.Add(new SceneObject("Text", RectTransform.At(Anchor.UpperLeft, 0, 0, width, height), label));
        World.Frame(0.1f);
        return label;
    }

    [Fact]
    public void Close_pairs_move_together_and_a_narrow_blank_is_narrower()
    {
        // The first check holds only if the pair AV is kerned; the second compares the narrow
        // no-break space U+202F with the ordinary one, U+00A0.
        float Width(string text) => new Label(text, 100).Measure().X;
        Assert.True(Width("AV") < Width("A") + Width("V"));
        Assert.True(Width("1\u202F000") < Width("1\u00A0000"));
    }

    [Fact]
    public void Lines_break_between_words_and_within_one_that_is_too_long()
    {
        var label = new Label("The fog keeps", 50);
        // This width has room for "The fog" but not for "keeps", which gives two lines. The long
        // word has sixteen letters and room for about seven on a line, which gives three.
        var width = new Label("The fog ", 50).Measure().X;
        Assert.Equal(2 * label.Measure().Y, label.Measure(width).Y, 2);
        Assert.Equal(3 * label.Measure().Y, new Label("Donaudampfschiff", 50).Measure(new Label("Donauda", 50).Measure().X).Y, 2);
    }

    [Fact]
    public void Only_paragraphs_are_separated_by_space()
    {
        // The text starts a new line both at the wrap before "keeps" and at the line feed, but
        // only the line feed may add the 16.
        var width = new Label("The fog ", 50).Measure().X;
        float Height(float space) =>
            new Label("The fog keeps\nits hat on", 50) { paragraphSpace = space }
                .Measure(width)
                .Y;
        Assert.Equal(Height(0) + 16, Height(16), 2);
    }

    [Fact]
    public void A_character_that_the_fonts_lack_is_logged_once()
    {
        // The star stands twice in the text, yet Assert.Single accepts just one entry. Log.Written
        // is static, so the listener is taken off again.
        List<string> log = [];
        void Listen(LogLevel level, string text) => log.Add(text);
        Log.Written += Listen;
        new Label("\u2605\u2605", 50).Measure();
        Log.Written -= Listen;
        Assert.Contains("U+2605", Assert.Single(log));
    }

    [Fact]
    public void Many_new_letters_are_spread_over_several_pictures_unless_one_must_be_complete()
    {
        // Adds twenty labels of ten letters, each in a size of its own, so 200 letters that were
        // not drawn before. The calls with 90 and 110 cover sizes 90 to 109 and 110 to 129, which
        // do not overlap.
        void AddTexts(int from)
        {
            for (var size = from; size < from + 20; size++)
                Show(new Label("ABCDEFGHIJ", size), 1600, 900);
        }
        // Composes one picture and returns how many quads its last shot holds, one for each letter
        // drawn.
        int Letters(bool isComplete)
        {
            Picture.Compose(isComplete);
            return Picture.Shots[^1].list.Quads;
        }
        // A static switch that other tests share, which is why the finally block sets it to true
        // again even if a check fails.
        Picture.IsCovered = false;
        try
        {
            AddTexts(90);
            // The first picture must show some of the 200 letters but not all of them; the twenty
            // that follow give the rest time to appear.
            Assert.InRange(Letters(isComplete: false), 10, 190);
            for (var i = 0; i < 20; i++)
                Letters(isComplete: false);
            Assert.Equal(200, Letters(isComplete: false));
            AddTexts(110);
            // With isComplete the 200 letters just added must all be there at once, beside the 200
            // older ones.
            Assert.Equal(400, Letters(isComplete: true));
        }
        finally
        {
            Picture.IsCovered = true;
        }
    }

    /// On one line: its last letter stands as high as its first.
    [Fact]
    public void A_text_that_may_shrink_does_so_before_it_breaks_a_word()
    {
        // At size 50 the width holds only eight of the eleven letters, and smallestSize lets the
        // label go down to 20 to fit them.
        var label = Show(new Label("Recommencer", 50) { smallestSize = 20 }, width: new Label("Recommen", 50).Measure().X);
        Assert.Equal(label.CaretAt(0).Min.Y, label.CaretAt(10).Min.Y);
    }

    [Fact]
    public void The_blank_at_which_a_line_ends_does_not_move_its_letters()
    {
        // Both lines show the same four letters, so their first carets (0 and 5) share an x only
        // if the blank at index 4 is left out when the first line is centred.
        var label = Show(new Label("aaaa aaaa", 50) { horizontal = HorizontalAlignment.Center }, new Label("aaaa aa", 50).Measure().X);
        Assert.Equal(label.CaretAt(5).Center.X, label.CaretAt(0).Center.X, 0.1f);
    }

    [Fact]
    public void Centred_texts_have_no_single_word_on_the_last_line()
    {
        const string text = "Later it costs two hundred gems";
        // Two letters too narrow for the whole text, so "gems" has to wrap. LineEnds()[0] is the
        // index at which the second line starts; when centred, "hundred" must come down with it.
        var width = new Label(text[..^2], 50).Measure().X;
        Assert.Equal("gems", text[Show(new Label(text, 50), width).LineEnds()[0]..]);
        Assert.Equal("hundred gems", text[Show(new Label(text, 50) { horizontal = HorizontalAlignment.Center }, width).LineEnds()[0]..]);
    }

    [Fact]
    public void A_French_mark_never_begins_a_line_and_a_text_that_is_cut_ends_with_dots()
    {
        const string text = "Quelle belle soupe\u00A0!";
        // Only the mark is too wide for the line, but the no-break space ties it to "soupe", so
        // both move down together.
        var label = Show(new Label(text, 50), new Label(text[..^1], 50).Measure().X);
        Assert.Equal("soupe\u00A0!", text[label.LineEnds()[0]..]);

        var word = Show(new Label("aaaaaaaaaaaaaaaaaaaa", 50) { overflow = TextOverflow.Ellipsis }, 200, 60);
        // The last area must be as wide as the dots, and the whole cut line must fill at least
        // half of the 200 without passing it.
        var letters = word.CharacterAreas.ToList();
        Assert.Equal(new Label("…", 50).Measure().X, letters[^1].Size.X, 0.1f);
        Assert.InRange(letters[^1].Max.X - letters[0].Min.X, 100, 200);
    }

    [Fact]
    public void A_link_is_found_on_both_lines_that_it_covers()
    {
        // Indexes count the text without its tags, "See the long poison.", so 5 lies in "the" and
        // 14 in "poison". The shift by 3 moves the point from the caret into the letter. The last
        // check makes sure that the link really spans two lines, the second having the smaller y.
        var label = Show(new Label("See <link=\"7\">the long poison</link>.", 50) { vertical = VerticalAlignment.Top }, width: 260);
        Assert.Null(label.FindLink(label.CaretAt(1).Center));
        Assert.Equal("7", label.FindLink(label.CaretAt(5).Center + new Vector2(3, 0)));
        Assert.Equal("7", label.FindLink(label.CaretAt(14).Center + new Vector2(3, 0)));
        Assert.True(label.CaretAt(14).Min.Y < label.CaretAt(5).Min.Y);
    }

    [Fact]
    public void The_caret_is_found_at_its_own_place()
    {
        // With richText off the tag counts as five ordinary characters. The loop includes
        // characterCount itself, the caret behind the last letter.
        var label = Show(new Label("a <b>\nsecond", 50) { richText = false });
        for (var i = 0; i <= label.characterCount; i++)
            Assert.Equal(i, label.IndexAt(label.CaretAt(i).Center));
    }

    /// <summary>
    /// Only the number of characters is compared. The last case leaves the italic tag open, and it
    /// must vanish all the same.
    /// </summary>
    [Theory]
    [InlineData("a <b>bold</b> word", "a bold word")]
    [InlineData("1 < 2 and <nonsense> stays", "1 < 2 and <nonsense> stays")]
    [InlineData("<b><i>open</b> end", "open end")]
    public void Tags_are_removed_but_other_brackets_stay(string text, string seen) =>
        Assert.Equal(seen.Length, new Label(text).characterCount);

    [Fact]
    public void Lines_follow_the_width_and_letters_appear_one_by_one_in_their_colours()
    {
        var label = Show(new Label("a<color=red>b</color>c abc", 50));
        // Runs a frame and composes, so that changes made to the label just before take effect. A
        // quad has four vertices, so every fourth one gives the colour of a letter.
        uint[] Colours()
        {
            World.Frame(0.1f);
            Picture.Compose(isComplete: true);
            var list = Picture.Shots[^1].list;
            return [.. Enumerable.Range(0, list.Quads).Select(q => list.vertices[q * 4].color)];
        }
        var seen = Colours();
        // Seven characters but six quads, since the blank draws nothing.
        Assert.Equal((6, true, true), (seen.Length, seen[0] != seen[1], seen[0] == seen[2]));
        label.visibleCharacters = 2;
        Assert.Equal(2, Colours().Length);
        // Now only "abc a" fits on a line, so the second word wraps. The blank belongs to the line
        // that it ends, which gives 4 and then 7.
        label.owner.rect!.sizeDelta = new(new Label("abc a", 50).Measure().X, 300);
        World.Frame(0.1f);
        Assert.Equal([4, 7], label.LineEnds());
    }

    [Fact]
    public void A_text_without_changes_allocates_nothing()
    {
        Show(new Label("The same as before", 40) { outline = 0.1f });
        Assert.Equal(0, Memory.CostOf(() => Picture.Compose()));
    }

    /// Its letters need more textures than are kept.
    [Fact]
    public void No_letter_is_missing_in_a_picture_with_very_many()
    {
        // The small A comes first so that it is the one at risk when sixteen sizes of seven huge
        // letters ask for room after it.
        Show(new Label("A", 30));
        for (var size = 300; size < 316; size++)
            Show(new Label("MWOQGHD", size) { wrap = false }, 1600);
        Picture.Compose();
        var list = Picture.Shots[^1].list;
        // Vertices 3 and 1 are opposite corners of the first quad, and its slot picks the texture.
        // The pixels halfway up the letter, from its left to its right edge, must not all be 0.
        var (from, to) = (list.vertices[3].uv, list.vertices[1].uv);
        var letters = list[0].textures[(int)list.vertices[0].slot]!;
        var row = (int)((from.Y + to.Y) / 2 * letters.Height) * letters.Width;
        Assert.Contains(letters.pixels!.AsSpan(row + (int)(from.X * letters.Width), (int)((to.X - from.X) * letters.Width)).ToArray(), p =>
            p > 0
        );
    }
}
