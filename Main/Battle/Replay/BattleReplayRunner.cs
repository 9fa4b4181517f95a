using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// Fights a logged battle once more, with the same dice and the same decisions, and tells where it goes another way than it did.
public sealed class BattleReplayRunner : BattleRunner
{
    /// How long the last word can be read.
    const float lastWord = 3;

    BattleRecord log = new();
    int turn;

    /// The first place where log and battle disagree.
    public string? Difference { get; private set; }

    /// What became of it; null while it goes on.
    public BattleRecordStatus? Outcome { get; private set; }

    public void Watch(BattleRecord record)
    {
        log = record;
        // No result will be shown that leads back.
        SceneFieldManager.instance!.AddHistory(new(SceneType.BATTLE, ScreenType.NOTHING));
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

    /// What was only told the first time has been told.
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

    /// A log that was sent in the middle of a battle ends there.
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
        SceneFieldManager.instance?.NavigationGoBack();
    }

    public override void ForfeitBattle()
    {
        ClosePauseMenu();
        SceneFieldManager.instance?.NavigationGoBack();
    }
}
