/*
 * Builds an input field from a typed label and a hint label, both inside a mask that cuts off what
 * exceeds the field. It also filters the letters by the font and tells the user when a letter is
 * left out.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A text field in which long texts scroll.
public static class TextInput
{
    public static SceneObject Create(
        RectTransform rect,
        out InputField input,
        string hintKey = "",
        bool multiline = false,
        float left = 30,
        float right = 30,
        float size = 32
    )
    {
        Label typed = Skin.Print("", size, align: HorizontalAlignment.Left, wrap: multiline),
            hint = Skin.Print("", size, Skin.Brown.WithAlpha(0.6f), align: HorizontalAlignment.Left, wrap: multiline);
        (typed.typeface, hint.typeface) = (Font.Text, Font.Text);
        // Tags are shown as they are typed.
        typed.richText = false;
        hint.smallestSize = size * 0.6f;
        if (multiline)
            (typed.vertical, hint.vertical) = (VerticalAlignment.Top, VerticalAlignment.Top);
        input = new()
        {
            textComponent = typed,
            placeholder = hint,
            multiline = multiline,
        };
        // Drops characters that the font lacks.
        var field = input;
        // The lambdas use the local field because C# does not let them capture an out parameter.
        // Secret fields and line breaks pass without asking the font.
        input.accepts = letter => field.isSecret || letter == '\n' || Font.Text.CanShow(letter);
        // The flag tells the two reasons apart: the character limit was reached, or the letter was
        // refused.
        input.onLeftOut.Add(isFull =>
        {
            if (isFull)
                PopupManager.NotifyUserLoca("NAME_IS_FULL", $"{field.characterLimit}");
            else
                PopupManager.NotifyUserLoca("LETTER_IS_UNKNOWN");
        });
        var edge = multiline ? 18 : 8;
        return new("Input", rect, new Piece("input"), input)
        {
            new SceneObject("Words", RectTransform.Fill(left, right, edge, edge + 4), new RectMask())
            {
                new SceneObject("Hint", RectTransform.Fill(3, 3), hint, hintKey.Length > 0 ? new TextLocalizer(hintKey) : null),
                new SceneObject("Typed", RectTransform.Fill(3, 3), typed),
            },
        };
    }
}
