using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Accounts;

/// An account as the server stores it.
public sealed class StoredAccount : Account
{
    public Secrets server = new();
}

/// What the game does not get to see.
public sealed class Secrets
{
    public OpenBattle? battle;
    public OpenBattle? castleBattle;
    public List<InboxMessage> inbox = [];
    public int nextMessage = 1;

    /// The advert that the player is watching for an offer.
    public OpenAdvert? advert;

    /// By castle: the player's power for each path, as measured when the run began.
    public Dictionary<int, List<long>> castlePaths = [];

    /// Automatic letters that have been sent.
    public HashSet<string> letters = [];
}

public sealed class OpenAdvert
{
    public int token;
    public int shopId;

    /// Server milliseconds.
    public long time;
}

public sealed class OpenBattle
{
    public int token;
    public int battleId;
    public int castleId;
    public int difficulty;
    public int enemyPower;
    public List<int> unitIds = [];
}
