using Tarnwick.Client;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// The parameters of a battle: what is fought, with which heroes, and what happens afterwards.
public sealed class BattleLaunchConfig(
    BattleData battle,
    IReadOnlyList<PlayableUnitConfig?> units,
    int battleToken,
    BattleLaunchConfig.Available canRetry,
    Action<Action<string?>>? restartBattle = null,
    List<List<BlessingData>>? blessingsList = null,
    float initialUltimateGauge = -1,
    List<(float Value, string Text)>? boostBlessings = null
)
{
    public delegate bool Available();

    public readonly BattleData battle = battle;

    /// By position; null for an empty one.
    public readonly IReadOnlyList<PlayableUnitConfig?> playerUnitList = units;

    /// First the player's, then the enemies'.
    public readonly List<List<BlessingData>>? blessingsList = blessingsList;

    /// The seed of the battle, from the server. A retry gets a new one.
    public int battleToken = battleToken;

    /// −1 for the value of the battle's record.
    public readonly float initialUltimateGauge = initialUltimateGauge;
    public readonly List<(float Value, string Text)>? boostBlessings = boostBlessings;

    /// Asks the server for a retry. The callback gets an error, or null.
    public readonly Action<Action<string?>>? restartBattle = restartBattle;

    /// The battle is not reported to the server.
    public bool offlineMode;
    public bool disableRecord;
    public EventData? eventData;
    public Action? onWin;
    public Action? onLoose;

    public bool CanRetry() => canRetry();

    public void StartBattle(Action<string?> done) => restartBattle?.Invoke(done);

    /// Adds the battle to crash reports.
    public void TrackBattle()
    {
        CrashReportManager.AddKey("last battle id", battle.internalId.ToString());
        CrashReportManager.AddKey(
            "last battle units",
            string.Concat(
                playerUnitList.OfType<PlayableUnitConfig>().Select(u => $"\n{u.unitData?.GetNameLoca()} lvl{u.GetLevel()} {u.star} stars")
            )
        );
        CrashReportManager.AddKey("battleToken", battleToken.ToString());
    }
}
