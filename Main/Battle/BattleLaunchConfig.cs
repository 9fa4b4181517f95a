using Tarnwick.Main.Network;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// Everything that one battle needs to begin: what is fought, by whom, and what happens afterwards.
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

    /// By position; some may be free.
    public readonly IReadOnlyList<PlayableUnitConfig?> playerUnitList = units;

    /// The player's first, then the enemies'.
    public readonly List<List<BlessingData>>? blessingsList = blessingsList;

    /// From the server. It seeds the battle's dice. Who starts the battle once more puts the new one here.
    public int battleToken = battleToken;

    /// −1 leaves it to the battle.
    public readonly float initialUltimateGauge = initialUltimateGauge;
    public readonly List<(float Value, string Text)>? boostBlessings = boostBlessings;

    /// Asks for the battle once more; the answer is what went wrong, if anything.
    public readonly Action<Action<string?>>? restartBattle = restartBattle;

    /// The server knows nothing of this battle.
    public bool offlineMode;
    public bool disableRecord;
    public EventData? eventData;
    public Action? onWin;
    public Action? onLoose;

    public bool CanRetry() => canRetry();

    public void StartBattle(Action<string?> done) => restartBattle?.Invoke(done);

    public void ResetBattleSpecificConfig()
    {
        foreach (var unit in playerUnitList)
            unit?.ResetBattleSpecificConfig();
    }

    /// For a report, should the battle break the game.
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
