/*
 * Writes any value as JSON with one recursive method that picks the form by the runtime type.
 * Maps, lists and plain objects call it again for their contents, while the other cases write a
 * single value or element. The order of the cases matters: strings and maps are enumerable too, so
 * they have to be matched before the list case.
 */
using System.Collections;
using System.Globalization;
using System.Text.Json;

namespace Tarnwick.Engine;

public static partial class Json
{
    static void WriteValue(Utf8JsonWriter writer, object? value)
    {
        switch (value)
        {
            case null:
                writer.WriteNullValue();
                break;
            case string text:
                writer.WriteStringValue(text);
                break;
            // Stands before the collection and member cases, so such a record becomes one text
            // even if it is also enumerable.
            case IWrittenAsText record:
                writer.WriteStringValue(record.Serialize());
                break;
            case bool flag:
                writer.WriteBooleanValue(flag);
                break;
            case int number:
                writer.WriteNumberValue(number);
                break;
            case long number:
                writer.WriteNumberValue(number);
                break;
            // JSON has no NaN or infinity; the writer throws for them, here and for double.
            case float number:
                writer.WriteNumberValue(number);
                break;
            case double number:
                writer.WriteNumberValue(number);
                break;
            case Enum constant:
                writer.WriteNumberValue(Convert.ToInt64(constant, CultureInfo.InvariantCulture));
                break;
            case DateTime date:
                // The round-trip format keeps fractions of a second and the kind of the date.
                writer.WriteStringValue(date.ToString("O", CultureInfo.InvariantCulture));
                break;
            case JsonElement element:
                element.WriteTo(writer);
                break;
            case IDictionary map:
                writer.WriteStartObject();
                foreach (DictionaryEntry entry in map)
                {
                    if (entry.Value == null)
                        continue;
                    // Enum keys become their number as text, so a constant of value 3 gives the
                    // name "3".
                    writer.WritePropertyName(
                        entry.Key is Enum constant
                            ? Convert.ToInt64(constant, CultureInfo.InvariantCulture).ToString(CultureInfo.InvariantCulture)
                            : Convert.ToString(entry.Key, CultureInfo.InvariantCulture)!
                    );
                    WriteValue(writer, entry.Value);
                }
                writer.WriteEndObject();
                break;
            case IEnumerable list:
                writer.WriteStartArray();
                // Null items are written, unlike null map entries and members, so the items after
                // them keep their index.
                foreach (var item in list)
                    WriteValue(writer, item);
                writer.WriteEndArray();
                break;
            // Takes the primitives not matched above, such as byte, short or uint, and widens them
            // to 64 bits.
            case IConvertible number when value.GetType().IsPrimitive:
                writer.WriteNumberValue(number.ToInt64(CultureInfo.InvariantCulture));
                break;
            default:
                writer.WriteStartObject();
                foreach (var member in MemberTable.Of(value.GetType()).Written)
                {
                    // Relies on Written listing only members that have a getter.
                    var inner = member.Get!(value);
                    if (inner == null)
                        continue;
                    writer.WritePropertyName(member.Label);
                    WriteValue(writer, inner);
                }
                writer.WriteEndObject();
                break;
        }
    }
}
