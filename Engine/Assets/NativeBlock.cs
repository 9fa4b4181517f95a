using System.Runtime.InteropServices;

namespace Tarnwick.Engine;

/// Large data that is soon gone: files that are being read, and pixels on their way to the graphics card. In the managed heap it would leave
/// space that goes back to the system only after minutes.
public sealed unsafe class NativeBlock(int length) : IDisposable
{
    byte* data = (byte*)NativeMemory.Alloc((nuint)length);

    public int Length => length;

    public Span<byte> Span => data != null ? new(data, length) : [];

    /// Its first bytes, for code that needs a stream.
    public Stream Read(int length) => new UnmanagedMemoryStream(data, length);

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
        NativeMemory.Free(data);
        data = null;
    }
}
