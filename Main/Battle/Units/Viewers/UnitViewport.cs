using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// The place of a hero that is shown in a menu: outside of the visible world, on its own render layer.
public sealed class UnitViewport : Component
{
    /// The visible height. A hero with the usual scale of 7 then fills four fifths of the picture.
    const float seen = 10;

    /// Scales offsets, so that the usual one of 80 centres the hero.
    const float offsetUnit = 0.1f;

    readonly SceneObject cam = new("Center");
    readonly int renderLayer = WorldImage.NewLayer();
    int layer;

    /// The number of this view on the screen.
    public int Layer => layer;

    protected override void OnCreate() => owner.Add(cam);

    public void Init(int layer, float delta, WorldImage image)
    {
        this.layer = layer;
        cam.localPosition = new(0, delta * offsetUnit, 0);
        image.center = cam;
        image.size = seen;
        image.layer = renderLayer;
    }
}
