using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A landscape as the background of a menu. It grows in windows that are not 16:9.
public sealed class SceneryImage : Graphic
{
    AssetHandle<SceneryData>? held;
    Sprite? glow;

    /// Moves the ground up, in points.
    public float lift;

    /// Also true for a landscape that does not exist.
    public bool IsLoaded => held?.IsDone != false;

    public void Load(AssetReference reference)
    {
        held?.Release();
        held = Assets.IsKnown(reference) ? Assets.Load<SceneryData>(reference) : null;
        Pieces.Get("glow", found => glow = found);
    }

    protected override void OnDestroy() => held?.Release();

    public override void Draw(DrawList list, float alpha)
    {
        if (held?.Result is not { } scenery)
            return;
        var area = owner.rect!.Area;
        var scale = Math.Max(1, Math.Max(area.Width / 1900, area.Height / (900 - Math.Abs(lift))));
        var place =
            Matrix3x2.CreateTranslation(0, lift) * Matrix3x2.CreateScale(scale) * Matrix3x2.CreateTranslation(area.Center) * owner.World;
        foreach (var layer in scenery.layers)
            SceneryLayer.Draw(list, layer, place, (float)(Clock.Now % 3600), glow, 1250);
    }

    public static SceneObject Create(out SceneryImage image)
    {
        image = new();
        return new("Landscape", RectTransform.Fill(), image);
    }
}
