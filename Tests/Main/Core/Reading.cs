using System.Globalization;
using System.Text.RegularExpressions;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Tests.Main.Core;

public static partial class Reading
{
    /// The visible words on a part of a screen, in the order of its objects and without their colours. Clocks are rounded to five minutes.
    public static string Words(this SceneObject part) =>
        string.Join(" | ", part.GetAllBelow<Label>().Select(l => Plain(l.text)).Where(t => t.Length > 0));

    /// Whether a part of a screen holds a picture of this name.
    public static bool Has(this SceneObject part, string piece) => part.GetAllBelow<Piece>().Exists(p => p.Name == piece);

    public static string Plain(string text) => Clock().Replace(Colour().Replace(text, ""), c => Round(c.Value)).Trim();

    static string Round(string clock) =>
        TimeSpan.FromMinutes(5 * Math.Round(TimeSpan.Parse(clock, CultureInfo.InvariantCulture).TotalMinutes / 5)).ToString(@"hh\:mm");

    [GeneratedRegex(@"\d\d:\d\d:\d\d")]
    private static partial Regex Clock();

    [GeneratedRegex("</?(color|size)[^>]*>")]
    private static partial Regex Colour();
}
