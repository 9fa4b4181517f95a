/*
 * Writes values, changes and shares with a decimal point and at most two decimals, whatever the
 * machine's culture.
 */
using System.Globalization;

namespace BattleLib;

/// Formats numbers for battle logs.
public static class LogText
{
    public static string Value(float value) => value.ToString("0.##", CultureInfo.InvariantCulture);

    /// With its sign.
    public static string Change(float value) => value.ToString("+0.##;-0.##;+0", CultureInfo.InvariantCulture);

    public static string Percent(float share) => Value(MathF.Round(share * 100, 2)) + " %";

    public static string PercentChange(float share) => Change(MathF.Round(share * 100, 2)) + " %";

    /// <summary>
    /// 1 gives "1 hit", 0 gives "0 hits".
    /// </summary>
    public static string Count(int count, string what) => $"{count} {what}{(count == 1 ? "" : "s")}";
}
