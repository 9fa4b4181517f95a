/*
 * Defines the messages for editing a team, fighting a battle, instant fights and minigames. A
 * normal battle takes two exchanges: the start answer hands out a battleToken, and the end request
 * carries a token together with the result. Answers that can bring loot derive from
 * BaseLootResponse, and several set baseSource in their constructor to tell where the loot came
 * from.
 */
namespace Tarnwick.Records.Wire;

public sealed class EditTeamRequest : BaseRequest
{
    public TeamConfig? teamConfig;
}

public sealed class EditTeamResponse : BaseResponse
{
    public SimpleIdHolder team = new();
}

public sealed class SimpleIdHolder
{
    public int id;
}

public sealed class StartBattleRequest : BaseRequest
{
    public int battleId;
    public List<int> unitIds = [];

    /// Null unless the player has changed the team before the battle.
    public TeamConfig? teamConfig;
}

public sealed class StartBattleResponse : BaseLootResponse
{
    public int battleToken;
    /// <summary>
    /// Null is distinct from 0 here: an energy of 0 is a real value, null means that none was
    /// given.
    /// </summary>
    public long? newEnergy;
    public long? lastEnergySpentTime;
}

public class EndBattleRequest : BaseRequest
{
    public bool isVictory;
    public int battleToken;
    public int battleId;
    public int star;
    public List<int> aliveUnitIds = [];
    public List<int> unitIds = [];

    /// Only for battles that give points.
    public int enemyPower;
}

public class EndBattleResponse : BaseLootResponse, IHasBoards
{
    public IdleManager? idleManager;
    /// <summary>
    /// Null is not the same as an empty set, which says that no towers are taken.
    /// </summary>
    public HashSet<int>? takenTowers;
    public BattleHistorySummary? battleHistorySummary;
    /// <summary>
    /// A property rather than a field because it implements IHasBoards, and interfaces cannot ask
    /// for fields.
    /// </summary>
    public List<NetworkLeaderboardStateData>? leaderboards { get; set; }

    public EndBattleResponse() => baseSource = ReceivableSourceEnum.BATTLE;
}

public sealed class InstantFightRequest : BaseRequest
{
    public int battleId;
    public int countReplayId;
}

/// <summary>
/// Derives from PurchaseRequest, unlike InstantFightRequest, because another round of instant
/// fights is bought.
/// </summary>
public sealed class InstantFightRefreshRequest : PurchaseRequest
{
    public int battleId;
}

public sealed class InstantFightRequestResponse : BaseLootResponse, IHasBoards
{
    public BattleHistorySummary? battleHistorySummary;
    public List<NetworkLeaderboardStateData>? leaderboards { get; set; }

    public InstantFightRequestResponse() => baseSource = ReceivableSourceEnum.INSTANT_REPLAY;
}

public sealed class MinigameEndRequest : BaseRequest
{
    public int minigameId;
}

public sealed class MinigameRequestResponse : BaseLootResponse
{
    public bool success;

    /// <summary>
    /// Gives minigame loot its own source, so that it can be told apart from battle and instant
    /// fight loot.
    /// </summary>
    public MinigameRequestResponse() => baseSource = ReceivableSourceEnum.MINIGAME;
}
