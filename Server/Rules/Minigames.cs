/*
 * Ends minigames and gives their loots the first time, with the status in the player's minigame
 * list as the only memory of it.
 */
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Rules;

/// Minigames give their reward once, and only when they are unlocked.
static class Minigames
{
    [Rules]
    static void AddTo(Routes routes) => routes.On(Calls.EndMinigame, Access.Account, (call, request) =>
        {
            // An unknown or locked minigame is not refused with an error; the answer just lacks
            // success.
            if (
                call.Catalogue.GetMinigameDataList().GetValueOrDefault(request.minigameId) is not { } minigame
                || minigame.minigameUnlockCondition?.ConditionIsLocked() == true
            )
                return new MinigameRequestResponse();
            var played = call.Player.accountMinigameManager.minigames;
            // A minigame without an entry counts as not completed. One that was completed before
            // gives nothing but still answers with success, so repeating the call does no harm.
            if (played.GetValueOrDefault(minigame.internalId)?.minigameStatus != MinigameStatuses.COMPLETED)
            {
                played[minigame.internalId] = new() { id = minigame.internalId, minigameStatus = MinigameStatuses.COMPLETED };
                call.Changes.Give(minigame.loots, ReceivableSourceEnum.MINIGAME);
            }
            return call.Changes.In(new MinigameRequestResponse { success = true });
        });
}
