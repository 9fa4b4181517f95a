/*
 * Describes a player's public profile as it is uploaded, downloaded and saved, and reads it back.
 * Heroes are kept as small Unit records. GetUnitList turns them into full configs with the current
 * game data and caches the result until SetUnits replaces the records. Converter builds the object
 * by hand, because version 1 lists only hero ids where later ones hold whole records.
 */
using System.Text.Json;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Client;

/// The public profile of a player.
[ReadBy(typeof(Converter))]
public sealed class PlayerData : IPlayerData
{
    /// <summary>
    /// Converter chooses the layout by this number, so a change of the written form needs a new
    /// number and a matching case there.
    /// </summary>
    public const int actualVersion = 2;

    /// A hero in the profile.
    public sealed class Unit
    {
        public int id;
        public int star = 1;
        public int lvl = 1;
        public int tier;
        public int battleCount;
        public List<SlotType> equippedSlots = [];

        public Unit() { }

        public Unit(PlayableUnitConfig config)
        {
            id = config.unitData!.internalId;
            star = config.star;
            lvl = config.GetLevel();
            tier = config.tier;
            battleCount = config.battleCount;
            // Copied, so that gear equipped later does not change the profile.
            equippedSlots = [.. config.equippedSlots];
        }

        /// <summary>
        /// Returns null if the hero is not in the current game data or none is loaded. The values
        /// can come from a file, so star and level are raised to at least 1 and tier to at least 0.
        /// </summary>
        public PlayableUnitConfig? CreateConfig()
        {
            if (GameDataManager.Current?.GetPlayableUnitDataList().GetValueOrDefault(id) is not { } data)
                return null;
            var config = new PlayableUnitConfig();
            config.Init(data, Math.Max(1, star), Math.Max(1, lvl), Math.Max(0, tier), equippedSlots, battleCount);
            return config;
        }

        /// Combines two entries of the same hero with the best values of both.
        internal void Merge(Unit other)
        {
            star = Math.Max(star, other.star);
            lvl = Math.Max(lvl, other.lvl);
            battleCount = Math.Max(battleCount, other.battleCount);
            // Equipped slots belong to a tier, so a higher tier brings its own and the old ones
            // are dropped. Only at equal tiers do both sets count: one slot here and a different
            // one there give two.
            if (other.tier > tier)
                (tier, equippedSlots) = (other.tier, other.equippedSlots);
            else if (other.tier == tier)
                equippedSlots = [.. equippedSlots.Union(other.equippedSlots)];
        }
    }

    /// The text for players who have not chosen a name yet. The server sends an empty one.
    public const string Nameless = "PLAYER_SOMEBODY";

    public string friendlyName = "Name";
    public string accountUid = "ID";
    public string accountUserid = "ID";
    public int pictureId = -1;
    public int level;
    public DateTime lastOnline;
    /// <summary>
    /// The ids of units in the same order, kept in step by SetUnits. Version 1 is read from this
    /// list alone.
    /// </summary>
    public List<int> unitList = [];
    public List<Unit> units = [];

    /// For each mode the battle whose number tells how far the player has come; for the castle the floor.
    public int[] progress = new int[Enum.GetValues<BattleModeEnum>().Length];
    public int version = actualVersion;

    /// When the copy expires, in ticks.
    public long ttl;
    /// <summary>
    /// Cache of GetUnitList. Null means that it has to be built.
    /// </summary>
    List<PlayableUnitConfig>? configs;

    public string UserId => accountUserid;
    public bool CanHaveGuild => true;

    /// <summary>
    /// A profile whose ttl was never set has 0 there and thus counts as expired.
    /// </summary>
    [NotOnWire]
    public bool IsExpired => ttl < TimeSyncManager.GetCurrentServerTimeAsUTCDateTimeTicks();

    public string GetFriendlyName() => friendlyName.Length > 0 ? friendlyName : TextProvider.GetText(Nameless);

    public string GetAccountUid() => accountUid;

    public int GetPictureId() => pictureId;

    public int GetLevel() => level;

    /// <summary>
    /// Heroes that CreateConfig cannot resolve are left out, so this list can be shorter than
    /// units.
    /// </summary>
    public List<PlayableUnitConfig> GetUnitList() => configs ??= [.. units.Select(u => u.CreateConfig()).OfType<PlayableUnitConfig>()];

    public int[] GetProgress() => progress;

    public bool ShouldRefresh() => version < actualVersion || IsExpired;

    public void SetUnits(IEnumerable<Unit> newUnits)
    {
        // The sequence is walked once and stored first; the ids are then taken from the stored
        // list. The cached configs belong to the old records and must go.
        units = [.. newUnits];
        unitList = [.. units.Select(u => u.id)];
        configs = null;
    }

    /// Reads profiles of all versions. Returns null if that is not possible.
    public sealed class Converter : RecordReader<PlayerData>
    {
        public override bool Fills => false;

        public override object? Create(Type expected, JsonElement json, Reading reading)
        {
            // Without a version the layout is unknown, so the profile is refused.
            if (!json.Find("version", out var version))
                return null;
            try
            {
                var profile = new PlayerData
                {
                    friendlyName = json.String("friendlyName", "")!,
                    accountUid = json.String("accountUid", "")!,
                    accountUserid = json.String("accountUserid", "")!,
                    pictureId = json.Int("pictureId", 0),
                    level = json.Int("level", 0),
                    ttl = json.Find("ttl", out var ttl) ? ttl.GetInt64() : 0,
                };
                // A shorter list leaves the remaining modes at 0. A list longer than the known
                // modes throws, and the handler below then refuses the whole profile.
                if (json.Find("progress", out var steps))
                    foreach (var (i, step) in steps.EnumerateArray().Index())
                        profile.progress[i] = step.GetInt32();
                var isOld = version.GetInt32() == 1;
                // Finds repeated heroes by id and still keeps the order in which they first
                // appeared.
                var units = new OrderedDictionary<int, Unit>();
                if (json.Find(isOld ? "unitList" : "units", out var list))
                    foreach (var entry in list.EnumerateArray())
                    {
                        // In version 1 an entry is a bare id: 17 becomes hero 17 with star 1,
                        // level 1 and tier 0.
                        var unit = isOld ? new Unit { id = entry.GetInt32() } : reading.Value<Unit>(entry)!;
                        if (units.TryGetValue(unit.id, out var known))
                            known.Merge(unit);
                        else
                            units.Add(unit.id, unit);
                    }
                profile.SetUnits(units.Values);
                return profile;
            }
            catch (Exception error)
                when (error is JsonRecordException or InvalidOperationException or FormatException or IndexOutOfRangeException)
            {
                // Returning null instead of throwing lets Init drop one unreadable profile and
                // keep the others of the saved list.
                Log.Error($"[UGC] {error.Message}");
                return null;
            }
        }
    }
}
