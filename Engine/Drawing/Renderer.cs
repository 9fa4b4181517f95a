using System.Numerics;

namespace Tarnwick.Engine;

/// Something in the world that a camera can draw. Canvases are renderers too: they draw their whole tree at once.
public abstract class Renderer : Component
{
    public SortingLayer sortingLayer;
    public int sortingOrder;

    /// Orders renderers of equal depth: the older one lies behind.
    internal long sequence;

    /// Drawn after all cameras, directly on the screen, in pixels.
    public virtual bool IsOverlay => false;

    public virtual bool IsSeenBy(Camera camera) => camera.Sees(owner);

    /// Adds the quads of the current frame. <see cref="DrawList.view"/> transforms world units to pixels.
    public abstract void Draw(DrawList list);

    /// Draws a sprite in the space of a matrix, tinted by the list's light. A share of <paramref name="glow"/> adds light instead of
    /// covering.
    protected internal static void DrawSprite(
        DrawList list,
        Sprite sprite,
        Matrix3x2 world,
        Color color,
        uint effect = 0,
        float glow = 0
    ) => list.Sprite(sprite, world, (color * list.light).Pack(glow), effect);
}
