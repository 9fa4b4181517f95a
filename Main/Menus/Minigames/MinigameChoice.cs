using Tarnwick.Engine;

namespace Tarnwick.Main.Menus.Minigames;

/// Lets the keyboard choose an object of the room, which Enter then gives to whoever wants it. The pointer finds the object itself.
sealed class MinigameChoice(MinigameController controller, AbstractMinigameItem item) : Control
{
    Shape? Area => item.IsAlive() && item.IsActiveAndEnabled ? item.owner.GetBelow<Shape>() : null;

    public override bool IsBehindInterface => Area is { IsActiveAndEnabled: true };

    public override void OnSubmit() => controller.Use(item);

    protected override void OnEnable()
    {
        base.OnEnable();
        Follow();
    }

    protected override void OnAfterAnimation()
    {
        if (IsBehindInterface)
        {
            Follow();
            return;
        }
        // It has been given away. It may come back.
        controller.Forget(item);
        owner.Destroy();
    }

    void Follow()
    {
        if (Area is not { } area || Camera.Main is not { } view)
            return;
        var screen = owner.Parent!.rect!;
        var (min, max) = (
            screen.ScreenToLocal(view.WorldToScreen(area.Bounds.Min)),
            screen.ScreenToLocal(view.WorldToScreen(area.Bounds.Max))
        );
        (owner.rect!.anchoredPosition, owner.rect.sizeDelta) = ((min + max) / 2 - screen.Area.Min, max - min);
    }
}
