using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// The place where a hero stands who is seen on a screen: outside of the world, on a render layer of its own.
public sealed class UnitViewport : Component
{
    /// The visible height. With it a hero of the usual scale 7 fills four fifths of the picture.
    const float seen = 10;

    /// With it the usual offset of 80 centres the hero.
    const float offsetUnit = 0.1f;

    readonly SceneObject cam = new("Center");
    readonly int renderLayer = WorldImage.NewLayer();
    int layer;

    /// The screen's own number for this view.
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
