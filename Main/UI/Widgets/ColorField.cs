/*
 * Turns a point in the field into a colour and reports it to the listeners. Presses, drags and
 * arrows all end in Take, which clamps the point, moves the ring there and invokes onValueChanged
 * with the colour from At. They share place, which starts in the middle although the ring is still
 * hidden then.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.UI;

/// A field of all colours: hues from left to right, light above and dark below.
public sealed class ColorField : Control, IDrag, IDragAtOnce
{
    const float rim = 5;
    const float strength = 0.8f;

    static readonly Color[] rainbow =
    [
        .. "#E5484D #F2913D #FFD24A #5DBB63 #2FB5C4 #3F6BE0 #9A55DA #E0588A #E5484D".Split(' ').Select(Color.Hex),
    ];

    /// Marks the selected colour. Hidden until there is one.
    readonly SceneObject ring;

    public readonly Listeners<Color> onValueChanged = new();
    readonly MenuSound tick = SoundAssets.Sound("slider");
    Vector2 place = new(0.5f);

    ColorField()
    {
        isSoft = false;
        var dot = new RoundImage { raycastTarget = false };
        onValueChanged.Add(color => dot.color = color);
        ring = new SceneObject("Ring", Skin.Middle(40, 40), new RoundImage { color = Skin.Outline, raycastTarget = false })
        {
            new SceneObject("Rim", RectTransform.Fill(3, 3, 3, 3), new RoundImage { color = Color.White, raycastTarget = false })
            {
                new SceneObject("Dot", RectTransform.Fill(5, 5, 5, 5), dot),
            },
        }.Hidden();
    }

    /// The colour at a point, from (0, 0) at the lower left to (1, 1) at the upper right.
    public static Color At(Vector2 share)
    {
        // Nine colours leave eight gaps: 0.3 across gives 2.4, so the third colour is mixed with
        // 40 % of the fourth.
        var along = Math.Clamp(share.X, 0, 1) * (rainbow.Length - 1);
        // At the right edge along is 8. The cap of 7 keeps first + 1 inside the array and still
        // gives the last colour in full.
        var first = Math.Min((int)along, rainbow.Length - 2);
        // Runs from -1 to 1, with the pure hue at 0. A height of 0.75 gives 0.5, which mixes in 40
        // % white; even at the edges the share is only 80 %.
        var light = Math.Clamp(share.Y, 0, 1) * 2 - 1;
        return Color.Lerp(
            Color.Lerp(rainbow[first], rainbow[first + 1], along - first),
            light > 0 ? Color.White : Skin.Outline,
            Math.Abs(light) * strength
        );
    }

    void Take(Vector2 share)
    {
        share = Vector2.Clamp(share, Vector2.Zero, Vector2.One);
        // Ticks when the nearest tenth across changes: from 0.52 to 0.56 it does, but a purely
        // vertical move is silent. The old place is needed here, so it is overwritten afterwards.
        if (MathF.Round(share.X * 10) != MathF.Round(place.X * 10))
            SoundManager.instance.PlayMenuSound(tick);
        place = share;
        ring.Active = true;
        ring.rect!.anchorMin = ring.rect.anchorMax = place;
        onValueChanged.Invoke(At(place));
    }

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        OnDrag(e);
    }

    public void OnDrag(PointerEvent e)
    {
        // The parent of the ring lies inside the rim, so shares are measured on it and not on the
        // whole control. Points outside give shares beyond 0 to 1, which Take clamps.
        var way = ring.Parent!.rect!;
        if (IsInteractable)
            Take((way.ScreenToLocal(e.position) - way.Area.Min) / way.Area.Size);
    }

    /// At an edge the focus moves on to the next control.
    public override bool OnArrow(Vector2 direction)
    {
        var next = Vector2.Clamp(place + direction * new Vector2(1 / 32f, 1 / 10f), Vector2.Zero, Vector2.One);
        if (next == place)
            return false;
        Take(next);
        return true;
    }

    public static SceneObject Create(RectTransform rect, out ColorField field)
    {
        field = new();
        return new("Colours", rect, new Piece("colour-field"), field)
        {
            new SceneObject("Way", RectTransform.Fill(rim, rim, rim, rim)) { field.ring },
        };
    }
}
