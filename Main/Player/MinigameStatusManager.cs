/*
 * Keeps the last known status of each minigame by id, merged in bulk from account records and
 * changed singly afterwards; the counts are taken from the dictionary afresh at each call.
 */
using Tarnwick.Main.Network;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Player;

/// How far the player has come with each of the little games.
public sealed class MinigameStatusManager
{
    readonly Dictionary<int, MinigameStatuses> minigamesStatus = [];

    public void SetMinigameCompleted(Dictionary<int, AccountMinigame>? minigames)
    {
        // Null changes nothing, and ids absent from the argument keep their earlier status.
        foreach (var minigame in minigames?.Values ?? Enumerable.Empty<AccountMinigame>())
            minigamesStatus[minigame.id] = minigame.minigameStatus;
    }

    /// <summary>
    /// An id never stored gives the enum's zero value, yet enters neither count below.
    /// </summary>
    public MinigameStatuses GetMinigameStatuses(int id) => minigamesStatus.GetValueOrDefault(id);

    public void SetStatus(int id, MinigameStatuses status) => minigamesStatus[id] = status;

    public int GetCompletedCount() => minigamesStatus.Values.Count(s => s == MinigameStatuses.COMPLETED);

    public int GetNewCount() => minigamesStatus.Values.Count(s => s == MinigameStatuses.NEW);

    public void Reset() => minigamesStatus.Clear();
}
