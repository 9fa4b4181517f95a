using System.Reflection;

namespace Tarnwick.Engine;

/// A family of font files that fill each other's gaps. A character that none of them has is shown as an empty box.
public sealed class Font
{
    readonly FontFile[] files;
    readonly Dictionary<int, (FontFile File, ushort Glyph)> known = [];

    public Font(params FontFile[] files) => this.files = files;

    /// For titles, labels, numbers and buttons.
    public static readonly Font Title = new(Load("LilitaOne"), Load("LilitaOne-Ext"), Load("Nunito-Black"), Load("Nunito-Black-Ext"));

    /// For sentences.
    public static readonly Font Text = new(Load("Nunito-Black"), Load("Nunito-Black-Ext"));

    static FontFile Load(string name)
    {
        using var stream = Assembly.GetExecutingAssembly().GetManifestResourceStream($"Fonts/{name}.ttf")
            ?? throw new FileNotFoundException($"The font {name} is missing from the program");
        var data = new byte[stream.Length];
        stream.ReadExactly(data);
        return new(data);
    }

    /// Heights as shares of the font size.
    public float Ascent => files[0].Ascent / files[0].UnitsPerEm;
    public float Descent => files[0].Descent / files[0].UnitsPerEm;
    public float CapHeight => files[0].CapHeight / files[0].UnitsPerEm;

    public (FontFile File, ushort Glyph) Find(int character)
    {
        if (known.TryGetValue(character, out var found))
            return found;
        found = (files[0], 0);
        foreach (var file in files)
            if (file.Find(character) is var glyph && glyph != 0)
            {
                found = (file, glyph);
                break;
            }
        return known[character] = found;
    }

    public bool CanShow(int character) => Find(character).Glyph != 0 || BlankWidth(character) != null;

    /// Blank characters have a width of their own, whether the font knows them or not.
    public float? BlankWidth(int character) =>
        character switch
        {
            ' ' or '\u00A0' => SpaceWidth,
            // The rim of letters covers what is less.
            '\u202F' or '\u2009' => Math.Max(SpaceWidth * 0.6f, 0.17f),
            '\u200B' or '\u00AD' or '\r' => 0,
            '\t' => SpaceWidth * 4,
            _ => null,
        };

    float SpaceWidth => files[0].Advance(files[0].Find(' ')) / files[0].UnitsPerEm;
}
