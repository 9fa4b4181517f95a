/*
 * Walks through a record by reflection: `Within` filters by type what `PartsOf` reads from the
 * fields, and `Inside` calls `PartsOf` again for nested parts.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Content.Builder.World;

/// Finds all parts of a record, such as texts and pictures, and the records to which it refers, but not the parts of those.
static class Walk
{
    /// <summary>
    /// Reflection runs once for most lookups of a type, and threads can share the result.
    /// </summary>
    static readonly ConcurrentDictionary<Type, FieldInfo[]> fields = [];

    static FieldInfo[] FieldsOf(Type type) =>
        fields.GetOrAdd(type, static t =>
            [.. t.GetFields(BindingFlags.Instance | BindingFlags.Public).Where(f => !f.IsDefined(typeof(NotContentAttribute)))]
        );

    public static IEnumerable<T> Within<T>(DataAsset record) => PartsOf(record).OfType<T>();

    static IEnumerable<object> PartsOf(object part) =>
        FieldsOf(part.GetType()).SelectMany(f => f.GetValue(part) is { } value ? Inside(value) : []);

    /// <summary>
    /// The order matters: a string is also a sequence and would fall apart into characters. A named
    /// record is returned but not entered, while one with an empty name counts as a nested part.
    /// </summary>
    static IEnumerable<object> Inside(object value) =>
        value switch
        {
            string or AssetReference => [value],
            DataAsset { name: not "" } => [value],
            IEnumerable list => list.Cast<object?>().SelectMany(item => item == null ? [] : Inside(item)),
            _ when value.GetType() is { IsPrimitive: false, IsEnum: false } type && type.Namespace!.StartsWith("Tarnwick") => PartsOf(value)
                .Prepend(value),
            _ => [],
        };
}
