/*
 * Maps each class to the JSON names of its members, with delegates that get and set them, and
 * caches how to make objects and add items to collections. Of hands out a table that works by
 * reflection, counts its uses and at the 50th has another thread build a compiled one, which then
 * takes over the entry in the shared dictionary. Both kinds hold the same names in the same order,
 * so a caller may go on with the older table. Reading uses ByName to fill records, and Create and
 * Adder to build lists.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Reflection;
using System.Text.Json;

namespace Tarnwick.Engine;

/// The members of a class that are written to JSON: fields before properties, those of the base class first. Compiled access is faster than
/// reflection, but compiling it would delay the frame that first needs a class. So another thread does it, for classes that are used often.
sealed class MemberTable
{
    /// <summary>
    /// Set is null for a property without a set accessor; Reading.Fill passes over such a member.
    /// </summary>
    public sealed record Member(string Name, Type Type, Func<object, object?>? Get, Action<object, object?>? Set)
    {
        public JsonEncodedText Label { get; } = JsonEncodedText.Encode(Name);
    }

    const int Often = 50;

    static readonly ConcurrentDictionary<Type, MemberTable> tables = new();
    static readonly ConcurrentDictionary<Type, Func<object>> makers = new();
    static readonly ConcurrentDictionary<Type, Action<object, object?>?> adders = new();

    public Dictionary<string, Member> ByName { get; } = new(StringComparer.Ordinal);
    public List<Member> Written { get; } = [];

    readonly bool isCompiled;
    int uses;

    public static MemberTable Of(Type type)
    {
        var table = tables.GetOrAdd(type, static t => new(t, false));
        // The test is for equality, so later uses do not start the work again; they get the
        // reflection table until the new one is stored.
        if (!table.isCompiled && ++table.uses == Often)
            Task.Run(() => tables[type] = new(type, true));
        return table;
    }

    MemberTable(Type type, bool isCompiled)
    {
        this.isCompiled = isCompiled;
        // The walk goes from the class up to its base, and the stack turns it round: for B derived
        // from A, the members of A come first.
        var lineage = new Stack<Type>();
        for (var t = type; t != null && t != typeof(object); t = t.BaseType)
            lineage.Push(t);
        // DeclaredOnly lists each level by itself, which also brings in the private members of
        // base classes. False sorts before true and the sort is stable, so fields come first and
        // otherwise keep their order.
        foreach (var level in lineage)
        foreach (
            var member in level
                .GetMembers(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
                .OrderBy(m => m is PropertyInfo)
        )
        {
            var mark = member.GetCustomAttribute<OnWireAttribute>();
            // This wins when a member has both attributes.
            if (member.GetCustomAttribute<NotOnWireAttribute>() != null)
                continue;
            switch (member)
            {
                // Init-only fields keep reflection even in a compiled table, because an expression
                // tree cannot assign to them.
                case FieldInfo field when field.IsPublic || mark != null:
                    Add(
                        new(
                            mark?.Name ?? field.Name,
                            field.FieldType,
                            isCompiled ? Getter(field) : field.GetValue,
                            isCompiled && !field.IsInitOnly ? Setter(field) : field.SetValue
                        )
                    );
                    break;
                // SetMethod also finds private and init accessors, so a property that is read-only
                // to other classes is still filled from JSON.
                case PropertyInfo property
                    when property.GetIndexParameters().Length == 0 && (property.GetMethod?.IsPublic == true || mark != null):
                    Add(
                        new(
                            mark?.Name ?? property.Name,
                            property.PropertyType,
                            isCompiled ? Getter(property) : property.GetValue,
                            property.SetMethod == null ? null
                                : isCompiled ? Setter(property)
                                : property.SetValue
                        )
                    );
                    break;
            }
        }
    }

    void Add(Member member)
    {
        // A member replaces an earlier one of the same name, such as a base property that is
        // overridden, and goes to the end of Written. Without the removal both would stay in
        // Written.
        if (ByName.TryGetValue(member.Name, out var hidden))
            Written.Remove(hidden);
        ByName[member.Name] = member;
        Written.Add(member);
    }

    static Func<object, object?> Getter(MemberInfo member)
    {
        var record = Expression.Parameter(typeof(object));
        var access = Expression.MakeMemberAccess(Expression.Convert(record, member.DeclaringType!), member);
        return Expression.Lambda<Func<object, object?>>(Expression.Convert(access, typeof(object)), record).Compile();
    }

    /// <summary>
    /// The conversion unboxes without widening: a boxed int for a long member throws here, though
    /// reflection would accept it. Values must have the member's own type, which is why
    /// Reading.Number converts to it.
    /// </summary>
    static Action<object, object?> Setter(MemberInfo member)
    {
        ParameterExpression record = Expression.Parameter(typeof(object)),
            value = Expression.Parameter(typeof(object));
        var access = Expression.MakeMemberAccess(Expression.Convert(record, member.DeclaringType!), member);
        return Expression
            .Lambda<Action<object, object?>>(Expression.Assign(access, Expression.Convert(value, access.Type)), record, value)
            .Compile();
    }

    /// <summary>
    /// The maker is cached, not the object: the call at the end runs it, so each caller gets a new
    /// one.
    /// </summary>
    public static object Create(Type type) => makers.GetOrAdd(type, static t =>
        {
            // An interface cannot be instantiated, so a class takes its place: an
            // IReadOnlyDictionary of string and int becomes a Dictionary, an IReadOnlyList of int
            // becomes a List.
            if (t.IsInterface && t.IsGenericType)
            {
                var plain =
                    t.GetGenericTypeDefinition() == typeof(IReadOnlyDictionary<,>) || t.GetGenericTypeDefinition() == typeof(IDictionary<,>)
                        ? typeof(Dictionary<,>)
                        : typeof(List<>);
                t = plain.MakeGenericType(t.GetGenericArguments());
            }
            // Structs pass without a declared constructor. A refusal is cached as a maker that
            // throws, so it is repeated at each call.
            if (
                t.IsAbstract
                || t.GetConstructor(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, []) == null && !t.IsValueType
            )
                return () => throw new JsonRecordException($"A {t.Name} cannot be made without knowing more");
            return () => Activator.CreateInstance(t, nonPublic: true)!;
        })();

    /// <summary>
    /// GetInterfaces leaves out the type itself, so it is appended in case it is the wanted
    /// interface. For a Dictionary of string to int, IDictionary gives string and int; without a
    /// match, First throws.
    /// </summary>
    public static Type[] Arguments(Type type, Type generic) =>
        type.GetInterfaces().Append(type).First(i => i.IsGenericType && i.GetGenericTypeDefinition() == generic).GetGenericArguments();

    /// A function that adds an item to a list or a set.
    public static Action<object, object?>? Adder(Type type) => adders.GetOrAdd(type, static t =>
        {
            // Create makes a List for such an interface, so the delegate must suit a List.
            if (t.IsInterface)
                t = typeof(List<>).MakeGenericType(t.GetGenericArguments());
            if (t.IsAssignableTo(typeof(IList)))
                return static (list, item) => ((IList)list).Add(item);
            var collection = t.GetInterfaces()
                .FirstOrDefault(i => i.IsGenericType && i.GetGenericTypeDefinition() == typeof(ICollection<>));
            // Null is cached too, and tells List in Reading that the type takes no items.
            if (collection == null)
                return null;
            ParameterExpression list = Expression.Parameter(typeof(object)),
                item = Expression.Parameter(typeof(object));
            return Expression
                .Lambda<Action<object, object?>>(
                    Expression.Call(
                        Expression.Convert(list, collection),
                        collection.GetMethod("Add")!,
                        Expression.Convert(item, collection.GetGenericArguments()[0])
                    ),
                    list,
                    item
                )
                .Compile();
        });
}
