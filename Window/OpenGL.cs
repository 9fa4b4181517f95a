using System.Runtime.InteropServices;

namespace Tarnwick.Window;

/// What the drawing library does not offer is asked of the driver itself.
static class OpenGL
{
    public static nint Find(string function) =>
        NativeLibrary.GetExport(NativeLibrary.Load(OperatingSystem.IsWindows() ? "opengl32.dll" : "libGL.so.1"), function);
}
