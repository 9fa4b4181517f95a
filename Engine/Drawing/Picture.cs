namespace Tarnwick.Engine;

/// What one camera draws in a frame.
public sealed class Shot
{
    public Color? background;
    public readonly DrawList list = new();
}

/// Composes the frame: for each camera the renderers that it sees, back to front, and then what lies directly on the screen.
public static class Picture
{
    static readonly List<Renderer> renderers = [];
    static readonly List<Shot> shots = [];
    static long sequence;

    static readonly Comparison<Renderer> backToFront = Compare;

    /// The drawing order of two renderers that one camera sees.
    internal static int Compare(Renderer a, Renderer b)
    {
        if (a.sortingLayer != b.sortingLayer)
            return (int)a.sortingLayer - (int)b.sortingLayer;
        if (a.sortingOrder != b.sortingOrder)
            return a.sortingOrder.CompareTo(b.sortingOrder);
        var depth = b.owner.Depth.CompareTo(a.owner.Depth);
        return depth != 0 ? depth : a.sequence.CompareTo(b.sequence);
    }

    /// The results of the last <see cref="Compose"/>, in drawing order. The array is reused for the next frame.
    public static ReadOnlySpan<Shot> Shots => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(shots)[..Count];

    public static int Count { get; private set; }

    /// Set while a curtain hides the screen: a frame may then take as long as needed to send all textures to the graphics card, so that
    /// none is missing when the curtain opens. Also set at the start, so that the title appears complete.
    public static bool IsCovered { get; set; } = true;

    /// With <paramref name="isComplete"/> no text is left to the next picture.
    public static void Compose(bool isComplete = false)
    {
        Count = 0;
        GlyphAtlas.Begin(mayWait: !isComplete && !IsCovered);
        renderers.Sort(backToFront);
        foreach (var camera in Camera.All)
        {
            var shot = Next(camera.background);
            shot.list.targetSize = Screen.Size;
            shot.list.view = camera.View;
            shot.list.light = camera.light;
            Draw(shot.list, camera);
        }
        var last = Next(null);
        last.list.targetSize = Screen.Size;
        Draw(last.list, null);
        foreach (var shot in Shots)
            shot.list.Arrange();
    }

    static Shot Next(Color? background)
    {
        if (Count == shots.Count)
            shots.Add(new());
        var shot = shots[Count++];
        shot.background = background;
        shot.list.Clear();
        return shot;
    }

    static void Draw(DrawList list, Camera? camera)
    {
        foreach (var renderer in renderers)
        {
            if (camera == null ? !renderer.IsOverlay : renderer.IsOverlay || !renderer.IsSeenBy(camera))
                continue;
            try
            {
                renderer.Draw(list);
            }
            catch (Exception error)
            {
                Log.Error(renderer, error);
            }
        }
    }

    /// Draws one render layer, for a picture within the picture.
    internal static void DrawLayer(DrawList list, int layer)
    {
        foreach (var renderer in renderers)
            if (renderer.owner.layer == layer && !renderer.IsOverlay)
                renderer.Draw(list);
    }

    internal static void Add(Renderer renderer)
    {
        renderer.sequence = ++sequence;
        renderers.Add(renderer);
    }

    internal static void Remove(Renderer renderer) => renderers.Remove(renderer);
}
