using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Player;

/// How one battle ended.
public sealed class BattleHistory
{
    public bool isVictory;
    public int star;

    /// A `BattleModeEnum`.
    public int gameMode;

    public int GetStar() => star;
}

/// All that is remembered of one battle.
public class BattleHistorySummary
{
    /// 1 for the mirror, 5 for special battles, anything else for plain ones.
    public int type;
    public BattleHistory? bestBattle;

    /// Above 0 the battle is completed.
    public int count;

    public int GetBestBattleStarCount() => bestBattle?.star ?? 0;
}

/// A battle that may be played a few times a day.
public class MirrorBattleHistorySummary : BattleHistorySummary
{
    public int instantsCount,
        dailyCount;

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

/// What the player should play next in a mode.
public class BattleProgress(BattleModeEnum mode)
{
    public int type = (int)mode,
        count = 1;
    public BattleData? bestBattle;

    public int GetRegionId() => bestBattle?.regionDataId ?? -1;

    public int GetBattleId() => bestBattle?.internalId ?? -1;
}

public sealed class StoryProgress() : BattleProgress(BattleModeEnum.NORMAL)
{
    /// The next tower to take; 0 after the last one of a region.
    public int bossBattleId;
}

public sealed class MirrorProgress() : BattleProgress(BattleModeEnum.MIRROR);

public sealed class MagicBeanProgress() : BattleProgress(BattleModeEnum.MAGIC_BEAN);

public sealed class FarmingProgress() : BattleProgress(BattleModeEnum.FARMING);

public sealed class SpecialProgress() : BattleProgress(BattleModeEnum.SPECIAL);
