using System.Collections.Concurrent;
using System.Reflection;
using Tarnwick.Records;

namespace Tarnwick.Content.Builder.World;

/// Checks the required fields that the classes of records define. All other rules rely on them, so this one comes first.
static class PartRules
{
    static readonly ConcurrentDictionary<Type, (FieldInfo Field, string Key)[]> needed = [];

    public static IEnumerable<(DataAsset, string)> NothingNeededIsMissing(WorldBuilder world) =>
        from record in world.Records
        from part in Walk.Within<object>(record).Where(p => p is not DataAsset { name: not "" }).Prepend(record)
        from field in needed.GetOrAdd(part.GetType(), NeededFields)
        where field.Field.GetValue(part) == null
        select (record, $"{(part == record ? "it" : $"{Kinds.One(part.GetType())} in it")} needs \"{field.Key}\"");

    /// The game and the server would not find it by its number. Only heroes may be hidden and fought all the same; each has shards and a
    /// card.
    public static IEnumerable<(DataAsset, string)> NothingHiddenIsNamed(WorldBuilder world) =>
        from pair in world.Hidden
        where pair.Record is not RegistryDataObject { isLocked: false }
        where pair is not { Named: PlayableUnitData, Record: BattleData or ShardItemData }
        select (pair.Record, $"it names \"{Kinds.Of(pair.Named.GetType())} {pair.Named.name}\", which is not published");

    static (FieldInfo, string)[] NeededFields(Type type)
    {
        var nullability = new NullabilityInfoContext();
        return type.Namespace?.StartsWith("Tarnwick") != true
            ? []
            :
            [
                .. from field in type.GetFields(BindingFlags.Instance | BindingFlags.Public)
                where
                    !field.FieldType.IsValueType
                    && !field.IsDefined(typeof(NotContentAttribute))
                    && nullability.Create(field).ReadState == NullabilityState.NotNull
                select (field, field.GetCustomAttribute<KeyAttribute>()?.Key ?? field.Name),
            ];
    }
}
