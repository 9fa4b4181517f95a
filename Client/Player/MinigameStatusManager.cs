/*
 * Keeps one status for each minigame, keyed by its id. SetMinigameCompleted copies the account's
 * statuses in, Refresh derives the ones that depend on unlock conditions and on what the player
 * has seen, and the counts read the result. A count therefore reflects a newly unlocked minigame
 * only after Refresh was called for it.
 */
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// The player's progress in the minigames.
public sealed class MinigameStatusManager
{
    readonly Dictionary<int, MinigameStatuses> minigamesStatus = [];

    public void SetMinigameCompleted(Dictionary<int, AccountMinigame>? minigames)
    {
        // Merges: null changes nothing, and ids missing from the account keep their status.
        foreach (var minigame in minigames?.Values ?? Enumerable.Empty<AccountMinigame>())
            minigamesStatus[minigame.id] = minigame.minigameStatus;
    }

    /// <summary>
    /// An unknown id gives the enum's zero value, not an error.
    /// </summary>
    public MinigameStatuses GetMinigameStatuses(int id) => minigamesStatus.GetValueOrDefault(id);

    /// Updates and returns the status: whether the minigame is unlocked, and whether the player has seen it.
    public MinigameStatuses Refresh(MinigameData minigame)
    {
        var status = GetMinigameStatuses(minigame.internalId);
        // COMPLETED and NEW stay until SetStatus or the account replaces them. LOCKED stays only
        // while its condition is locked; with no condition the comparison is null == true, so it
        // goes on and becomes UNLOCKED if seen, otherwise NEW.
        if (
            status is MinigameStatuses.COMPLETED or MinigameStatuses.NEW
            || status == MinigameStatuses.LOCKED && minigame.minigameUnlockCondition?.ConditionIsLocked() == true
        )
            return status;
        status = UserHelper.GetMinigameSeen(minigame.internalId) ? MinigameStatuses.UNLOCKED : MinigameStatuses.NEW;
        SetStatus(minigame.internalId, status);
        return status;
    }

    public void SetStatus(int id, MinigameStatuses status) => minigamesStatus[id] = status;

    public int GetCompletedCount() => minigamesStatus.Values.Count(s => s == MinigameStatuses.COMPLETED);

    public int GetNewCount() => minigamesStatus.Values.Count(s => s == MinigameStatuses.NEW);
}
