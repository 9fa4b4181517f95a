using System.Globalization;
using Tarnwick.Records.Wire;
using Tarnwick.Server.Company;
using Tarnwick.Server.Rules;

namespace Tarnwick.Server.Guilds;

/// The chats of guilds. Players' lines and the guild's notes are stored, readers' lines are computed.
public sealed class GuildChat(Services services)
{
    const int longest = 300;
    const int mostInAMinute = 30;

    /// Marks a stored note that another line was deleted. Its id follows.
    const string deleted = "DELETED;";

    /// How far back readers' lines are shown.
    static readonly TimeSpan memory = TimeSpan.FromDays(3);

    /// Each listener's share of readers' lines is computed at most this often, in milliseconds: it takes longer than most calls.
    const long talkPause = 5000;

    /// The most lines that a guild keeps.
    const int most = 1000;

    TaskCompletionSource bell = new(TaskCreationOptions.RunContinuationsAsynchronously);

    Store Store => services.Store;

    /// Completes when something new was said.
    public Task Bell => bell.Task;

    void Ring() => Interlocked.Exchange(ref bell, new(TaskCreationOptions.RunContinuationsAsynchronously)).TrySetResult();

    /// The last lines before a moment.
    public GuildLines Before(long guild, long time, int count, long player)
    {
        time = Math.Min(time, services.Clock.Milliseconds + 1);
        var until = Date(time);
        // Comes first, because it also notes who has joined since.
        var talk = Talk(guild, until - memory, until, Language(player));
        var stored = Store
            .Rows(
                "SELECT id, author, text, content, time FROM chat_lines WHERE guild = $1 AND time < $2 AND IFNULL(content, '') NOT LIKE $4 || '%' ORDER BY time DESC, id DESC LIMIT $3",
                guild,
                time,
                count,
                deleted
            )
            .Select(Read);
        var last = Store.Scalar("SELECT MAX(id) FROM chat_lines") as long? ?? 0;
        return new()
        {
            lines = [.. stored.Reverse().Concat(talk).OrderBy(l => l.time).TakeLast(count)],
            cursor = string.Create(CultureInfo.InvariantCulture, $"{last}:{time}"),
            bannedUntil = BannedUntil(player),
        };
    }

    /// New lines since a cursor, and the next cursor.
    public (List<GuildLine> Lines, (long Row, long Time) Next) Since(long guild, (long Row, long Time) cursor, string language)
    {
        var now = services.Clock.Milliseconds;
        cursor.Time = Math.Min(cursor.Time, now);
        // Comes first, because it also notes who has joined since.
        var isDue = now >= cursor.Time + talkPause;
        var talk = isDue ? Talk(guild, Date(Math.Max(cursor.Time, now - (long)memory.TotalMilliseconds)), Date(now), language) : [];
        var rows = Store.Rows(
            "SELECT id, author, text, content, time FROM chat_lines WHERE guild = $1 AND id > $2 ORDER BY id",
            guild,
            cursor.Row
        );
        return ([.. rows.Select(Read), .. talk], (rows.Count > 0 ? (long)rows[^1][0]! : cursor.Row, isDue ? now : cursor.Time));
    }

    /// When each reader of a guild last said something, as far back as the chat shows it.
    public Dictionary<string, long> LastWords(long guild) =>
        Talk(guild, services.Clock.Now - memory, services.Clock.Now, "en")
            .GroupBy(l => l.author)
            .ToDictionary(g => g.Key, g => g.Max(l => l.time));

    static DateTime Date(long milliseconds) => DateTimeOffset.FromUnixTimeMilliseconds(milliseconds).UtcDateTime;

    public string Language(long player) =>
        Sessions.AccountOf(player.ToString()) is { } account ? services.LoadAccount(account)?.config.langKey ?? "en" : "en";

    static GuildLine Read(object?[] row) =>
        row[3] is string note && note.StartsWith(deleted, StringComparison.Ordinal)
            ? new() { id = note[deleted.Length..], type = GuildLine.Kind.Deleted }
            : new()
            {
                id = ((long)row[0]!).ToString(CultureInfo.InvariantCulture),
                author = (string)row[1]!,
                text = (string)row[2]!,
                content = row[3] as string,
                time = (long)row[4]!,
            };

    /// Each part of the time is computed with those who were there, so that nobody's coming or going changes what has been said.
    List<GuildLine> Talk(long guild, DateTime from, DateTime to, string language)
    {
        var founded = services.Guilds.Founded(guild);
        if (founded > from)
            from = founded.Value;
        if (from >= to)
            return [];
        var readers = Readers(guild, from);
        var happenings = Happenings(guild, from.AddHours(-1), to, language).ToList();
        // Readers come into a new guild only later.
        if (founded != null && readers.Count > 0)
            happenings.Add(new("found", readers.Min(r => r.Since), ""));
        var changes = readers.SelectMany(r => (DateTime[])[r.Since, r.Until]).Where(time => time > from && time < to).Distinct().Order();
        DateTime[] times = [from, .. changes, to];
        return
        [
            .. from part in times.Zip(times.Skip(1))
            let present = readers.Where(r => r.Since <= part.First && r.Until > part.First).Select(r => r.Reader).ToList()
            from line in GuildTalk.Between(guild, present, happenings, services.World.Timetable, part.First, part.Second)
            select new GuildLine
            {
                id = line.Id,
                author = line.Speaker.Id.ToString(CultureInfo.InvariantCulture),
                text = line.In(language),
                time = new DateTimeOffset(line.Time).ToUnixTimeMilliseconds(),
            },
        ];
    }

    /// The readers who have been in a guild since a moment, also those who were sent away.
    List<(Reader Reader, DateTime Since, DateTime Until)> Readers(long guild, DateTime from)
    {
        var members = services.Guilds.Members(guild).Select(m => (m.Player, m.Since, Until: DateTime.MaxValue));
        var gone = Store
            .Rows(
                """
                SELECT substr(content, 6), time,
                    (SELECT MAX(time) FROM chat_lines came WHERE guild = $1 AND content = 'JOIN' || substr(went.content, 5) AND time <= went.time)
                FROM chat_lines went WHERE guild = $1 AND time > $2 AND content LIKE 'KICK;%'
                """,
                guild,
                new DateTimeOffset(from).ToUnixTimeMilliseconds()
            )
            .Select(r =>
                (Player: long.Parse((string)r[0]!, CultureInfo.InvariantCulture), Since: r[2] as long? ?? 0, Until: Date((long)r[1]!))
            );
        return
        [
            .. from member in members.Concat(gone)
            let reader = services.Company.Find(member.Player)
            where reader != null
            select (reader, Date(member.Since), member.Until),
        ];
    }

    /// What players did and said that readers comment on.
    IEnumerable<Happening> Happenings(long guild, DateTime from, DateTime to, string language)
    {
        var rows = Store.Rows(
            "SELECT author, text, content, time FROM chat_lines WHERE guild = $1 AND time > $2 AND time <= $3 ORDER BY time",
            guild,
            new DateTimeOffset(from).ToUnixTimeMilliseconds(),
            new DateTimeOffset(to).ToUnixTimeMilliseconds()
        );
        var answered = DateTime.MinValue;
        foreach (var row in rows)
        {
            var (author, text, time) = ((string)row[0]!, (string)row[1]!, Date((long)row[3]!));
            var note = (row[2] as string)?.Split(';');
            var occasion = note?[0] switch
            {
                null => text.EndsWith('?') ? "asked"
                : text.Length < 16 && text.Split(' ', ',', '!')[0].ToLowerInvariant() is "hello" or "hi" or "bonjour" or "salut" ? "hello"
                : "answer",
                "JOIN" or "PROMOTE" or "LEAVE" => note[0].ToLowerInvariant(),
                _ => null,
            };
            // Readers do not answer every line.
            if (occasion == null || note == null && time < answered.AddMinutes(2))
                continue;
            if (note == null)
                answered = time;
            yield return new(occasion, time, NameOf(note?.ElementAtOrDefault(1) ?? author, language));
        }
    }

    string NameOf(string player, string language) =>
        services.Company.Find(player)?.Name ?? (Sessions.AccountOf(player) is { } account ? services.NameOf(account, language) : "");

    /// Adds something that the guild itself notes.
    public void Note(long guild, long time, string content)
    {
        Add(guild, GuildLine.Owner, "", content, null, time);
        Ring();
    }

    /// Whether the guild has noted the same since a moment.
    public bool Knows(long guild, string content, long since) =>
        Store.Scalar("SELECT 1 FROM chat_lines WHERE guild = $1 AND time > $2 AND content = $3", guild, since, content) != null;

    void Add(long guild, string author, string text, string? content, string? nonce, long time)
    {
        Store.Execute(
            "INSERT INTO chat_lines (guild, author, text, content, nonce, time) VALUES ($1, $2, $3, $4, $5, $6)",
            guild,
            author,
            text,
            content,
            nonce,
            time
        );
        if (Random.Shared.Next(50) == 0)
            Shorten(guild);
    }

    void Shorten(long guild) =>
        Store.Execute(
            "DELETE FROM chat_lines WHERE guild = $1 AND time < (SELECT time FROM chat_lines WHERE guild = $1 ORDER BY time DESC LIMIT 1 OFFSET $2)",
            guild,
            most - 1
        );

    /// Stores a line, or returns why not. A line with a known id counts once, so that it can be repeated.
    public GuildLine Say(long player, GuildSpeech speech)
    {
        var now = services.Clock.Milliseconds;
        var author = player.ToString(CultureInfo.InvariantCulture);
        var text = PlayerTexts.Visible(speech.text);
        string? reason =
            text.Length == 0 ? "GUILD_CHAT_EMPTY_SEND"
            : text.Length > longest ? "GUILD_CHAT_TOO_LONG"
            : PlayerTexts.RudeWordIn(text) != null ? "GUILD_CHAT_RUDE"
            : null;
        var line = Store.Change(() =>
        {
            if (
                Store.Rows("SELECT id, author, text, content, time FROM chat_lines WHERE author = $1 AND nonce = $2", author, speech.id)
                is [var known]
            )
                return Read(known);
            if (
                (long)Store.Scalar("SELECT COUNT(*) FROM chat_lines WHERE author = $1 AND time > $2", author, now - 60_000)!
                >= mostInAMinute
            )
                reason ??= "GUILD_CHAT_TOO_FAST";
            if (reason != null)
                return new GuildLine { type = GuildLine.Kind.Error, text = reason };
            Add(speech.guild, author, text, null, speech.id, now);
            return new()
            {
                id = $"{Store.Scalar("SELECT last_insert_rowid()")}",
                author = author,
                text = text,
                time = now,
            };
        });
        Ring();
        return line;
    }

    /// Players can delete their own lines. Reported ones are only hidden.
    public bool Delete(long player, long guild, string line)
    {
        var author = player.ToString(CultureInfo.InvariantCulture);
        var isDone = Store.Change(() =>
        {
            if (
                Store.Scalar(
                    "SELECT 1 FROM chat_lines WHERE id = $1 AND guild = $2 AND author = $3 AND content IS NULL",
                    line,
                    guild,
                    author
                ) == null
            )
                return false;
            Add(guild, author, "", deleted + line, null, services.Clock.Milliseconds);
            Store.Execute("DELETE FROM chat_lines WHERE id = $1 AND id NOT IN (SELECT line FROM chat_reports)", line);
            Store.Execute("UPDATE chat_lines SET guild = 0 WHERE id = $1", line);
            Shorten(0);
            return true;
        });
        if (isDone)
            Ring();
        return isDone;
    }

    /// Reports a player's line. Nothing is stored for lines of readers.
    public void Flag(long player, long guild, string line) =>
        Store.Execute(
            "INSERT OR IGNORE INTO chat_reports SELECT id, $1, $2 FROM chat_lines WHERE id = $3 AND guild = $4 AND content IS NULL",
            player,
            services.Clock.Milliseconds,
            line,
            guild
        );

    /// −1 bans for ever, 0 ends a ban.
    public void Ban(long player, long until) => Store.Execute("INSERT OR REPLACE INTO chat_bans VALUES ($1, $2)", player, until);

    public long BannedUntil(long player) =>
        Store.Scalar("SELECT until FROM chat_bans WHERE player = $1", player) is long until
        && (until < 0 || until > services.Clock.Milliseconds)
            ? until
            : 0;
}
