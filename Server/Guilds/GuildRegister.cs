/*
 * Presents two kinds of guild in one shape: the fixed ones from services.Company, with ids up to
 * CompanyGuild.LastId, and the founded ones, which are rows in guilds with higher ids. Members
 * joins the fixed members with the rows of guild_members, which can belong to either kind. Reading
 * can write: for a founded guild Members first runs LetIn, so Find, All, IsNameTaken and IsFull
 * may add readers too. Found writes only the guild itself; its master has to come through Add.
 */
using Tarnwick.Engine;
using Tarnwick.Records.Core;
using Tarnwick.Records.Guilds;
using Tarnwick.Server.Company;
using static Tarnwick.Records.Guilds.GuildInfo;

namespace Tarnwick.Server.Guilds;

/// <param name="Since">server milliseconds</param>
public readonly record struct Membership(long Player, long Guild, Role Role, long Since);

/// All guilds and their members: the fixed guilds of the made-up readers, and those that players have founded. Both can have members of
/// both kinds. Whether a player may do something is checked by the rules.
public sealed partial class GuildRegister(Services services)
{
    Store Store => services.Store;

    /// <param name="language">for the texts of readers' guilds</param>
    public GuildInfo? Find(long id, string language)
    {
        if (OfReaders(id) is { } guild)
            return new()
            {
                id = id,
                name = guild.Text.Name.In(language),
                announcement = guild.Text.Notice.In(language),
                memberCount = Members(id).Count,
                icon = Icon.Parse(guild.Emblem(services.World.Catalogue)),
                settings = new()
                {
                    minLvl = guild.Text.minLvl,
                    verification = Enum.Parse<VerificationMode>(guild.Text.verification),
                    introduction = guild.Text.Introduction.In(language),
                },
            };
        return Store.Rows("SELECT name, announcement, icon, settings FROM guilds WHERE id = $1", id) is [var row]
            ? new()
            {
                id = id,
                name = (string)row[0]!,
                announcement = (string)row[1]!,
                memberCount = Members(id).Count,
                icon = Icon.Parse((string)row[2]!),
                settings = Json.Read<Settings>((string)row[3]!)!,
            }
            : null;
    }

    /// Null for a guild of readers.
    public DateTime? Founded(long id) =>
        Store.Scalar("SELECT founded FROM guilds WHERE id = $1", id) is long time
            ? DateTimeOffset.FromUnixTimeMilliseconds(time).UtcDateTime
            : null;

    /// <summary>
    /// Founded guilds have ids above LastId, so the search is spared for them.
    /// </summary>
    public CompanyGuild? OfReaders(long id) => id <= CompanyGuild.LastId ? services.Company.Guilds.FirstOrDefault(g => g.Id == id) : null;

    /// <summary>
    /// The newest founded guilds come first, then the fixed ones. Find runs for each guild as the
    /// result is enumerated, with several queries apiece.
    /// </summary>
    public IEnumerable<GuildInfo> All(string language) =>
        Store
            .Rows("SELECT id FROM guilds ORDER BY id DESC")
            .Select(r => (long)r[0]!)
            .Concat(services.Company.Guilds.Select(g => (long)g.Id))
            .Select(id => Find(id, language)!);

    /// <summary>
    /// Fixed guilds have a name per language, so a new name must be free in all of them. "Red Fox"
    /// and "redfox" count as the same. Passing a guild's own id as except keeps it from colliding
    /// with itself.
    /// </summary>
    public bool IsNameTaken(string name, long except = 0) =>
        ServerTexts
            .Languages.SelectMany(All)
            .Any(g => g.id != except && string.Equals(Bare(g.name), Bare(name), StringComparison.CurrentCultureIgnoreCase));

    /// Names that differ only in their spaces look alike.
    static string Bare(string name) => name.Replace(" ", "");

    public long Found(string name, string icon, Settings settings)
    {
        // SQLite's sequence remembers the highest id even after its guild is deleted, so ids are
        // not used twice. If LastId were 100, the first guild would get 101; once 105 has been
        // founded and deleted, the next is 106. Without a sequence entry MAX gives null, which
        // counts as 0.
        var id =
            Math.Max(CompanyGuild.LastId, Store.Scalar("SELECT MAX(seq) FROM sqlite_sequence WHERE name = 'guilds'") as long? ?? 0) + 1;
        Store.Execute(
            "INSERT INTO guilds VALUES ($1, $2, '', $3, $4, $5)",
            id,
            name,
            icon,
            Json.Write(settings),
            services.Clock.Milliseconds
        );
        return id;
    }

    /// <summary>
    /// Changes nothing for a fixed guild, which has no row in guilds; the same holds for Announce,
    /// Paint and Set. Whether the name is taken is not looked at here.
    /// </summary>
    public void Rename(long id, string name) => Store.Execute("UPDATE guilds SET name = $2 WHERE id = $1", id, name);

    public void Announce(long id, string text) => Store.Execute("UPDATE guilds SET announcement = $2 WHERE id = $1", id, text);

    public void Paint(long id, string icon) => Store.Execute("UPDATE guilds SET icon = $2 WHERE id = $1", id, icon);

    public void Set(long id, Settings settings) => Store.Execute("UPDATE guilds SET settings = $2 WHERE id = $1", id, Json.Write(settings));

    /// The master first, then by role and time.
    public List<Membership> Members(long guild)
    {
        var readers = OfReaders(guild);
        // Has to come before the query below, so that readers let in now are already in the
        // result.
        if (readers == null)
            LetIn(guild);
        // Fixed members get their role from their place: with two officers, place 0 is the master,
        // 1 and 2 are officers and the rest members. Stored members follow them, whatever their
        // role. Sorting by role works on the stored numbers, so the values of Role must keep
        // rising from the highest rank to the lowest.
        return
        [
            .. readers?.Members.Select(
                (m, place) =>
                    new Membership(
                        m.Id,
                        guild,
                        place == 0 ? Role.MASTER
                            : place <= readers.Officers ? Role.OFFICER
                            : Role.MEMBER,
                        0
                    )
            ) ?? [],
            .. Store.Rows("SELECT player, guild, role, since FROM guild_members WHERE guild = $1 ORDER BY role, since", guild).Select(Read),
        ];
    }

    /// <summary>
    /// Expects the columns in the order player, guild, role, since. SQLite integers arrive as boxed
    /// longs, so the role must be unboxed as long before it can become a Role.
    /// </summary>
    static Membership Read(object?[] row) => new((long)row[0]!, (long)row[1]!, (Role)(long)row[2]!, (long)row[3]!);

    /// <summary>
    /// Fixed members have no row in guild_members, so the company is asked first. On a list of
    /// structs Find gives a zeroed Membership, not null, when nothing matches; this relies on
    /// GuildOf naming a guild whose Members include the player.
    /// </summary>
    public Membership? Of(long player) =>
        services.Company.GuildOf(player) is { } guild ? Members(guild.Id).Find(m => m.Player == player)
        : Store.Rows("SELECT player, guild, role, since FROM guild_members WHERE player = $1", player) is [var row] ? Read(row)
        : null;

    /// <summary>
    /// An open guild may be filled by knocking readers during this very call.
    /// </summary>
    public bool IsFull(long guild) => Members(guild).Count >= GameConstants.guildMemberLimit;

    /// Also ends the player's application to another guild.
    public void Add(long guild, long player, Role role, long since)
    {
        // The table begins with the player, the method with the guild. SetRole and Remove find a
        // row by the player alone, so nobody may have two.
        Store.Execute("INSERT OR REPLACE INTO guild_members VALUES ($1, $2, $3, $4)", player, guild, (int)role, since);
        Store.Execute("DELETE FROM guild_applications WHERE player = $1", player);
    }

    public void SetRole(long player, Role role) => Store.Execute("UPDATE guild_members SET role = $2 WHERE player = $1", player, (int)role);

    /// Removes a member. A master is followed by the player with the highest role. A guild without players is deleted.
    /// Returns the new master.
    public Membership? Remove(Membership gone)
    {
        Store.Execute("DELETE FROM guild_members WHERE player = $1", gone.Player);
        if (OfReaders(gone.Guild) != null)
            return null;
        // Reads the table rather than calling Members, which could let new readers into a guild
        // that is about to be deleted.
        var left = Store.Rows("SELECT player, guild, role, since FROM guild_members WHERE guild = $1 ORDER BY role, since", gone.Guild);
        var players = left.Select(Read).Where(m => !IsReader(m.Player)).ToList();
        if (players.Count == 0)
        {
            // Readers alone do not keep a guild alive. Their rows must go too, or Settled would
            // still count them as taken and they would knock nowhere else.
            foreach (var table in (ReadOnlySpan<string>)["guild_members", "guild_applications", "guild_refused", "chat_lines"])
                Store.Execute($"DELETE FROM {table} WHERE guild = $1", gone.Guild);
            Store.Execute("DELETE FROM guilds WHERE id = $1", gone.Guild);
            return null;
        }
        if (gone.Role != Role.MASTER)
            return null;
        // Readers are passed over: if a reader who is an officer and a player who is a plain
        // member are left, the player becomes master. The returned value was read before this
        // change and still carries the former role.
        SetRole(players[0].Player, Role.MASTER);
        return players[0];
    }

    /// <summary>
    /// The id alone decides, both ends included, so ids of real players must stay outside this
    /// range. Refuse and Remove depend on it.
    /// </summary>
    public static bool IsReader(long player) => player is >= Reader.FirstId and <= Reader.LastId;

    /// From when on the player may join or found a guild again.
    public long JoinTime(long player) => Store.Scalar("SELECT until FROM guild_cooldowns WHERE player = $1", player) as long? ?? 0;

    /// <summary>
    /// Replaces an earlier entry even if that one ran longer. JoinTime gives 0 for a player without
    /// an entry.
    /// </summary>
    public void Rest(long player, long until) => Store.Execute("INSERT OR REPLACE INTO guild_cooldowns VALUES ($1, $2)", player, until);

    /// The readers in players' guilds.
    public IReadOnlyDictionary<long, (long Guild, DateTime Since)> Settled() =>
        Store
            .Rows("SELECT player, guild, since FROM guild_members WHERE player BETWEEN $1 AND $2", Reader.FirstId, Reader.LastId)
            .ToDictionary(r => (long)r[0]!, r => ((long)r[1]!, DateTimeOffset.FromUnixTimeMilliseconds((long)r[2]!).UtcDateTime));
}
