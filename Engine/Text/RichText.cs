/*
 * Turns marked-up text into plain characters with a style for each, in a single pass by the
 * constructor. At each "<" it offers the text up to the next ">" to Take, which changes the
 * current style, records a link or an icon, or refuses the tag. Opened tags wait on a stack with
 * the style before them, so that closing restores it. Tags that are left open apply to the end of
 * the text.
 */
using System.Text;

namespace Tarnwick.Engine;

/// The style of some characters, relative to the label.
public readonly record struct TextStyle
{
    public Color? Color { get; init; }
    public bool Bold { get; init; }
    public bool Italic { get; init; }
    public bool Underlined { get; init; }

    /// Multiplied with the label's size.
    public float Scale { get; init; }

    /// The number of the link, from 1; 0 is none.
    public int Link { get; init; }
}

/// A parsed text: its characters, the style of each, and the icons. Unknown tags remain as text.
sealed class RichText
{
    /// The placeholder for an icon.
    public const char Icon = '\uFFFC';

    static readonly Dictionary<string, Color> names = new(StringComparer.OrdinalIgnoreCase)
    {
        ["white"] = Color.White,
        ["black"] = Color.Black,
        ["red"] = Color.Hex("#E0588A"),
        ["green"] = Color.Hex("#2F8A57"),
        ["blue"] = Color.Hex("#4CA8EC"),
        ["yellow"] = Color.Hex("#FFC94A"),
        ["orange"] = Color.Hex("#F28C3A"),
        ["grey"] = Color.Hex("#8F88AB"),
        ["gray"] = Color.Hex("#8F88AB"),
        ["purple"] = Color.Hex("#A65BEA"),
    };

    /// <summary>
    /// As long as Styles, index by index; TextLayout relies on this when it looks up the style of a
    /// character.
    /// </summary>
    public string Characters { get; private set; } = "";
    public List<TextStyle> Styles { get; } = [];
    public List<string> Links { get; } = [];

    /// The names of icons by their position in the text.
    public Dictionary<int, string> Icons { get; } = [];

    public RichText(string text, bool tags)
    {
        var characters = new StringBuilder(text.Length);
        // The scale must be set here, as a default style would have scale 0.
        var plain = new TextStyle { Scale = 1 };
        var open = new Stack<(string Name, TextStyle Before)>();
        var style = plain;
        for (var i = 0; i < text.Length; i++)
        {
            // If there is no ">" or Take refuses, only the "<" is added as text and the scan goes
            // on behind it. So in "a < <b>x</b>" the bold tag still works.
            if (
                tags
                && text[i] == '<'
                && text.IndexOf('>', i) is var end and > 0
                && Take(text[(i + 1)..end], characters.Length, open, ref style, out var icon)
            )
            {
                if (icon)
                {
                    characters.Append(Icon);
                    Styles.Add(style);
                }
                i = end;
                continue;
            }
            characters.Append(text[i]);
            Styles.Add(style);
        }
        Characters = characters.ToString();
    }

    bool Take(string tag, int place, Stack<(string, TextStyle)> open, ref TextStyle style, out bool icon)
    {
        icon = false;
        if (tag.StartsWith('/'))
        {
            // A closing tag without an open partner stays as text. This check also ensures that
            // the loop below finds its name before the stack is empty.
            if (!open.Any(o => o.Item1 == tag[1..]))
                return false;
            // Closing an outer tag also closes open tags inside it.
            while (open.Pop() is var (name, before))
            {
                style = before;
                if (name == tag[1..])
                    return true;
            }
        }
        var cut = tag.IndexOfAny(['=', ' ']);
        // "color=red" gives "color" and "red"; "sprite name=coin" gives "sprite" and "name=coin".
        var (word, value) = cut < 0 ? (tag, "") : (tag[..cut], tag[(cut + 1)..].Trim('"', ' '));
        var old = style;
        switch (word)
        {
            case "b":
                style = style with { Bold = true };
                break;
            case "i":
                style = style with { Italic = true };
                break;
            case "u":
                style = style with { Underlined = true };
                break;
            // Only values with "#" go to the parser; others must be in names. If neither matches,
            // the tag falls through to default and stays visible.
            case "color" when Color.TryParse(value.StartsWith('#') ? value : null, out var color) || names.TryGetValue(value, out color):
                style = style with { Color = color };
                break;
            // "150%" and "150" both give 1.5. An inner size replaces the outer one and is not
            // multiplied with it.
            case "size" when float.TryParse(value.TrimEnd('%'), System.Globalization.CultureInfo.InvariantCulture, out var size):
                style = style with { Scale = size / 100 };
                break;
            case "link":
                Links.Add(value);
                style = style with { Link = Links.Count };
                break;
            case "sprite":
                // The constructor appends the placeholder at exactly this position. Returning
                // before the push means that an icon needs no closing tag.
                Icons[place] = value.StartsWith("name=", StringComparison.Ordinal) ? value[5..].Trim('"') : value;
                icon = true;
                return true;
            default:
                return false;
        }
        open.Push((word, old));
        return true;
    }
}
