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
    public OpenBattle? battle;
    public OpenBattle? castleBattle;
    public List<InboxMessage> inbox = [];
    public int nextMessage = 1;

    /// The advert that the player is watching for an offer.
    public OpenAdvert? advert;

    /// How strong the player was when a castle was entered, for each of its paths. They stay so, however often one changes the path.
    public Dictionary<int, List<long>> castlePaths = [];

    /// What the house has written already.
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
