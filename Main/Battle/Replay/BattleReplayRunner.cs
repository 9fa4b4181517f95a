using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// Repeats a logged battle with the same random numbers and decisions, and reports where it differs from the log.
public sealed class BattleReplayRunner : BattleRunner
{
    /// How long the final message is shown, in seconds.
    const float lastWord = 3;

    BattleRecord log = new();
    int turn;

    /// The first difference between log and battle.
    public string? Difference { get; private set; }

    /// The result; null while the battle continues.
    public BattleRecordStatus? Outcome { get; private set; }

    public void Watch(BattleRecord record)
    {
        log = record;
        // There is no result screen that leads back, so the history needs an entry.
        Navigation.AddHistory(new(SceneType.BATTLE, ScreenType.NOTHING));
        LoadBattle(
            new(
                record.GetBattle()!,
                record.GetTeam(BattleRecordPlayerType.Human),
                record.battleToken,
                static () => false,
                blessingsList: record.GetBlessings(),
                initialUltimateGauge: record.startUltimateGauge
            )
            {
                offlineMode = true,
                disableRecord = true,
                onWin = () => End(BattleRecordStatus.Victory),
                onLoose = () => End(BattleRecordStatus.Defeat),
            }
        );
    }

    protected override HumanController CreateHuman(SideOfBattle side) => new HumanReplayController(side, log);

    protected override void InitializePlayers()
    {
        base.InitializePlayers();
        HumanController!.Hud.SetPreventAutoButtonPressForBattle(true);
    }

    /// Skips scripts that run only before the first victory.
    protected override bool IsFinishedBefore => true;

    public override bool ExecuteEndTurnChecks()
    {
        var logged = log.turnInfoList.ElementAtOrDefault(turn++)?.unitHpAtEndTurn ?? [];
        foreach (var (side, player) in GetPlayers().Index())
        foreach (var (i, slot) in player.GetUnitList().Index())
            if (
                slot.unitOnSpot is { } unit
                && unit.IsAlive()
                && log.players[side].unitList.ElementAtOrDefault(i) is { } place
                && logged.TryGetValue(place.uniqueId, out var health)
                && Math.Abs(health - unit.BattleLibUnit.currentHp) > 0.5f
            )
                Differ($"{slot.owner.name} had {health:0} left after turn {turn}, and has {unit.BattleLibUnit.currentHp:0} now");
        return true;
    }

    public void Differ(string what)
    {
        Log.Warning("The battle log tells otherwise: " + what);
        if (Difference != null)
            return;
        Difference = what;
        PopupManager.NotifyUser(what);
    }

    /// Ends the replay, also where a log ends in the middle of the battle.
    public void End(BattleRecordStatus outcome)
    {
        if (Outcome != null)
            return;
        Outcome = outcome;
        if (outcome != log.battleStatus)
            Differ($"it ended as {log.battleStatus}, and now as {outcome}");
        StartRoutine(Leave());
    }

    IEnumerator Leave()
    {
        PopupManager.NotifyUser(Difference ?? "This is how it went.");
        yield return Wait.Seconds(lastWord);
        Navigation.NavigationGoBack();
    }

    public override void ForfeitBattle()
    {
        ClosePauseMenu();
        Navigation.NavigationGoBack();
    }
}
