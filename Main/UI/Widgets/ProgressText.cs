using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// Texts such as "3/10", coloured by whether the maximum is reached.
public static class ProgressUtils
{
    /// Colours the maximum, and the value too once it is reached. −1 means that the value is unknown.
    public static string GetText(long value, long max, string hex) =>
        value switch
        {
            -1 => $"???<color=#{hex}>/{Big(max)}</color>",
            _ when value < max => $"{Big(value)}<color=#{hex}>/{Big(max)}</color>",
            _ => $"<color=#{hex}>{Big(value)}/{Big(max)}</color>",
        };

    /// Colours the value instead.
    public static string GetInverseText(long value, long max, string hex) =>
        value switch
        {
            -1 => $"<color=#{hex}>???/{Big(max)}</color>",
            _ when value < max => $"<color=#{hex}>{Big(value)}</color>/{Big(max)}",
            _ => $"<color=#{hex}>{Big(value)}/{Big(max)}</color>",
        };

    public static string GetText(long value, long max, Color color) => GetText(value, max, Hex(color));

    public static string GetInverseText(long value, long max, Color color) => GetInverseText(value, max, Hex(color));

    internal static string Hex(Color color) => $"{Part(color.R):X2}{Part(color.G):X2}{Part(color.B):X2}";

    static int Part(float share) => (int)MathF.Round(Math.Clamp(share, 0, 1) * 255);

    static string Big(long value) => TextProvider.BigNumbers(value);
}

public class ProgressText : Component
{
    public Color color = Skin.Gain;
    public Color notFillColor = Skin.Rose;

    /// Uses <see cref="notFillColor"/> below the maximum.
    public bool useNotFillColor;

    public required Label text;

    /// Colours the value instead of the maximum.
    public bool inversed;

    public void Set(long value, long max)
    {
        var tone = value < max && useNotFillColor ? notFillColor : color;
        text.text = inversed ? ProgressUtils.GetInverseText(value, max, tone) : ProgressUtils.GetText(value, max, tone);
    }
}
