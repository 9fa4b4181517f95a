/*
 * Turns the record of a lesson step into the runner that plays it and frames its run. Begin
 * reaches OnScreenLoaded at once or after the screen transition, and the subclass calls End when
 * its work is done. End reports to TutorialManager, which moves on to the next step.
 */
using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Onboarding;

/// Plays one step of a lesson on the present screen.
public abstract class TutorialStepRunner : Component
{
    TutorialStepData step = null!;
    bool isOver;

    public static TutorialStepRunner For(TutorialStepData step)
    {
        // Most kinds are told apart by the type of their record, WAIT_GACHA by its stepDataType.
        // Anything else gets a runner that logs and ends.
        TutorialStepRunner runner = step switch
        {
            TutorialForceActionStepData press => new TutorialForceActionRunner(press),
            TutorialDialogStepData dialog => new TutorialDialogRunner(dialog),
            TutorialTimelineStepData timeline => new TutorialTimelineRunner(timeline),
            TutorialCinematicStepData film => new TutorialCinematicRunner(film),
            TutorialPopupStepData popup => new TutorialPopupRunner(popup),
            TutorialUnitDetailStepData look => new TutorialUnitDetailStepRunner(look),
            TutorialFxStepData sparkle => new TutorialFxRunner(sparkle),
            TutorialScriptStepData script => new TutorialScriptRunner(script),
            TutorialWaitStepData wait => new TutorialWaitRunner(wait),
            { stepDataType: TutorialStepType.WAIT_GACHA } => new TutorialWaitGachaRunner(),
            _ => new UnknownStep(),
        };
        runner.step = step;
        return runner;
    }

    public void Begin()
    {
        if (step.waitForTransitionComplete)
            StartRoutine(WhenSeen());
        else
            OnScreenLoaded();
    }

    IEnumerator WhenSeen()
    {
        yield return Acts.UntilSeen(step.defaultDelay);
        OnScreenLoaded();
    }

    protected abstract void OnScreenLoaded();

    protected void End()
    {
        // Several callbacks may end the same step. A second report would move the manager on by
        // one step too many.
        if (isOver)
            return;
        isOver = true;
        TutorialManager.instance.OnStepFinished();
    }

    public virtual void ForceEnd() => End();

    /// Skips a step of an unknown kind.
    sealed class UnknownStep : TutorialStepRunner
    {
        protected override void OnScreenLoaded()
        {
            Log.Error($"Cannot find tutorial runner! No eligible found for \"{step.stepName}\".");
            // Ending after the error lets the lesson go on instead of stopping here.
            End();
        }
    }
}
