using System.Numerics;

namespace Tarnwick.Engine;

/// The frame that shows where the keyboard focus is.
public static partial class Focus
{
    // In pixels of the ring's texture, which has two for each unit.
    const int RingPixels = 160;
    const int RingCorner = 72;
    const int RingWidth = 20;

    const float RingDistance = 9;

    static Texture? ring;

    /// Draws a bright frame around the control, on the control's canvas.
    internal static void DrawRing(DrawList list, SceneObject o)
    {
        if (!byKeyboard)
            return;
        ring ??= MakeRing();
        var outer = list.view;
        list.view = o.World * outer;
        // Beside the edge of a list or of the screen it lies just within, so that all of it is seen.
        Matrix3x2.Invert(list.view, out var back);
        var visible = Canvas.Bounds(list.Mask ?? new(Vector2.Zero, list.targetSize), back);
        var area = o.rect!.Area;
        var (min, max) = (
            Vector2.Max(area.Min - new Vector2(RingDistance), visible.Min),
            Vector2.Min(area.Max + new Vector2(RingDistance), visible.Max)
        );
        if (max.X <= min.X || max.Y <= min.Y)
        {
            list.view = outer;
            return;
        }
        var corner = Math.Min(RingCorner / 2f, Math.Min(max.X - min.X, max.Y - min.Y) / 2);
        const float inner = (float)RingCorner / RingPixels;
        ReadOnlySpan<float> xs = [min.X, min.X + corner, max.X - corner, max.X];
        ReadOnlySpan<float> ys = [min.Y, min.Y + corner, max.Y - corner, max.Y];
        ReadOnlySpan<float> uvs = [0, inner, 1 - inner, 1];
        var brush = new Brush(list, Color.White.Pack(), 0, null, 1);
        for (var y = 0; y < 3; y++)
        for (var x = 0; x < 3; x++)
        {
            if (x == 1 && y == 1)
                continue;
            brush.Paint(
                ring,
                new(xs[x], ys[y]),
                new(xs[x + 1], ys[y + 1]),
                new(uvs[x], 1 - uvs[y]),
                new(uvs[x + 1], 1 - uvs[y + 1]),
                default
            );
        }
        list.view = outer;
    }

    /// A round frame with dark edges, in a light blue that nothing else has, so that it is seen on every background.
    static Texture MakeRing()
    {
        var pixels = new byte[RingPixels * RingPixels * 4];
        for (var y = 0; y < RingPixels; y++)
        for (var x = 0; x < RingPixels; x++)
        {
            // The distance of the pixel to the edge of a rounded square.
            var fromMiddle = Vector2.Abs(new Vector2(x + 0.5f, y + 0.5f) - new Vector2(RingPixels / 2f));
            var beside = Vector2.Max(fromMiddle - new Vector2(RingPixels / 2f - RingCorner), Vector2.Zero);
            var depth = RingCorner - beside.Length();
            var shape = Math.Clamp(depth, 0, 1) * Math.Clamp(RingWidth - depth, 0, 1);
            var light = Math.Clamp(depth - 4f, 0, 1) * Math.Clamp(RingWidth - 4f - depth, 0, 1);
            var color = Color.Lerp(Color.Hex("#2A1B3D"), Color.Hex("#6FF3FF"), light).WithAlpha(shape);
            BitConverter.TryWriteBytes(pixels.AsSpan((y * RingPixels + x) * 4), color.Pack());
        }
        return new("focus ring", RingPixels, RingPixels, pixels) { KeepPixels = true };
    }
}
