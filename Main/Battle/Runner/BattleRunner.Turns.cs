using System.Collections;
using BattleLib;
using Tarnwick.Engine;
using Flag = Tarnwick.Records.BattleScriptRunner.Flag;

namespace Tarnwick.Main.Battle;

/// The turns of the battle. A turn begins when no unit is moving and no script is running.
public partial class BattleRunner
{
    public event Action<PlayerController>? OnNewTurnEvent;
    public event Action<PlayerController>? OnEndTurnEvent;

    int resultsToShow;

    /// The results of the turn are still being shown, so the library is ahead of the field.
    public bool IsShowingTurnResults => resultsToShow > 0;

    public bool IsReadyToStartTurn() => playerControllers.TrueForAll(p => p.IsReadyToStartTurn());

    public virtual bool ExecuteEndTurnChecks() => true;

    PlayerController CurrentSide => playerControllers[Battle.currentPlayerTurnIndex];

    public IEnumerator StartTurn(float delay)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        // A dialog would cover the buttons of the pause menu.
        while (!IsReadyToStartTurn() || pausePopup.IsAlive())
            yield return null;
        if (battleEndRegistered)
            yield break;
        var (scripts, index) = (battleScriptRunner!, Battle.currentPlayerTurnIndex);
        scripts.SetFlagValue(Flag.PlayerTurnId, index);
        if (index == 0)
        {
            scripts.IncreaseFlagValue(Flag.TurnCount, 1);
            if (HumanController?.preventPlayerAction == true)
                PreventPlayerAction(false);
        }
        battleRecorder?.StartTurn(index);
        scripts.CheckForScriptToStart();
        while (scripts.IsScriptRunning())
            yield return null;
        if (battleEndRegistered)
            yield break;
        if (scripts.IsVictoryFlagSet() || scripts.IsDefeatFlagSet())
        {
            StartRoutine(scripts.IsVictoryFlagSet() ? OnPlayerWin() : OnPlayerLose());
            yield break;
        }
        var result = Battle.StartTurn();
        OnNewTurnEvent?.Invoke(CurrentSide);
        yield return ApplyTurnResults(result);
    }

    /// Called when a side has finished. Ignored if it is not its turn.
    public IEnumerator EndTurn(PlayerController sender)
    {
        var side = CurrentSide;
        if (Battle.EndTurn(sender.GetBattleLibPlayer()) is not { } result)
            yield break;
        yield return ApplyTurnResults(result);
        OnEndTurnEvent?.Invoke(side);
        if (battleEndRegistered || !ExecuteEndTurnChecks())
            yield break;
        // If both sides die at once, the player wins.
        if (!playerControllers.Skip(1).Any(p => p.HasAliveUnit()) || battleScriptRunner!.IsVictoryFlagSet())
            StartRoutine(OnPlayerWin());
        else if (!playerControllers[0].HasAliveUnit() || battleScriptRunner.IsDefeatFlagSet())
            StartRoutine(OnPlayerLose());
        else
            StartRoutine(StartTurn(delayBetweenTurns));
    }

    void ResultShown()
    {
        // The battle may have been restarted during the turn.
        if (--resultsToShow == 0 && !battleEndRegistered)
            MeetLibrary();
    }

    public IEnumerator ApplyTurnResults(SkillResult result)
    {
        resultsToShow++;
        try
        {
            yield return ApplyUnitEffectsWithDelay(result.unitEffects);
            foreach (var linked in result.linkedSkillResults.ToArray())
                yield return ApplyLinkedUnitEffects(linked);
        }
        finally
        {
            ResultShown();
        }
    }

    /// Results that are linked to linked results are shown with them.
    public IEnumerator ApplyLinkedUnitEffects(LinkedUnitSkillResult linked)
    {
        if (linked.skillResult is not { } result)
            yield break;
        resultsToShow++;
        try
        {
            yield return ApplyUnitEffectsWithDelay(result.unitEffects, areLanding: true);
            foreach (var deeper in result.linkedSkillResults.ToArray())
                StartRoutine(ApplyLinkedUnitEffects(deeper));
        }
        finally
        {
            ResultShown();
        }
    }

    void CheckBattleUnitScripts() => StartRoutine(RunUnitScripts());

    IEnumerator RunUnitScripts()
    {
        CurrentSide.SetWaitUntilEndOfScriptAction(true);
        battleScriptRunner!.CheckForUnitScriptToStart();
        while (battleScriptRunner.IsScriptRunning())
            yield return null;
        CurrentSide.SetWaitUntilEndOfScriptAction(false);
    }
}
