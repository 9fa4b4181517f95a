/*
 * Brings newcomers to guilds in two ways: players apply and get a row in guild_applications, while
 * readers knock through services.Company and leave no row there. Knocking works out anew on each
 * call which readers are at the door. The guild's verification setting decides what becomes of
 * them: under VERIFICATION Applicants lists them beside the players, under AUTO LetIn makes them
 * members, which happens when Members reads a founded guild.
 */
using Tarnwick.Engine;
using Tarnwick.Records.Core;
using Tarnwick.Server.Company;
using static Tarnwick.Records.Guilds.GuildInfo;

namespace Tarnwick.Server.Guilds;

/// Applications of players and readers.
public sealed partial class GuildRegister
{
    public Application? ApplicationOf(long player) =>
        Store.Rows("SELECT id, guild FROM guild_applications WHERE player = $1", player) is [[long id, long guild]]
            ? new()
            {
                id = id,
                guildId = guild,
                player = player.ToString(),
            }
            : null;

    public Application Apply(long guild, long player)
    {
        Store.Execute(
            "INSERT OR REPLACE INTO guild_applications (player, guild, time) VALUES ($1, $2, $3)",
            player,
            guild,
            services.Clock.Milliseconds
        );
        return ApplicationOf(player)!;
    }

    public List<long> Applicants(long guild)
    {
        var asked = Store.Rows("SELECT player FROM guild_applications WHERE guild = $1 ORDER BY time", guild).Select(r => (long)r[0]!);
        // Guilds of readers have no row in guilds, so SettingsOf gives null and just the stored
        // applications are listed.
        return SettingsOf(guild) is { verification: VerificationMode.VERIFICATION } settings
            ? [.. asked, .. Knocking(guild, settings).Select(k => k.Reader.Id)]
            : [.. asked];
    }

    /// Readers who were refused do not apply again.
    public void Refuse(long guild, long player)
    {
        Store.Execute("DELETE FROM guild_applications WHERE player = $1 AND guild = $2", player, guild);
        // A reader's knock is computed, so deleting a row cannot end it; Knocking filters by
        // guild_refused instead. A player gets no entry there and may apply again.
        if (IsReader(player))
            Store.Execute("INSERT OR IGNORE INTO guild_refused VALUES ($1, $2)", guild, player);
    }

    Settings? SettingsOf(long guild) =>
        Store.Scalar("SELECT settings FROM guilds WHERE id = $1", guild) is string text ? Json.Read<Settings>(text) : null;

    /// Readers join open guilds by themselves.
    void LetIn(long guild)
    {
        if (SettingsOf(guild) is not { verification: VerificationMode.AUTO } settings)
            return;
        // Counts the rows directly, because Members and IsFull call LetIn and would recurse
        // without end.
        var free = GameConstants.guildMemberLimit - (long)Store.Scalar("SELECT COUNT(*) FROM guild_members WHERE guild = $1", guild)!;
        foreach (var (reader, time) in Knocking(guild, settings).Take((int)Math.Max(0, free)))
        {
            // The time of the knock, not the present, dates both the membership and the chat note,
            // as the reader is let in only when somebody looks.
            var since = new DateTimeOffset(time).ToUnixTimeMilliseconds();
            Add(guild, reader.Id, Role.MEMBER, since);
            Note(guild, since, "JOIN", reader.Id);
        }
    }

    /// <summary>
    /// Needs a guild with a row in guilds, or Founded gives null and .Value throws; both callers
    /// have read its settings first. Readers who are in any founded guild are left out, not just
    /// those in this one.
    /// </summary>
    List<(Reader Reader, DateTime Time)> Knocking(long guild, Settings settings)
    {
        var settled = Settled();
        var refused = Store.Rows("SELECT player FROM guild_refused WHERE guild = $1", guild).Select(r => (long)r[0]!).ToHashSet();
        return
        [
            .. services
                .Company.Knocks(guild, Founded(guild)!.Value, services.Clock.Now)
                .Where(k =>
                    !settled.ContainsKey(k.Reader.Id)
                    && !refused.Contains(k.Reader.Id)
                    && k.Reader.Level(services.Clock.Now) >= settings.minLvl
                ),
        ];
    }

    /// Adds a note to the chat: what happened, to whom, and the new role.
    public void Note(long guild, long time, string what, long player, Role role = Role.KICK) =>
        services.Chat.Note(guild, time, what + (player == 0 ? "" : $";{player}") + (role == Role.KICK ? "" : $";{role}"));
}
