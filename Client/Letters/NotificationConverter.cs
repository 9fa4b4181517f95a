/*
 * Turns an `InboxMessage` from the server into a `Message`, `GiftMessage` or `GuildMessage` whose
 * texts are ready to translate. `Read` picks the method by kind, `Fill` copies what all letters
 * share, and `ReadGift` and `ReadGuild` take the rest from the JSON payload. Parsing errors are
 * caught at two levels: those of a gift's payload in `ReadGift`, so that the gift survives, and
 * others in `Read`, which then returns null so that `Inbox` skips the letter.
 */
using System.Text.Json;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// Converts the server's letters. Letters that cannot be read are left out; gifts with unreadable contents are kept.
public static class NotificationConverter
{
    /// <summary>
    /// The role may arrive as a name or as a number. `ReadGuild` looks it up by its `ToString()`,
    /// so "OFFICER" and 500 lead to the same text. A role that is not listed throws, and the letter
    /// is left out.
    /// </summary>
    static readonly Dictionary<string, string> roles = new()
    {
        ["MASTER"] = "GUILD_ROLE_MASTER_TEXT",
        ["1"] = "GUILD_ROLE_MASTER_TEXT",
        ["OFFICER"] = "GUILD_ROLE_OFFICER_TEXT",
        ["500"] = "GUILD_ROLE_OFFICER_TEXT",
        ["MEMBER"] = "GUILD_ROLE_MEMBER_TEXT",
        ["1000"] = "GUILD_ROLE_MEMBER_TEXT",
    };

    public static Message? Read(InboxMessage letter)
    {
        try
        {
            return letter.kind switch
            {
                "GUILD" => ReadGuild(letter),
                _ when letter.IsGift => ReadGift(letter),
                _ => Fill(new Message(), letter),
            };
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException or FormatException or KeyNotFoundException)
        {
            Log.Error($"Error parsing message {error.Message}");
            return null;
        }
    }

    /// <summary>
    /// An empty key becomes null, so that the null checks and `??=` further down treat the text as
    /// missing.
    /// </summary>
    static Message.Loca? Text(string key) => key.Length > 0 ? new(key) : null;

    /// <summary>
    /// The type is not set here: the constructors of the subclasses do it, and a plain `Message`
    /// keeps the default, TEXT. The state and the read mark also keep their defaults until
    /// `Inbox.UpdateNotifications` adjusts them.
    /// </summary>
    static T Fill<T>(T message, InboxMessage letter)
        where T : Message
    {
        message.id = letter.id;
        message.from = letter.from;
        message.sentAt = TimeSyncManager.ParseServerTimeString(letter.scheduledTime).Ticks;
        message.expiredAt = TimeSyncManager.ParseServerTimeString(letter.expirationTime).Ticks;
        (message.titleLoca, message.contentLoca) = (Text(letter.title), Text(letter.content));
        return message;
    }

    static GiftMessage ReadGift(InboxMessage letter)
    {
        var (kind, gift) = (letter.kind, Fill(new GiftMessage(), letter));
        // The letter's own texts are held back until the payload is read, because an event may
        // have to be inserted into them. If reading fails before they are set, they stay null.
        var (title, content) = (gift.titleLoca, gift.contentLoca);
        (gift.titleLoca, gift.contentLoca) = (null, null);
        try
        {
            var payload = Json.Read<GiftMessage.NotificationPayload>(letter.payload) ?? throw new FormatException("there is none");
            // The id is required for both kinds. With 0 no event is looked up, and the letter
            // keeps its own texts.
            if (kind is "HERO_EVENT" or "LEADERBOARD_REWARD" && payload.eventId != 0)
            {
                if (GameDataManager.Current?.registryEventData.GetRegistryPairWithId(payload.eventId) is not { } entry)
                    throw new KeyNotFoundException($"there is no event {payload.eventId}");
                if (entry.dataObject is EventData happening)
                    Name(gift, payload, kind, happening, title, content);
                else
                    gift.contentLoca = new Message.LocaKeys(
                        "LEADERBOARD_REWARD_GENERIC_DESC",
                        payload.rankRange is { Count: > 0 } range ? [new(Second(range))] : null
                    );
            }
            // A text that was set for an event wins; otherwise the letter's own comes back.
            gift.titleLoca ??= title;
            gift.contentLoca ??= content;
            gift.receivables = payload.receivables;
        }
        catch (Exception error)
            when (error is JsonException or InvalidOperationException or FormatException or KeyNotFoundException or JsonRecordException)
        {
            Log.Error($"Error parsing message payload {error.Message}");
        }
        return gift;
    }

    /// <summary>
    /// The range [11, 50] gives "50". Callers rule out an empty range; one with a single entry
    /// throws, which `ReadGift` catches.
    /// </summary>
    static string Second(List<int> range) =>
        range.Count > 1 ? range[1].ToString() : throw new FormatException("the range of ranks has no end");

    static void Name(
        GiftMessage gift,
        GiftMessage.NotificationPayload payload,
        string kind,
        EventData happening,
        Message.Loca? title,
        Message.Loca? content
    )
    {
        Message.Loca name = new(happening.EventName);
        if (title != null)
            gift.titleLoca = new Message.LocaKeys(title.key, name);
        if (content == null)
            return;
        // The first match wins. A `top` of 5 gives "5", or a percentage if the ranking is
        // relative; with `top` 0 and the range [11, 50] it is "50". A hero event without either
        // uses the fake rank, or 100 if its data is of another class. Otherwise only the name is
        // inserted.
        var rank = payload switch
        {
            { top: > 0 } => payload.topType == RankingRewardObjectiveType.RANKING_RELATIVE
                ? TextProvider.Percent($"{payload.top}")
                : $"{payload.top}",
            { rankRange: { Count: > 0 } range } => Second(range),
            _ when kind == "HERO_EVENT" => (happening is HeroEventData hero ? hero.GetFakeRank() : 100).ToString(),
            _ => null,
        };
        gift.contentLoca = new Message.LocaKeys(content.key, rank == null ? [name] : [name, new(rank)]);
    }

    static GuildMessage ReadGuild(InboxMessage letter)
    {
        var message = Fill(new GuildMessage(), letter);
        using var payload = JsonDocument.Parse(letter.payload);
        message.guildName = payload.RootElement.String("name", "") ?? "";
        message.guildId = payload.RootElement.Int("id", -1);
        // Without a title the content is dropped too, because the title's key decides what is
        // inserted into it. Titles not listed below leave the content as it is.
        if (message.titleLoca?.key is not { } title)
            message.contentLoca = null;
        else if (message.contentLoca?.key is { } content)
            message.contentLoca = title switch
            {
                "GUILD_PROMOTED_TITLE" or "GUILD_DEMOTED_TITLE" => new Message.LocaKeys(
                    content,
                    new(roles[payload.RootElement.GetProperty("role").ToString()]),
                    new(message.guildName)
                ),
                "GUILD_ACCEPTED_TITLE" or "GUILD_REJECTED_TITLE" or "GUILD_KICKED_TITLE" => new Message.LocaKeys(
                    content,
                    new Message.Loca(message.guildName)
                ),
                _ => message.contentLoca,
            };
        return message;
    }
}
