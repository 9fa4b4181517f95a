using System.Text.Json;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Client;

/// A letter to the player.
[ReadBy(typeof(Reader))]
public class Message
{
    public enum Type
    {
        TEXT,
        GIFT,
        GUILD,
    }

    /// The server only sends the first two; the others are for screens that hide letters.
    public enum State
    {
        ACTIVE,
        COLLECTED,
        DELETED,
        EXPIRED,
    }

    /// Restores the class of saved letters.
    sealed class Reader : RecordReader<Message>
    {
        public override object Create(System.Type expected, JsonElement record, Reading reading) =>
            (Type)record.Int("type", 0) switch
            {
                Type.TEXT => new Message(),
                Type.GIFT => new GiftMessage(),
                Type.GUILD => new GuildMessage(),
                _ => throw new JsonRecordException("There is no such kind of letter"),
            };
    }

    sealed class LocaReader : RecordReader<Loca>
    {
        public override object Create(System.Type expected, JsonElement record, Reading reading) =>
            record.Find("inputs", out _) ? new LocaKeys("") : new Loca("");
    }

    /// A text by its key. Keys without a text are shown as they are, which is used for numbers and names.
    [ReadBy(typeof(LocaReader))]
    public class Loca(string key)
    {
        public readonly string key = key;

        public virtual string Translate() => TextProvider.GetText(key);
    }

    /// A text with other texts inserted.
    public sealed class LocaKeys(string key, params Loca[]? inputs) : Loca(key)
    {
        public readonly Loca[]? inputs = inputs;

        public override string Translate() =>
            inputs == null ? base.Translate() : TextProvider.GetText(key, [.. inputs.Select(i => i.Translate())]);
    }

    public long id;

    /// The version of the content that the letter refers to.
    public int dataVersion;
    public Type type;
    public State state;
    public Loca? titleLoca;
    public Loca? contentLoca;

    /// The player who has written it; empty for letters of the house.
    public string from = "";
    public bool isRead;

    /// In UTC ticks.
    public long sentAt;

    /// In UTC ticks; 0 if the letter has no expiry date of its own.
    public long expiredAt;

    public string? TranslateTitle() => titleLoca?.Translate();

    public string? TranslateContent() => contentLoca?.Translate();

    public bool ConsideredAsReadForNotifications() => isRead || state == State.COLLECTED;

    /// In milliseconds; 0 or less if it has expired. Only gifts have an expiry date of their own.
    public long GetRemainingTime()
    {
        var end =
            type == Type.GIFT && expiredAt != 0
                ? expiredAt
                : sentAt + (GameDataManager.Current?.hourAutoExpire ?? 0) * TimeSpan.TicksPerHour;
        return (end - TimeSyncManager.GetCurrentServerTimeAsUTCDateTimeTicks()) / TimeSpan.TicksPerMillisecond;
    }
}

public sealed class GiftMessage : Message
{
    /// The contents of a gift, as sent by the server.
    public sealed class NotificationPayload
    {
        public int eventId;
        public int top;
        public List<Receivable>? receivables;
        public List<int>? rankRange;
        public RankingRewardObjectiveType topType;
    }

    public List<Receivable>? receivables;

    public GiftMessage() => type = Type.GIFT;
}

public sealed class GuildMessage : Message
{
    public int guildId = -1;
    public string guildName = "";

    public GuildMessage() => type = Type.GUILD;
}

/// Oldest first.
public sealed class MessageComparer : IComparer<Message>
{
    public int Compare(Message? x, Message? y) => (x?.sentAt ?? 0).CompareTo(y?.sentAt ?? 0);
}
