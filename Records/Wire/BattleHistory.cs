using System.Text.Json;
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records.Wire;

/// How one battle ended.
public sealed class BattleHistory
{
    public bool isVictory;
    public int star;

    /// A `BattleModeEnum`.
    public int gameMode;

    public static int StarsFor(int fallen) => Math.Clamp(3 - fallen, 1, 3);
}

/// The player's results in one battle.
[ReadBy(typeof(BattleHistorySummaryConverter))]
public class BattleHistorySummary
{
    /// The battle's `BattleModeEnum`.
    public int type;
    public BattleHistory? bestBattle;

    /// Victories.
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

/// A battle with a limited number of plays a day.
public class MirrorBattleHistorySummary : BattleHistorySummary
{
    /// How many of the day's plays were instant fights.
    public int instantsCount;
    public int dailyCount;

    /// The day to which both counts belong, in milliseconds.
    public long startTime;

    public int PlaysOn(long day) => startTime >= day ? dailyCount : 0;

    public int InstantsOn(long day) => startTime >= day ? instantsCount : 0;

    public void Count(long day, bool isInstant) =>
        (dailyCount, instantsCount, startTime) = (PlaysOn(day) + 1, InstantsOn(day) + (isInstant ? 1 : 0), day);
}

public sealed class SpecialBattleHistorySummary : MirrorBattleHistorySummary
{
    public List<int> team = [];
}

public sealed class RegionHistorySummary
{
    public Dictionary<int, BattleHistorySummary> regionBattleHistories = [];

    /// Some battles open with a number of these.
    public int totalStars;

    public BattleHistorySummary? GetBattleHistoryIfExists(int id) => regionBattleHistories.GetValueOrDefault(id);

    public BattleHistorySummary? GetBattleHistoryIfBattleCompleted(int id) =>
        GetBattleHistoryIfExists(id) is { count: > 0 } summary ? summary : null;

    public bool IsBattleCompleted(int id) => GetBattleHistoryIfBattleCompleted(id) != null;
}

/// Chooses the class by the mode of the best battle, or else by the type.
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
