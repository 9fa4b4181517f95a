/*
 * Writes down the state of the game's managers as text by place, and can fill that state with
 * foreign values. Roots finds the static fields and singletons by reflection; Read and Fill both
 * start there and go down through FieldsOf, so they leave out the same fields. A test fills,
 * changes the account, reads, and compares this with a reading after a new start. Whatever differs
 * between two runs for other reasons, such as times, has to be left out or made equal here.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Tests.Main.Network;

/// All that the game's managers remember, read from their fields, so that it includes fields that are new.
static class Memory
{
    /// <summary>
    /// Make gives this to number fields. A byte cannot hold it and the conversion would throw, so
    /// bytes get 9.
    /// </summary>
    const int former = 987_654;
    /// <summary>
    /// Read stops when more than this many objects lie above a value, which limits the size of the
    /// result.
    /// </summary>
    const int deepest = 9;

    /// Everything that is not empty, by its place: "User.UserInfo.Level" is "3". Times are only known to be there.
    public static SortedDictionary<string, string> Read()
    {
        var facts = new SortedDictionary<string, string>(StringComparer.Ordinal);
        foreach (var (name, value) in Roots())
            Read(name, value, facts, []);
        return facts;
    }

    /// Adds something to each collection of the player's state, and changes each number, text and flag.
    public static void Fill()
    {
        // Just the player's managers are filled, not each root that Read visits. Every manager
        // gets its own set of known objects.
        foreach (var manager in Roots().Select(r => r.Value).Where(m => m is User or ShopManager or EventManager or IScreenInterruption))
            Fill(manager!, []);
    }

    /// <summary>
    /// Types whose state belongs to the running program and may outlive an account. They are left
    /// out by name, because their namespaces also have types that must be read.
    /// </summary>
    static readonly Type[] ofTheProgram =
    [
        typeof(DLCManager),
        typeof(FederatedLogin),
        typeof(Framerate),
        typeof(GameManager),
        typeof(GitInfo),
        typeof(LocalNotificationsManager),
        typeof(NetworkHelper),
        typeof(NetworkDebugLog),
        typeof(NotificationManager),
        typeof(ScheduleManager),
        typeof(Tarnwick.Client.Screens),
        typeof(TrackingManager),
        typeof(Versioning),
    ];

    /// Screens, sounds and battles serve all accounts alike, and so do the content and the connection.
    static bool IsOfTheProgram(Type type) =>
        type.Namespace?.Split('.') is not (["Tarnwick", "Client"] or ["Tarnwick", "Main", not ("UI" or "Core" or "Battle"), ..])
            && !typeof(IScreenInterruption).IsAssignableFrom(type)
        || ofTheProgram.Contains(type);

    /// <summary>
    /// Left out of reading and filling alike, so a filled value in one of these would not be
    /// noticed.
    /// </summary>
    static readonly string[] fieldsOfTheProgram = ["loadedAccount", "enableLoginLogs"];

    /// Interruptions read these only while they have something to show.
    static readonly string[] fieldsForLater = ["lastMenu", "oldLevel", "newLevel"];

    /// <summary>
    /// Yields each static field that is no constant, and the instance of each class derived from
    /// Singleton. Generic types are left out, since their static fields have no value until the
    /// type arguments are known. The order by name keeps the results of two runs alike.
    /// </summary>
    static IEnumerable<(string Name, object? Value)> Roots()
    {
        foreach (
            var type in typeof(User)
                .Assembly.GetTypes()
                .Concat(typeof(Game).Assembly.GetTypes())
                .Where(t => !t.ContainsGenericParameters && !t.Name.StartsWith('<') && !IsOfTheProgram(t))
                .OrderBy(t => t.FullName, StringComparer.Ordinal)
        )
        {
            // A component in a static field is given as null, so Read skips it.
            foreach (var field in type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
                if (!field.IsLiteral)
                    yield return ($"{type.Name}.{NameOf(field)}", field.GetValue(null) is var value and not Component ? value : null);
            // The instance is declared in the generic base class, so the static fields of the type
            // itself do not include it.
            for (var parent = type.BaseType; parent != null; parent = parent.BaseType)
                if (parent.IsGenericType && parent.GetGenericTypeDefinition() == typeof(Singleton<>))
                    yield return (type.Name, parent.GetField("instance")!.GetValue(null));
        }
    }

    /// <summary>
    /// The field behind a property is called "&lt;Level&gt;k__BackingField". Split at the brackets
    /// it gives an empty piece, "Level" and the rest, so the name of the property is used. Other
    /// fields keep their names.
    /// </summary>
    static string NameOf(FieldInfo field) => field.Name.Split('<', '>') is ["", var property, ..] ? property : field.Name;

    /// <summary>
    /// Goes up through the base classes one by one, because reflection on a class does not return
    /// the private fields of its bases. It stops before Component, whose own fields are not the
    /// game's state.
    /// </summary>
    static IEnumerable<FieldInfo> FieldsOf(Type whole)
    {
        for (var type = whole; type != null && type != typeof(Component) && type != typeof(object); type = type.BaseType)
            foreach (
                var field in type.GetFields(
                    BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly
                )
            )
                if (!fieldsOfTheProgram.Union(fieldsForLater).Contains(NameOf(field)) && !IsUnused(field, whole))
                    yield return field;
    }

    /// Parameters of a class, which are fixed though their fields are not, and properties that a subclass has replaced.
    static bool IsUnused(FieldInfo field, Type whole) =>
        field.Name.EndsWith(">P", StringComparison.Ordinal)
        || field.Name.EndsWith("k__BackingField", StringComparison.Ordinal)
            && whole.GetProperty(NameOf(field)) is { } property
            && property.DeclaringType != field.DeclaringType;

    static bool IsPlain(Type type) => type.IsPrimitive || type.IsEnum || type == typeof(string) || type == typeof(decimal);

    /// <summary>
    /// Decides whether Read looks into the fields of an object. Types of the engine and of .NET are
    /// left closed, except for tuples, which just hold values side by side.
    /// </summary>
    static bool IsOpen(Type type) =>
        type.Namespace?.StartsWith("Tarnwick.", StringComparison.Ordinal) == true
            && !type.Namespace.StartsWith("Tarnwick.Engine", StringComparison.Ordinal)
            && type != typeof(GameDataManager)
            && !typeof(Delegate).IsAssignableFrom(type)
        || type.IsGenericType && type.FullName!.StartsWith("System.ValueTuple", StringComparison.Ordinal);

    static void Read(string place, object? value, SortedDictionary<string, string> facts, List<object> above)
    {
        // Only the objects on the way down are compared, which ends circles. An object that is
        // reached by two ways is written at both places.
        if (value == null || above.Count > deepest || above.Exists(a => ReferenceEquals(a, value)))
            return;
        // A component is read if it is a root, as a singleton can be, and not when another object
        // refers to it. Fractions are left out wherever they are.
        if (value is Component && above.Count > 0 || value is Delegate or float or double)
            return;
        // Records of the content are named by type and id and not opened. One with the id -1 goes
        // on to the cases below.
        if (value is RegistryDataObject { internalId: not -1 } record)
            facts[place] = $"{record.GetType().Name} {record.internalId}";
        else if (value is DateTime or long and > 1_000_000_000_000)
            facts[place] = "a time";
        else if (IsPlain(value.GetType()))
        {
            // Zero, false and empty text are left out, so a field that was set back equals one
            // that was never used.
            if (Convert.ToString(value, CultureInfo.InvariantCulture) is { Length: > 0 } text and not ("0" or "False"))
                facts[place] = text;
        }
        else if (value is IDictionary map)
        {
            foreach (DictionaryEntry entry in map)
            {
                // Noted first, so that an entry with the value 0 or null is seen as well. A plain
                // value then takes its place: the list 0, 5 gives "an entry" at [0] and "5" at
                // [1].
                facts[$"{place}[{entry.Key}]"] = "an entry";
                Read($"{place}[{entry.Key}]", entry.Value, facts, [.. above, value]);
            }
        }
        // Without a number of entries it may be endless.
        else if (value is IEnumerable list && value.GetType().GetProperty("Count") != null)
        {
            foreach (var (i, entry) in list.Cast<object?>().Index())
            {
                facts[$"{place}[{i}]"] = "an entry";
                Read($"{place}[{i}]", entry, facts, [.. above, value]);
            }
        }
        else if (IsOpen(value.GetType()))
            foreach (var field in FieldsOf(value.GetType()))
                Read($"{place}.{NameOf(field)}", field.GetValue(value), facts, [.. above, value]);
    }

    static void Fill(object holder, HashSet<object> known)
    {
        // Objects may refer to each other. Without this the filling would never end.
        if (!known.Add(holder))
            return;
        foreach (var field in FieldsOf(holder.GetType()))
        {
            var value = field.GetValue(holder);
            if (IsPlain(field.FieldType))
            {
                // Fields that are readonly keep their value, but a collection in such a field is
                // still filled below.
                if (!field.IsInitOnly)
                    field.SetValue(holder, Make(field.FieldType));
            }
            else if (value is IDictionary map)
                Try(map.GetType(), a => map[a[0]!] = a[1]);
            else if (value is IList { IsFixedSize: false } list)
                Try(list.GetType(), a => list.Add(a[0]));
            else if (value?.GetType() is { IsGenericType: true } set && set.GetGenericTypeDefinition() == typeof(HashSet<>))
                Try(set, a => set.GetMethod("Add")!.Invoke(value, a));
            else if (
                value is not (null or Component or Delegate or ServerAlarm)
                && value.GetType().Namespace!.StartsWith("Tarnwick.Client")
            )
                Fill(value, known);
        }
    }

    static void Try(Type collection, Action<object?[]> add)
    {
        // If one of the parts cannot be made, nothing is added and the collection stays as it was.
        var parts = collection.GetGenericArguments().Select(Make).ToArray();
        if (parts.All(p => p != null))
            add(parts);
    }

    /// A value that no account has; null if there is none.
    public static object? Make(Type type) =>
        type == typeof(string) ? "former"
        : type == typeof(bool) ? true
        : type.IsEnum ? Enum.GetValues(type).GetValue(Enum.GetValues(type).Length - 1)
        : type.IsPrimitive ? Convert.ChangeType(type == typeof(byte) ? 9 : former, type, CultureInfo.InvariantCulture)
        : type.GetConstructor([]) != null && !type.IsAbstract && !typeof(Component).IsAssignableFrom(type) ? Activator.CreateInstance(type)
        : null;
}
