using System.Numerics;

namespace Tarnwick.Engine;

public enum CanvasMode
{
    /// Directly on the screen, over everything that cameras show.
    Screen,

    /// Fills the view of a camera and sorts with what that camera sees.
    Camera,

    /// In the world like any other object.
    World,
}

/// Draws the interface objects below it in tree order and finds the one under the pointer. A canvas inside another one is part of it,
/// unless it has its own sorting; then it is drawn and pressed separately.
public partial class Canvas : Renderer, INeedsRect
{
    static readonly List<Canvas> all = [];

    public CanvasMode mode;

    /// The camera that shows the canvas. Without one a canvas in camera mode lies directly on the screen, and one in the world uses the
    /// main camera.
    public Camera? camera;

    /// The size for which the interface is laid out.
    static readonly Vector2 referenceResolution = new(1600, 900);

    /// For a canvas inside another one: sorted by its own layer and order, not by its position in the tree.
    public bool overrideSorting;

    /// If off, all presses reach what lies behind.
    public bool takesPresses = true;

    /// The canvas that an object belongs to: on the object itself or on an ancestor.
    public static Canvas? Above(SceneObject o)
    {
        for (SceneObject? at = o; at != null; at = at.Parent)
            foreach (var component in at.components)
                if (component is Canvas { IsGone: false } canvas)
                    return canvas;
        return null;
    }

    public Canvas? Outer => owner.Parent is { } parent ? Above(parent) : null;

    /// The outermost canvas, which has the mode, the camera and the scale.
    public Canvas Root
    {
        get
        {
            var root = this;
            while (root.Outer is { } outer)
                root = outer;
            return root;
        }
    }

    /// Pixels of the screen for each unit of the canvas.
    public float ScaleFactor
    {
        get
        {
            var share = Match;
            var each = referenceResolution / Screen.Size;
            return 1 / Math.Max(1e-6f, each.X * share + each.Y * (1 - share));
        }
    }

    /// The weight of the width in the scale; the height has the rest. The whole reference size is always visible.
    public float Match => Screen.Size.X / Screen.Size.Y >= referenceResolution.X / referenceResolution.Y ? 0 : 1;

    /// The camera that shows the canvas; null when it lies straight on the screen.
    public Camera? Viewer
    {
        get
        {
            var root = Root;
            return root.mode switch
            {
                CanvasMode.Screen => null,
                CanvasMode.Camera => root.camera.IsAlive() ? root.camera : null,
                _ => root.camera.IsAlive() ? root.camera : Camera.Main,
            };
        }
    }

    public override bool IsOverlay =>
        Root is { } root && (root.mode == CanvasMode.Screen || root.mode == CanvasMode.Camera && !root.camera.IsAlive());

    public override bool IsSeenBy(Camera viewer) => Root is { mode: CanvasMode.Camera } root ? viewer == root.camera : viewer.Sees(owner);

    public Vector2 ScreenToWorld(Vector2 screen) => Viewer?.ScreenToWorld(screen) ?? screen;

    public Vector2 WorldToScreen(Vector2 world) => Viewer?.WorldToScreen(world) ?? world;

    protected override void OnCreate() => Fit();

    protected override void OnEnable()
    {
        all.Add(this);
        Fit();
    }

    protected override void OnDisable() => all.Remove(this);

    /// Makes the outermost canvas as large as the screen or the view of its camera.
    void Fit()
    {
        if (mode == CanvasMode.World || Outer != null)
            return;
        var viewer = Viewer;
        var target = Screen.Size;
        var factor = ScaleFactor;
        var rect = owner.rect!;
        var (place, turn, unit) =
            viewer == null
                ? (target / 2, 0f, 1f)
                : (
                    new Vector2(viewer.owner.position.X, viewer.owner.position.Y) + viewer.Offset,
                    viewer.owner.Rotation,
                    2 * viewer.size / target.Y
                );
        rect.pivot = new(0.5f);
        rect.anchorMin = rect.anchorMax = new(0.5f);
        rect.sizeDelta = target / factor;
        rect.anchoredPosition = place;
        owner.localRotation = turn;
        owner.localScale = new(unit * factor);
    }

    /// Adapts all canvases to the screen and the cameras; runs before the layout pass.
    internal static void FitAll()
    {
        foreach (var canvas in all)
            canvas.Fit();
    }
}
