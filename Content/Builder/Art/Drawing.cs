using SkiaSharp;

namespace Tarnwick.Content.Builder.Art;

/// A finished picture for an atlas. Sizes are in points with y down, as in the sources.
sealed class Drawing
{
    public required string Name;
    public required int Width;
    public required int Height;

    /// Four bytes a pixel, premultiplied.
    public required byte[] Pixels;

    /// The drawn box in points, and the place of the pivot in it.
    public required SKSize Size;
    public SKPoint Pivot;

    /// Left, top, right, bottom in points.
    public float[] Slice = [0, 0, 0, 0];

    /// See <see cref="Engine.Sprite.bleed"/>.
    public float Bleed = 1;

    /// Draws at several times the size and scales down, because the edges of clips are not antialiased.
    public static Drawing Make(string name, SKRect box, float scale, Action<SKCanvas> draw, int fine = 4)
    {
        int width = Math.Max(1, (int)MathF.Ceiling(box.Width * scale - 0.01f)),
            height = Math.Max(1, (int)MathF.Ceiling(box.Height * scale - 0.01f));
        // Large pictures are soft or have few edges; more antialiasing would take most of the time.
        if ((long)width * height > 400_000)
            fine = Math.Min(fine, 2);
        using var big = SKSurface.Create(new SKImageInfo(width * fine, height * fine, SKColorType.Rgba8888, SKAlphaType.Premul))
            ?? throw new InvalidOperationException($"\"{name}\" is too large to be drawn: {width} x {height}");
        // The box covers whole pixels, so that its size stays that of the source.
        big.Canvas.Scale(fine * width / box.Width, fine * height / box.Height);
        big.Canvas.Translate(-box.Left, -box.Top);
        draw(big.Canvas);
        using var picture = big.Snapshot();
        var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var small = SKSurface.Create(info);
        small.Canvas.DrawImage(
            picture,
            new SKRect(0, 0, width, height),
            new SKSamplingOptions(SKFilterMode.Linear, fine > 2 ? SKMipmapMode.Nearest : SKMipmapMode.None)
        );
        var pixels = new byte[width * height * 4];
        using (var read = small.PeekPixels())
            read.GetPixelSpan<byte>().CopyTo(pixels);
        return new()
        {
            Name = name,
            Width = width,
            Height = height,
            Pixels = pixels,
            Size = box.Size,
            Pivot = new(-box.Left, -box.Top),
        };
    }

    /// The height, in points, from which on the picture is opaque down to <paramref name="bottom"/>; infinite if it ends before that.
    public float ClosedFrom(float bottom)
    {
        var row = (int)MathF.Ceiling(bottom * Height / Size.Height);
        if (row > Height)
            return float.PositiveInfinity;
        while (row > 0 && IsClosed(row - 1))
            row--;
        // Where a picture is scaled its edge mixes with the next row.
        return (row + 2) * Size.Height / Height;
    }

    bool IsClosed(int row)
    {
        for (var i = row * Width * 4 + 3; i < (row + 1) * Width * 4; i += 4)
            if (Pixels[i] < 255)
                return false;
        return true;
    }

    public void CutBelow(float height)
    {
        var rows = Math.Clamp((int)MathF.Ceiling(height * Height / Size.Height), 1, Height);
        Size = new(Size.Width, Size.Height * rows / Height);
        (Height, Pixels) = (rows, Pixels[..(rows * Width * 4)]);
    }
}
