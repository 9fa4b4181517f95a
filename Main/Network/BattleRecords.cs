/*
 * Defines what is sent and received when battles are fought, on the map, in a castle or as an
 * instant fight, and when teams are edited. A start answer carries a token, which the request for
 * the end has to bring back. Answers with loot set baseSource in their constructors, so that the
 * loot is marked with where it came from. TeamNetworkHelper sends the team requests and needs
 * NetworkHelper.instance to exist.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Player;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Network;

public sealed class StartBattleRequest : BaseRequest
{
    public int battleId;
    public List<int> unitIds = [];

    /// Only when the player has changed the team before the battle.
    public TeamConfig? teamConfig;
}

public sealed class StartBattleResponse : BaseLootResponse
{
    /// <summary>
    /// BattleNetworkHelper and CastleNetworkHelper each keep this from the start and write it into
    /// the request for the end.
    /// </summary>
    public int battleToken;
    public long newEnergy,
        lastEnergySpentTime;
}

public class EndBattleRequest : BaseRequest
{
    public bool isVictory;
    public int battleToken,
        battleId,
        star;
    public List<int> aliveUnitIds = [],
        unitIds = [];

    /// Only for battles that count points.
    public int enemyPower;
}

public class EndBattleResponse : BaseLootResponse
{
    /// <summary>
    /// Null leaves the player's idle manager as it is; BattleNetworkHelper sets it only when it is
    /// there.
    /// </summary>
    public IdleManager? idleManager;
    public HashSet<int>? takenTowers;
    public BattleHistorySummary? battleHistorySummary;
    public List<NetworkLeaderboardStateData>? leaderboards;

    public EndBattleResponse() => baseSource = ReceivableSourceEnum.BATTLE;
}

public sealed class EndCastleBattleResponse : EndBattleResponse
{
    public List<int> blessingsToChoose = [];
    /// <summary>
    /// CastleNetworkHelper goes by this answer to tell victory from defeat, whereas
    /// BattleNetworkHelper goes by isVictory in its own request.
    /// </summary>
    public bool victory;

    /// <summary>
    /// The base constructor runs first and sets BATTLE, so this assignment has the last word and
    /// the source is CASTLE_BATTLE.
    /// </summary>
    public EndCastleBattleResponse() => baseSource = ReceivableSourceEnum.CASTLE_BATTLE;
}

public sealed class NetworkLeaderboardStateData
{
    public string leaderboardKey = "";
    public NetworkLeaderboardData? leaderboardData;
}

public sealed class NetworkLeaderboardData
{
    public long score;
    public string player = "";
    public int rank;
}

public class CastleBaseRequest : BaseRequest
{
    public int castleId = -1;
}

public sealed class CastleStartBattleRequest : CastleBaseRequest
{
    public List<UnitBattleData> listUnitHp = [];
    public List<int> blessingList = [];
    public int difficulty;
}

/// <summary>
/// Shares the fields of a battle's end and not CastleBaseRequest, which is why castleId is declared
/// here again, with the same −1 to begin with.
/// </summary>
public sealed class CastleEndBattleRequest : EndBattleRequest
{
    public int castleId = -1,
        turns;

    /// By the enemy's place.
    public Dictionary<int, float> mapEnemyHp = [];
    public List<UnitBattleData> listUnitHp = [];
    public float ultimate;
}

public sealed class CastleSelectBlessingRequest : BaseRequest
{
    public int castleId = -1,
        blessingId = -1;
}

public sealed class InstantFightRequest : BaseRequest
{
    public int battleId,
        countReplayId;
}

public sealed class InstantFightRefreshRequest : PurchaseRequest
{
    public int battleId;
}

public sealed class InstantFightRequestResponse : BaseLootResponse
{
    public List<NetworkLeaderboardStateData>? leaderboards;

    public InstantFightRequestResponse() => baseSource = ReceivableSourceEnum.INSTANT_REPLAY;
}

public sealed class EditTeamRequest : BaseRequest
{
    public TeamConfig? teamConfig;
}

public sealed class EditTeamResponse : BaseResponse
{
    public SimpleIdHolder? team;
}

public sealed class SimpleIdHolder
{
    public int id;
}

public sealed class RemoveTeamRequest : BaseRequest
{
    public int teamId;
}

public static class TeamNetworkHelper
{
    public static void EditTeam(EditTeamRequest request, NetworkCallback callback) =>
        NetworkHelper.instance!.Execute(
            new NetworkConnection<EditTeamResponse>(NetworkMethod.POST, ApiEndpoint.ACCOUNT_EDIT_TEAM, request),
            callback
        );

    public static void RemoveTeam(RemoveTeamRequest request, NetworkCallback callback) =>
        NetworkHelper.instance!.Execute(
            new NetworkConnection<BaseResponse>(NetworkMethod.POST, ApiEndpoint.ACCOUNT_REMOVE_TEAM, request),
            callback
        );
}
