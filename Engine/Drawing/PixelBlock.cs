using System.Runtime.InteropServices;

namespace Tarnwick.Engine;

/// Pixels on their way to the graphics card. They are many and live for a moment: among the other objects they would make the heap grow, and it shrinks but slowly.
public sealed unsafe class PixelBlock(int length) : IDisposable
{
    byte* data = (byte*)NativeMemory.Alloc((nuint)length);

    public int Length => length;

    public Span<byte> Span => data != null ? new(data, length) : [];

    /// Whoever took the pixels over gives their room back at once.
    public void Dispose()
    {
        Free();
        GC.SuppressFinalize(this);
    }

    /// For textures that nobody released.
    ~PixelBlock() => Free();

    void Free()
    {
        NativeMemory.Free(data);
        data = null;
    }
}
