/*
 * Turns a field's JSON value into an object of the type that the field asks for. ReaderOf picks a
 * ValueReader by type and keeps it, and ContentReader.Fill runs on several threads at once, so the
 * caches here are concurrent. Most texts end in FromText, which parses them, looks them up among
 * the named records or splits them into a short form; the names must therefore be complete before
 * anything is filled. Nested objects go back to ContentReader.Fill. Input that does not fit is
 * thrown as a ContentFault, which Fill reports with its line before it goes on with the next
 * field.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Globalization;
using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.Json;
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// <summary>
/// Called with json on the first token of a value; must return with json on the last token of that
/// value. The loops in ContentReader.Fill, List, Map and Pair go on with json.Read() and would lose
/// their place otherwise.
/// </summary>
delegate object? ValueReader(ref Utf8JsonReader json, ContentReader reader);

/// Reads values of every type that records contain: numbers, names, lists, maps, references to records, and nested records.
static class ContentValues
{
    /// <summary>
    /// Two threads may make the reader for one type at the same time; GetOrAdd keeps one, and the
    /// other works just as well.
    /// </summary>
    static readonly ConcurrentDictionary<Type, ValueReader> readers = [];
    /// <summary>
    /// The type is part of the key because the same word can be a value of several enumerations. A
    /// null marks a text that is no value, so that it is not parsed again.
    /// </summary>
    static readonly ConcurrentDictionary<(Type Type, string Text), object?> enumerations = [];

    public static ValueReader ReaderOf(Type type) => readers.GetOrAdd(type, Make);

    /// <summary>
    /// The order of the tests matters: Part at the end takes whatever is left and treats it as a
    /// class with fields, so types with a notation of their own must be caught before it.
    /// </summary>
    static ValueReader Make(Type type)
    {
        // A boxed int? is a plain int, so the inner type's reader serves both. A null field never
        // gets here, since ContentReader.Fill leaves it unset.
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return Make(inner);
        // 2.5 fails TryGetInt32 and goes to Leaf, which rejects it because it is no text. "battle
        // hollow-3" goes the same way and becomes that battle's id.
        if (type == typeof(int))
            return (ref json, reader) =>
                json.TokenType == JsonTokenType.Number && json.TryGetInt32(out var number) ? number : Leaf(type, ref json, reader);
        if (type == typeof(float))
            return (ref json, reader) => json.TokenType == JsonTokenType.Number ? json.GetSingle() : Leaf(type, ref json, reader);
        if (type == typeof(long))
            return (ref json, reader) =>
                json.TokenType == JsonTokenType.Number && json.TryGetInt64(out var number) ? number : Leaf(type, ref json, reader);
        if (type == typeof(bool))
            return (ref json, reader) =>
                json.TokenType switch
                {
                    JsonTokenType.True => true,
                    JsonTokenType.False => false,
                    _ => throw Unfit(type, ref json),
                };
        if (type == typeof(string))
            return (ref json, reader) => json.TokenType == JsonTokenType.String ? json.GetString() : throw Unfit(type, ref json);
        if (type.IsEnum)
            return (ref json, reader) =>
                json.TokenType == JsonTokenType.Number && json.TryGetInt32(out var number)
                    ? Enum.ToObject(type, number)
                    : Leaf(type, ref json, reader);
        if (typeof(ITuple).IsAssignableFrom(type))
            return Pair(type);
        if (type == typeof(TextProvider.LocaInfo))
            return Text;
        // Written as [0, 1.5, 0]. The list is read as float[], so each axis may also be a text
        // that stands for a number.
        if (type == typeof(Vector3))
            return (ref json, reader) =>
                ReaderOf(typeof(float[]))(ref json, reader) is float[] { Length: 3 } axes
                    ? new Vector3(axes)
                    : throw new ContentFault("three numbers are expected here");
        // The length is known only at the closing bracket, so an array is first collected in a
        // List of its element type.
        if (type.IsArray)
            return List(typeof(List<>).MakeGenericType(type.GetElementType()!), type.GetElementType()!, type);
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
            return List(type, type.GetGenericArguments()[0], null);
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Dictionary<,>))
            return Map(type);
        if (typeof(AssetReference).IsAssignableFrom(type) || type == typeof(Color))
            return (ref json, reader) => Leaf(type, ref json, reader);
        return (ref json, reader) => Part(type, ref json, reader);
    }

    /// <summary>
    /// The last resort of the simple types: a text can still stand for the value, and any other
    /// token is a fault.
    /// </summary>
    static object? Leaf(Type type, ref Utf8JsonReader json, ContentReader reader) =>
        json.TokenType == JsonTokenType.String ? FromText(type, json.GetString()!, reader) : throw Unfit(type, ref json);

    static ContentFault Unfit(Type type, ref Utf8JsonReader json) =>
        new(
            $"{Words(type)} is expected here, not {json.TokenType switch
    {
        JsonTokenType.StartObject => "an object",
        JsonTokenType.StartArray => "a list",
        JsonTokenType.Number => "this number",
        JsonTokenType.String => $"\"{json.GetString()}\"",
        _ => "yes or no",
    }}"
        );

    static string Words(Type type)
    {
        if (type == typeof(int) || type == typeof(long))
            return "a whole number";
        if (type == typeof(float))
            return "a number";
        if (type == typeof(bool))
            return "true or false";
        if (type == typeof(string))
            return "a text";
        if (type == typeof(Color))
            return "a colour such as #ffcc00";
        if (typeof(IList).IsAssignableFrom(type))
            return "a list";
        return type.IsEnum ? $"one of {string.Join(", ", Enum.GetNames(type))}" : Kinds.One(type);
    }

    /// The value that a single text stands for.
    public static object? FromText(Type type, string text, ContentReader reader)
    {
        if (type == typeof(string))
            return text;
        // Plain digits come first, then names that stand for a number. The invariant culture keeps
        // the result independent of the machine's settings.
        if (type == typeof(int))
            return int.TryParse(text, CultureInfo.InvariantCulture, out var number) || TryNumber(text, reader, out number)
                ? number
                : throw NoNumber(type, text, reader);
        if (type == typeof(long))
            return long.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : throw Unknown(type, text);
        if (type == typeof(float))
            return float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number
                : TryNumber(text, reader, out var named) ? (float)named
                : throw NoNumber(type, text, reader);
        // Case is ignored. A cached null leads to the same fault at every further use of the wrong
        // word.
        if (type.IsEnum)
            return enumerations.GetOrAdd((type, text), static e => Enum.TryParse(e.Type, e.Text, true, out var value) ? value : null)
                ?? throw Unknown(type, text);
        if (type == typeof(Color))
            return Color.TryParse(text, out var color) ? color : throw Unknown(type, text);
        if (type == typeof(AssetReference))
            return new AssetReference(text);
        // The class needs a public constructor whose single parameter is the text, since MakerOf
        // takes the first one that has parameters.
        if (typeof(AssetReference).IsAssignableFrom(type))
            return MakerOf(type).Invoke(text);
        // A field of the base class gives no hint of the family to search, so the text must carry
        // the kind, as in "castle moonwatch".
        if (type == typeof(DataAsset))
            return reader.Note(reader.Names.FindAny(text)) ?? throw new ContentFault($"there is no \"{text}\"; say its kind and its name");
        if (typeof(DataAsset).IsAssignableFrom(type))
        {
            // The search covers the whole family, so it can find a record of a sibling class. That
            // gets its own message below, instead of the claim that the name does not exist.
            if (reader.Note(reader.Names.Find(type, text)) is not { } asset)
                throw Missing(Kinds.Family(type), text, reader);
            return type.IsInstanceOfType(asset)
                ? asset
                : throw new ContentFault($"\"{text}\" is {Kinds.One(asset.GetType())}, and {Kinds.One(type)} is asked");
        }
        var shape = Shape.Of(type);
        var form = shape.Short;
        if (form.Length == 0)
            throw Unknown(type, text);
        // The last field takes the rest of the text with its spaces. With three fields, "2 5 hero
        // event frostfair" gives "2", "5" and "hero event frostfair".
        var words = text.Split(' ', form.Length);
        if (words.Length < shape.LeastWords)
            throw Unknown(type, text);
        // Fields without a word keep the values that the constructor gave them.
        var part = Activator.CreateInstance(type)!;
        for (var i = 0; i < words.Length; i++)
            form[i].Set(part, words[i], reader);
        (part as IAfterRead)?.AfterRead();
        return part;
    }

    static bool TryNumber(string text, ContentReader reader, out int number)
    {
        // Called for its side effect: a number hides which record it came from, so an unpublished
        // one is noted here for ContentReader.Hidden. Texts that name no record give null, which
        // Note ignores.
        reader.Note(reader.Names.FindAny(text));
        return reader.Names.TryNumber(text, out number);
    }

    /// <summary>
    /// Passes over a constructor without parameters. Tuples use this too, with one argument for
    /// each of their values.
    /// </summary>
    static ConstructorInvoker MakerOf(Type type) =>
        ConstructorInvoker.Create(type.GetConstructors().First(c => c.GetParameters().Length > 0));

    static ContentFault Unknown(Type type, string text) => new($"{Words(type)} is expected here, not \"{text}\"");

    /// <summary>
    /// A text that begins with a known kind was meant as a record, so the message names the missing
    /// record and a similar name rather than asking for a number.
    /// </summary>
    static ContentFault NoNumber(Type type, string text, ContentReader reader) =>
        Kinds.Split(text) is var (kind, name) ? Missing(Kinds.Record(kind)!, name, reader) : Unknown(type, text);

    static ContentFault Missing(Type type, string name, ContentReader reader) =>
        new($"there is no {Kinds.Of(type)} \"{name}\"{reader.Names.Nearest(type, name)}");

    /// A record by its name, or one that is written in place.
    static object? Part(Type type, ref Utf8JsonReader json, ContentReader reader)
    {
        if (json.TokenType == JsonTokenType.String)
            return FromText(type, json.GetString()!, reader);
        // When the short form is one field, a list can stand for the whole object and is handed to
        // that field. Interfaces are ruled out before their shape is asked for, as they cannot be
        // created.
        if (json.TokenType == JsonTokenType.StartArray && !type.IsInterface && Shape.Of(type).Short is [var only])
        {
            var whole = Activator.CreateInstance(type)!;
            only.Set(whole, ref json, reader);
            return whole;
        }
        if (json.TokenType != JsonTokenType.StartObject)
            throw Unfit(type, ref json);
        // KindOf gets a copy of the reader, which is a struct. It can look ahead for "kind" while
        // json stays on the opening brace, where Fill needs it.
        var actual = Kinds.HasSeveral(type) ? KindOf(type, json) : type;
        // Without a "kind", KindOf gives back the asked type. That is fine for a concrete class,
        // but an abstract class or an interface cannot be created.
        if (actual.IsAbstract)
            throw new ContentFault($"which kind of {Kinds.Of(type)} is this? Say it with \"kind\"");
        // A record written in place gets no entry in ContentNames, so no text can refer to it, and
        // ContentLoader.Load does not call its OnEnabled. AfterRead runs here while other threads
        // may still be filling the records it refers to, so it must not depend on their fields.
        var part = Activator.CreateInstance(actual)!;
        reader.Fill(part, ref json);
        (part as IAfterRead)?.AfterRead();
        return part;
    }

    static Type KindOf(Type type, Utf8JsonReader json)
    {
        // "kind" may stand anywhere among the fields. Skip passes over nested objects whole, so a
        // "kind" inside one of them is not mistaken for this one.
        while (json.Read() && json.TokenType == JsonTokenType.PropertyName)
        {
            var found = json.ValueTextEquals("kind"u8);
            json.Read();
            if (!found)
            {
                json.Skip();
                continue;
            }
            var kind = json.TokenType == JsonTokenType.String ? json.GetString()! : "";
            // Parts come before records, and both must fit the asked type.
            return Kinds.Part(kind, type)
                ?? (Kinds.Record(kind) is { } record && type.IsAssignableFrom(record) ? record : null)
                ?? throw new ContentFault($"\"{kind}\" is no kind of {Kinds.Of(type)}; there are {string.Join(", ", Kinds.PartsOf(type))}");
        }
        return type;
    }

    static ValueReader List(Type listType, Type elementType, Type? arrayType)
    {
        ValueReader? element = null;
        return (ref json, reader) =>
        {
            if (json.TokenType != JsonTokenType.StartArray)
                throw Unfit(typeof(IList), ref json);
            element ??= ReaderOf(elementType);
            var list = (IList)Activator.CreateInstance(listType)!;
            // Element readers reject a null token, so a null entry is added here. A fault in an
            // element ends the whole list, except inside a nested object, where Fill reports it
            // and goes on.
            while (json.Read() && json.TokenType != JsonTokenType.EndArray)
                list.Add(json.TokenType == JsonTokenType.Null ? null : element(ref json, reader));
            if (arrayType == null)
                return list;
            var array = Array.CreateInstance(elementType, list.Count);
            list.CopyTo(array, 0);
            return array;
        };
    }

    static ValueReader Map(Type type)
    {
        var (keyType, valueType) = (type.GetGenericArguments()[0], type.GetGenericArguments()[1]);
        return (ref json, reader) =>
        {
            if (json.TokenType != JsonTokenType.StartObject)
                throw Unfit(type, ref json);
            var map = (IDictionary)Activator.CreateInstance(type)!;
            while (json.Read() && json.TokenType == JsonTokenType.PropertyName)
            {
                // Keys are texts in JSON, so FromText turns them into whatever the map needs: a
                // number, an enumeration's value or a record.
                var key = FromText(keyType, json.GetString()!, reader)!;
                json.Read();
                // A key that occurs twice keeps its last value.
                map[key] = ReaderOf(valueType)(ref json, reader);
                // The check covers int and float values. An amount of 0 is a fault, and the whole
                // map is then dropped, not just this entry.
                if (map[key] is int or float && Convert.ToDouble(map[key]) <= 0)
                    throw new ContentFault($"{key} is {map[key]}: it must be above 0");
            }
            return map;
        };
    }

    /// [100, 290]
    static ValueReader Pair(Type type)
    {
        var parts = type.GetGenericArguments();
        var maker = MakerOf(type);
        return (ref json, reader) =>
        {
            if (json.TokenType != JsonTokenType.StartArray)
                throw Unfit(typeof(IList), ref json);
            var values = new object?[parts.Length];
            for (var i = 0; i < parts.Length; i++)
                if (!json.Read() || json.TokenType == JsonTokenType.EndArray)
                    throw new ContentFault($"{parts.Length} values are expected here");
                else
                    values[i] = ReaderOf(parts[i])(ref json, reader);
            // The tuple is full here, so the next token has to be the closing bracket: [100, 290,
            // 5] fails for a pair.
            if (!json.Read() || json.TokenType != JsonTokenType.EndArray)
                throw new ContentFault($"only {parts.Length} values are expected here");
            // A tuple's generic arguments stand in the order of its constructor's parameters, so
            // the values fit as they were read.
            return maker.Invoke(values.AsSpan());
        };
    }

    /// A text key, or a list of the key and its values.
    static object? Text(ref Utf8JsonReader json, ContentReader reader)
    {
        if (json.TokenType == JsonTokenType.String)
            return new TextProvider.LocaInfo(json.GetString()!);
        var words = (string[])ReaderOf(typeof(string[]))(ref json, reader)!;
        // ["won_gold", "50"] gives the key "won_gold" with the one value "50". The values need
        // quotation marks, because the list is read as string[]. An empty list has no key to take.
        return words.Length > 0 ? new TextProvider.LocaInfo(words[0], words[1..]) : new TextProvider.LocaInfo();
    }

    /// Texts that can be written as the JSON that they contain.
    public static ValueReader RawOf(Type type) =>
        type == typeof(Dictionary<string, string>)
            ? (ref json, reader) =>
            {
                // Each value becomes a text of its own: {"a": {"hp": 10}} stores {"hp":10} under
                // "a".
                var map = new Dictionary<string, string>();
                while (json.Read() && json.TokenType == JsonTokenType.PropertyName)
                {
                    var key = json.GetString()!;
                    json.Read();
                    map[key] = Raw(ref json);
                }
                return map;
            }
            : (ref json, reader) => Raw(ref json);

    static string Raw(ref Utf8JsonReader json)
    {
        if (json.TokenType == JsonTokenType.String)
            return json.GetString()!;
        // ParseValue leaves the reader on the value's last token, as the loop in RawOf needs.
        // Writing the element anew drops white space and comments.
        using var document = JsonDocument.ParseValue(ref json);
        return JsonSerializer.Serialize(document.RootElement);
    }
}
