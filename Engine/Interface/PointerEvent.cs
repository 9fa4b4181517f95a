using System.Numerics;

namespace Tarnwick.Engine;

/// What the finger or the mouse does, as handlers get it. One object lives from the press to the release.
public sealed class PointerEvent
{
    /// In pixels of the screen from its lower left corner.
    public Vector2 position,
        pressPosition;

    /// The movement since the last frame.
    public Vector2 delta;

    /// Turns of the wheel, up is positive.
    public Vector2 scroll;

    /// The topmost object under the pointer, found again in every frame.
    public SceneObject? target;

    /// Who took the press, and who is being dragged.
    public SceneObject? pressed,
        dragged;

    /// Through which the press was seen; null for what lies straight on the screen.
    public Camera? camera;

    public bool isDragging;

    /// A point of the screen as the pressed object's canvas or camera sees it.
    public Vector2 ToWorld(Vector2 screen) => camera.IsAlive() ? camera.ScreenToWorld(screen) : screen;
}

// Handlers are looked for from the object under the pointer upwards; all components of the first object that has one are told.

public interface IPointerDown
{
    void OnPointerDown(PointerEvent e);
}

/// Comes to the object that took the press, also when the pointer has left it.
public interface IPointerUp
{
    void OnPointerUp(PointerEvent e);
}

/// Pressed and released on the same object without dragging another one meanwhile.
public interface IPointerClick
{
    void OnPointerClick(PointerEvent e);
}

/// Enter and exit come to the object under the pointer and to all above it.
public interface IPointerEnter
{
    void OnPointerEnter(PointerEvent e);
}

public interface IPointerExit
{
    void OnPointerExit(PointerEvent e);
}

/// A press that may become a drag of this object, whoever takes the press itself.
public interface IBeforeDrag
{
    void OnBeforeDrag(PointerEvent e);
}

/// A handler that does not want this drag hands it on by setting <see cref="PointerEvent.dragged"/>.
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

/// Something was let go over this object. Comes before the dragged object hears of the end.
public interface IDrop
{
    void OnDrop(PointerEvent e);
}

public interface IScroll
{
    void OnScroll(PointerEvent e);
}

/// Dragging starts with the first movement, not after the small way that tells a drag from a press.
public interface IDragAtOnce;
