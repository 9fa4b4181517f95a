using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A small menu beside the pressed object. It opens towards the middle of the screen.
public sealed class FloatingMenu : Component
{
    static FloatingMenu? opened;

    public required SceneObject container;
    Action? closeCallback;

    /// Closes the open menu. False if there is none.
    public static bool GoBack()
    {
        if (opened is not { IsActiveAndEnabled: true } menu)
            return false;
        menu.Close();
        return true;
    }

    public void Open(Vector2 press, Vector2 target, Action? callback = null)
    {
        opened = this;
        closeCallback = callback;
        container.rect!.pivot = new(press.X > Screen.Size.X / 2 ? 1 : 0, press.Y > Screen.Size.Y / 2 ? 1 : 0);
        container.position = new(target, 0);
        owner.Active = true;
    }

    public void Close()
    {
        owner.Active = false;
        closeCallback?.Invoke();
    }
}
