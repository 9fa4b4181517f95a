/*
 * Shows how labels set their text: sizes and typefaces in one exhibit, tags, alignment and tight
 * boxes in the other. Each begins with Page for the camera and canvas, then places labels through
 * At, which measures from the upper left corner like a printed page. The sample texts are chosen
 * for their accents, quotation marks, spaces and length, so a change to them can remove what an
 * exhibit is there to show.
 */
using Tarnwick.Engine;

namespace Tarnwick.Gallery;

static class TextExhibits
{
    static readonly Color cream = Color.Hex("#FFF3D6");
    static readonly Color ink = Color.Hex("#4A2F63");

    /// <summary>
    /// Returns the canvas, to which the exhibit adds its labels.
    /// </summary>
    static SceneObject Page(Color background)
    {
        Scenes.Active.Add(new("Camera", new Camera { background = background }));
        return Scenes.Active.Add(new SceneObject("Page", new Canvas()));
    }

    /// <summary>
    /// Here y counts downwards from the upper edge and is negated for the transform, which counts
    /// upwards. Callers can so add up line heights.
    /// </summary>
    static SceneObject At(float x, float y, float width, float height, Label label)
    {
        var o = new SceneObject("Text", RectTransform.At(Anchor.UpperLeft, x, -y, width, height), label);
        return o;
    }

    /// <summary>
    /// Each size gets a row with two typefaces side by side; below follow a label in two colours
    /// and a paragraph.
    /// </summary>
    [Exhibit("text/sizes")]
    static void Sizes()
    {
        var page = Page(Color.Hex("#3B2F6B"));
        float y = 20;
        // The six sizes sum to 280, so at 1.35 a line y ends at 398, and what follows starts at
        // 418.
        foreach (var size in new[] { 24f, 28, 34, 46, 60, 88 })
        {
            // A box is 1.3 times the size high and the next row starts after 1.35 times, so rows
            // never overlap.
            page.Add(
                At(
                    40,
                    y,
                    760,
                    size * 1.3f,
                    new Label("Tarnwick 1,340 AVAY “Héros”", size)
                    {
                        color = cream,
                        outline = 0.09f,
                        wrap = false,
                    }
                )
            );
            // Has the same top and height as its neighbour but 0.8 of the size. The French words
            // bring accents, a ligature and an apostrophe.
            page.Add(
                At(
                    840,
                    y,
                    740,
                    size * 1.3f,
                    new Label("Où est l'œuf ? 12 345 – çà et là…", size * 0.8f)
                    {
                        color = cream,
                        typeface = Font.Text,
                        wrap = false,
                    }
                )
            );
            y += size * 1.35f;
        }
        page.Add(
            At(
                40,
                y + 20,
                500,
                120,
                new Label("VICTORY", 110)
                {
                    color = Color.Hex("#FFE081"),
                    lowerColor = Color.Hex("#F28C3A"),
                    outline = 0.09f,
                }
            )
        );
        // Wrapping is not turned off here, as the text is far longer than 800 units. Aligned to
        // the top, its first line stays in place however many lines there are.
        page.Add(
            At(
                700,
                y + 20,
                800,
                200,
                new Label(
                    "He counted the stairs, and when he came to the last one there was one more. «Don't mind it», said the door, «it only wants company.»",
                    32
                )
                {
                    color = cream,
                    typeface = Font.Text,
                    vertical = VerticalAlignment.Top,
                }
            )
        );
    }

    /// <summary>
    /// Shows tags inside a text, then the four alignments, then a label that is cut, one that
    /// shrinks and a button's lettering.
    /// </summary>
    [Exhibit("text/rich")]
    static void Rich()
    {
        var page = Page(Color.Hex("#FBE6BE"));
        // A single white pixel serves as the icon, so the exhibit needs no art.
        var icon = new Sprite
        {
            name = "gold",
            texture = Texture.White,
            source = new(0, 0, 1, 1),
            size = new(1, 1),
        };
        // The tags cover bold, links, colour, underline, italics, sprites and relative size. One
        // tag has no meaning, to see that it is printed as it stands. The icons function answers
        // the sprite tag by name, with null for all but "gold".
        page.Add(
            At(
                60,
                40,
                900,
                300,
                new Label(
                    """
                    Deals <b>120 %</b> of attack and may <link="1"><color=#E0588A><u>poison</u></color></link> the foe for <i>three</i> turns. Costs 25 <sprite name="gold"> and <size=150%>courage</size>; <nonsense> stays.
                    """,
                    34
                )
                {
                    color = ink,
                    typeface = Font.Text,
                    vertical = VerticalAlignment.Top,
                    icons = name => name == "gold" ? icon : null,
                }
            )
        );
        // Below the first label, which ends at 340.
        var y = 380f;
        foreach (
            var side in new[]
            {
                HorizontalAlignment.Left,
                HorizontalAlignment.Center,
                HorizontalAlignment.Right,
                HorizontalAlignment.Justified,
            }
        )
        {
            // The column comes from the number of the enum value, not from the order of this loop:
            // a side numbered 1 starts at 60 + 380 = 440. Boxes are 350 wide, which leaves gaps of
            // 30.
            var box = new SceneObject(
                "Box",
                RectTransform.At(Anchor.UpperLeft, 60 + (int)side * 380, -y, 350, 220),
                new Image { color = Color.Hex("#EFD5A6") }
            );
            // Fills the box without insets, so the coloured edges show where each alignment puts
            // its lines.
            box.Add(
                new SceneObject(
                    "Text",
                    RectTransform.Fill(0, 0, 0, 0),
                    new Label("The fog keeps what it was given, and gives back what it was asked for.", 30)
                    {
                        color = ink,
                        typeface = Font.Text,
                        horizontal = side,
                    }
                )
            );
            page.Add(box);
        }
        // The box is 110 high and cannot hold four lines of size 30; a text that needs more room
        // than there is ends in an ellipsis.
        page.Add(
            At(
                60,
                640,
                350,
                110,
                new Label("A text that ends before it is over because nobody had time", 30)
                {
                    color = ink,
                    overflow = TextOverflow.Ellipsis,
                    vertical = VerticalAlignment.Top,
                }
            )
        );
        // With wrapping off the text cannot escape into a second line, so to fit 350 units it has
        // to shrink, from 46 down to 18 at the least.
        page.Add(
            At(
                460,
                640,
                350,
                60,
                new Label("A text that shrinks to fit", 46)
                {
                    color = ink,
                    smallestSize = 18,
                    wrap = false,
                }
            )
        );
        // Only an image with a label on it, without a Button component, to judge outlined
        // lettering on a coloured ground.
        var button = new SceneObject(
            "Button",
            RectTransform.At(Anchor.UpperLeft, 860, -640, 260, 104),
            new Image { color = Color.Hex("#5DBB63") }
        );
        button.Add(
            new SceneObject(
                "Text",
                RectTransform.Fill(0, 0, 0, 0),
                new Label("PLAY", 46)
                {
                    color = cream,
                    outline = 0.09f,
                    horizontal = HorizontalAlignment.Center,
                }
            )
        );
        page.Add(button);
    }
}
