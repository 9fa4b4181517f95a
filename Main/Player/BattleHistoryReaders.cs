/*
 * Builds battle records from JSON. One reader picks the class of a single battle's summary, the
 * other assembles the history manager from the taken towers, the summaries by region and the
 * mirror refresh data.
 */
using System.Text.Json;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Player;

/// Chooses the summary's class: by its kind, or by the mode of its best battle when the two differ.
public sealed class BattleHistorySummaryConverter : RecordReader<BattleHistorySummary>
{
    public override object Create(Type expected, JsonElement json, Reading reading)
    {
        // Without a type the summary is a plain one, even if a best battle is present.
        if (!json.Find("type", out var type))
            return new BattleHistorySummary();
        // The best battle's mode wins over type: type 1 with a gameMode of 5 is read as 5. A best
        // battle without gameMode counts as 0, whatever type says.
        var kind = json.Find("bestBattle", out var best) ? best.Int("gameMode", 0) : type.GetInt32();
        return Of((BattleModeEnum)kind);
    }

    internal static BattleHistorySummary Of(BattleModeEnum mode) =>
        mode switch
        {
            BattleModeEnum.SPECIAL => new SpecialBattleHistorySummary(),
            BattleModeEnum.MIRROR => new MirrorBattleHistorySummary(),
            _ => new BattleHistorySummary(),
        };
}

public sealed class BattleHistoryManagerConverter : RecordReader<BattleHistoryManager>
{
    public override bool Fills => false;

    public override object Create(Type expected, JsonElement json, Reading reading)
    {
        var history = new BattleHistoryManager();
        if (json.Find("takenTowers", out var towers))
            history.takenTowers = reading.Value<HashSet<int>>(towers);
        if (json.Find("battleHistorySummaries", out var regions))
            history.battleHistorySummaries = reading.Value<Dictionary<int, RegionHistorySummary>>(regions)!;
        // This call is made even when neither key is present, with 0 for both values.
        history.SetCurrentMirrorRefreshInfo(
            json.Int("mirrorInstantRefreshedToday", 0),
            json.Find("mirrorInstantRefreshedTime", out var time) ? time.GetInt64() : 0
        );
        return history;
    }
}
