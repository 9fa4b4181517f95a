using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Rules;

/// The little games give their present once, and only to whom they are open.
static class Minigames
{
    [Rules]
    static void AddTo(Routes routes) => routes.On(Calls.EndMinigame, Access.Account, (call, request) =>
        {
            if (
                call.Services.World.Catalogue.GetMinigameDataList().GetValueOrDefault(request.minigameId) is not { } minigame
                || minigame.minigameUnlockCondition?.ConditionIsLocked() == true
            )
                return new MinigameRequestResponse();
            var played = call.Account.player.accountMinigameManager.minigames;
            if (played.GetValueOrDefault(minigame.internalId)?.minigameStatus != MinigameStatuses.COMPLETED)
            {
                played[minigame.internalId] = new() { id = minigame.internalId, minigameStatus = MinigameStatuses.COMPLETED };
                call.Changes.Give(minigame.loots, ReceivableSourceEnum.MINIGAME);
            }
            return call.Changes.In(new MinigameRequestResponse { success = true });
        });
}
