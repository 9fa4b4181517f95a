using System.Numerics;

namespace Tarnwick.Engine;

/// Something visible on a canvas: a picture, a text, a skeleton. The canvas draws its graphics in tree order.
public abstract class Graphic : Component, INeedsRect
{
    public Color color = Color.White;

    /// Whether presses stop here instead of reaching what lies behind.
    public bool raycastTarget = true;

    /// Also accepts presses this far outside of the rectangle, for small things on touch screens.
    public float touchMargin;

    /// The colour by which the control that owns the graphic multiplies it.
    internal Color tint = Color.White;
    internal bool hasFailed;

    /// Adds the quads of the current frame. <see cref="DrawList.view"/> transforms world units to pixels; <paramref name="alpha"/> is the
    /// combined alpha of the canvas groups above.
    public abstract void Draw(DrawList list, float alpha);

    /// Whether a point inside the rectangle, in the object's own space, belongs to the graphic.
    public virtual bool Hits(Vector2 point) => true;

    /// The area that is drawn at most, in the object's own space. A graphic that returns it is not drawn while the area is out of sight.
    public virtual Area? Reach => null;

    /// The text that a player reads here; null for pictures.
    public virtual string? Words => null;
}
