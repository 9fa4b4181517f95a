/*
 * Answers requests about what players show each other: names, pictures, profiles and when they
 * were last online. A player id may belong to a reader of the company or to an account, so
 * ProfileOf and LastSeen ask Reader first and turn to the account or the `online` table only when
 * it finds nobody. Profile files are built at the moment of reading. SetOnlineTime writes the rows
 * that LastSeen later reads for accounts, while the times of readers are worked out from their
 * visits, guild and chat.
 */
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Tarnwick.Server.Accounts;
using Tarnwick.Server.Company;

namespace Tarnwick.Server.Rules;

/// Names, pictures, public profiles and online times.
static class Profiles
{
    [Rules]
    static void AddTo(Routes routes)
    {
        routes.On(Calls.CheckProfanity, Access.Session, (_, request) =>
        {
            var rude = PlayerTexts.RudeWordIn(request.text);
            return new()
            {
                isProfane = rude != null,
                profanity = rude ?? "",
                censoredText = PlayerTexts.Censor(request.text),
            };
        });
        routes.On(Calls.Rename, Access.Account, (call, request) =>
        {
            // The name comes back trimmed and checked, so a bad one is refused before gems are
            // paid, and the comparison below sees the form that is stored.
            var name = PlayerTexts.Name(request.newName);
            var player = call.Player;
            // A repeated request does not cost again.
            if (player.name == name)
                return call.Changes.Answer(ReceivableSourceEnum.PLAYER_DETAILS_SPENDING);
            // The first name is free.
            if (player.nameChangedCount > 0 && call.Catalogue.GetCurrencyItemData(CurrencyEnum.HARD) is { } gems)
                call.Changes.Pay([(gems, (long)GameConstants.changeNameCost)]);
            (player.name, player.nameChangedCount) = (name, player.nameChangedCount + 1);
            return call.Changes.Answer(ReceivableSourceEnum.PLAYER_DETAILS_SPENDING);
        });
        routes.On(Calls.ChangePicture, Access.Account, (call, request) =>
        {
            var picture = call.Catalogue.registryProfilePicture.Find(request.pictureId) ?? throw new Refusal("BAD_REQUEST");
            // Anything but null is a condition that the player has not met yet, and the picture
            // stays as it was.
            if (picture.Missing(call.Facts) != null)
                throw new Refusal("FORBIDDEN");
            call.Account.playerProfile.selectedProfilePicture = picture.internalId;
            return new();
        });
        // The profile that others see comes from the account, so nothing of what the game sends is stored.
        routes.On(Calls.WriteFile, Access.Session, (call, _) =>
            call.Path == FileOf(call.UserId) ? new() : throw new Refusal("FORBIDDEN", 403)
        );
        // The user is the last segment but one: a path ending in "/u7/ugcdata.json" gives "u7". An
        // id that is neither a reader nor an account ends in 404.
        routes.On(Calls.ReadFile, Access.Session, (call, _) =>
            new() { data = (ProfileOf(call, call.Path.Split('/')[^2]) ?? throw new Refusal("FILE_NOT_FOUND", 404)).ToJson() }
        );
        routes.On(Calls.UploadSegments, Access.Session, (call, _) =>
            call.Argument == call.UserId ? new() : throw new Refusal("FORBIDDEN", 403)
        );
        routes.On(Calls.SetOnlineTime, Access.Session, (call, _) =>
        {
            // The slash belongs to the comparison: without it, user "12" would also match a path
            // that ends in "/312".
            if (!call.Path.EndsWith("/" + call.UserId, StringComparison.Ordinal))
                throw new Refusal("FORBIDDEN", 403);
            // The server's own time is stored, in milliseconds, and nothing from the request.
            call.Store.Execute("INSERT OR REPLACE INTO online VALUES ($1, $2)", call.UserId, call.ServerTime);
            return new();
        });
        routes.On(Calls.GetOnlineTime, Access.Session, OnlineTimes);
    }

    static string FileOf(string user) => $"/api/ugc/file/{GameConstants.appId}/{user}/ugcdata.json";

    static PublicProfile? ProfileOf(Call call, string player) =>
        Reader(call, player) is { } reader ? ReaderProfile.Of(reader, call.Catalogue, call.Now)
        : Sessions.AccountOf(player) is { } id && call.Services.LoadAccount(id) is { } account
            ? PublicProfile.Of(account, call.Catalogue, call.Now)
        : null;

    static Reader? Reader(Call call, string player) => call.Services.Company.Find(player);

    static OnlineTimeResponse OnlineTimes(Call call, OnlineTimeRequest request)
    {
        // The last words are fetched once per guild and request, however many of its members are
        // asked for.
        var (guilds, lastWords) = (call.Services.Guilds, new Dictionary<long, Dictionary<string, long>>());
        var answer = new OnlineTimeResponse();
        // Entries after the first 200 are ignored, and players without a known time are left out
        // of the answer.
        foreach (var player in request.entry.Take(200).Select(e => e.player))
            if (LastSeen(player) is { } time)
                answer.entry.Add(
                    new()
                    {
                        player = player,
                        time = TimeSyncManager.ToServerTimeString(DateTimeOffset.FromUnixTimeMilliseconds(time).Ticks)!,
                    }
                );
        return answer;

        // Gives milliseconds since 1970, or null for a player who is no reader and has no row in
        // `online`.
        long? LastSeen(string player)
        {
            if (Reader(call, player) is not { } reader)
                return call.Store.Scalar("SELECT time FROM online WHERE player = $1", player) as long?;
            var visit = new DateTimeOffset(reader.LastSeen(call.Now)).ToUnixTimeMilliseconds();
            if (guilds.Of(reader.Id) is not { } place)
                return visit;
            // Readers also join guilds and answer in the chat between their visits.
            if (!lastWords.TryGetValue(place.Guild, out var said))
                lastWords[place.Guild] = said = call.Services.Chat.LastWords(place.Guild);
            // The latest of the three counts: a visit at 1000, joining at 3000 and a message at
            // 2000 give 3000. A reader who has said nothing counts as 0 there.
            return Math.Max(visit, Math.Max(place.Since, said.GetValueOrDefault(player)));
        }
    }
}
