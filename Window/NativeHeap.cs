using System.Runtime.InteropServices;
using Tarnwick.Engine;

namespace Tarnwick.Window;

/// The heap of the C library, in which software drivers keep textures and everything else. Only that of Linux needs help.
public static unsafe class NativeHeap
{
    static readonly delegate* unmanaged<int, int, int> setOption = (delegate* unmanaged<int, int, int>)Find("mallopt");
    static readonly delegate* unmanaged<nint, int> trim = (delegate* unmanaged<nint, int>)Find("malloc_trim");

    static nint Find(string function) =>
        OperatingSystem.IsLinux()
        && NativeLibrary.TryLoad("libc.so.6", out var library)
        && NativeLibrary.TryGetExport(library, function, out var found)
            ? found
            : 0;

    /// To be called first in a program, before there are many threads. The heap cannot shrink below its last used block, so large blocks
    /// get pages of their own. Its free end is kept, because drivers need it again in the next frame. Each thread would get another heap,
    /// and leave most of it empty, so they share a few: that saves 25 MB.
    public static void KeepSmall()
    {
        const int M_TRIM_THRESHOLD = -1;
        const int M_TOP_PAD = -2;
        const int M_MMAP_THRESHOLD = -3;
        const int M_ARENA_MAX = -8;
        if (setOption == null)
            return;
        setOption(M_MMAP_THRESHOLD, 256 << 10);
        setOption(M_TRIM_THRESHOLD, 32 << 20);
        setOption(M_TOP_PAD, 2 << 20);
        setOption(M_ARENA_MAX, 2);
    }

    /// Whether the screen was hidden the last time.
    static bool wasCovered;

    /// Returns unused pages between used ones to the system, after some screens 60 MB. It may take longer than a frame, so it waits for a
    /// moment in which the screen is hidden. Once more it happens in the background, when the next screen has loaded its pictures.
    internal static void GiveBack()
    {
        if (trim == null)
            return;
        if (Picture.IsCovered)
            trim(0);
        else if (wasCovered)
            Task.Run(() => trim(0));
        wasCovered = Picture.IsCovered;
    }
}
