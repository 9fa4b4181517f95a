using System.Numerics;

namespace Tarnwick.Engine;

/// Something visible on a canvas: a picture, a text, a skeleton. The canvas draws its graphics in tree order.
public abstract class Graphic : Component, INeedsRect
{
    public Color color = Color.White;
    public Material? material;

    /// Whether presses stop here. What lies behind does not get them.
    public bool raycastTarget = true;

    /// Small things also answer to a finger this far beside their rectangle.
    public float touchMargin;

    /// What the control that owns the graphic makes of its colour at the moment.
    internal Color tint = Color.White;
    internal bool hasFailed;

    /// Adds the quads of this moment. <see cref="DrawList.view"/> leads from world units to pixels; <paramref name="alpha"/> is what the canvas groups above leave.
    public abstract void Draw(DrawList list, float alpha);

    /// Whether a point inside the rectangle, in the object's own space, belongs to the graphic.
    public virtual bool Hits(Vector2 point) => true;

    /// Everything that may be drawn, in the object's own space. What knows it is not asked to draw while it lies out of sight.
    public virtual Area? Reach => null;

    /// What a player reads here; null for pictures.
    public virtual string? Words => null;
}
