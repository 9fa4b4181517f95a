using System.Runtime.InteropServices;

namespace Tarnwick.Engine;

/// Pixels on their way to the graphics card, outside of the managed heap: they are large and short-lived, and the heap would grow with them
/// and shrink only slowly.
public sealed unsafe class PixelBlock(int length) : IDisposable
{
    byte* data = (byte*)NativeMemory.Alloc((nuint)length);

    public int Length => length;

    public Span<byte> Span => data != null ? new(data, length) : [];

    /// Frees the memory as soon as the pixels have been sent.
    public void Dispose()
    {
        Free();
        GC.SuppressFinalize(this);
    }

    /// For textures that were never released.
    ~PixelBlock() => Free();

    void Free()
    {
        NativeMemory.Free(data);
        data = null;
    }
}
