using System.Text.Json;
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records.Wire;

/// Which battles the player has fought, and how well.
public class AccountProgress
{
    /// By region.
    public Dictionary<int, RegionHistorySummary> battleHistorySummaries = [];

    /// None until the server has told for the first time.
    public HashSet<int>? takenTowers;

    public int mirrorInstantRefreshedToday;

    /// The day to which the refreshes belong, in milliseconds.
    public long mirrorInstantRefreshedTime;
}

/// How one battle ended.
public sealed class BattleHistory
{
    public bool isVictory;
    public int star;

    /// A `BattleModeEnum`.
    public int gameMode;
}

/// All that is remembered of one battle.
[ReadBy(typeof(BattleHistorySummaryConverter))]
public class BattleHistorySummary
{
    /// 1 for the mirror, 5 for special battles, anything else for plain ones.
    public int type;
    public BattleHistory? bestBattle;

    /// Above 0 the battle is completed.
    public int count;

    public int GetBestBattleStarCount() => bestBattle?.star ?? 0;

    public static BattleHistorySummary Of(BattleModeEnum mode) =>
        mode switch
        {
            BattleModeEnum.SPECIAL => new SpecialBattleHistorySummary { type = (int)mode },
            BattleModeEnum.MIRROR => new MirrorBattleHistorySummary { type = (int)mode },
            _ => new BattleHistorySummary { type = (int)mode },
        };
}

/// A battle that may be played a few times a day.
public class MirrorBattleHistorySummary : BattleHistorySummary
{
    public int instantsCount;
    public int dailyCount;

    /// The day to which the daily count belongs, in milliseconds.
    public long startTime;
}

public sealed class SpecialBattleHistorySummary : MirrorBattleHistorySummary
{
    public List<int> team = [];
}

public sealed class RegionHistorySummary
{
    public Dictionary<int, BattleHistorySummary> regionBattleHistories = [];

    /// Star nodes open with these.
    public int totalStars;

    public BattleHistorySummary? GetBattleHistoryIfExists(int id) => regionBattleHistories.GetValueOrDefault(id);

    public BattleHistorySummary? GetBattleHistoryIfBattleCompleted(int id) =>
        GetBattleHistoryIfExists(id) is { count: > 0 } summary ? summary : null;

    public bool IsBattleCompleted(int id) => GetBattleHistoryIfBattleCompleted(id) != null;
}

/// Chooses the summary's class: by its kind, or by the mode of its best battle when the two differ.
public sealed class BattleHistorySummaryConverter : RecordReader<BattleHistorySummary>
{
    public override object Create(Type expected, JsonElement json, Reading reading)
    {
        if (!json.Find("type", out var type))
            return new BattleHistorySummary();
        var kind = json.Find("bestBattle", out var best) ? best.Int("gameMode", 0) : type.GetInt32();
        return BattleHistorySummary.Of((BattleModeEnum)kind);
    }
}
