using System.Text.Json;

namespace Tarnwick.Content.Builder.Art;

/// Extensions for writing rows of rounded numbers.
static class JsonRows
{
    public static void Numbers(this Utf8JsonWriter json, ReadOnlySpan<float> numbers, int digits = 1)
    {
        // Adding 0 turns "-0" into "0".
        foreach (var number in numbers)
            json.WriteNumberValue(MathF.Round(number, digits) + 0f);
    }

    /// A single number is written without brackets, unless <paramref name="list"/> is set.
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
