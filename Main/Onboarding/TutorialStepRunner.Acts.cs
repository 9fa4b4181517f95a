using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Onboarding;

/// What both lessons and first steps can do. Each act ends the step, also if it is impossible.
partial class TutorialStepRunner
{
    protected void Speak(DialogSequence? dialog)
    {
        WhenDestroyed(() =>
        {
            if (PopupManager.instance?.CurrentDialogRunner is { IsDialogRunning: true } runner && runner.dialogSequence == dialog)
                runner.Clear();
        });
        PopupManager.LaunchDialog(dialog, DialogRunner.AtEnd(End));
    }

    /// Blocks everything but one action until the player has done it.
    protected void Force(UIForceActionConfig action)
    {
        UIForceAction force = new() { onActionComplete = End };
        owner.Add(force);
        force.Init(action);
    }

    protected void PlayTimeline(string name)
    {
        if (World.Find(name)?.GetBelow<Timeline>() is not { } timeline)
        {
            Log.Error($"There is no timeline \"{name}\"");
            End();
            return;
        }
        timeline.Stopped += End;
        WhenDestroyed(() => timeline.Stopped -= End);
        timeline.Play();
    }

    protected void PlayCinematic(CinematicData? film)
    {
        if (film != null)
            SceneFieldManager.instance.StartCinematic(new(film) { callback = End });
        else
        {
            Log.Error("A cinematic is missing");
            End();
        }
    }

    protected void ShowFx(List<string> uiNames, AssetReference? fx, bool fitScaleWithParent, float seconds)
    {
        foreach (var part in uiNames.Select(World.Find).OfType<SceneObject>())
            MenuManager.DisplayFxLayer(part, fx, fitScaleWithParent);
        EndAfter(seconds);
    }

    /// Nothing can be pressed until the next step: the player might leave the screen for which it is meant.
    protected void EndAfter(float seconds)
    {
        PopupManager.BlockInputs(true);
        WhenDestroyed(() => PopupManager.BlockInputs(false));
        Delay(End, seconds);
    }

    /// Waits until the player has closed the results of a draw.
    protected void AwaitDraw() => StartRoutine(UntilDrawn());

    IEnumerator UntilDrawn()
    {
        PopupResultRewards? popup;
        while ((popup = MenuManager.GetPopupInChildren<PopupResultRewards>()) == null)
            yield return null;
        while (popup.IsAlive())
            yield return null;
        End();
    }
}
