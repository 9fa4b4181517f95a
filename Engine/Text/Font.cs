using System.Reflection;

namespace Tarnwick.Engine;

/// Several font files that complement each other. A character that none of them has is shown as an empty box.
public sealed class Font
{
    readonly FontFile[] files;
    readonly Dictionary<int, (FontFile File, ushort Glyph)> known = [];

    public Font(params FontFile[] files) => this.files = files;

    /// For titles, labels, numbers and buttons.
    public static readonly Font Title = new(Load("LilitaOne"), Load("Nunito-Black"));

    /// For sentences.
    public static readonly Font Text = new(Load("Nunito-Black"));

    static FontFile Load(string name)
    {
        using var stream = Assembly.GetExecutingAssembly().GetManifestResourceStream($"Fonts/{name}.ttf")
            ?? throw new FileNotFoundException($"The font {name} is missing from the program");
        var data = new byte[stream.Length];
        stream.ReadExactly(data);
        return new(data);
    }

    /// In shares of the font size.
    public float Ascent => files[0].Ascent / files[0].UnitsPerEm;
    public float Descent => files[0].Descent / files[0].UnitsPerEm;
    public float CapHeight => files[0].CapHeight / files[0].UnitsPerEm;

    /// Logs a character that no file has, once.
    public (FontFile File, ushort Glyph) Find(int character)
    {
        if (known.TryGetValue(character, out var found))
            return found;
        found = Search(character);
        if (found.Glyph == 0)
            Log.Warning($"The fonts lack the character \"{char.ConvertFromUtf32(character)}\" (U+{character:X4})");
        return known[character] = found;
    }

    (FontFile File, ushort Glyph) Search(int character)
    {
        foreach (var file in files)
            if (file.Find(character) is var glyph && glyph != 0)
                return (file, glyph);
        return (files[^1], 0);
    }

    public bool CanShow(int character) => BlankWidth(character) != null || Search(character).Glyph != 0;

    /// Blank characters have widths of their own, even if the font lacks them.
    public float? BlankWidth(int character) =>
        character switch
        {
            ' ' or '\u00A0' => SpaceWidth,
            // Less would be hidden by the outlines of the letters.
            '\u202F' or '\u2009' => Math.Max(SpaceWidth * 0.6f, 0.17f),
            '\u200B' or '\u00AD' or '\r' => 0,
            '\t' => SpaceWidth * 4,
            _ => null,
        };

    float SpaceWidth => files[0].Advance(files[0].Find(' ')) / files[0].UnitsPerEm;
}
