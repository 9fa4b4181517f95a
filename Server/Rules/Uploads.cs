/*
 * Hands out addresses for battle logs and stores what is sent to them. GetUploadAddress adds a row
 * to `files` without a body, and the PUT fills it; the empty body marks an address as unused.
 */
using System.Security.Cryptography;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Rules;

/// Battle logs that the game sends after errors. Each upload address works once and cannot be guessed.
static class Uploads
{
    /// <summary>
    /// Counts the uploads of all accounts together, including addresses still waiting for a log.
    /// </summary>
    const int most = 20;

    [Rules]
    static void AddTo(Routes routes)
    {
        routes.On(Calls.GetUploadAddress, Access.Account, (call, _) =>
        {
            var place = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
            // Addresses of the same millisecond still have an order.
            call.Store.Execute(
                "INSERT INTO files VALUES ($1, NULL, max($2, (SELECT ifnull(max(time), 0) + 1 FROM files)))",
                "upload/" + place,
                call.ServerTime
            );
            // The new row has the latest time of all, so it survives: with 20 there already, the
            // oldest goes. Files with other names are not touched.
            call.Store.Execute(
                "DELETE FROM files WHERE name LIKE 'upload/%' AND name NOT IN (SELECT name FROM files WHERE name LIKE 'upload/%' ORDER BY time DESC LIMIT $1)",
                most
            );
            return new() { key = Random.Shared.Next(1, int.MaxValue), url = $"{call.Address}/upload/{place}" };
        });
        // A second upload finds the body filled, changes no row and gets the same 404 as an
        // unknown address.
        routes.On(NetworkMethod.PUT, "/upload/{0}", Access.Open, call =>
            call.Store.Execute("UPDATE files SET body = $2 WHERE name = $1 AND body IS NULL", "upload/" + call.Argument, call.Content) == 1
                ? []
                : throw new Refusal("FILE_NOT_FOUND", 404)
        );
        // Nothing is left to do, as the PUT has already stored the log.
        routes.On(Calls.ConfirmUpload, Access.Account, (_, _) => new());
    }
}
