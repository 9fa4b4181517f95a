/*
 * Answers a press anywhere on the screen with a short flash and a ring of flying sparks. OnFrame
 * polls the input event and calls Show once for the flash and once for each spark. Show builds a
 * scene object whose own tween moves, shrinks and fades it and finally destroys it, so several
 * presses can overlap without shared state. Create puts the component on a canvas of its own that
 * lies above the rest and takes no presses.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.UI;

/// Sparks at each press.
public sealed class TouchFeedback : Component
{
    const int sparks = 5;
    const float reach = 64;
    const float seconds = 0.4f;

    protected override void OnFrame()
    {
        var press = InputManager.InputEvent;
        if (press.inputType != InputType.Press)
            return;
        // The sparks are children of the owner, so the screen position must be turned into its
        // local space first.
        var place = owner.rect!.ScreenToLocal(new(press.position.X, press.position.Y));
        // Start and end are the same, so the flash stays in place and just shrinks and fades.
        Show("warm-glow", place, place, 100, 0.6f);
        // One random turn for the whole ring keeps the sparks 72 degrees apart but makes presses
        // look different.
        var turn = Dice.Any.Share() * MathF.Tau;
        for (var i = 0; i < sparks; i++)
        {
            var (y, x) = MathF.SinCos(turn + i * MathF.Tau / sparks);
            Show("firefly", place + new Vector2(x, y) * 14, place + new Vector2(x, y) * reach, 34, 1);
        }
    }

    void Show(string piece, Vector2 from, Vector2 to, float size, float strength)
    {
        var picture = new Piece(piece) { raycastTarget = false };
        var spark = new SceneObject("Spark", RectTransform.At(from.X, from.Y, size, size), picture);
        owner.Add(spark);
        new Tween(this, 0, 1, seconds, share =>
        {
            // Ease.OutCubic makes the spark fast at first; halfway through the time it has covered
            // 87.5 percent of its way.
            spark.rect!.anchoredPosition = Vector2.Lerp(from, to, Ease.OutCubic(share));
            spark.localScale = new(1 - share * 0.6f);
            picture.color = Color.White.WithAlpha((1 - share) * strength);
        }) { unscaled = true, completed = spark.Destroy };
    }

    public static SceneObject Create() =>
        new(
            "Touch",
            new Canvas
            {
                sortingLayer = SortingLayer.AboveAll,
                sortingOrder = 30,
                takesPresses = false,
            },
            new TouchFeedback()
        );
}
