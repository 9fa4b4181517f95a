/*
 * Draws a Toggle as a switch and lets a sliding hand set it. Create puts the toggle and the view
 * on one object, and each change of the value calls Show, which picks the picture. OnBeginDrag
 * decides whether a drag belongs to the switch or to a list around it; OnDrag sets isOn from the
 * place of the hand.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.UI;

/// A switch that shows whether it is on. It also follows a hand that slides its knob.
public sealed class SwitchView : Component, IBeginDrag, IDrag
{
    readonly Piece picture = new("toggle-off");
    bool isSliding;

    public static Toggle Create(RectTransform rect)
    {
        var (view, toggle) = (new SwitchView(), new Toggle());
        toggle.onValueChanged.Add(_ => view.Show());
        _ = new SceneObject("Switch", rect, view.picture, toggle, new GenericToggleSFX(GenericButtonSfxEnum.Select), view);
        return toggle;
    }

    public static SceneObject Create(RectTransform rect, out Toggle control) => (control = Create(rect)).owner;

    protected override void OnStart() => Show();

    public void OnBeginDrag(PointerEvent e)
    {
        isSliding = false;
        // A way of 10 across and 30 down goes to the list; one that is level or exactly diagonal
        // stays here.
        var way = Vector2.Abs(e.position - e.pressPosition);
        if (way.Y <= way.X || Pointer.Above<IBeginDrag>(owner.Parent) is not { } list)
            return;
        // The hand scrolls the list around the switch.
        Pointer.ForgetClick();
        e.dragged = list;
    }

    public void OnDrag(PointerEvent e)
    {
        var rect = owner.rect!;
        // The hand has to move a quarter of the width first, 31 for a switch that is 124 wide.
        // After that isSliding lets smaller distances count, too, so the knob can be slid back.
        var (from, to) = (rect.ScreenToLocal(e.pressPosition).X, rect.ScreenToLocal(e.position).X);
        // A hand that trembles still presses.
        if (!isSliding && Math.Abs(to - from) < rect.Size.X / 4)
            return;
        isSliding = true;
        Pointer.ForgetClick();
        if (Get<Toggle>() is { IsInteractable: true } toggle)
            toggle.isOn = to > rect.Area.Center.X;
    }

    void Show() => picture.Name = Get<Toggle>()!.isOn ? "toggle-on" : "toggle-off";
}
