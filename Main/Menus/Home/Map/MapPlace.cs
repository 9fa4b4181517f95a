/*
 * An invisible control laid over a shape on the map, which passes submit and focus on to the map's
 * camera. Its rectangle is recomputed when enabled and after animation, and it destroys itself
 * once the shape is gone.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.Menus.Home.Map;

/// Lets the keyboard reach a place on a map like a button. The pointer finds the place itself.
sealed class MapPlace(MapCamera camera, Shape place) : Control
{
    public override bool IsBehindInterface => place.IsAlive() && place.IsActiveAndEnabled && camera.CanPress(place);

    public override void OnSubmit() => camera.Press(place);

    protected override void OnChosen(bool chosen)
    {
        if (chosen)
            camera.BringIn(place);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Follow();
    }

    protected override void OnAfterAnimation()
    {
        if (place.IsAlive())
            Follow();
        else
            owner.Destroy();
    }

    void Follow()
    {
        var map = owner.Parent!.rect!;
        var (view, area) = (camera.MyCamera, place.Bounds);
        // Two opposite corners go from world to screen to the parent's space. MapStage anchors the
        // control at the parent's minimum corner, hence the subtraction of Area.Min.
        var (min, max) = (map.ScreenToLocal(view.WorldToScreen(area.Min)), map.ScreenToLocal(view.WorldToScreen(area.Max)));
        (owner.rect!.anchoredPosition, owner.rect.sizeDelta) = ((min + max) / 2 - map.Area.Min, max - min);
    }
}
