/*
 * Lets PopupManager launch dialogs: it reuses the DialogRunner below the scene's dialog node, or
 * creates one there, and passes the sequence on. Launching during a dialog therefore replaces it.
 * A missing sequence or node is logged and reported to the callback as NO_LINE_STARTED.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Story;

/// Opens dialogs over the present scene.
public static class DialogsOfScenes
{
    extension(PopupManager popups)
    {
        public DialogRunner? CurrentDialogRunner =>
            popups.dialogNode?.GetBelow<DialogRunner>(true) is var runner && runner.IsAlive() ? runner : null;

        /// A dialog that cannot be shown ends at once, so that its callback is always called.
        public static void LaunchDialog(DialogSequence? sequence, DialogRunnerCallback? callback)
        {
            if (sequence == null)
                Log.Error("LaunchDialog - dialogSequence is null");
            else if (PopupManager.instance is not { dialogNode: { } node } scene)
                Log.Error("LaunchDialog - No DialogNode available in scene to display the dialog");
            else
            {
                if (scene.CurrentDialogRunner is not { } runner)
                {
                    runner = DialogRunner.Create().Need<DialogRunner>();
                    node.Add(runner.owner);
                    // The scene keeps this delegate, which may outlive the runner, so it tests
                    // that the runner is alive before asking it.
                    scene.runsDialog = () => runner.IsAlive() && runner.IsDialogRunning;
                }
                runner.LaunchSequence(sequence, callback);
                return;
            }
            callback?.Invoke(-1, 0, DialogStatus.NO_LINE_STARTED);
        }
    }
}
