/*
 * Packs assets into one file and reads them back singly. The constructor checks the table of
 * entries and keeps it in memory with an open handle; Read then fetches one entry by its offset
 * and unpacks it if needed. Write builds the same layout, so the two must change together. After
 * construction the table is only read, and each read passes its own offset, so threads share no
 * file position.
 */
using System.IO.Compression;
using System.Text;

namespace Tarnwick.Engine;

/// A file that packs many assets, which can be read one by one from any thread. Layout: "TARN", a 32-bit count, for each entry its name,
/// offset, stored and real length, then the data. Where the lengths differ the data is Brotli.
public sealed class Bundle : IDisposable
{
    static readonly byte[] magic = "TARN"u8.ToArray();
    const int MostEntries = 1_000_000;

    readonly record struct Entry(long Offset, int Stored, int Length);

    readonly Dictionary<string, Entry> entries = [];
    readonly Microsoft.Win32.SafeHandles.SafeFileHandle file;

    public Bundle(string path)
    {
        using (var stream = File.OpenRead(path))
        using (var reader = new BinaryReader(stream, Encoding.UTF8))
        {
            if (!reader.ReadBytes(4).AsSpan().SequenceEqual(magic))
                throw new InvalidDataException($"\"{path}\" is no bundle");
            var count = reader.ReadInt32();
            if (count is < 0 or > MostEntries)
                throw new InvalidDataException($"\"{path}\" is damaged");
            for (var i = 0; i < count; i++)
            {
                var name = reader.ReadString();
                var entry = new Entry(reader.ReadInt64(), reader.ReadInt32(), reader.ReadInt32());
                // Offset is a long, so the sum is not cut to 32 bits. Checking here keeps Read
                // from allocating for an entry that runs past the file.
                if (entry.Offset < 0 || entry.Stored < 0 || entry.Length < 0 || entry.Offset + entry.Stored > stream.Length)
                    throw new InvalidDataException($"\"{path}\" is damaged at \"{name}\"");
                entries[name] = entry;
            }
        }
        file = File.OpenHandle(path, options: FileOptions.RandomAccess);
    }

    public NativeBlock Read(string name)
    {
        if (!entries.TryGetValue(name, out var entry))
            throw new FileNotFoundException($"The bundle holds no \"{name}\"");
        var stored = new NativeBlock(entry.Stored);
        if (RandomAccess.Read(file, stored.Span, entry.Offset) != stored.Length)
            throw new EndOfStreamException($"The bundle ends within \"{name}\"");
        // Equal lengths are the only sign of raw data. The block itself goes to the caller, who
        // must dispose it; otherwise it is freed after unpacking.
        if (entry.Stored == entry.Length)
            return stored;
        using (stored)
        {
            var data = new NativeBlock(entry.Length);
            if (!BrotliDecoder.TryDecompress(stored.Span, data.Span, out var written) || written != data.Length)
                throw new InvalidDataException($"\"{name}\" is damaged");
            return data;
        }
    }

    /// Writes a bundle. The same entries always give the same bytes.
    public static void Write(string path, IEnumerable<(string Name, byte[] Data)> assets)
    {
        // Packing runs in parallel, but AsOrdered keeps the ordinal order of the names, on which
        // the offsets and the repeatable output rest.
        var packed = assets
            .OrderBy(a => a.Name, StringComparer.Ordinal)
            .AsParallel()
            .AsOrdered()
            .Select(a => (a.Name, a.Data.Length, Stored: Pack(a.Data)))
            .ToList();
        using var stream = File.Create(path);
        using var writer = new BinaryWriter(stream, Encoding.UTF8);
        // Where the data starts: 8 bytes for mark and count, then per entry the name and 16 bytes
        // for a long and two ints. A single asset "a" starts at 8 + 2 + 16 = 26. The loop below
        // moves it on to each next asset.
        var header = 8L + packed.Sum(p => NameLength(p.Name) + 16L);
        writer.Write(magic);
        writer.Write(packed.Count);
        foreach (var (name, length, stored) in packed)
        {
            writer.Write(name);
            writer.Write(header);
            writer.Write(stored.Length);
            writer.Write(length);
            header += stored.Length;
        }
        foreach (var (_, _, stored) in packed)
            writer.Write(stored);
    }

    /// <summary>
    /// BinaryWriter puts the byte count before the text, seven bits to a byte: 127 bytes take 128,
    /// but 128 take 130.
    /// </summary>
    static long NameLength(string name)
    {
        var bytes = Encoding.UTF8.GetByteCount(name);
        return bytes
            + (
                bytes < 128 ? 1
                : bytes < 16384 ? 2
                : 3
            );
    }

    /// Compresses data, unless that saves nothing, as with pictures and sounds.
    static byte[] Pack(byte[] data)
    {
        var packed = new byte[data.Length];
        // Packed data must be shorter than the original, or Read would take it for raw. Of 1000
        // bytes, 899 are kept packed, while 900 are not.
        return BrotliEncoder.TryCompress(data, packed, out var written, 7, 22) && written < data.Length * 0.9 ? packed[..written] : data;
    }

    public void Dispose() => file.Dispose();
}
