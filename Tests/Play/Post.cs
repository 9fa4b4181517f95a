/*
 * Fills the player's inbox by writing into the stored account on the server, without a call from
 * the game. Screens.Change hands over the account; then Send adds seven letters in turn, with
 * Present building the items that some of them carry. A second "letters" adds seven more under new
 * numbers.
 */
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Server;
using Tarnwick.Server.Accounts;

namespace Tarnwick.Tests.Play;

/// Sends the player one letter of each kind.
static class Post
{
    public static void Bring(GameServer server) => Screens.Change(server, account => Bring(server.Services, account));

    static void Bring(Services services, StoredAccount account)
    {
        var names = services.World.Catalogue.names;
        // Turns a name from the content into type and id. The property names are part of the
        // payload, so renaming one changes what is sent. An unknown name throws, and Play reports
        // it.
        object Present(string item, long quantity) =>
            names.Find<ItemData>(item) is { } found
                ? new
                {
                    type = (int)found.itemType,
                    instanceId = found.internalId,
                    quantity,
                }
                : throw new KeyNotFoundException($"There is no {item}");
        // The number is taken and advanced in one step, so these letters never share one. Both
        // times come from the server's clock, so "day" and "later" affect them; 0 minutes leave
        // the expiry empty.
        void Send(string kind, string title, string content, object payload, int minutes = 0, string from = "") =>
            account.server.inbox.Add(
                new()
                {
                    id = account.server.nextMessage++,
                    kind = kind,
                    title = title,
                    content = content,
                    from = from,
                    payload = Json.Write(payload),
                    scheduledTime = TimeSyncManager.ToServerTimeString(services.Clock.Now.Ticks)!,
                    expirationTime = minutes > 0 ? TimeSyncManager.ToServerTimeString(services.Clock.Now.AddMinutes(minutes).Ticks)! : "",
                }
            );
        // Shared by two letters below, the event result and the leaderboard reward.
        var fair = names.Find<EventData>("lantern-fair")!.internalId;
        // Four items in one letter that expires after 72 minutes: "later 1" stays within that
        // time, "later 2" goes beyond it.
        Send(
            "Gift",
            "LETTER_FOUND_TITLE",
            "LETTER_FOUND_TEXT",
            new { receivables = new[] { Present("gems", 30), Present("gold", 2000), Present("energy", 20), Present("wren-shard", 5) } },
            72
        );
        Send("TEXT", "LETTER_MAINTENANCE_TITLE", "LETTER_MAINTENANCE_TEXT", new { });
        // Plain words instead of keys, a line break in the content, and the only letter with a
        // sender.
        Send("TEXT", "Soup at nine", "Bring a spoon, please.\nAnd somebody who can cook.", new { }, from: "Tilda");
        // The tags in the name show whether the screen treats it as markup.
        Send(
            "GUILD",
            "GUILD_PROMOTED_TITLE",
            "GUILD_PROMOTED_TEXT",
            new
            {
                name = "The <b>Night</b> Owls",
                id = 3,
                role = "OFFICER",
            }
        );
        Send(
            "HERO_EVENT",
            "EVENT_RESULT_TITLE",
            "EVENT_RESULT_PLACE_TEXT",
            new
            {
                eventId = fair,
                top = 3,
                topType = 1,
                receivables = new[] { Present("milk", 500) },
            }
        );
        Send(
            "LEADERBOARD_REWARD",
            "LEADERBOARD_REWARD_TITLE",
            "LEADERBOARD_REWARD_DESC",
            new
            {
                eventId = fair,
                rankRange = new[] { 1, 10 },
                receivables = new[] { Present("gems", 50) },
            }
        );
        // A second letter of the kind "Gift", with its end only one minute away.
        Send("Gift", "LETTER_SEASON_TITLE", "LETTER_SEASON_TEXT", new { receivables = new[] { Present("gold", 100) } }, 1);
    }
}
