using System.Buffers.Binary;
using System.IO.Compression;

namespace Tarnwick.Engine;

/// Reads the pictures that the art builder writes: PNG with eight bits a channel, with or without alpha.
public static class Png
{
    static ReadOnlySpan<byte> Signature => [0x89, 0x50, 0x4E, 0x47, 0x0D, 0x0A, 0x1A, 0x0A];

    public static Texture ReadTexture(string name, ReadOnlyMemory<byte> file)
    {
        var (width, height, pixels) = Read(file);
        return new(name, width, height, pixels);
    }

    /// Rows from the top, four bytes a pixel, colours multiplied by alpha.
    public static (int Width, int Height, byte[] Pixels) Read(ReadOnlyMemory<byte> file)
    {
        var span = file.Span;
        if (!span.StartsWith(Signature)) throw new InvalidDataException("This is no PNG file");
        int width = 0, height = 0, channels = 0;
        using var packed = new MemoryStream(file.Length);
        for (var at = 8; at + 12 <= span.Length;)
        {
            var length = BinaryPrimitives.ReadInt32BigEndian(span[at..]);
            if (length < 0 || length > span.Length - at - 12) throw new InvalidDataException("The PNG file is cut off");
            var kind = span.Slice(at + 4, 4);
            var body = span.Slice(at + 8, length);
            if (kind.SequenceEqual("IHDR"u8))
            {
                (width, height) = (BinaryPrimitives.ReadInt32BigEndian(body), BinaryPrimitives.ReadInt32BigEndian(body[4..]));
                channels = (body[8], body[9], body[12]) switch
                {
                    (8, 6, 0) => 4,
                    (8, 2, 0) => 3,
                    _ => throw new NotSupportedException("Only PNG files with eight bits a channel, in colour and not interlaced, are read"),
                };
                if (width is <= 0 or > 16384 || height is <= 0 or > 16384) throw new InvalidDataException("The PNG file has an impossible size");
            }
            else if (kind.SequenceEqual("IDAT"u8)) packed.Write(body);
            at += 12 + length;
        }
        if (channels == 0) throw new InvalidDataException("The PNG file has no head");
        packed.Position = 0;
        using var rows = new ZLibStream(packed, CompressionMode.Decompress);
        var pixels = new byte[width * height * 4];
        var stride = width * channels;
        byte[] row = new byte[stride + 1], above = new byte[stride + 1];
        for (var y = 0; y < height; y++)
        {
            rows.ReadExactly(row);
            Unfilter(row[0], row.AsSpan(1), above.AsSpan(1), channels);
            Store(row.AsSpan(1), pixels.AsSpan(y * width * 4, width * 4), channels);
            (row, above) = (above, row);
        }
        return (width, height, pixels);
    }

    static void Unfilter(int filter, Span<byte> row, ReadOnlySpan<byte> above, int step)
    {
        switch (filter)
        {
            case 0: break;
            case 1:
                for (var i = step; i < row.Length; i++) row[i] += row[i - step];
                break;
            case 2:
                for (var i = 0; i < row.Length; i++) row[i] += above[i];
                break;
            case 3:
                for (var i = 0; i < row.Length; i++) row[i] += (byte)(((i < step ? 0 : row[i - step]) + above[i]) / 2);
                break;
            case 4:
                for (var i = 0; i < row.Length; i++)
                {
                    int left = i < step ? 0 : row[i - step], up = above[i], corner = i < step ? 0 : above[i - step];
                    int byLeft = Math.Abs(up - corner), byUp = Math.Abs(left - corner), byCorner = Math.Abs(left + up - 2 * corner);
                    row[i] += (byte)(byLeft <= byUp && byLeft <= byCorner ? left : byUp <= byCorner ? up : corner);
                }
                break;
            default: throw new InvalidDataException("The PNG file has an unknown filter");
        }
    }

    static void Store(ReadOnlySpan<byte> row, Span<byte> pixels, int channels)
    {
        for (int from = 0, to = 0; to < pixels.Length; from += channels, to += 4)
        {
            var alpha = channels == 4 ? row[from + 3] : 255;
            pixels[to + 3] = (byte)alpha;
            if (alpha == 0) continue;
            for (var i = 0; i < 3; i++) pixels[to + i] = alpha == 255 ? row[from + i] : (byte)((row[from + i] * alpha + 127) / 255);
        }
    }
}
