using System.Numerics;

namespace Tarnwick.Engine;

/// Shows a part of the world on a canvas: everything on one render layer, animated and at full resolution. Objects that extend beyond the
/// rectangle are not cut off.
public sealed class WorldImage : Graphic
{
    static int lastLayer;

    /// The object of the world that is shown in the middle.
    public SceneObject? center;

    /// Half of the visible height, in world units.
    public float size = 5;

    /// A negative layer that cameras do not draw by default, so that its objects are only visible here.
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
