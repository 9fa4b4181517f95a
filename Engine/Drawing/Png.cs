/*
 * Decodes PNG files into rows of pixels and encodes four-channel rows back into PNG files. The
 * private Read walks the chunks, gathers the compressed data and lets Unfilter restore the rows in
 * memory that the caller supplies through a Room delegate, so one decoder fills both managed
 * arrays and native blocks. Widen then brings rows with fewer channels to four bytes a pixel. The
 * paths that lead to textures premultiply the pixels before smaller copies are made, while the
 * public Read and Write leave colours as stored. The static tables are never written after their
 * creation, so calls share no changing state.
 */
using System.Buffers.Binary;
using System.IO.Compression;

namespace Tarnwick.Engine;

/// Reads and writes PNG pictures without a window: on any thread, in tests and in tools.
public static class Png
{
    static readonly byte[] signature = [137, 80, 78, 71, 13, 10, 26, 10];
    /// <summary>
    /// The CRC-32 table that Chunk uses, one entry for each byte value after eight shifts. For 128,
    /// seven shifts leave 1, and the eighth turns that into 0xEDB88320.
    /// </summary>
    static readonly uint[] checks =
    [
        .. Enumerable
            .Range(0, 256)
            .Select(n =>
            {
                var c = (uint)n;
                for (var k = 0; k < 8; k++)
                    c = (c & 1) != 0 ? 0xEDB88320 ^ c >> 1 : c >> 1;
                return c;
            }),
    ];

    /// Reads a texture with premultiplied colours, as needed for drawing.
    public static Texture ReadTexture(string name, ReadOnlySpan<byte> png, bool shrinks = false)
    {
        var (width, height, pixels) = Read(png);
        // Must come before the smaller copies, which average neighbouring pixels and need
        // premultiplied colours for that.
        Premultiply(pixels);
        return new(name, width, height, pixels) { copies = shrinks ? SmallerCopies.Of(width, height, pixels) : null, Shrinks = shrinks };
    }

    /// The same for drawing only: the window takes the pixels, which cannot be read afterwards.
    public static Texture ReadForWindow(string name, ReadOnlySpan<byte> png, bool shrinks)
    {
        // Assigned inside the callback, because the number of bytes is known only once the header
        // has been read.
        NativeBlock? picture = null;
        var (width, height, kind) = Read(png, bytes => (picture = new(bytes)).Span, out _, out _);
        if (kind != 6)
        {
            // Other kinds have fewer than four bytes a pixel here, so this block is given up and
            // the file is decoded a second time, through Widen.
            picture!.Dispose();
            return ReadTexture(name, png, shrinks: shrinks);
        }
        Premultiply(picture!.Span);
        var copies = shrinks ? new NativeBlock(SmallerCopies.Size(width, height)) : null;
        if (copies != null)
            SmallerCopies.Fill(width, height, picture.Span, copies.Span);
        return new(name, width, height)
        {
            unsent = picture,
            unsentCopies = copies,
            Shrinks = shrinks,
        };
    }

    /// The same for a picture that may never be seen: its pixels are only read for <see cref="Texture.Fetch"/>.
    public static Texture ReadLater(string name, NativeBlock png)
    {
        // The width follows 8 bytes of signature, 4 of length and 4 of chunk name; the height
        // comes 4 bytes later. Nothing is decompressed yet.
        var header = png.Span[16..];
        return new(name, BinaryPrimitives.ReadInt32BigEndian(header), BinaryPrimitives.ReadInt32BigEndian(header[4..]))
        {
            ReadLater = texture =>
            {
                // Takes ownership of the block and frees it even when decoding fails, so this
                // callback can serve a single fetch.
                using (png)
                {
                    // Kind 6 arrives in unsent and the other kinds come from ReadTexture, so both
                    // fields are handed over. Smaller copies are not, hence the false.
                    var picture = ReadForWindow(name, png.Span, false);
                    (texture.unsent, texture.pixels) = (picture.unsent, picture.pixels);
                }
            },
        };
    }

    /// <summary>
    /// Works in place, so a second call would darken the colours again. Adding 127 rounds to the
    /// nearest value: 201 at alpha 128 gives 25855 / 255 = 101, where plain division would give
    /// 100.
    /// </summary>
    static void Premultiply(Span<byte> pixels)
    {
        for (var i = 0; i < pixels.Length; i += 4)
        {
            int alpha = pixels[i + 3];
            if (alpha == 255)
                continue;
            for (var c = i; c < i + 3; c++)
                pixels[c] = (byte)((pixels[c] * alpha + 127) / 255);
        }
    }

    /// Rows from the top, four bytes a pixel, as stored in the file. Supports 8 bits a channel, not interlaced.
    public static (int Width, int Height, byte[] Pixels) Read(ReadOnlySpan<byte> png)
    {
        byte[] rows = [];
        var (width, height, kind) = Read(png, bytes => rows = new byte[bytes], out var palette, out var transparency);
        return (width, height, kind == 6 ? rows : Widen(rows, width * height, kind, palette, transparency));
    }

    /// Allocates the memory for the rows of a picture.
    delegate Span<byte> Room(int bytes);

    /// Reads rows with as many bytes a pixel as the file has channels.
    static (int Width, int Height, int Kind) Read(
        ReadOnlySpan<byte> png,
        Room room,
        out ReadOnlySpan<byte> palette,
        out ReadOnlySpan<byte> transparency
    )
    {
        if (!png.StartsWith(signature))
            throw new InvalidDataException("This is no PNG picture");
        int width = 0,
            height = 0,
            kind = 0;
        palette = transparency = [];
        var packedLength = 0;
        // The compressed pieces are all slices of the file, so its length is always room enough
        // for them joined.
        using var packed = new NativeBlock(png.Length);
        // Length, name and checksum take 12 bytes around the data, so an empty chunk is exactly 12
        // long.
        for (var at = 8; at + 12 <= png.Length; )
        {
            var length = BinaryPrimitives.ReadInt32BigEndian(png[at..]);
            // The sum is made as a long, since a length near the int limit would wrap to a
            // negative number and pass.
            if (length < 0 || at + 12 + (long)length > png.Length)
                throw new InvalidDataException("The PNG picture ends too early");
            var name = png.Slice(at + 4, 4);
            var data = png.Slice(at + 8, length);
            if (name.SequenceEqual("IHDR"u8))
            {
                width = BinaryPrimitives.ReadInt32BigEndian(data);
                height = BinaryPrimitives.ReadInt32BigEndian(data[4..]);
                kind = data[9];
                // The limit also keeps byte counts within an int: 16384 × 16384 × 4 is
                // 1,073,741,824.
                if (data[8] != 8 || data[12] != 0 || width is <= 0 or > 16384 || height is <= 0 or > 16384)
                    throw new InvalidDataException("This kind of PNG picture is not known here");
            }
            else if (name.SequenceEqual("PLTE"u8))
                palette = data;
            else if (name.SequenceEqual("tRNS"u8))
                transparency = data;
            else if (name.SequenceEqual("IDAT"u8))
            {
                // One compressed stream may be split over several chunks at any byte, so the
                // pieces are joined before unpacking.
                data.CopyTo(packed.Span[packedLength..]);
                packedLength += length;
            }
            at += 12 + length;
        }
        var channels = kind switch
        {
            0 or 3 => 1,
            2 => 3,
            4 => 2,
            6 => 4,
            _ => throw new InvalidDataException("This kind of PNG picture is not known here"),
        };
        try
        {
            // Room is called only here, after the header has passed its checks and the channels
            // are known.
            Unfilter(packed.Read(packedLength), width * channels, height, channels, room(width * channels * height));
        }
        catch (EndOfStreamException)
        {
            throw new InvalidDataException("The PNG picture ends too early");
        }
        return (width, height, kind);
    }

    /// <summary>
    /// Each row follows a byte that names its filter, and holds differences to bytes already
    /// restored. Sums wrap at 256: a stored 246 below a 20 gives 10.
    /// </summary>
    static void Unfilter(Stream packed, int stride, int height, int channels, Span<byte> rows)
    {
        using var stream = new ZLibStream(packed, CompressionMode.Decompress);
        // Zeros stand in for the row above the first, so no filter needs a special case there.
        Span<byte> above = new byte[stride];
        for (var y = 0; y < height; y++)
        {
            var filter = stream.ReadByte();
            var row = rows.Slice(y * stride, stride);
            stream.ReadExactly(row);
            // Filter 0 stores the bytes as they are and needs no case.
            switch (filter)
            {
                case 1:
                    for (var x = channels; x < stride; x++)
                        row[x] += row[x - channels];
                    break;
                case 2:
                    for (var x = 0; x < stride; x++)
                        row[x] += above[x];
                    break;
                case 3:
                    // The sum is an int, so 255 and 255 average to 255 without wrapping first.
                    for (var x = 0; x < stride; x++)
                        row[x] += (byte)(((x >= channels ? row[x - channels] : 0) + above[x]) / 2);
                    break;
                case 4:
                    // The first pixel has nothing to its left, and with zeros there the choice
                    // below would come to the byte above.
                    for (var x = 0; x < channels; x++)
                        row[x] += above[x];
                    for (var x = channels; x < stride; x++)
                    {
                        int a = row[x - channels],
                            b = above[x],
                            c = above[x - channels];
                        // Distances of a + b − c from each neighbour. With a = 100, b = 50, c = 60
                        // they are 10, 40 and 30, so a is taken; ties prefer a, then b.
                        int pa = Math.Abs(b - c),
                            pb = Math.Abs(a - c),
                            pc = Math.Abs(a + b - 2 * c);
                        row[x] += (byte)(
                            pa <= pb && pa <= pc ? a
                            : pb <= pc ? b
                            : c
                        );
                    }
                    break;
            }
            // A view of the restored row, not a copy; the next row's differences refer to restored
            // bytes.
            above = row;
        }
    }

    /// <summary>
    /// The last case is kind 3: an index of 2 reads palette bytes 6 to 8. Transparency may list
    /// fewer entries than the palette, and the rest are opaque.
    /// </summary>
    static byte[] Widen(byte[] rows, int count, int kind, ReadOnlySpan<byte> palette, ReadOnlySpan<byte> transparency)
    {
        var pixels = new byte[count * 4];
        for (var i = 0; i < count; i++)
        {
            var (r, g, b, a) = kind switch
            {
                0 => (rows[i], rows[i], rows[i], (byte)255),
                2 => (rows[i * 3], rows[i * 3 + 1], rows[i * 3 + 2], (byte)255),
                4 => (rows[i * 2], rows[i * 2], rows[i * 2], rows[i * 2 + 1]),
                _ => (
                    palette[rows[i] * 3],
                    palette[rows[i] * 3 + 1],
                    palette[rows[i] * 3 + 2],
                    rows[i] < transparency.Length ? transparency[rows[i]] : (byte)255
                ),
            };
            pixels[i * 4] = r;
            pixels[i * 4 + 1] = g;
            pixels[i * 4 + 2] = b;
            pixels[i * 4 + 3] = a;
        }
        return pixels;
    }

    /// Writes rows from the top, four bytes a pixel, not premultiplied.
    public static byte[] Write(int width, int height, byte[] pixels)
    {
        using var file = new MemoryStream();
        file.Write(signature);
        // Set to 8 bits a channel and kind 6; the last three bytes stay zero, which includes the
        // not interlaced mark that Read asks for.
        var header = new byte[13];
        BinaryPrimitives.WriteInt32BigEndian(header, width);
        BinaryPrimitives.WriteInt32BigEndian(header.AsSpan(4), height);
        (header[8], header[9]) = (8, 6);
        Chunk(file, "IHDR"u8, header);
        using var packed = new MemoryStream();
        // The stream writes its last bytes when disposed, so this block has to end before packed
        // is turned into an array.
        using (var stream = new ZLibStream(packed, CompressionLevel.Optimal, leaveOpen: true))
        {
            var stride = width * 4;
            var row = new byte[stride + 1];
            for (var y = 0; y < height; y++)
            {
                // Each pixel is stored as the difference to the one above, so flat areas become zeros.
                row[0] = (byte)(y == 0 ? 0 : 2);
                for (var x = 0; x < stride; x++)
                    row[x + 1] = (byte)(pixels[y * stride + x] - (y == 0 ? 0 : pixels[(y - 1) * stride + x]));
                stream.Write(row);
            }
        }
        Chunk(file, "IDAT"u8, packed.ToArray());
        Chunk(file, "IEND"u8, []);
        return file.ToArray();
    }

    /// <summary>
    /// The length counts the data alone, while the checksum covers name and data but not the
    /// length.
    /// </summary>
    static void Chunk(MemoryStream file, ReadOnlySpan<byte> name, byte[] data)
    {
        Span<byte> number = stackalloc byte[4];
        BinaryPrimitives.WriteInt32BigEndian(number, data.Length);
        file.Write(number);
        file.Write(name);
        file.Write(data);
        // CRC-32 starts with all bits set and is inverted at the end; the value runs on from the
        // name into the data.
        var check = uint.MaxValue;
        foreach (var b in name)
            check = checks[(check ^ b) & 255] ^ check >> 8;
        foreach (var b in data)
            check = checks[(check ^ b) & 255] ^ check >> 8;
        BinaryPrimitives.WriteUInt32BigEndian(number, ~check);
        file.Write(number);
    }
}
