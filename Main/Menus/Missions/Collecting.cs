using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Missions;

/// One pick-up of rewards in progress: from the tap over the server's answer to the end of the animation. Whoever leaves meanwhile ends it at once.
public sealed class Collecting(Component mono)
{
    /// What to do when the player leaves while things still move. It gets the way back, and returns true if it will go it later.
    public delegate bool OnCollectEnd(Action? onEndBlock);

    /// Waits to be shown.
    public ResultRewardsData? popupData;
    public bool busy;
    public OnCollectEnd? onEndCollect;
    Routine? anim;

    public bool HasPopup => popupData is { shownLoots.Count: > 0 };

    /// Lets things move, and then does what is left to do.
    public void Animate(IEnumerator steps, Action end)
    {
        anim = mono.StartRoutine(Run());

        IEnumerator Run()
        {
            yield return steps;
            (anim, onEndCollect) = (null, null);
            end();
        }
    }

    public void ShowPopup(Action? onClose = null)
    {
        if (HasPopup && PopupManager.OpenPopup(popupData!) is { } popup && onClose != null)
            popup.AddOnPostCloseCallback(onClose);
        (popupData, busy) = (null, false);
    }

    public void OnFailed() => busy = false;

    /// True when the way back waits for something.
    public bool Back(Action? onEndBlock)
    {
        if (anim != null)
            mono.StopRoutine(anim);
        anim = null;
        var end = onEndCollect;
        onEndCollect = null;
        return end?.Invoke(onEndBlock) == true;
    }
}
