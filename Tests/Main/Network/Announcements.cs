/*
 * Finds changes of the player's state that no notification has announced. In each frame the
 * component hashes what every subject reads from the player and compares it with the frame before.
 * A subject that differs is kept in a set until one of its notifications is heard, so the
 * announcement may also come some frames after the change. Tests read what is left through
 * Missing.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;
using static Tarnwick.Client.Notification.Type;

namespace Tarnwick.Tests.Main.Network;

/// Screens and badges only look again when they are told to, so each change of the player's state must be announced. Looks in each frame.
sealed class Announcements : Component
{
    /// <summary>
    /// Any one of the types is enough to announce the subject.
    /// </summary>
    sealed record Subject(string Name, Func<UserInfo, IEnumerable<object?>> Read, params Notification.Type[] Types);

    static readonly CurrencyEnum[] currencies = Enum.GetValues<CurrencyEnum>();

    /// <summary>
    /// Heroes and the temple are sorted before hashing, because the hash depends on the order and a
    /// mere rearrangement is no change.
    /// </summary>
    static readonly Subject[] subjects =
    [
        new("currencies", u => currencies.Select(c => (object)u.CurrencyManager.GetCurrency(c)), CURRENCY_UPDATE),
        new("shown currencies", u => currencies.Select(c => (object)u.CurrencyManager.GetVisualCurrency(c)), CURRENCY_VISUAL_UPDATE),
        new("items", u => Stacks(u).Select(s => (object)s.quantity), ITEM_UPDATE),
        new("shown items", u => Stacks(u).Select(s => (object)s.visualQuantity), ITEM_VISUAL_UPDATE),
        new("heroes", u => u.UnitManager.GetUnitList().Select(h => h.unitData!.internalId).Order().Cast<object>(), UNIT_INVENTORY_UPDATE),
        new(
            "growth of heroes",
            u => u.UnitManager.GetUnitList().OrderBy(h => h.unitData!.internalId).Select(h => (object)(h.level, h.star, h.tier)),
            UNIT_CONFIG_UPDATE,
            UNIT_INVENTORY_UPDATE,
            UNIT_LEVEL,
            UNIT_STAR_UP
        ),
        new("temple", u => u.LinkedLvlManager.Slots.Values.Select(s => s.unitId).Where(id => id > 0).Order().Cast<object>(), LINKED_LVL),
        new("letters", _ => [User.instance.Inbox.numUnRead], INBOX_UPDATE),
        new("guild", u => [u.GuildManager.Guild?.id, u.GuildManager.Role], GUILD_UPDATE),
        new("name of the guild", u => [u.GuildManager.Guild?.name], GUILD_UPDATE, GUILD_NAME_UPDATE),
        new("sign of the guild", u => [u.GuildManager.Guild?.icon.Serialize()], GUILD_UPDATE, GUILD_ICON_UPDATE),
        new("notice of the guild", u => [u.GuildManager.Guild?.announcement], GUILD_UPDATE, GUILD_ANNOUNCE),
        new("ranks", u => u.EventHistoryManager.leaderboardRanks.Values.Select(r => (object)r.rank), RANK_UPDATE),
        new("idle rewards", u => [u.IdleManager], IDLE_MANAGER_UPDATE),
        new("towers", u => [u.BattleHistoryManager.GetTowersTaken().Count], TOWER_TAKEN),
        new("name", u => [u.Name], PROFILE_RENAME),
        new("picture", u => [u.ProfilePicture], PROFILE_PICTURE),
        new(
            "errands",
            u =>
                from list in GameDataManager.Current!.GetMissionListDataList()
                from mission in list.Value.GetMissions()
                select (object)u.MissionsStatusManager.IsMissionClaimed(list.Key, mission.id),
            MISSION_LIST_UPDATE
        ),
    ];

    static IEnumerable<Tarnwick.Records.Wire.ItemStack> Stacks(UserInfo user) =>
        user.InventoryManager.itemInventories.Values.SelectMany(i => i.content);

    readonly HashSet<Notification.Type> heard = [];
    /// <summary>
    /// The hashes of the last frame, in the order of the subjects, or null when there is nothing to
    /// compare with.
    /// </summary>
    int[]? known;

    readonly HashSet<Subject> changed = [];

    /// What has changed and was not announced until now.
    public IEnumerable<string> Missing => changed.Select(s => s.Name).Order();

    protected override void OnStart()
    {
        // Reading the whole account anew counts as an announcement of everything, so it is heard
        // as well. Several subjects share a type, hence Distinct.
        foreach (var type in subjects.SelectMany(s => s.Types).Append(ACCOUNT_READ).Distinct())
            this.Listen(n => heard.Add(n.notificationType), type);
    }

    protected override void OnFrame()
    {
        if (!User.instance.IsAccountLoaded() || GameDataManager.Current == null)
        {
            // Without an account or content nothing can be read. The first frame afterwards only
            // notes the hashes, so loading an account does not count as a change.
            known = null;
            return;
        }
        var now = Array.ConvertAll(subjects, s => HashOf(s.Read(UserInfo.Get())));
        if (known != null)
            changed.UnionWith(subjects.Where((_, i) => now[i] != known[i]));
        // Runs after the new changes are added, so that a change and its notification in the same
        // frame cancel out. When a hero rises a level, for example, "growth of heroes" is added
        // and UNIT_LEVEL takes it out again.
        changed.RemoveWhere(s => heard.Contains(ACCOUNT_READ) || s.Types.Any(heard.Contains));
        known = now;
        // A notification counts for this frame and for earlier changes, not for one that follows
        // later.
        heard.Clear();
    }

    static int HashOf(IEnumerable<object?> values)
    {
        var hash = new HashCode();
        foreach (var value in values)
            hash.Add(value);
        return hash.ToHashCode();
    }
}
