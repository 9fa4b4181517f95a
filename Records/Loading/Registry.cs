/*
 * Keeps the records of one kind in an ordered list of pairs and finds them by id or by a test.
 * Registry<T> fills its id index from pairList during lookups, and these ignore the locked flag.
 * The sealed registries fix T, and two of them add a search by another field.
 * GameDataDictionary<T> takes a one-time copy of the locked entries alone, while Comparer<T> is a
 * separate base for sort orders.
 */
namespace Tarnwick.Records;

/// An ordered list of the records of one kind, with their ids. Lookups through the catalogue's maps only find published ("locked") entries.
public abstract class RegistryBase : DataAsset
{
    public readonly record struct Pair(int id, RegistryDataObject dataObject, bool locked);

    public int version = 1;

    [NotContent]
    public readonly List<Pair> pairList = [];

    internal abstract Type RecordType { get; }

    /// <summary>
    /// There is no index at this level, so nothing is found; Registry&lt;T&gt; overrides this.
    /// </summary>
    public virtual Pair? GetRegistryPairWithId(int id) => null;
}

public class Registry<T> : RegistryBase
    where T : RegistryDataObject
{
    readonly Dictionary<int, Pair> byId = [];
    /// <summary>
    /// How many entries of pairList, counted from the front, are already in byId. It only moves
    /// forward: entries may be appended after a lookup, but removing, replacing or reordering
    /// earlier ones leaves the old pairs in byId.
    /// </summary>
    int indexed;

    internal override Type RecordType => typeof(T);

    /// The first entry with a number, published or not.
    public override Pair? GetRegistryPairWithId(int id)
    {
        // Catches up with the list before looking: with 3 entries indexed and a fourth appended,
        // only index 3 is visited. TryAdd keeps the earlier entry when an id repeats.
        for (; indexed < pairList.Count; indexed++)
            byId.TryAdd(pairList[indexed].id, pairList[indexed]);
        return byId.TryGetValue(id, out var found) ? found : null;
    }

    /// The record of that entry.
    public T? Find(int id) => GetRegistryPairWithId(id)?.dataObject as T;

    /// <summary>
    /// Published or not, in list order; OfType drops null and records of another type. The query
    /// runs again on each enumeration.
    /// </summary>
    public IEnumerable<T> Records => pairList.Select(p => p.dataObject).OfType<T>();

    protected T? First(Predicate<T> test)
    {
        foreach (var pair in pairList)
            if (pair.dataObject is T record && test(record))
                return record;
        return null;
    }
}

public sealed class RegistryBattleConfigData : Registry<BattleConfigData>;

public sealed class RegistryBattleData : Registry<BattleData>;

public sealed class RegistryBlessingData : Registry<BlessingData>;

public sealed class RegistryCastleData : Registry<CastleData> { }

public sealed class RegistryDailyLoginData : Registry<DailyLoginData>;

public sealed class RegistryEventData : Registry<EventData>
{
    public EventData? GetDataWithSchedulerId(int schedulerId) => First(e => e.schedulerId == schedulerId);
}

public sealed class RegistryGameModeConfigData : Registry<GameModeConfigData>
{
    public GameModeConfigData? GetGameModeConfigData(BattleModeEnum mode) => First(m => m.modeEnum == mode);
}

public sealed class RegistryIapRewardData : Registry<IapRewardData>;

public sealed class RegistryItemData : Registry<ItemData>;

public sealed class RegistryLeaderboardData : Registry<LeaderboardData>;

public sealed class RegistryLootGroupData : Registry<LootGroupData>;

public sealed class RegistryMinigameData : Registry<MinigameData>;

public sealed class RegistryMissionListData : Registry<MissionListData>;

public sealed class RegistryMobUnitData : Registry<MobUnitData>;

public sealed class RegistryPlayableUnitData : Registry<PlayableUnitData>;

public sealed class RegistryProfilePictureData : Registry<ProfilePictureData>;

public sealed class RegistryRegionData : Registry<RegionData>;

public sealed class RegistryShopData : Registry<ShopData>;

public sealed class RegistryShopSectionData : Registry<ShopSectionData>;

public sealed class RegistrySkillData : Registry<SkillData>;

public sealed class RegistrySkillEffectData : Registry<SkillEffectData>;

public sealed class RegistryUnitAiData : Registry<UnitAIData>;

public sealed class RegistryGearSetData : Registry<GearSetData>;

public sealed class RegistryGearTierData : Registry<GearTierData>;

public sealed class RegistryAdsEvent : Registry<AdsEvent>;

public sealed class RegistryRefreshItemConfig : Registry<RefreshItemConfig>;

/// The published records of a registry by id, created on first use.
public sealed class GameDataDictionary<T>
    where T : RegistryDataObject
{
    readonly OrderedDictionary<int, T> dataMap = [];
    bool isLoaded;

    public void Load(Registry<T> registry)
    {
        // After one full load the argument is no longer read, so entries added or locked later do
        // not appear.
        if (isLoaded)
            return;
        // Removes what an earlier attempt left if the cast below threw, since isLoaded is set only
        // at the end.
        dataMap.Clear();
        foreach (var pair in registry.pairList)
            if (pair.locked)
                dataMap.TryAdd(pair.id, (T)pair.dataObject);
        isLoaded = true;
    }

    /// In the order of the registry.
    public IReadOnlyDictionary<int, T> GetData(Registry<T> registry)
    {
        Load(registry);
        return dataMap;
    }
}

/// Compares records by one property, ascending or descending.
public abstract class Comparer<T>(bool ascending) : IComparer<T>
{
    public readonly bool ascending = ascending;

    public abstract int Compare(T? a, T? b);

    /// <summary>
    /// Flips the sign for descending order: −1 becomes 1, and 0 stays 0.
    /// </summary>
    protected int ApplyAscending(int result) => ascending ? result : -result;

    /// Decides the cases in which a record is null: null sorts below everything.
    public static (bool decided, int result) BasicCompare(T? a, T? b) =>
        (a, b) switch
        {
            (null, null) => (true, 0),
            (null, _) => (true, -1),
            (_, null) => (true, 1),
            _ => (false, 0),
        };
}
