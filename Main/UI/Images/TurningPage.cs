/*
 * Imitates a turning page by scaling its width with a cosine of the time since it was enabled.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A page that turns while the player waits.
public sealed class TurningPage : Component
{
    double start;

    protected override void OnEnable()
    {
        // Each showing starts at full width.
        start = Clock.UnscaledNow;
        OnFrame();
    }

    /// <summary>
    /// A turn takes 2π / 4, about 1.57 seconds; negative values mirror the page.
    /// </summary>
    protected override void OnFrame() => owner.localScale = new(MathF.Cos((float)(Clock.UnscaledNow - start) * 4), 1);

    public static SceneObject Create() =>
        new("Page", RectTransform.At(0, 0, 120, 140), new Piece("page") { raycastTarget = false }, new TurningPage());
}
