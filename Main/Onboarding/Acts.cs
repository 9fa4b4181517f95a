using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Onboarding;

/// Actions that first steps and lessons share. An action that is impossible ends at once.
static class Acts
{
    /// Waits until the screen is visible. The curtain may start to rise only within <paramref name="delay"/>.
    public static IEnumerator UntilSeen(float delay)
    {
        var scenes = SceneFieldManager.instance;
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
            SceneFieldManager.instance.StartCinematic(new(film) { callback = then });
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

    /// Calls <paramref name="then"/> when the popup with the results of a draw is closed.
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
