/*
 * Treats an absent property and a null one alike: Find reports both as missing, and the readers
 * then return the caller's default.
 */
using System.Globalization;
using System.Text.Json;

namespace Tarnwick.Records.Core;

/// Reading single values out of JSON that may lack them.
public static class JsonExtended
{
    /// <summary>
    /// A value that is no string comes back as its raw JSON, so the number 5 gives "5".
    /// </summary>
    public static string? String(this JsonElement token, string key, string? missing) =>
        !Find(token, key, out var value) ? missing
        : value.ValueKind == JsonValueKind.String ? value.GetString()
        : value.GetRawText();

    /// <summary>
    /// Also takes a number written as text: "12" gives 12, while empty text throws a
    /// FormatException.
    /// </summary>
    public static int Int(this JsonElement token, string key, int missing) =>
        !Find(token, key, out var value) ? missing
        : value.ValueKind == JsonValueKind.Number ? value.GetInt32()
        : int.Parse(value.GetString() ?? "", CultureInfo.InvariantCulture);

    public static bool Find(this JsonElement token, string key, out JsonElement value) =>
        token.TryGetProperty(key, out value) && value.ValueKind != JsonValueKind.Null;
}
