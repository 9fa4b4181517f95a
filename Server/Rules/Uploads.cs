using System.Security.Cryptography;

namespace Tarnwick.Server.Rules;

/// Records of battles that went wrong. The address is good once and cannot be guessed.
static class Uploads
{
    const int most = 200;

    public static void AddTo(Routes routes)
    {
        routes.Post("/accounts/logging/generateUploadURL", Access.Account, call =>
        {
            var place = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
            call.Services.Store.Execute("INSERT INTO files VALUES ($1, NULL, $2)", "upload/" + place, call.Services.Clock.Milliseconds);
            call.Services.Store.Execute(
                "DELETE FROM files WHERE name LIKE 'upload/%' AND name NOT IN (SELECT name FROM files WHERE name LIKE 'upload/%' ORDER BY time DESC LIMIT $1)",
                most
            );
            return new() { ["key"] = Random.Shared.Next(1, int.MaxValue), ["url"] = $"{call.Services.Address}/upload/{place}" };
        });
        routes.Put(
            "/upload/*",
            Access.Open,
            call =>
                call.Services.Store.Execute(
                    "UPDATE files SET body = $2 WHERE name = $1 AND body IS NULL",
                    "upload/" + call.Argument,
                    call.Body["raw"]!.GetValue<string>()
                ) == 1
                    ? []
                    : throw new Refusal("FILE_NOT_FOUND", 404),
            rawBody: true
        );
        routes.Post("/accounts/logging/notifyUploadDone", Access.Account, _ => []);
    }
}
