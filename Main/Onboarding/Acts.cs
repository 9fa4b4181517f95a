using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Onboarding;

/// What happens in first steps as well as in lessons. What cannot happen is over at once, so that nobody waits for it.
static class Acts
{
    /// Until the curtain rises, or for so long if it has risen before.
    public static IEnumerator UntilSeen(float delay)
    {
        var scenes = SceneFieldManager.instance!;
        for (var left = delay; left > 0 && scenes.fading?.IsFadingOut() != true; left -= Clock.Step)
            yield return null;
        while (scenes.IsFadingInOrActive)
            yield return null;
    }

    public static void PlayTimeline(string name, Action then)
    {
        if (World.Find(name)?.GetBelow<Timeline>() is not { } timeline)
        {
            Log.Error($"There is no timeline \"{name}\"");
            then();
            return;
        }
        timeline.Stopped += Stopped;
        timeline.Play();

        void Stopped()
        {
            timeline.Stopped -= Stopped;
            then();
        }
    }

    public static void PlayCinematic(CinematicData? film, Action then)
    {
        if (film != null)
            SceneFieldManager.instance!.StartCinematic(new(film) { callback = then });
        else
        {
            Log.Error("A cinematic is missing");
            then();
        }
    }

    public static void ShowFx(List<string> uiNames, AssetReference? fx, bool fitScaleWithParent)
    {
        foreach (var part in uiNames.Select(World.Find).OfType<SceneObject>())
            MenuManager.DisplayFxLayer(part, fx, fitScaleWithParent);
    }

    /// What came out of a draw is shown in a popup; it is over when that has gone.
    public static IEnumerator AfterDraw(Action then)
    {
        PopupResultRewards? popup;
        while ((popup = MenuManager.GetPopupInChildren<PopupResultRewards>()) == null)
            yield return null;
        while (popup.IsAlive())
            yield return null;
        then();
    }
}
