using System.Runtime.InteropServices;

namespace Tarnwick.Window;

/// Finds OpenGL functions that the drawing library does not offer.
static class OpenGL
{
    public static nint Find(string function) =>
        NativeLibrary.GetExport(NativeLibrary.Load(OperatingSystem.IsWindows() ? "opengl32.dll" : "libGL.so.1"), function);
}
