using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

public enum InputType
{
    None,
    Press,
    Move,
    Release,
}

public sealed class InputEvent
{
    public Vector3 position;
    public InputType inputType;
}

/// The position and state of the single touch or mouse pointer, read once per frame and shared by battles, map and tooltips.
public sealed class InputManager : Component
{
    public static InputEvent InputEvent { get; } = new();
    static int touchId = -1;
    static bool pointerIsOverUI;

    /// The action of the back key. The navigation sets it.
    public static Action? BackKey { get; set; }

    /// Whether the last touch began on the interface. For where the pointer is now see <see cref="Pointer.IsOverInterface"/>.
    public static bool IsPointerOverSceneObject() => pointerIsOverUI;

    protected override void OnFrame()
    {
        updateInputTouch();
        if (!Input.WasPressed(Key.Escape))
            return;
        Input.Take(Key.Escape);
        BackKey?.Invoke();
    }

    public static void updateInputTouch()
    {
        InputEvent.inputType = InputType.None;
        InputEvent.position = Vector3.Zero;
        if (Input.Touches.Count == 0)
            return;
        var touch = Input.Touches[0];
        foreach (var other in Input.Touches)
            if (other.FingerId == touchId)
                touch = other;
        touchId = touch.FingerId;
        InputEvent.position = new(touch.Position, 0);
        switch (touch.Phase)
        {
            case TouchPhase.Moved or TouchPhase.Stationary:
                InputEvent.inputType = InputType.Move;
                break;
            case TouchPhase.Ended or TouchPhase.Cancelled:
                InputEvent.inputType = InputType.Release;
                break;
            case TouchPhase.Began:
                SetPointerOverSceneObject();
                InputEvent.inputType = InputType.Press;
                break;
        }
    }

    public static void SetPointerOverSceneObject() => pointerIsOverUI = touchId != -1 && Pointer.IsOverInterface;
}
