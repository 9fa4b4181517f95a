using Microsoft.Data.Sqlite;
using Tarnwick.Engine;
using Tarnwick.Records.Core;
using Tarnwick.Server;

namespace Tarnwick;

/// Explains to the player why the game cannot start, and what to do.
public static class StartFailure
{
    /// The server's files need this much before anything can be written to them.
    const long leastRoom = 1 << 20;

    public static TextProvider.LocaInfo Explain(Exception error, string folder) =>
        error is NewerStoreException ? "START_FAILED_NEWER"
        : error is ContentBuildException ? WithReason("START_FAILED_WORLD", error, folder)
        : error is not (IOException or UnauthorizedAccessException or SqliteException) ? WithReason("START_FAILED_OTHER", error, folder)
        : AssetCache.FreeSpaceAt(folder) is >= 0 and < leastRoom ? "START_FAILED_DISK"
        : new TextProvider.LocaInfo("START_FAILED_FOLDER", folder);

    static TextProvider.LocaInfo WithReason(string key, Exception error, string folder) =>
        new(key, error.Message, Path.Combine(folder, "game.log"));
}
