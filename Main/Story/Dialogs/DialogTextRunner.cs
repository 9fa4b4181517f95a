/*
 * Reveals the text of a label by limiting its visible characters, at once or by character, word or
 * line. The caller picks a runner with For and hands it a text with SetText. On each frame
 * DoUpdate counts the delays that have passed, and Next shows the pieces counted so far, as long
 * as HasNext is true. The progressive base class keeps the time, while its subclasses only tell
 * where pieces end.
 */
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Story;

/// Shows a text all at once. Its subclasses show it piece by piece.
public class DialogTextRunner(Label textContainer)
{
    protected readonly Label textContainer = textContainer;

    public static DialogTextRunner For(DialogTextMode mode, Label text) =>
        mode switch
        {
            DialogTextMode.WORD_BY_WORD => new WordByWordTextRunner(text),
            DialogTextMode.LINE_BY_LINE => new LineByLineTextRunner(text),
            DialogTextMode.CHARACTER_BY_CHARACTER => new CharByCharTextRunner(text),
            _ => new(text),
        };

    public virtual void SetText(string text, float nextDelayTime)
    {
        textContainer.text = text;
        textContainer.visibleCharacters = int.MaxValue;
    }

    public virtual void Next() { }

    /// True until one delay after the text is complete.
    public virtual bool HasNext() => false;

    public virtual void DoUpdate(float deltaTime) { }

    public virtual void DisplayFull() { }
}

/// Shows one more piece of the text after each delay. Subclasses tell how many characters are visible after each piece.
public abstract class ProgressiveDialogRunner(Label textContainer) : DialogTextRunner(textContainer)
{
    /// <summary>
    /// Visible characters after each piece, in rising order. "Hi you" by words gives 2 and 6.
    /// </summary>
    int[] ends = [];
    /// <summary>
    /// Pieces that are due by time; shownTextIndex follows when Next runs.
    /// </summary>
    int currentTextIndex;
    int shownTextIndex;
    float nextDelayTime;
    float elapsedTime;
    bool shouldGoNext = true;

    protected abstract IEnumerable<int> EndsOfPieces();

    public override void SetText(string text, float nextDelayTime)
    {
        base.SetText(text, nextDelayTime);
        // Must come after base.SetText, since the subclasses measure the text in the label.
        ends = [.. EndsOfPieces()];
        this.nextDelayTime = nextDelayTime;
        elapsedTime = 0;
        currentTextIndex = 0;
        shownTextIndex = 0;
        MaxVisible = 0;
        if (nextDelayTime > 0)
            return;
        // Without a delay the text is shown at once.
        DisplayFull();
        shownTextIndex = ends.Length + 1;
    }

    public override void DoUpdate(float deltaTime)
    {
        elapsedTime += deltaTime;
        if (elapsedTime < nextDelayTime || nextDelayTime <= 0)
            return;
        // A slow frame can cover several delays: with a delay of 0.1 and 0.25 elapsed, two pieces
        // become due and about 0.05 is carried over.
        var pieces = (int)(elapsedTime / nextDelayTime);
        currentTextIndex += pieces;
        elapsedTime -= pieces * nextDelayTime;
        shouldGoNext = true;
    }

    public override bool HasNext() => shownTextIndex <= ends.Length;

    public override void Next()
    {
        if (!shouldGoNext)
            return;
        shouldGoNext = false;
        MaxVisible = shownTextIndex = currentTextIndex;
    }

    /// <summary>
    /// Leaves shownTextIndex behind, so HasNext remains true until a further delay has passed and
    /// Next has run.
    /// </summary>
    public override void DisplayFull() => MaxVisible = currentTextIndex = ends.Length;

    /// <summary>
    /// Takes a number of pieces, which may exceed the length. With ends 2 and 6, one piece shows 2
    /// characters and two pieces show everything.
    /// </summary>
    int MaxVisible
    {
        set =>
            textContainer.visibleCharacters =
                value <= 0 ? 0
                : value < ends.Length ? ends[value - 1]
                : int.MaxValue;
    }
}

public sealed class CharByCharTextRunner(Label textContainer) : ProgressiveDialogRunner(textContainer)
{
    protected override IEnumerable<int> EndsOfPieces() => Enumerable.Range(1, textContainer.characterCount);
}

public sealed class WordByWordTextRunner(Label textContainer) : ProgressiveDialogRunner(textContainer)
{
    protected override IEnumerable<int> EndsOfPieces()
    {
        var words = textContainer.characters;
        // i counts characters, so a word ends at i if the character before it is not blank and the
        // next is blank or missing.
        for (var i = 1; i <= words.Length; i++)
            if (!char.IsWhiteSpace(words[i - 1]) && (i == words.Length || char.IsWhiteSpace(words[i])))
                yield return i;
    }
}

public sealed class LineByLineTextRunner(Label textContainer) : ProgressiveDialogRunner(textContainer)
{
    protected override IEnumerable<int> EndsOfPieces() => textContainer.LineEnds();
}
