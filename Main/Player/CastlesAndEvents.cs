using System.Text.Json;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Network;

namespace Tarnwick.Main.Player;

/// The player's run through a castle, as the account holds it.
public sealed class AccountCastle
{
    public int baseLvl = -1, difficulty = -1, castleId, castleSeed, playerPowerAtStart, schedulerEventId = -1, victoryCount;
    public string? castleCode;
    public bool potionUsed;
    public long freePotionRefreshTime, endTimeTick;
    public CastlePosition currentPosition = new();
    public List<int> selectedCellHistory = [], chooseOneBlessingList = [], blessingList = [];
    public List<AccountCastlePlayerUnit> unitList = [], team = [];
    public LastCastleBattle lastCastleBattle = new();
}

public sealed class CastlePosition
{
    public int floor = 1, cell = 1, line = 1;
}

/// A battle of the run that was lost or left: its enemies keep their wounds.
public sealed class LastCastleBattle
{
    public bool lastBattleUnfinished;
    public int battleToken;
    public Dictionary<int, float> mapEnemyHp = [];
    public float ultimate;
}

public sealed class AccountCastleConverter : RecordReader<AccountCastle>
{
    public override object Create(Type expected, JsonElement json, Reading reading)
    {
        foreach (var key in (ReadOnlySpan<string>)["castleId", "castleSeed", "playerPowerAtStart", "eventId", "potionUsed", "freePotionRefreshTime", "victoryCount"])
            if (!json.TryGetProperty(key, out _)) throw new JsonRecordException($"A castle run without {key}");
        return new AccountCastle();
    }

    public override void Finish(object created, JsonElement json, Reading reading)
    {
        var castle = (AccountCastle)created;
        castle.schedulerEventId = json.Int("eventId", -1);
        castle.endTimeTick = TimeSyncManager.ParseServerTimeString(json.String("endTime", null)).Ticks;
    }
}

/// The player's part in an event, as the account holds it. Times are date ticks; −1 once the event has left the calendar.
public sealed class AccountEvent
{
    public long startTimeTick, endTimeTick, guildId;
    public int castleId, schedulerEventId = -1, gamePlayEventId;
    public string? leaderboardKey, guildLb;
    public Dictionary<int, AccountEventEnergy> energyItemMap = [];
    public bool madeAPurchase;
}

public sealed class AccountEventEnergy
{
    /// When the refill began.
    public long startTime;
}
