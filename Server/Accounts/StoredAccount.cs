using Tarnwick.Engine;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Accounts;

/// An account as the server keeps it: the player's state, and what the client need not know.
public sealed class StoredAccount : Account
{
    public Secrets server = new();
}

/// Open battles and other things that only the server remembers.
public sealed class Secrets
{
    public OpenBattle? battle,
        castleBattle;
    public List<InboxMessage> inbox = [];
    public int nextMessage = 1;
}

public sealed class OpenBattle
{
    public int token,
        battleId,
        castleId;
    public List<int> unitIds = [];
}

public sealed class InboxMessage
{
    public int id;
    public string kind = "",
        title = "",
        content = "",
        payload = "";
    public string scheduledTime = "",
        expirationTime = "";
    public long deliveryTime;
    public bool delivered,
        consumed;

    [NotOnWire]
    public bool IsGift => kind is "Gift" or "HERO_EVENT" or "LEADERBOARD_REWARD" or "IAP_PURCHASE_GIFT";
}
