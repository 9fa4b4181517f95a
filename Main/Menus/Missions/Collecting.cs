using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Missions;

/// One collection of rewards, from the press to the end of its animation. Leaving the screen ends it at once.
public sealed class Collecting(Component mono)
{
    /// Ends the collection early when the player leaves. True when it will call <paramref name="onEndBlock"/>, which goes back, later.
    public delegate bool OnCollectEnd(Action? onEndBlock);

    /// Rewards that are still to be shown.
    public ResultRewardsData? popupData;
    public bool busy;
    public OnCollectEnd? onEndCollect;
    Routine? anim;

    public bool HasPopup => popupData is { shownLoots.Count: > 0 };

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
        if (HasPopup && Navigation.OpenPopup(popupData!) is { } popup && onClose != null)
            popup.AddOnPostCloseCallback(onClose);
        (popupData, busy) = (null, false);
    }

    public void OnFailed() => busy = false;

    /// True when <paramref name="onEndBlock"/> will be called later.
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
