using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// Lets the keyboard reach a position of the battle like a button. The pointer finds the position itself.
public sealed class HudTarget(Hud hud, SlotSelecter place) : Control
{
    HumanController Side => hud.Battle.HumanController!;

    public override bool IsBehindInterface => Side.CanTap(place);

    public override void OnSubmit() => Side.TapWithKey(place);

    /// Around the figure, below its signs.
    protected override void OnAfterAnimation()
    {
        // In auto battle, Enter on the marked enemy takes the mark away.
        isAside = Side.IsAutoBattleRunning() && Side.AutoTarget == place;
        const float belowBar = 0.5f;
        var area = place.areaSelector.Bounds;
        var top = place.unitOnSpot.IsAlive() ? place.unitOnSpot.currentUnitVisual?.lifeBarPosition.position.Y - belowBar : null;
        var (min, max) = (hud.PlaceOf(new(area.Min, 0)), hud.PlaceOf(new(area.Max.X, top ?? area.Max.Y, 0)));
        (owner.rect!.anchoredPosition, owner.rect.sizeDelta) = ((min + max) / 2, max - min);
    }

    public SceneObject Build() => new("Target", new RectTransform { anchorMin = default, anchorMax = default }, this);
}
