using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

public static partial class Skin
{
    /// A market stall with an awning and a name. Its offers go into <paramref name="goods"/>.
    public static SceneObject Stall(RectTransform rect, Label name, Color awning, out SceneObject goods, Color? cloth = null)
    {
        const float stripes = 112;
        var wide = rect.sizeDelta.X;
        // Scales the stripes to fit a whole number of them.
        var count = MathF.Max(1, MathF.Round(wide / stripes));
        var roof = new SceneObject("Awning", RectTransform.At(Anchor.UpperCenter, 0, 44, wide + 12, 112));
        for (var i = 0; i < count; i++)
        {
            RectTransform Place() =>
                new()
                {
                    anchorMin = new(i / count, 0),
                    anchorMax = new((i + 1) / count, 1),
                    sizeDelta = default,
                };
            roof.Add(new SceneObject("Stripe", Place(), new Piece("awning") { raycastTarget = false, color = awning }));
            roof.Add(Art("awning-light", Place()));
        }
        name.smallestSize = 22;
        name.wrap = false;
        var board = Math.Min(wide - 8, name.Measure().X + 110);
        // A long name stands in two lines on the board of a narrow stall.
        name.wrap = board == wide - 8;
        goods = new("Goods", RectTransform.Fill(24, 24, 72, 44));
        return new("Stall", rect)
        {
            Art("shadow", RectTransform.Fill(-30, -30, -30, -48)),
            Art("stall", RectTransform.Fill()),
            cloth is { } colour
                ? new SceneObject("Cloth", RectTransform.Fill(28, 28, 18, 46), new Image { color = colour, raycastTarget = false })
                : null,
            goods,
            roof,
            new SceneObject(
                "Board",
                RectTransform.At(Anchor.UpperCenter, 0, 20, board, 88),
                new Piece("stall-board") { raycastTarget = false }
            )
            {
                new SceneObject("Name", RectTransform.Fill(40, 40, 14, 8), name),
            },
        };
    }

    /// A label on a corner, as long as its text.
    public static SceneObject Sticker(RectTransform rect, Label words) =>
        new(
            "Sticker",
            rect,
            new Piece("sticker-new") { raycastTarget = false },
            new Row { padding = new(18, 32, 4, 8), childAlignment = Anchor.MiddleCenter },
            new SizeFitter { horizontalFit = FitMode.PreferredSize }
        )
        {
            new SceneObject("Words", Middle(80, 40), words),
        };

    /// A text with an icon in a sunken field.
    public static SceneObject Recess(string icon, Label words, RectTransform rect)
    {
        var high = rect.sizeDelta.Y;
        (words.wrap, words.smallestSize) = (false, 18);
        return new("Recess", rect, new Piece("panel-inset") { raycastTarget = false })
        {
            Art(icon, RectTransform.At(Anchor.MiddleLeft, 10, 0, high * 0.85f, high * 0.85f)),
            new SceneObject("Words", RectTransform.Fill(high + 4, 14), words),
        };
    }
}
