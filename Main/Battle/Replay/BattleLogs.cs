/*
 * Finds a saved battle log, decodes it and passes it to the scene manager for replay. WatchLast
 * picks the newest JSON file and leaves the rest to Watch, which can also be called with a path
 * directly. Watch reports the listed file and decoding errors to the user instead of throwing
 * them.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Battle;

/// Replays saved battle logs.
public static class BattleLogs
{
    /// Watches the newest log.
    public static void WatchLast()
    {
        // A missing folder counts as empty, because GetFiles would throw there.
        var files = Directory.Exists(BattleRecorder.Folder) ? new DirectoryInfo(BattleRecorder.Folder).GetFiles("*.json") : [];
        if (files.MaxBy(f => f.LastWriteTimeUtc) is { } newest)
            Watch(newest.FullName);
        else
            PopupManager.NotifyUser($"There is no battle log in {BattleRecorder.Folder}");
    }

    public static void Watch(string file)
    {
        try
        {
            var log = BattleRecord.FromJson(File.ReadAllText(file), BattleRecorder.Key);
            if (log.GetBattle() == null)
                PopupManager.NotifyUser($"This world has no battle {log.battleId}");
            else
                SceneFieldManager.instance.WatchBattle(log);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonRecordException)
        {
            Log.Error($"{file}: {error.Message}");
            PopupManager.NotifyUser(error.Message);
        }
    }
}
