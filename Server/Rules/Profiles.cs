using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Server.Rules;

/// Names, pictures, public profiles and when somebody was last seen.
static partial class Profiles
{
    static readonly string[] rudeWords = ["damn", "crap", "idiot", "merde", "connard"];

    [GeneratedRegex(@"^[\p{L}\p{N}][\p{L}\p{N} '_.-]{1,18}[\p{L}\p{N}]$")]
    private static partial Regex GoodName();

    static string? RudeWord(string text) => rudeWords.FirstOrDefault(w => text.Contains(w, StringComparison.OrdinalIgnoreCase));

    public static void AddTo(Routes routes)
    {
        routes.Post("/api/profanity/query", Access.Session, call =>
        {
            var rude = RudeWord(call.Text("text"));
            return new()
            {
                ["namespace"] = "",
                ["isProfane"] = rude != null,
                ["profanity"] = rude ?? "",
                ["censoredText"] =
                    rude == null
                        ? call.Text("text")
                        : call.Text("text").Replace(rude, new('*', rude.Length), StringComparison.OrdinalIgnoreCase),
            };
        });
        routes.Post("/accounts/changeName", Access.Account, call =>
        {
            var name = call.Text("newName").Trim();
            if (!GoodName().IsMatch(name) || RudeWord(name) != null)
                throw new Refusal("ERR_NAME_IS_BAD");
            var player = call.Account.player;
            // The first name is free.
            if (player.nameChangedCount > 0 && call.Services.World.Catalogue.GetCurrencyItemData(CurrencyEnum.HARD) is { } gems)
                call.Changes.Pay([(gems, (long)GameConstants.changeNameCost)]);
            (player.name, player.nameChangedCount) = (name, player.nameChangedCount + 1);
            return call.Changes.Answer(ReceivableSourceEnum.PLAYER_DETAILS_SPENDING);
        });
        routes.Post("/accounts/changeProfilePicture", Access.Account, call =>
        {
            call.Account.playerProfile.selectedProfilePicture = call.Services.World.Catalogue.ProfilePictureRegistry.Find(
                call.Int("pictureId")
            )?.internalId
                ?? throw new Refusal("BAD_REQUEST");
            return [];
        });
        routes.Put(
            "/api/ugc/file/*",
            Access.Session,
            call =>
            {
                if (call.Path != $"/api/ugc/file/100110/{call.UserId}/ugcdata.json")
                    throw new Refusal("FORBIDDEN", 403);
                call.Services.Store.Execute(
                    "INSERT OR REPLACE INTO files VALUES ($1, $2, $3)",
                    call.Path,
                    call.Body["raw"]!.GetValue<string>(),
                    call.Services.Clock.Milliseconds
                );
                return new() { ["result"] = 0 };
            },
            rawBody: true
        );
        routes.Get("/api/ugc/file/*", Access.Session, call =>
            call.Services.Store.Scalar("SELECT body FROM files WHERE name = $1", call.Path) is string text
            && JsonNode.Parse(text) is JsonObject profile
                ? profile
                : throw new Refusal("FILE_NOT_FOUND", 404)
        );
        routes.Post("/api/online/list", Access.Session, call =>
            new()
            {
                ["entry"] = new JsonArray([
                    .. from asked in (call.Optional("entry") as JsonArray ?? []).Take(200)
                    let player = asked?["player"]?.GetValue<string>()
                    where player != null && call.Services.Store.Scalar("SELECT time FROM online WHERE player = $1", player) is long
                    select (JsonNode)
                        new JsonObject
                        {
                            ["player"] = player,
                            ["time"] = Wire.Date(
                                DateTimeOffset
                                    .FromUnixTimeMilliseconds(
                                        (long)call.Services.Store.Scalar("SELECT time FROM online WHERE player = $1", player)!
                                    )
                                    .UtcDateTime
                            ),
                        },
                ]),
            }
        );
        routes.Post("/api/online/*", Access.Session, call =>
        {
            if (!call.Path.EndsWith("/" + call.UserId, StringComparison.Ordinal))
                throw new Refusal("FORBIDDEN", 403);
            call.Services.Store.Execute("INSERT OR REPLACE INTO online VALUES ($1, $2)", call.UserId, call.Services.Clock.Milliseconds);
            return [];
        });
        routes.Put("/api/segment/player/*", Access.Session, call =>
            call.Path.EndsWith("/" + call.UserId, StringComparison.Ordinal) ? new() { ["result"] = 0 } : throw new Refusal("FORBIDDEN", 403)
        );
    }
}
