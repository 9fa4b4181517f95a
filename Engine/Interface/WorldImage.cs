using System.Numerics;

namespace Tarnwick.Engine;

/// A window in a canvas through which a part of the world is seen: everything on one render layer, alive and as sharp as the rest.
/// What reaches beyond the rectangle is shown too.
public sealed class WorldImage : Graphic
{
    static int lastLayer;

    /// The point of the world that stands in the middle.
    public SceneObject? center;

    /// Half of the height that is seen, in world units.
    public float size = 5;

    /// Cameras do not see layers below 0 unless they ask for them, so what hangs on this one is seen here alone.
    public int layer;

    public static int NewLayer() => --lastLayer;

    public override void Draw(DrawList list, float alpha)
    {
        if (!center.IsAlive())
            return;
        var (outer, light) = (list.view, list.light);
        var area = owner.rect!.Area;
        var at = center.position;
        list.view =
            Matrix3x2.CreateTranslation(-at.X, -at.Y)
            * Matrix3x2.CreateScale(area.Height / (2 * size))
            * Matrix3x2.CreateTranslation(area.Center)
            * owner.World
            * outer;
        list.light = light * color.WithAlpha(color.A * alpha);
        Picture.DrawLayer(list, layer);
        (list.view, list.light) = (outer, light);
    }
}
