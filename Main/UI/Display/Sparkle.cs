/*
 * Plays a burst of light once and then destroys its own scene object. Create hangs the glow and
 * the stars below one object, OnStart runs a single tween over them, and Show places every piece
 * anew from the tween's share alone, so no state is carried between frames.
 */
using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Light and sparks around a part of the screen. It removes itself.
public sealed class Sparkle : Component
{
    const int sparks = 9;
    const float seconds = 1.1f;

    readonly Piece glow = new("warm-glow") { raycastTarget = false };
    readonly Piece[] stars = [.. Enumerable.Range(0, sparks).Select(_ => new Piece("spark") { raycastTarget = false })];

    protected override void OnStart() => _ = new Tween(this, 0, 1, seconds, Show) { completed = owner.Destroy };

    void Show(float share)
    {
        // Sized by the parent of the nearest AppearFxMonoReference above, or 200 by 200 if that
        // chain breaks anywhere.
        var around = owner.GetAbove<AppearFxMonoReference>()?.owner.Parent?.rect?.Size ?? new(200);
        // Half a sine wave: invisible at share 0, strongest (0.9) at 0.5, invisible again at 1.
        glow.color = Color.White.WithAlpha(MathF.Sin(share * MathF.PI) * 0.9f);
        glow.owner.rect!.sizeDelta = around * 1.7f;
        foreach (var (i, star) in stars.Index())
        {
            // The stars start 40 degrees apart, and each drifts 0.6 of that step, 24 degrees,
            // during the run.
            var (y, x) = MathF.SinCos(MathF.Tau * (i + 0.6f * share) / sparks);
            star.owner.rect!.anchoredPosition = new Vector2(x, y) * around * (0.35f + 0.3f * Ease.OutCubic(share));
            // Each star lags the one before. Star 0 has shrunk to nothing at share 0.67, star 8
            // grows from 0.27 to 0.93, so none is cut off when the object is destroyed.
            star.owner.localScale = new(MathF.Sin(Math.Clamp(share * 1.5f - 0.05f * i, 0, 1) * MathF.PI));
        }
    }

    [Template("sparkles/here")]
    static SceneObject Create()
    {
        var sparkle = new Sparkle();
        return new("Sparkle", Skin.Middle(0, 0), sparkle)
        {
            new SceneObject("Glow", Skin.Middle(0, 0), sparkle.glow),
            sparkle.stars.Select(s => new SceneObject("Star", Skin.Middle(54, 54), s)),
        };
    }
}
