using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A page that turns while the player waits. It appears only after a moment of <paramref name="patience"/>, in seconds.
public sealed class TurningPage(float patience) : Component
{
    double start;

    protected override void OnEnable()
    {
        start = Clock.UnscaledNow + patience;
        OnFrame();
    }

    protected override void OnFrame()
    {
        var time = (float)(Clock.UnscaledNow - start);
        owner.localScale = time < 0 ? Vector2.Zero : new(MathF.Cos(time * 4), 1);
    }

    public static SceneObject Create(float patience = 0) =>
        new("Page", RectTransform.At(0, 0, 120, 140), new Piece("page") { raycastTarget = false }, new TurningPage(patience));
}
