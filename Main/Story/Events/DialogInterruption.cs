using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Story;

/// Dialogs that wait for a screen. They are played one after the other when it opens.
public sealed class DialogInterruption : ScreenInterruption<DialogInterruption>
{
    readonly Dictionary<ScreenType, List<DialogSequence>> waiting = [];

    static ScreenType Here => Navigation.CurrentNavigationData?.screenType ?? ScreenType.NOTHING;

    public override bool IsWaiting
    {
        get => waiting.GetValueOrDefault(Here) is { Count: > 0 };
        // Drops dialogs that could not be played, so that they are not tried again and again.
        set
        {
            if (!value)
                waiting.Remove(Here);
        }
    }

    public void AddDialog(ScreenType screen, DialogSequence sequence) => waiting.AddInKey(screen, sequence);

    public void Remove(ScreenType screen, DialogSequence sequence) => waiting.GetValueOrDefault(screen)?.Remove(sequence);

    public override void Run()
    {
        var screen = Here;
        if (waiting.GetValueOrDefault(screen) is not [var sequence, ..])
            return;
        IsRunning = true;
        PopupManager.LaunchDialog(
            sequence,
            DialogRunner.AtEnd(() =>
            {
                Remove(screen, sequence);
                IsRunning = false;
            })
        );
    }

    public override void Reset()
    {
        IsRunning = false;
        waiting.Clear();
    }
}
