/*
 * Holds the requests and answers of the castle calls. Most requests inherit castleId from
 * CastleBaseRequest, and it stays −1 until the caller sets it. The answers that give loot name
 * their own source in the constructor, which replaces the BATTLE they would inherit from
 * BaseLootResponse.
 */
namespace Tarnwick.Records.Wire;

public class CastleBaseRequest : BaseRequest
{
    public int castleId = -1;
}

public sealed class CastleStartRequest : CastleBaseRequest;

public sealed class CastleStartResponse : BaseResponse
{
    public AccountCastle? castle;
}

public sealed class MoveToCellActionData
{
    /// The cell's `CastleCellType`.
    public int actionId;
}

public sealed class CastleMoveToCellRequest : CastleBaseRequest
{
    public CastlePosition castlePosition = new();
    public MoveToCellActionData actionData = new();
}

public sealed class CastleMoveToCellResponse : BaseLootResponse
{
    /// <summary>
    /// Null when the move to the cell brought no token for a battle.
    /// </summary>
    public int? battleToken;

    public CastleMoveToCellResponse() => baseSource = ReceivableSourceEnum.CASTLE_CHEST;
}

public sealed class CastleStartBattleRequest : CastleBaseRequest
{
    public List<UnitBattleData> listUnitHp = [];
    public List<int> blessingList = [];
    public int difficulty;
}

public sealed class CastleEndBattleRequest : EndBattleRequest
{
    /// <summary>
    /// Declared here again, because this class extends EndBattleRequest and so cannot inherit the
    /// field from CastleBaseRequest.
    /// </summary>
    public int castleId = -1;
    public int turns;

    /// Percent, by the enemy's slot.
    public Dictionary<int, float> mapEnemyHp = [];
    public List<UnitBattleData> listUnitHp = [];
    public float ultimate;
}

/// For all castles, also those of events.
public sealed class EndCastleBattleResponse : EndBattleResponse
{
    /// <summary>
    /// Empty, never null by default, so it can be walked through without a check when there is
    /// nothing to choose.
    /// </summary>
    public List<int> blessingsToChoose = [];
    public bool victory;

    public EndCastleBattleResponse() => baseSource = ReceivableSourceEnum.CASTLE_BATTLE;
}

public sealed class CastleSelectBlessingRequest : BaseRequest
{
    public int castleId = -1;
    public int blessingId = -1;
}

public sealed class CastleUsePotionRequest : CastleBaseRequest;
