using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A bar from a minimum to a goal, with numbers.
public class UIProgressBar : ProgressText
{
    public required ProgressBar fill;

    /// Shown when the goal is reached.
    public SceneObject? fullAnimation;

    /// A goal that is not above the minimum counts as reached.
    protected static float Share(long value, long floor, long goal) => goal <= floor ? 1 : (value - floor) / (float)(goal - floor);

    /// <param name="floor">the value at which the bar is empty</param>
    public void Refresh(long current, long goal, long floor = 0)
    {
        fill.owner.Active = true;
        fill.Value = Share(current, floor, goal);
        NullCheck.SetActive(fullAnimation, fill.Value >= 1);
        Set(current, goal);
    }

    /// Shows a text instead of the numbers.
    public void ForceText(string words, bool fillActive)
    {
        if (text != null)
            text.text = words;
        fill.owner.Active = fillActive;
        if (!fillActive)
            NullCheck.SetActive(fullAnimation, false);
    }

    protected static (Label Text, ProgressBar Fill, SceneObject Object) Build(RectTransform rect, string look)
    {
        var words = Skin.Words("", rect.sizeDelta.Y * 0.62f, wrap: false);
        var bar = Skin.Bar(look, RectTransform.Fill(), out var fill);
        return (words, fill, new("Progress", rect) { bar, new SceneObject("Numbers", RectTransform.Fill(0, 0, 0, 3), words) });
    }

    public static SceneObject Create(RectTransform rect, out UIProgressBar progress, string look = "green")
    {
        var (words, fill, made) = Build(rect, look);
        var star = new SceneObject(
            "Full",
            RectTransform.At(Anchor.MiddleRight, rect.sizeDelta.Y * 0.35f, 0, rect.sizeDelta.Y * 1.3f, rect.sizeDelta.Y * 1.3f),
            new Piece("star-on") { raycastTarget = false },
            new OpacityFadeIn { autoFade = true, fadeTime = 0.3f }
        );
        made.Add(
            progress = new()
            {
                text = words,
                fill = fill,
                color = Skin.Cream,
                fullAnimation = star,
            }
        );
        made.Add(star);
        return made;
    }
}
