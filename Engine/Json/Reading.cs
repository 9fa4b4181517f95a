/*
 * Turns a JSON element into an object of a requested type. Value tries a fixed order: null, a
 * special reader, plain values, maps, lists, and last a record, which it creates and passes to
 * Fill. Fill looks up each JSON property in the MemberTable and calls Value again for the member's
 * type, so nested data is read by recursion. Special readers receive this object and can call back
 * into it. Values that do not fit raise a JsonRecordException, to which each Fill on the way out
 * adds its property name.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Text.Json;

namespace Tarnwick.Engine;

/// Reads one JSON text into records, with additional readers.
public sealed class Reading(RecordReader[] readers)
{
    public T? Value<T>(JsonElement element) => (T?)Value(typeof(T), element);

    public object? Value(Type type, JsonElement element)
    {
        // Null is refused for an int but accepted for an int? or a class.
        if (element.ValueKind == JsonValueKind.Null)
            return type.IsValueType && Nullable.GetUnderlyingType(type) == null ? throw Wrong(type, element) : null;
        // The readers given to the constructor win over one named by ReadBy, and the first match
        // in the array counts. Both are asked before the built-in types, with the type as
        // requested, so an int? is not yet unwrapped here.
        if ((Array.Find(readers, r => r.CanRead(type)) ?? ReadByAttribute.ReaderOf(type)) is { } reader)
        {
            if (element.ValueKind != reader.Kind)
                throw Wrong(type, element);
            var created = reader.Create(type, element, this);
            // A reader may decide that there is no object; then nothing is filled or finished.
            if (created == null)
                return null;
            // A reader for a base class also answers for its subclasses, so it can create a
            // sibling of the wanted class. That is caught here, before any member is set.
            if (!type.IsInstanceOfType(created))
                throw new JsonRecordException($"A {created.GetType().Name} does not fit where a {type.Name} is wanted");
            if (reader.Fills)
                Fill(created, element);
            reader.Finish(created, element, this);
            return created;
        }
        // JSON null has been dealt with, so from here an int? is read just like an int.
        type = Nullable.GetUnderlyingType(type) ?? type;
        // Numbers and booleans keep their spelling: 12.50 becomes the text "12.50".
        if (type == typeof(string))
            return element.ValueKind == JsonValueKind.String ? element.GetString()
                : element.ValueKind is JsonValueKind.Number or JsonValueKind.True or JsonValueKind.False ? element.GetRawText()
                : throw Wrong(type, element);
        // This must come before the test for primitives, since bool is one and Number would refuse
        // true and false.
        if (type == typeof(bool))
            return element.ValueKind is JsonValueKind.True or JsonValueKind.False ? element.GetBoolean() : throw Wrong(type, element);
        if (type.IsEnum)
            return Enumeration(type, element);
        // The clone stays usable after the JsonDocument that the element belongs to is disposed.
        if (type == typeof(JsonElement))
            return element.Clone();
        if (type == typeof(DateTime))
            return Date(element);
        if (type.IsPrimitive)
            return Number(type, element);
        if (typeof(IDictionary).IsAssignableFrom(type) && element.ValueKind == JsonValueKind.Object)
            return Map(type, element);
        if (element.ValueKind == JsonValueKind.Array)
            return List(type, element);
        if (element.ValueKind != JsonValueKind.Object)
            throw Wrong(type, element);
        var record = MemberTable.Create(type);
        Fill(record, element);
        return record;
    }

    /// Reads the members that the JSON contains into an existing object.
    public void Fill(object record, JsonElement element)
    {
        // The table is that of the actual class, so members of a subclass are filled even where
        // its base was requested.
        var members = MemberTable.Of(record.GetType());
        foreach (var property in element.EnumerateObject())
        {
            // Null, unknown names and members without a setter leave the object as it is, so
            // defaults from its constructor survive. If a name occurs twice, the later value wins.
            if (
                property.Value.ValueKind == JsonValueKind.Null
                || !members.ByName.TryGetValue(property.Name, out var member)
                || member.Set == null
            )
                continue;
            try
            {
                member.Set(record, Value(member.Type, property.Value));
            }
            catch (JsonRecordException error)
            {
                // Nested records build a path from the inside out: a bad "damage" within "weapon"
                // gives "weapon: damage: "x" is no Int32".
                throw new JsonRecordException($"{property.Name}: {error.Message}", error);
            }
        }
    }

    /// <summary>
    /// Returns the exception for the caller to throw. Raw text of 41 characters or more is cut to
    /// 40 and an ellipsis.
    /// </summary>
    static JsonRecordException Wrong(Type type, JsonElement element) =>
        new($"{(element.GetRawText() is { Length: > 40 } text ? text[..40] + "…" : element.GetRawText())} is no {type.Name}");

    static object Number(Type type, JsonElement element)
    {
        // Numbers may be written as texts, but integers must not have a fraction.
        var text =
            element.ValueKind == JsonValueKind.String ? element.GetString()!
            : element.ValueKind == JsonValueKind.Number ? element.GetRawText()
            : throw Wrong(type, element);
        var culture = CultureInfo.InvariantCulture;
        try
        {
            // Only a leading sign is allowed: -5 is read, while 5.0, 1e3 and texts with spaces are
            // refused.
            if (type == typeof(int))
                return int.Parse(text, NumberStyles.AllowLeadingSign, culture);
            if (type == typeof(long))
                return long.Parse(text, NumberStyles.AllowLeadingSign, culture);
            if (type == typeof(float))
                return Finite(float.Parse(text, culture));
            if (type == typeof(double))
                return Finite(double.Parse(text, culture));
            // The other integer types go through long, and ChangeType checks their range: 300 for
            // a byte overflows and is refused. A ulong above the maximum of long is refused as
            // well.
            return Convert.ChangeType(long.Parse(text, NumberStyles.AllowLeadingSign, culture), type, culture);
        }
        catch (Exception error) when (error is FormatException or OverflowException)
        {
            // The exception from Finite also arrives here, so "NaN" or 1e999 is reported like any
            // other wrong value.
            throw Wrong(type, element);
        }
    }

    /// Numbers such as NaN could be read, but not written again.
    static T Finite<T>(T number)
        where T : IFloatingPointIeee754<T> => T.IsFinite(number) ? number : throw new OverflowException();

    static object Enumeration(Type type, JsonElement element)
    {
        // A number needs no matching name, so combined flags such as 3 for 1 and 2 can be read.
        // One with a fraction fails TryGetInt64 and ends in the error below.
        if (element.ValueKind == JsonValueKind.Number && element.TryGetInt64(out var number))
            return Enum.ToObject(type, number);
        return element.ValueKind == JsonValueKind.String && Enum.TryParse(type, element.GetString(), out var value)
            ? value!
            : throw Wrong(type, element);
    }

    /// <summary>
    /// An empty text gives the default date, while null marks a text that cannot be parsed; the
    /// nullable cast keeps the two apart. Times without a zone count as UTC and others are
    /// converted: 12:00+02:00 becomes 10:00.
    /// </summary>
    static object Date(JsonElement element) =>
        element.ValueKind == JsonValueKind.String
        && (
            element.GetString() is not { Length: > 0 } text ? (DateTime?)default(DateTime)
            : DateTime.TryParse(
                text,
                CultureInfo.InvariantCulture,
                DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal,
                out var date
            )
                ? date
            : null
        )
            is { } read
            ? read
            : throw Wrong(typeof(DateTime), element);

    object Map(Type type, JsonElement element)
    {
        var map = (IDictionary)MemberTable.Create(type);
        var arguments = MemberTable.Arguments(type, typeof(IDictionary<,>));
        foreach (var property in element.EnumerateObject())
        {
            // Entries with null are left out, as Fill does with members.
            if (property.Value.ValueKind == JsonValueKind.Null)
                continue;
            object key = property.Name;
            // Keys that are not strings must be written as integers, even for enums: "7" becomes
            // the enum value 7, but a name is refused.
            if (arguments[0] != typeof(string))
            {
                if (!long.TryParse(property.Name, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number))
                    throw new JsonRecordException($"\"{property.Name}\" is no key of this map");
                key = arguments[0].IsEnum
                    ? Enum.ToObject(arguments[0], number)
                    : Convert.ChangeType(number, arguments[0], CultureInfo.InvariantCulture);
            }
            // The indexer lets a repeated key replace the earlier entry, where Add would throw.
            map[key] = Value(arguments[1], property.Value);
        }
        return map;
    }

    object List(Type type, JsonElement element)
    {
        // An array cannot grow, so its length is taken from the JSON first.
        if (type.IsArray)
        {
            var array = Array.CreateInstance(type.GetElementType()!, element.GetArrayLength());
            var index = 0;
            foreach (var item in element.EnumerateArray())
                array.SetValue(Value(type.GetElementType()!, item), index++);
            return array;
        }
        var collection = MemberTable.Create(type);
        // Without an adder the type is no collection, so a JSON array does not fit it.
        var add = MemberTable.Adder(type) ?? throw Wrong(type, element);
        var inner = MemberTable.Arguments(type, typeof(ICollection<>))[0];
        // Unlike in maps, null items are not skipped: a List of int? keeps them, a List of int
        // raises an error.
        foreach (var item in element.EnumerateArray())
            add(collection, Value(inner, item));
        return collection;
    }
}
