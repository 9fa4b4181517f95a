using System.Runtime.InteropServices;

namespace Tarnwick.Engine;

/// Large data that is soon gone: files that are being read, and pixels on their way to the graphics card. In the managed heap it would
/// leave space that goes back to the system only after minutes.
public sealed unsafe partial class NativeBlock(int length) : IDisposable
{
    byte* data = Allocate(Room(length));

    public int Length => length;

    public Span<byte> Span => data != null ? new(data, length) : [];

    /// Its first bytes, for code that needs a stream. The block must be kept until they have been read.
    public Stream Read(int count) => new UnmanagedMemoryStream(data, count);

    /// Frees the memory at once.
    public void Dispose()
    {
        Free();
        GC.SuppressFinalize(this);
    }

    /// For textures that were never released or never seen.
    ~NativeBlock() => Free();

    void Free()
    {
        if (data == null)
            return;
        if (OperatingSystem.IsLinux())
            _ = munmap(data, Room(length));
        else
            NativeMemory.Free(data);
        data = null;
    }

    /// The C library of Linux keeps freed memory for each heap, and has a heap for every few threads. So pages come from the system.
    static byte* Allocate(nuint room)
    {
        if (!OperatingSystem.IsLinux())
            return (byte*)NativeMemory.Alloc(room);
        const int readAndWrite = 3;
        const int privateAndEmpty = 0x22;
        var pages = mmap(null, room, readAndWrite, privateAndEmpty, -1, 0);
        return (nint)pages != -1 ? pages : throw new OutOfMemoryException();
    }

    /// An empty file also gets some, because the system refuses to map nothing.
    static nuint Room(int length) => (nuint)Math.Max(length, 1);

    [LibraryImport("libc")]
    private static partial byte* mmap(byte* address, nuint length, int protection, int flags, int file, nint offset);

    [LibraryImport("libc")]
    private static partial int munmap(byte* address, nuint length);
}
