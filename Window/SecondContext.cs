using System.Runtime.InteropServices;

namespace Tarnwick.Window;

/// A second OpenGL context for another thread. Textures are shared between the contexts.
sealed unsafe partial class SecondContext : IDisposable
{
    const int ConfigId = 0x8013;
    const int Screen = 0x800C;
    const int ColorType = 0x8014;
    const int Width = 0x8041;
    const int Height = 0x8040;

    readonly nint display;
    readonly nint context;
    readonly nint surface;

    SecondContext(nint display, nint context, nint surface)
    {
        this.display = display;
        this.context = context;
        this.surface = surface;
    }

    /// To be called on the window's thread. Null where the system or its driver does not support it.
    public static SecondContext? Open()
    {
        if (!OperatingSystem.IsLinux())
            return null;
        try
        {
            var (display, main) = (glXGetCurrentDisplay(), glXGetCurrentContext());
            if (display == 0 || main == 0)
                return null;
            // Without a handler, a refusal by the display would end the program.
            var usual = XSetErrorHandler(&Ignore);
            try
            {
                return Open(display, main);
            }
            finally
            {
                _ = XSync(display, 0);
                _ = XSetErrorHandler(usual);
            }
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            return null;
        }
    }

    static SecondContext? Open(nint display, nint main)
    {
        int config,
            screen,
            count;
        if (glXQueryContext(display, main, ConfigId, &config) != 0 || glXQueryContext(display, main, Screen, &screen) != 0)
            return null;
        var wanted = stackalloc int[] { ConfigId, config, 0 };
        var configs = glXChooseFBConfig(display, screen, wanted, &count);
        if (configs == null)
            return null;
        // Nothing is drawn there, but a context needs a surface.
        var size = stackalloc int[] { Width, 1, Height, 1, 0 };
        var context = count > 0 ? glXCreateNewContext(display, *configs, ColorType, main, 1) : 0;
        var surface = context != 0 ? glXCreatePbuffer(display, *configs, size) : 0;
        _ = XFree(configs);
        return surface != 0 ? new(display, context, surface) : null;
    }

    [UnmanagedCallersOnly]
    static int Ignore(nint display, nint error) => 0;

    /// To be called on the thread that will use the context. False when the driver refuses it.
    public bool Enter() => glXMakeContextCurrent(display, surface, surface, context) != 0;

    /// To be called on the same thread at its end.
    public void Leave() => _ = glXMakeContextCurrent(display, 0, 0, 0);

    public void Dispose()
    {
        glXDestroyPbuffer(display, surface);
        glXDestroyContext(display, context);
    }

    const string driver = "libGL.so.1";
    const string x11 = "libX11.so.6";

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

    [LibraryImport(driver)]
    private static partial void glXDestroyPbuffer(nint display, nint surface);

    [LibraryImport(driver)]
    private static partial void glXDestroyContext(nint display, nint context);

    [LibraryImport(x11)]
    private static partial delegate* unmanaged<nint, nint, int> XSetErrorHandler(delegate* unmanaged<nint, nint, int> handler);

    [LibraryImport(x11)]
    private static partial int XSync(nint display, int discard);

    [LibraryImport(x11)]
    private static partial int XFree(void* data);
}
