/*
 * Lays out a label and an item's icon side by side; Create builds the row once, and Init can then
 * be called again to show another item.
 */
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// A text followed by the icon of an item.
public sealed class TextIcon : Component
{
    public required LoadedImage icon;
    public required Label text;

    public void Init(ItemData? item, string words)
    {
        // A null item passes on a null reference, while the words are still set.
        icon.LoadIcon(item?.iconRef);
        text.text = words;
    }

    public static SceneObject Create(RectTransform rect, Label words, out TextIcon made)
    {
        words.wrap = false;
        // The height of the row serves as both sides, which keeps the icon square.
        var picture = LoadedImage.Create(Skin.Middle(rect.sizeDelta.Y, rect.sizeDelta.Y), out var icon);
        return new(
            "Text and icon",
            rect,
            made = new() { icon = icon, text = words },
            new Row { spacing = 10, childAlignment = Anchor.MiddleLeft }
        )
        {
            new SceneObject("Text", Skin.Middle(100, rect.sizeDelta.Y), words),
            picture,
        };
    }
}
