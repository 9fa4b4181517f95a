/*
 * Composes scenes of controls, text fields, images and layouts out of sprites that Pieces draws
 * from their sources. The small builders return objects that hang nowhere yet, so an exhibit can
 * nest them, keep some in variables and hand them to Stage, which puts them on a canvas in the
 * active scene. Exhibits.Show resets the world before it calls an exhibit, so each one brings its
 * own camera and canvas. What acts on finished objects, such as focus, pointer and scrolling,
 * comes after they are built or is delayed by a fraction of a second.
 */
using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Gallery;

static class InterfaceExhibits
{
    static readonly Color cream = Color.Hex("#FFF3D6");
    static readonly Color ink = Color.Hex("#4A2F63");

    /// <summary>
    /// Things become children of the canvas in the order in which they are passed. The canvas is
    /// returned for callers that want to add more.
    /// </summary>
    static SceneObject Stage(params SceneObject[] things)
    {
        Scenes.Active.Add(new SceneObject("Camera", new Camera { background = Color.Hex("#3B2F6B") }));
        return Scenes.Active.Add(new SceneObject("Canvas", new Canvas()) { things });
    }

    /// <summary>
    /// The name serves twice, for the object and for the sprite, so it must be the name of an SVG
    /// source or Pieces.Get throws. The image comes before the further components, and a null among
    /// those is skipped.
    /// </summary>
    static SceneObject Piece(string name, RectTransform place, params ReadOnlySpan<Component?> more)
    {
        var o = new SceneObject(name, place, new Image { sprite = Pieces.Get(name) });
        foreach (var component in more)
            if (component != null)
                o.Add(component);
        return o;
    }

    /// <summary>
    /// Wrapping is off, so the text stays on one line even where its place is narrower.
    /// </summary>
    static SceneObject Words(string text, RectTransform place, float size, Color color, float outline = 0) =>
        new(
            "Words",
            place,
            new Label(text, size)
            {
                color = color,
                outline = outline,
                horizontal = HorizontalAlignment.Center,
                wrap = false,
            }
        );

    /// <summary>
    /// The colour completes three sprite names: "blue" asks for button-blue, button-blue-hover and
    /// button-blue-pressed, and all of them need a source. The look when off is shared by all
    /// colours.
    /// </summary>
    static SceneObject Press(string color, string text, RectTransform place, bool on = true)
    {
        var button = new Button
        {
            hoverSprite = Pieces.Get($"button-{color}-hover"),
            pressedSprite = Pieces.Get($"button-{color}-pressed"),
            offSprite = Pieces.Get("button-off"),
            interactable = on,
        };
        // The button sits on the same object as its image; the caption is a child and moves with
        // it.
        var o = Piece($"button-{color}", place, button);
        o.Add(Words(text, RectTransform.Fill(0, 0, 0, 10), 42, cream, 0.09f));
        return o;
    }

    /// Buttons in all states, switches, a slider, a text field and a scrolled list.
    [Exhibit("interface/controls")]
    static void Controls()
    {
        // Kept in a variable because the focus is set on it once the stage stands.
        var chosen = Press("blue", "Chosen", RectTransform.At(560, -130, 280, 112));
        var field = Field("Wren", RectTransform.At(250, -130, 280, 88));
        Stage(
            Piece("panel-page", RectTransform.At(0, 0, 1500, 800)),
            Press("green", "Collect", RectTransform.At(250, 250, 280, 112)),
            Press("honey", "Fight", RectTransform.At(560, 250, 280, 112)),
            Press("rose", "Off", RectTransform.At(250, 120, 280, 112), false),
            Press("rose", "Hovered", RectTransform.At(560, 120, 280, 112)),
            Switch(170, -10, false),
            Switch(330, -10, true),
            Slide(560, -10),
            chosen,
            field,
            List()
        );
        // Comes after Stage, when the button is already part of the scene.
        Focus.Set(chosen.Get<Control>(), true);
        // The offset (560, 120) repeats the place of the button "Hovered"; move one and the other
        // must follow. Places count from the middle in units of which 900 make the height of the
        // screen: at 1280x720 a unit is 0.8 pixels, so the pointer lands at (640 + 448, 360 + 96).
        Input.SetPointer(Screen.Size / 2 + new Vector2(560, 120) * (Screen.Size.Y / 900), false);
    }

    /// <summary>
    /// The "off" picture is the ground and the "on" picture covers it completely. The toggle holds
    /// the image of the latter as its mark, so the state decides which of the two is seen.
    /// </summary>
    static SceneObject Switch(float x, float y, bool on)
    {
        var mark = Piece("toggle-on", RectTransform.Fill());
        var toggle = new Toggle { mark = mark.Get<Image>() };
        // Sets the state without telling listeners, as no one has switched anything.
        toggle.SetWithoutNotify(on);
        var o = Piece("toggle-off", RectTransform.At(x, y, 120, 64), toggle);
        o.Add(mark);
        return o;
    }

    /// <summary>
    /// The slider only refers to the rectangles of its fill and knob; they must also be added as
    /// children below to be part of the scene.
    /// </summary>
    static SceneObject Slide(float x, float y)
    {
        // Anchored to both corners, the fill follows the size of the track and stays 8 units
        // smaller each way, which leaves a rim.
        var fill = Piece(
            "bar-green",
            new RectTransform
            {
                anchorMin = Vector2.Zero,
                anchorMax = Vector2.One,
                sizeDelta = new(-8, -8),
            }
        );
        var knob = Piece("knob", RectTransform.At(0, 0, 64, 68));
        var o = Piece(
            "bar-track",
            RectTransform.At(x, y, 280, 36),
            new Slider
            {
                fillRect = fill.rect,
                handleRect = knob.rect,
                value = 0.6f,
            }
        );
        o.Add(fill);
        // The knob hangs in an inset child instead of the track itself, so its way is shorter than
        // the track and its 64 units of width stick out less at the ends.
        o.Add(new SceneObject("Way", RectTransform.Fill(18, 18)) { knob });
        return o;
    }

    /// A selection, the caret in a long line, several lines, and a placeholder.
    [Exhibit("interface/writing")]
    static void Writing()
    {
        var name = Field("Wren of Tarnwick", RectTransform.At(0, 250, 600, 88));
        var letter = Field(
            "Dear Quill,\nthe beans have grown again.\nThey reach the second cloud.",
            RectTransform.At(0, -60, 600, 200),
            true
        );
        Stage(Piece("panel-page", RectTransform.At(0, 0, 900, 800)), name, Field("", RectTransform.At(0, 130, 600, 88)), letter);
        // The mouse draws a selection over two lines.
        var unit = Screen.Size.Y / 900;
        // Both points are given in canvas units from the middle and turned into pixels by the
        // unit. The letter reaches from -160 to 40 in height, so -60 and -110 both lie inside it,
        // on different lines.
        Vector2 from = Screen.Size / 2 + new Vector2(-150, -60) * unit,
            to = Screen.Size / 2 + new Vector2(60, -110) * unit;
        // The press and the move are separate, delayed steps: the pointer goes down at the first
        // point, and then appears at the second while still pressed, which the field sees as a
        // drag.
        letter.Get<InputField>()!.Delay(() => Input.SetPointer(from, true), 0.1f);
        letter.Get<InputField>()!.DelayReal(() => Input.SetPointer(to, true), 0.2f);
    }

    /// <summary>
    /// Builds the label, the hint and the field that drives both. Size and typeface of the two
    /// labels agree, so the hint looks like the text that will replace it. An empty text leaves the
    /// hint to be seen.
    /// </summary>
    static SceneObject Field(string text, RectTransform place, bool multiline = false)
    {
        var label = new Label("", 34)
        {
            color = ink,
            typeface = Font.Text,
            vertical = multiline ? VerticalAlignment.Top : VerticalAlignment.Middle,
        };
        var hint = new Label("Write a name", 34) { color = ink.WithAlpha(0.5f), typeface = Font.Text };
        var field = new InputField
        {
            textComponent = label,
            placeholder = hint,
            characterLimit = 200,
            multiline = multiline,
        };
        // The label starts empty and gets its text through the field, after the two have been
        // connected, and without notice to listeners.
        field.SetTextWithoutNotify(text);
        var o = Piece("input", place, field);
        // The mask cuts off what is longer than the field. Both labels lie inside it and fill it,
        // so they share one area.
        o.Add(
            new SceneObject("Window", RectTransform.Fill(20, 20, multiline ? 20 : 8, 8), new RectMask())
            {
                new SceneObject("Hint", RectTransform.Fill(), hint),
                new SceneObject("Text", RectTransform.Fill(), label),
            }
        );
        return o;
    }

    /// <summary>
    /// Builds a view whose content is higher than its window. Twelve rows of 120 with eleven gaps
    /// of 8 and a padding of 12 above and below make 1552 units, against a list that is 640 high.
    /// </summary>
    static SceneObject List()
    {
        // Anchors and pivot lie at the upper edge, so the rows grow downwards when the SizeFitter
        // sets their height. The width follows the window, as the anchors span it.
        var rows = new SceneObject(
            "Rows",
            new RectTransform
            {
                anchorMin = new(0, 1),
                anchorMax = Vector2.One,
                pivot = new(0.5f, 1),
                sizeDelta = Vector2.Zero,
            },
            new Column
            {
                spacing = 8,
                padding = new(12),
                stretchAcross = true,
            },
            new SizeFitter { verticalFit = FitMode.PreferredSize }
        );
        for (var i = 1; i <= 12; i++)
        {
            // Only the height of 120 is asked for; the width comes from stretchAcross of the
            // column.
            var row = Piece("panel-paper", new(), new LayoutElement { preferred = new(-1, 120) });
            // Rows 3, 6, 9 and 12 get the epic cell, the others the rare one.
            row.Add(Piece(i % 3 == 0 ? "cell-epic" : "cell-rare", RectTransform.At(Anchor.MiddleLeft, 20, 2, 84, 84)));
            // The inset of 120 clears the cell, which reaches from 20 to 104.
            row.Add(Words($"Letter {i}", RectTransform.Fill(120, 20, 0, 4), 34, ink));
            rows.Add(row);
        }
        // Without a size of its own the thumb is just as large as its anchors span, so the
        // scrollbar can place it through the anchors of the rectangle it is given.
        var thumb = Piece(
            "bar-violet",
            new RectTransform
            {
                sizeDelta = Vector2.Zero,
                anchorMin = Vector2.Zero,
                anchorMax = Vector2.One,
            }
        );
        var bar = Piece("bar-track", RectTransform.At(Anchor.MiddleRight, 30, 0, 20, 600), new Scrollbar { handleRect = thumb.rect });
        bar.Add(thumb);
        var view = new ScrollView { content = rows.rect!, verticalScrollbar = bar.Get<Scrollbar>() };
        // The position is a share of the way that the content can scroll, and that way depends on
        // the height the layout gives the rows. The delay lets some frames pass first.
        view.Delay(() => view.verticalNormalizedPosition = 0.7f, 0.1f);
        return new SceneObject("List", RectTransform.At(-360, 0, 600, 640), view)
        {
            Piece("panel-inset", RectTransform.Fill()),
            new SceneObject("Window", RectTransform.Fill(4, 4, 4, 4), new RectMask()) { rows },
            bar,
        };
    }

    /// Stretched between their borders, small, filled, repeated, masked and faded.
    [Exhibit("interface/images")]
    static void Images()
    {
        // Same sprite and size each time, so that only the kind, amount and direction of the fill
        // differ.
        SceneObject Filled(ImageFill fill, float amount, float x, bool reversed = false) =>
            new(
                "Filled",
                RectTransform.At(x, -60, 160, 160),
                new Image
                {
                    sprite = Pieces.Get("portrait"),
                    fill = fill,
                    fillAmount = amount,
                    fillReversed = reversed,
                    preserveAspect = true,
                }
            );
        // The first three show one sprite at 360, 64 and 40 units of width, to see whether its
        // borders keep their shape when little or nothing is left between them. The last two
        // radial fills have the same amount in opposite directions.
        Stage(
            Piece("button-green", RectTransform.At(-560, 260, 360, 112)),
            Piece("button-green", RectTransform.At(-320, 260, 64, 112)),
            Piece("button-green", RectTransform.At(-240, 260, 40, 40)),
            Piece("panel-page", RectTransform.At(0, 260, 360, 220)),
            Piece("ribbon", RectTransform.At(420, 260, 400, 90)),
            Filled(ImageFill.Horizontal, 0.6f, -640),
            Filled(ImageFill.Vertical, 0.6f, -460),
            Filled(ImageFill.Radial, 0.3f, -280),
            Filled(ImageFill.Radial, 0.8f, -100),
            Filled(ImageFill.Radial, 0.8f, 80, true),
            new SceneObject("Stars", RectTransform.At(460, -60, 460, 120), new Image { sprite = Pieces.Get("star-on"), tiled = true }),
            new SceneObject("Window", RectTransform.At(-500, -300, 300, 120), new RectMask())
            {
                Piece("sun", RectTransform.At(40, 20, 260, 260)),
            },
            new SceneObject("Faded", RectTransform.At(0, -300, 300, 120), new CanvasGroup { alpha = 0.4f })
            {
                // The alpha belongs to the group above, so the button and its caption fade
                // together.
                Press("honey", "Faded", RectTransform.Fill()),
            },
            new SceneObject(
                "Grey",
                RectTransform.At(400, -300, 128, 128),
                new Image { sprite = Pieces.Get("cell-legendary"), effect = new(0, 0, 0, 1) }
            ),
            new SceneObject("Turned", RectTransform.At(620, -300, 160, 112), new Image { sprite = Pieces.Get("button-blue") })
            {
                localRotation = 20,
            }
        );
    }

    /// A column of rows with fixed, flexible and shrinking children.
    [Exhibit("interface/layouts")]
    static void Layouts()
    {
        // The colours are passed as text because each box gets an image without a sprite, just a
        // coloured area.
        SceneObject Box(string color, float width, float height) =>
            new("Box", RectTransform.At(0, 0, width, height), new Image { color = Color.Hex(color) });
        SceneObject Text(string text) => new("Text", new Label(text, 30) { color = ink, typeface = Font.Text });
        SceneObject Line(Stack stack, params SceneObject[] things) => new("Line", stack) { things };
        // Five columns of 84 with four gaps of 10 take 460 units, which fit into the 648 that the
        // page leaves between its paddings. Eight cells make a row of five and a row of three.
        var grid = new SceneObject(
            "Grid",
            new GridLayout
            {
                cellSize = new(84, 84),
                spacing = new(10, 10),
                constraint = GridConstraint.FixedColumnCount,
                constraintCount = 5,
            }
        );
        for (var i = 0; i < 8; i++)
            grid.Add(Piece(i % 2 == 0 ? "cell-common" : "cell-uncommon", new()));
        Stage(
            new SceneObject(
                "Page",
                RectTransform.At(-320, 0, 760, 760),
                new Image { sprite = Pieces.Get("panel-page") },
                new Column
                {
                    padding = new(56),
                    spacing = 20,
                    childAlignment = Anchor.UpperCenter,
                }
            )
            {
                // Longer than one line of the page, so its height follows from the width that the
                // column gives it, and the lines below shift accordingly.
                Text("A text takes the height that it needs in the width it has got, and what follows moves down."),
                Line(new Row { spacing = 16 }, Box("#5DBB63", 90, 60), Text("grows with its words"), Box("#E0588A", 90, 60)),
                new SceneObject("Shared", new Row { spacing = 16, stretchAlong = true }, new LayoutElement { preferred = new(640, 60) })
                {
                    // The boxes ask for 10 units each. The row is 640 wide and has two gaps of 16,
                    // so 608 are left for the three, and what they get beyond 10 comes from
                    // stretchAlong.
                    Box("#4CA8EC", 10, 60),
                    Box("#4CA8EC", 10, 60),
                    Box("#4CA8EC", 10, 60),
                },
                grid,
            },
            new SceneObject(
                "Fitted",
                RectTransform.At(420, 200, 10, 10),
                new Image { sprite = Pieces.Get("tooltip") },
                new Column { padding = new(30, 30, 24, 30), spacing = 8 },
                new SizeFitter { horizontalFit = FitMode.PreferredSize, verticalFit = FitMode.PreferredSize }
            )
            {
                // The object around it starts at 10 by 10, so the size that is seen comes from
                // this label and the padding, by way of the SizeFitter.
                new SceneObject("Text", new Label("As large as\nwhat it says", 34) { color = cream }),
            },
            new SceneObject("Frame", RectTransform.At(420, -160, 500, 260), new Image { color = Color.Hex("#1B1E3F") })
            {
                // The frame is 500 by 260. At 16:9 the full height needs a width of about 462, so
                // the picture touches above and below and leaves about 19 units free at each side.
                new SceneObject(
                    "Picture",
                    new Image { sprite = Pieces.Get("backdrop") },
                    new AspectFitter { aspectRatio = 16 / 9f, aspectMode = AspectMode.FitInParent }
                ),
            }
        );
    }
}
