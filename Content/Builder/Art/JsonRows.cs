using System.Text.Json;

namespace Tarnwick.Content.Builder.Art;

/// Short ways to write rows of rounded numbers.
static class JsonRows
{
    public static void Numbers(this Utf8JsonWriter json, ReadOnlySpan<float> numbers, int digits = 1)
    {
        // Adding nothing turns "-0" into "0".
        foreach (var number in numbers)
            json.WriteNumberValue(MathF.Round(number, digits) + 0f);
    }

    /// A single number stands without brackets unless a list is wanted.
    public static void Row(this Utf8JsonWriter json, string name, ReadOnlySpan<float> numbers, int digits = 1, bool list = false)
    {
        json.WritePropertyName(name);
        if (numbers.Length != 1 || list)
            json.WriteStartArray();
        json.Numbers(numbers, digits);
        if (numbers.Length != 1 || list)
            json.WriteEndArray();
    }

    /// A list of lists.
    public static void List<T>(this Utf8JsonWriter json, string name, IEnumerable<T> items, Action<T> write)
    {
        json.WriteStartArray(name);
        foreach (var item in items)
        {
            json.WriteStartArray();
            write(item);
            json.WriteEndArray();
        }
        json.WriteEndArray();
    }
}
