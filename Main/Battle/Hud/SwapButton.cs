/*
 * Shows the face of a unit on a button and keeps two kinds of hiding apart. ForceHidden sets a
 * lasting state and remembers it, TmpHidden overrides it for a while, and TmpReset returns to what
 * was remembered. Build puts this component and its own picture into the tree, so SetUnit later
 * changes the face on screen.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// Lets the next unit act first and shows its face.
public sealed class SwapButton : Component
{
    readonly RoundImage unitImage = new() { raycastTarget = false, color = Skin.Dusk };
    readonly Appearing appearing = new();
    bool resetValue;

    public void SetUnit(Unit unit)
    {
        // The face arrives through the callback; until then, or if the icon is unknown, the old
        // picture stays.
        if (unit.UnitConfig.GetUnitData()?.ultimateHudIcon is { } icon && Assets.IsKnown(icon))
            Pieces.Get(icon.Key, owner, found => (unitImage.sprite, unitImage.color) = (found, Color.White));
    }

    public void Show() => appearing.Show();

    public void Hide() => appearing.Hide();

    public void ForceHidden(bool hidden)
    {
        resetValue = hidden;
        appearing.KeepAway(hidden);
    }

    public void TmpHidden(bool hidden) => appearing.KeepAway(hidden);

    public void TmpReset() => appearing.KeepAway(resetValue);

    public SceneObject Build(RectTransform rect, Action press) =>
        new(
            nameof(HudPart.Swap),
            rect,
            new Piece("button-blue"),
            new Button(press),
            new GenericButtonSFX(GenericButtonSfxEnum.Select),
            appearing,
            this
        )
        {
            new SceneObject("Frame", Skin.Middle(92, 92, -8, -10), new RoundImage { color = Skin.Honey, raycastTarget = false })
            {
                new SceneObject("Face", Skin.Middle(82, 82), unitImage),
            },
            Skin.Art("sign-swap", RectTransform.At(Anchor.LowerRight, -4, 14, 50, 50)),
        };
}
