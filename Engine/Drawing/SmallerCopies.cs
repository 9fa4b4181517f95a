using System.Runtime.InteropServices;

namespace Tarnwick.Engine;

/// The mipmaps of a picture: each has half the width and height of the one before, down to one pixel. They are made when the picture is
/// read, because a software driver would delay a frame with them.
public static class SmallerCopies
{
    /// The number of copies, including the picture itself.
    public static int Count(int width, int height) => 1 + (int)Math.Log2(Math.Max(width, height));

    /// The size of all copies in bytes, without the picture itself.
    public static int Size(int width, int height)
    {
        var size = 0;
        for (var (w, h) = (width, height); w > 1 || h > 1; size += w * h * 4)
            (w, h) = (Math.Max(1, w / 2), Math.Max(1, h / 2));
        return size;
    }

    public static byte[] Of(int width, int height, byte[] pixels)
    {
        var copies = GC.AllocateUninitializedArray<byte>(Size(width, height));
        Fill(width, height, pixels, copies);
        return copies;
    }

    /// Writes all copies except the picture itself, one after the other. The colours must be premultiplied.
    public static void Fill(int width, int height, ReadOnlySpan<byte> pixels, Span<byte> copies)
    {
        ReadOnlySpan<uint> from = MemoryMarshal.Cast<byte, uint>(pixels);
        var rest = MemoryMarshal.Cast<byte, uint>(copies);
        while (width > 1 || height > 1)
        {
            var (w, h) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
            var to = rest[..(w * h)];
            Halve(from, width, height, to, w, h);
            from = to;
            rest = rest[to.Length..];
            (width, height) = (w, h);
        }
    }

    static void Halve(ReadOnlySpan<uint> from, int width, int height, Span<uint> to, int w, int h)
    {
        // A side of one pixel is not halved further.
        var (right, below) = (width > 1 ? 1 : 0, height > 1 ? width : 0);
        for (var y = 0; y < h; y++)
        {
            var row = from[(y * 2 * width)..];
            var line = to.Slice(y * w, w);
            for (var x = 0; x < line.Length; x++)
            {
                var at = x * 2;
                line[x] = Mix(row[at], row[at + right], row[at + below], row[at + below + right]);
            }
        }
    }

    /// The average of four pixels, two channels at a time.
    static uint Mix(uint a, uint b, uint c, uint d)
    {
        const uint half = 0x00FF00FF;
        const uint round = 0x00020002;
        return ((a & half) + (b & half) + (c & half) + (d & half) + round) >> 2 & half
            | (((a >> 8 & half) + (b >> 8 & half) + (c >> 8 & half) + (d >> 8 & half) + round) >> 2 & half) << 8;
    }
}
