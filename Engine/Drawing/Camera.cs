using System.Numerics;

namespace Tarnwick.Engine;

/// An orthographic view of the world. It draws the layers it sees.
public sealed class Camera : Component
{
    static readonly List<Camera> all = [];

    /// Half the visible height, in world units.
    public float size = 5;

    /// Cameras with a smaller order draw first.
    public int order;

    /// Null shows every layer from 0 on.
    public HashSet<int>? layers;

    /// Null draws over the picture of the cameras before.
    public Color? background;

    public bool isMain;

    /// Tints everything in the world, as evening light does. Canvases keep their colours.
    public Color light = Color.White;

    /// Added to the camera's position for drawing and projecting only.
    public Vector2 shake;

    /// How far above its position the camera looks, in world units.
    public float lift;

    internal Vector2 Offset => new(shake.X, shake.Y + lift);

    /// The active cameras in drawing order.
    public static IReadOnlyList<Camera> All => all;

    public static Camera? Main => all.Find(c => c.isMain) ?? (all.Count > 0 ? all[0] : null);

    public float Aspect => Screen.Size.X / Math.Max(1, Screen.Size.Y);

    protected override void OnEnable()
    {
        var at = all.FindIndex(c => c.order > order);
        all.Insert(at < 0 ? all.Count : at, this);
    }

    protected override void OnDisable() => all.Remove(this);

    public bool Sees(SceneObject o) => layers == null ? o.layer >= 0 : layers.Contains(o.layer);

    /// From world units to pixels of the screen, y upward.
    public Matrix3x2 View
    {
        get
        {
            var pixels = Screen.Size;
            var place = owner.position;
            var scale = pixels.Y / (2 * size);
            return Matrix3x2.CreateTranslation(-place.X - Offset.X, -place.Y - Offset.Y)
                * Matrix3x2.CreateRotation(-owner.Rotation * (MathF.PI / 180))
                * Matrix3x2.CreateScale(scale)
                * Matrix3x2.CreateTranslation(pixels / 2);
        }
    }

    public Vector2 WorldToScreen(Vector2 world) => Vector2.Transform(world, View);

    public Vector2 ScreenToWorld(Vector2 screen) => Matrix3x2.Invert(View, out var back) ? Vector2.Transform(screen, back) : default;

    public Vector2 WorldToViewport(Vector2 world) => WorldToScreen(world) / Screen.Size;

    public Vector2 ViewportToWorld(Vector2 share) => ScreenToWorld(share * Screen.Size);
}
