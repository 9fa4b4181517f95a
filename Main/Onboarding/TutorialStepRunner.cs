using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Onboarding;

public enum FtueStepState
{
    IN_QUEUE,
    STARTED,
    FINISHED,
}

/// Plays one step, of a lesson or of the first steps (<see cref="FtueStepRunner"/>), on an object of its own. With that object ends
/// everything that the step has started. A new kind of step is a record, a runner, and a line in <see cref="For"/>.
public abstract partial class TutorialStepRunner : Component
{
    Action then = static () => { };

    public FtueStepState State { get; private set; }

    public static TutorialStepRunner For(StepData step) =>
        step switch
        {
            FtuePopupStepData => new PopupTermStepRunner(),
            FtueTimelineStepData timeline => new TimelineRunner(timeline),
            FtueCinematicStepData film => new CinematicStepRunner(film),
            FtueMinigameStepData minigame => new MinigameStepRunner(minigame),
            FtueBattleStepData battle => new FTUEBattleLauncher(battle),
            FtueDialogStepData dialog => new DialogStepRunner(dialog),
            FtueForceActionStepData press => new ForceActionStepRunner(press),
            FtueFxStepData sparkle => new FtueFxStepRunner(sparkle),
            FtueStepData { stepDataType: FtueStepDataType.WAIT_GACHA } => new WaitGachaStepRunner(),
            FtueStepData { stepDataType: FtueStepDataType.WAIT_SKILLUP } => new WaitSkillUpStepRunner(),

            TutorialTimelineStepData timeline => new TutorialTimelineRunner(timeline),
            TutorialCinematicStepData film => new TutorialCinematicRunner(film),
            TutorialDialogStepData dialog => new TutorialDialogRunner(dialog),
            TutorialForceActionStepData press => new TutorialForceActionRunner(press),
            TutorialFxStepData sparkle => new TutorialFxRunner(sparkle),
            TutorialPopupStepData popup => new TutorialPopupRunner(popup),
            TutorialUnitDetailStepData look => new TutorialUnitDetailStepRunner(look),
            TutorialScriptStepData script => new TutorialScriptRunner(script),
            TutorialStepData { stepDataType: TutorialStepType.WAIT_GACHA } => new TutorialWaitGachaRunner(),
            _ => new UnknownStep(step),
        };

    /// Starts the step below <paramref name="parent"/>, and calls <paramref name="then"/> when the player has done it.
    public void Begin(StepData step, SceneObject parent, Action then)
    {
        this.then = then;
        State = FtueStepState.STARTED;
        parent.Add(new SceneObject("Step " + step.stepName, this));
        StartRoutine(Play(step));
    }

    IEnumerator Play(StepData step)
    {
        yield return Navigate(step);
        if (step.waitForTransitionComplete)
            yield return UntilSeen(step.defaultDelay);
        OnScreenLoaded();
    }

    /// Leads to the screen of the step. Lessons are already there.
    protected virtual IEnumerator Navigate(StepData step)
    {
        yield break;
    }

    /// Waits until the screen is visible. The curtain may start to rise only within <paramref name="delay"/>.
    static IEnumerator UntilSeen(float delay)
    {
        var scenes = SceneFieldManager.instance;
        for (var left = delay; left > 0 && scenes.fading?.IsFadingOut() != true; left -= Clock.Step)
            yield return null;
        while (scenes.IsFadingInOrActive)
            yield return null;
    }

    protected abstract void OnScreenLoaded();

    protected void End()
    {
        if (State != FtueStepState.STARTED)
            return;
        ForceEnd();
        then();
    }

    /// Breaks the step off. Nothing follows it.
    public void ForceEnd()
    {
        State = FtueStepState.FINISHED;
        owner.DestroyNow();
    }

    sealed class UnknownStep(StepData step) : TutorialStepRunner
    {
        protected override void OnScreenLoaded()
        {
            Log.Error($"Cannot find tutorial runner! No eligible found for \"{step.stepName}\".");
            End();
        }
    }
}
