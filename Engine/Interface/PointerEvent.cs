using System.Numerics;

namespace Tarnwick.Engine;

/// A pointer event as handlers get it. One object is used from the press to the release.
public sealed class PointerEvent
{
    /// In pixels of the screen from its lower left corner.
    public Vector2 position;

    /// Where the press began.
    public Vector2 pressPosition;

    /// The movement since the last frame.
    public Vector2 delta;

    /// Turns of the wheel, up is positive.
    public Vector2 scroll;

    /// The topmost object under the pointer, updated in every frame.
    public SceneObject? target;

    /// The object that got the press.
    public SceneObject? pressed;

    /// The object that is being dragged.
    public SceneObject? dragged;

    /// The camera that shows the pressed object; null for what lies directly on the screen.
    public Camera? camera;

    public bool isDragging;

    /// Converts a point of the screen for the pressed object's canvas or camera.
    public Vector2 ToWorld(Vector2 screen) => camera.IsAlive() ? camera.ScreenToWorld(screen) : screen;
}

// Events go to the nearest object with a handler, from the object under the pointer upwards, and to all its components that handle them.

public interface IPointerDown
{
    void OnPointerDown(PointerEvent e);
}

/// Sent to the object that got the press, even if the pointer has left it.
public interface IPointerUp
{
    void OnPointerUp(PointerEvent e);
}

/// Pressed and released on the same object, without a drag of another one between.
public interface IPointerClick
{
    void OnPointerClick(PointerEvent e);
}

/// Enter and exit are sent to the object under the pointer and to all its ancestors.
public interface IPointerEnter
{
    void OnPointerEnter(PointerEvent e);
}

public interface IPointerExit
{
    void OnPointerExit(PointerEvent e);
}

/// A press that may become a drag of this object, no matter which object gets the press itself.
public interface IBeforeDrag
{
    void OnBeforeDrag(PointerEvent e);
}

/// A handler can pass the drag on by setting <see cref="PointerEvent.dragged"/>.
public interface IBeginDrag
{
    void OnBeginDrag(PointerEvent e);
}

public interface IDrag
{
    void OnDrag(PointerEvent e);
}

public interface IEndDrag
{
    void OnEndDrag(PointerEvent e);
}

/// Something was dropped on this object. Sent before the dragged object gets the end of the drag.
public interface IDrop
{
    void OnDrop(PointerEvent e);
}

public interface IScroll
{
    void OnScroll(PointerEvent e);
}

/// Dragging starts with the first movement, without the threshold that tells a drag from a press.
public interface IDragAtOnce;
