using System.Globalization;

namespace Tarnwick.Engine;

/// A colour of four values from 0 to 1, not premultiplied by its alpha.
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1);
    public static readonly Color Black = new(0, 0, 0);
    public static readonly Color Clear = new(0, 0, 0, 0);

    /// #RGB, #RRGGBB or #RRGGBBAA; the # is optional.
    public static bool TryParse(string? text, out Color color)
    {
        color = White;
        var hex = text.AsSpan().TrimStart('#');
        if (hex.Length is not (3 or 6 or 8) || !uint.TryParse(hex, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var value))
            return false;
        color = hex.Length switch
        {
            3 => new((value >> 8) / 15f, (value >> 4 & 15) / 15f, (value & 15) / 15f),
            6 => new((value >> 16) / 255f, (value >> 8 & 255) / 255f, (value & 255) / 255f),
            _ => new((value >> 24) / 255f, (value >> 16 & 255) / 255f, (value >> 8 & 255) / 255f, (value & 255) / 255f),
        };
        return true;
    }

    /// For colours written in code.
    public static Color Hex(string text) => TryParse(text, out var color) ? color : throw new FormatException($"\"{text}\" is no colour");

    public Color WithAlpha(float alpha) => this with { A = alpha };

    public static Color Lerp(Color from, Color to, float share) =>
        new(
            from.R + (to.R - from.R) * share,
            from.G + (to.G - from.G) * share,
            from.B + (to.B - from.B) * share,
            from.A + (to.A - from.A) * share
        );

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    /// The colour of a vertex: four bytes, premultiplied by alpha. A share of <paramref name="glow"/> adds light instead of covering what
    /// lies behind.
    public uint Pack(float glow = 0)
    {
        var alpha = Math.Clamp(A, 0, 1);
        return Byte(R * alpha) | Byte(G * alpha) << 8 | Byte(B * alpha) << 16 | Byte(alpha * (1 - glow)) << 24;
    }

    /// Four bytes, not premultiplied.
    public uint PackPlain() => Byte(R) | Byte(G) << 8 | Byte(B) << 16 | Byte(A) << 24;

    static uint Byte(float share) => (uint)(Math.Clamp(share, 0, 1) * 255 + 0.5f);
}
