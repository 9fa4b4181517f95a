/*
 * Opens a second GLX context that shares objects with the one current on the calling thread, so
 * that another thread can use the same textures. Open must run where the window's context is
 * current, because it reads the display, screen and configuration from there. Enter then binds the
 * new context to the thread that calls it. Open gives null on other systems than Linux, when a GLX
 * step fails, or when the library or a function is missing.
 */
using System.Runtime.InteropServices;

namespace Tarnwick.Window;

/// A second context of the window's driver, which shares its pictures, for one other thread.
sealed unsafe partial class SideDoor
{
    const int ConfigId = 0x8013,
        ColorType = 0x8014,
        Screen = 0x800C;

    readonly nint display,
        context,
        surface;

    SideDoor(nint display, nint context, nint surface) => (this.display, this.context, this.surface) = (display, context, surface);

    /// On the window's thread. None where there is no second way.
    public static SideDoor? Open()
    {
        if (!OperatingSystem.IsLinux())
            return null;
        try
        {
            // Both are 0 when this thread has no current context, and then there is nothing to
            // share with.
            var (display, main) = (glXGetCurrentDisplay(), glXGetCurrentContext());
            if (display == 0 || main == 0)
                return null;
            int id,
                screen,
                count;
            // Unlike the other calls here, this one returns 0 for success.
            if (glXQueryContext(display, main, ConfigId, &id) != 0 || glXQueryContext(display, main, Screen, &screen) != 0)
                return null;
            // Pairs of attribute and value, ended by 0. Asking for the window's own configuration
            // id keeps the two contexts compatible, which sharing requires.
            var wanted = stackalloc int[] { ConfigId, id, 0 };
            var configs = glXChooseFBConfig(display, screen, wanted, &count);
            if (configs == null || count == 0)
                return null;
            var context = glXCreateNewContext(display, *configs, ColorType, main, 1);
            var size = stackalloc int[] { 0x8041, 1, 0x8040, 1, 0 };
            // A context needs a drawable to become current, so this one gets a tiny off-screen
            // buffer instead of the window.
            var surface = context != 0 ? glXCreatePbuffer(display, *configs, size) : 0;
            return surface != 0 ? new(display, context, surface) : null;
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            return null;
        }
    }

    /// On the thread that will use it.
    public bool Enter() => glXMakeContextCurrent(display, surface, surface, context) != 0;

    const string driver = "libGL.so.1";

    [LibraryImport(driver)]
    private static partial nint glXGetCurrentDisplay();

    [LibraryImport(driver)]
    private static partial nint glXGetCurrentContext();

    [LibraryImport(driver)]
    private static partial int glXQueryContext(nint display, nint context, int what, int* value);

    [LibraryImport(driver)]
    private static partial nint* glXChooseFBConfig(nint display, int screen, int* wanted, int* count);

    [LibraryImport(driver)]
    private static partial nint glXCreateNewContext(nint display, nint config, int type, nint shared, int direct);

    [LibraryImport(driver)]
    private static partial nint glXCreatePbuffer(nint display, nint config, int* size);

    [LibraryImport(driver)]
    private static partial int glXMakeContextCurrent(nint display, nint draw, nint read, nint context);
}
