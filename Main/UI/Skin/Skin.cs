using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.UI;

/// The colours, and the parts of which screens are made. Places are measured from the upper left corner of the parent; a screen has 1600 by
/// 900 points.
public static partial class Skin
{
    public static readonly Color Night = Color.Hex("#1B1E3F");
    public static readonly Color Dusk = Color.Hex("#3B2F6B");
    public static readonly Color Plum = Color.Hex("#6A3D8F");
    public static readonly Color Rose = Color.Hex("#E0588A");
    public static readonly Color Ember = Color.Hex("#F28C3A");
    public static readonly Color Honey = Color.Hex("#FFC94A");
    public static readonly Color Leaf = Color.Hex("#5DBB63");
    public static readonly Color Sky = Color.Hex("#5AB8F0");
    public static readonly Color Outline = Color.Hex("#2A1B3D");
    public static readonly Color Cream = Color.Hex("#FFF3D6");
    public static readonly Color Ink = Color.Hex("#4A2F63");
    public static readonly Color Brown = Color.Hex("#8C5A4E");
    public static readonly Color Gain = Color.Hex("#2F8A57");
    public static readonly Color Dim = Night.WithAlpha(0.77f);
    public static readonly Color Lent = Color.Hex("#8FE3FF");

    public static RectTransform At(float x, float y, float width, float height) => RectTransform.At(Anchor.UpperLeft, x, -y, width, height);

    /// From the upper right corner.
    public static RectTransform AtRight(float x, float y, float width, float height) =>
        RectTransform.At(Anchor.UpperRight, -x, -y, width, height);

    public static RectTransform AtBottom(float x, float y, float width, float height) =>
        RectTransform.At(Anchor.LowerLeft, x, y, width, height);

    public static RectTransform AtBottomRight(float x, float y, float width, float height) =>
        RectTransform.At(Anchor.LowerRight, -x, y, width, height);

    /// Along the lower edge, narrower than the parent by <paramref name="inset"/>.
    public static RectTransform Foot(float inset, float y, float height) =>
        new()
        {
            anchorMin = new(0, 0),
            anchorMax = new(1, 0),
            pivot = new(0.5f, 0),
            sizeDelta = new(-inset, height),
            anchoredPosition = new(0, y),
        };

    public static RectTransform Middle(float width, float height, float x = 0, float y = 0) => RectTransform.At(x, -y, width, height);

    public static SceneObject Art(string piece, RectTransform rect, params ReadOnlySpan<Component?> more) =>
        new(piece, [rect, new Piece(piece) { raycastTarget = false }, .. more]);

    /// Text with a dark outline, for pictures. With <paramref name="smallest"/> it shrinks to fit its place.
    public static Label Words(
        string text,
        float size,
        Color? color = null,
        bool wrap = true,
        float smallest = 0,
        HorizontalAlignment align = HorizontalAlignment.Center
    )
    {
        var words = Print(text, size, color ?? Cream, wrap, smallest, align);
        words.outline = Math.Max(2.5f / size, 0.09f);
        return words;
    }

    /// Text on paper, without an outline.
    public static Label Print(
        string text,
        float size,
        Color? color = null,
        bool wrap = true,
        float smallest = 0,
        HorizontalAlignment align = HorizontalAlignment.Center
    ) =>
        new(text, size)
        {
            color = color ?? Ink,
            wrap = wrap,
            smallestSize = smallest,
            horizontal = align,
        };

    /// Longer text on paper.
    public static Label Sentence(
        string text,
        float size = 30,
        Color? color = null,
        float smallest = 0,
        HorizontalAlignment align = HorizontalAlignment.Center
    ) =>
        new(text, size)
        {
            color = color ?? Brown,
            typeface = Font.Text,
            lineHeight = 1.1f,
            smallestSize = smallest,
            horizontal = align,
        };

    public static SceneObject Text(Label label, RectTransform rect, string? key = null) =>
        new("Text", rect, label, key == null ? null : new TextLocalizer(key));

    internal static string Look(Tone tone) =>
        tone switch
        {
            Tone.Green => "button-green",
            Tone.Honey => "button-honey",
            Tone.Blue => "button-blue",
            Tone.Rose => "button-rose",
            _ => "button-off",
        };

    /// Gives a button the pictures of a tone for all its states.
    internal static void Dress(Control control, Piece picture, Tone tone)
    {
        var look = Look(tone);
        picture.Name = look;
        // A disabled button stays grey.
        if (control.interactable)
            picture.overrideSprite = null;
        control.hoverSprite = null;
        control.pressedSprite = null;
        Pieces.Get("button-off", sprite => control.offSprite = sprite);
        if (tone == Tone.Off)
            return;
        Pieces.Get(look + "-hover", sprite => control.hoverSprite = sprite);
        Pieces.Get(look + "-pressed", sprite => control.pressedSprite = sprite);
    }

    /// Dresses the two answers to a question. Enter gives the safe one, and the other only if the player has led the keys to it.
    public static void Choices(SceneObject safe, SceneObject other)
    {
        Answer(safe, true);
        Answer(other, false);

        static void Answer(SceneObject answer, bool isSafe)
        {
            var button = answer.Need<Button>();
            Dress(button, answer.Need<Piece>(), isSafe ? Tone.Green : Tone.Rose);
            (button.isMain, button.isDear, button.isAside) = (isSafe, !isSafe, !isSafe);
        }
    }

    /// A button with the text of a key.
    public static SceneObject Button(string key, Tone tone, Action press, RectTransform rect, float size = 42, string icon = "") =>
        Button(key, tone, press, rect, out _, size, icon);

    public static SceneObject Button(
        string key,
        Tone tone,
        Action press,
        RectTransform rect,
        out Label label,
        float size = 42,
        string icon = ""
    )
    {
        label = Words("", size, smallest: size * 0.6f);
        var picture = new Piece(Look(tone));
        var face = new SceneObject("Face", RectTransform.Fill(20, 20, 0, 10));
        // Icons with a folder show things, which need more room than signs.
        var wide = size * (icon.Contains('/') ? 1.4f : 1.3f);
        if (icon.Length > 0 && key.Length == 0)
            face.Add(
                new SceneObject(
                    "Icon",
                    RectTransform.At(0, 0, wide * 1.04f, wide * 1.04f),
                    new Piece(icon) { raycastTarget = false, preserveAspect = true }
                )
            );
        else
        {
            if (icon.Length > 0)
            {
                // Centres icon and text together.
                face.Add(new Row { childAlignment = Anchor.MiddleCenter, spacing = size * 0.3f });
                face.Add(
                    new SceneObject(
                        "Icon",
                        RectTransform.At(0, 0, wide, wide),
                        new Piece(icon) { raycastTarget = false, preserveAspect = true },
                        new LayoutElement { min = new(wide) }
                    )
                );
            }
            face.Add(new SceneObject("Label", RectTransform.Fill(), label, key.Length > 0 ? new TextLocalizer(key) : null));
        }
        var button = new Button(press);
        Dress(button, picture, tone);
        return new(key.Length > 0 ? key : icon, rect, picture, button, new GenericButtonSFX(GenericButtonSfxEnum.Action)) { face };
    }

    /// A small dark button with an icon and a text below it.
    public static SceneObject Tile(string icon, string key, Action press, RectTransform rect) => Tile(icon, key, press, rect, out _);

    public static SceneObject Tile(string icon, string key, Action press, RectTransform rect, out Label label)
    {
        label = Words("", 25, smallest: 16, wrap: false);
        var side = Math.Min(80, rect.sizeDelta.Y - 34);
        return new(key, rect, new Piece("panel-dusk"), new Button(press), new GenericButtonSFX(GenericButtonSfxEnum.Open))
        {
            new SceneObject(
                "Icon",
                RectTransform.At(Anchor.UpperCenter, 0, -6, side, side),
                new Piece(icon) { raycastTarget = false, preserveAspect = true }
            ),
            Text(
                label,
                new()
                {
                    anchorMin = new(0, 0),
                    anchorMax = new(1, 0),
                    pivot = new(0.5f, 0),
                    sizeDelta = new(-16, 34),
                    anchoredPosition = new(0, 5),
                },
                key.Length > 0 ? key : null
            ),
        };
    }

    /// A window with its title on a ribbon. With <paramref name="closes"/> it has a cross that closes its popup.
    /// Names of players and guilds use "ribbon-blue".
    public static SceneObject Window(
        string name,
        RectTransform rect,
        Label? title = null,
        bool closes = false,
        string look = "panel-page",
        string ribbon = "ribbon"
    )
    {
        var window = new SceneObject(name, rect, new WindowMotion())
        {
            Art("shadow", RectTransform.Fill(-36, -36, -24, -48)),
            new SceneObject("Paper", RectTransform.Fill(), new Piece(look)),
        };
        // The ribbon has a minimum width for long titles.
        if (title != null)
            window.Add(Ribbon(title, Math.Max(rect.sizeDelta.X * 0.62f, Math.Clamp(rect.sizeDelta.X * 0.77f, 420, 560)), ribbon));
        if (closes)
            window.Add(Cross(Corner));
        return window;
    }

    /// The ribbon at the upper edge of a window.
    public static SceneObject Ribbon(Label title, float width, string look = "ribbon")
    {
        title.smallestSize = 30;
        return new("Ribbon", RectTransform.At(Anchor.UpperCenter, 0, 44, width, 100))
        {
            Art(look, RectTransform.Fill()),
            new SceneObject("Title", RectTransform.Fill(75, 75, 8, 18), title),
        };
    }

    /// The place of the cross of a window.
    public static RectTransform Corner => RectTransform.At(Anchor.UpperRight, 26, 30, 88, 84);

    /// The page of a menu that has its tabs at the left.
    public static SceneObject Page(params ReadOnlySpan<SceneObject?> content) =>
        new SceneObject("Page", RectTransform.Fill(324, 24, 116, 20))
        {
            Art("shadow", RectTransform.Fill(-36, -36, -24, -48)),
            new SceneObject("Paper", RectTransform.Fill(), new Piece("panel-page")),
        }.With(content);

    /// A cross that closes its popup.
    public static SceneObject Cross(RectTransform rect, float size = 30)
    {
        var cross = CloseButton("", Tone.Rose, rect, size, "sign-close");
        cross.Need<Button>().isWayOut = true;
        return cross;
    }

    /// A button that closes its popup, if Escape would. Enter presses a green one.
    public static SceneObject CloseButton(string key, Tone tone, RectTransform rect, float size = 42, string icon = "")
    {
        SceneObject? made = null;
        made = Button(key, tone, () => made?.GetAbove<BasePopup>()?.Dismiss(), rect, size, icon);
        made.Need<Button>().isMain = tone == Tone.Green;
        // The closing window has a sound of its own.
        made.Get<GenericButtonSFX>()!.sound = GenericButtonSfxEnum.None;
        return made;
    }

    /// A frame with round corners around a picture.
    public static SceneObject Framed(RectTransform rect, params ReadOnlySpan<SceneObject?> picture) =>
        new("Picture", rect)
        {
            new SceneObject("Window", RectTransform.Fill(7, 7, 7, 7), new RectMask()).With(picture),
            Art("panel-frame", RectTransform.Fill()),
        };

    /// A progress bar in "green", "honey", "blue" or "violet". With <paramref name="runs"/> it can animate changes.
    public static ProgressBar Bar(string look, RectTransform rect, bool runs = false)
    {
        var fill = new Piece("bar-" + look) { raycastTarget = false };
        var target = runs ? new Piece("bar-" + look) { raycastTarget = false, color = Color.White.WithAlpha(0.45f) } : null;
        var bar = new ProgressBar { fill = fill, target = target };
        var made = new SceneObject("Bar", rect, new Piece("bar-track") { raycastTarget = false }, bar);
        if (target != null)
            made.Add(new SceneObject("Target", RectTransform.Fill(4, 4, 4, 4), target) { Active = false });
        made.Add(new SceneObject("Fill", RectTransform.Fill(4, 4, 4, 4), fill));
        return bar;
    }

    public static SceneObject Bar(string look, RectTransform rect, out ProgressBar bar, bool runs = false) =>
        (bar = Bar(look, rect, runs)).owner;

    public static SceneObject Slider(RectTransform rect, out Slider slider, string look = "green")
    {
        SceneObject fill =
                new(
                    "Fill",
                    new RectTransform
                    {
                        anchorMin = new(0),
                        anchorMax = new(1),
                        sizeDelta = new(-8, -8),
                    },
                    new Piece("bar-" + look) { raycastTarget = false }
                ),
            knob = new("Knob", Middle(68, 72), new Piece("knob"));
        slider = new() { fillRect = fill.rect, handleRect = knob.rect };
        return new("Slider", rect, new Piece("bar-track") { touchMargin = 26 }, slider, new SliderSFX())
        {
            fill,
            new SceneObject("Way", RectTransform.Fill(18, 18)) { knob },
        };
    }

    /// An invisible button.
    public static SceneObject Area(string name, RectTransform rect, Action press) =>
        new(name, rect, new Image { color = Color.Clear }, new Button(press) { isSoft = false });

    /// Lies over a number, which a press copies.
    public static SceneObject Copier(RectTransform rect, Action copy)
    {
        var made = Area("Copy", rect, copy);
        made.Need<Button>().isAside = true;
        return made;
    }
}
