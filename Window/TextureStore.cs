using System.Runtime.InteropServices;
using Raylib_cs;
using Tarnwick.Engine;

namespace Tarnwick.Window;

/// Keeps the engine's textures on the graphics card: sent when first drawn, brought up to date when changed, freed when released and no longer drawn.
sealed unsafe class TextureStore : IDisposable
{
    /// The card may still draw what a frame or two ago was handed to it.
    const int FramesToKeep = 3;

    const int MagFilter = 0x2800,
        MinFilter = 0x2801,
        WrapS = 0x2802,
        WrapT = 0x2803;
    const int Nearest = 0x2600,
        Linear = 0x2601,
        Trilinear = 0x2703,
        Clamp = 0x812F,
        Repeat = 0x2901;

    sealed class Entry
    {
        public uint id,
            frame;
        public int version;
        public long used;
    }

    readonly Dictionary<Engine.Texture, Entry> entries = [];

    /// Drivers that keep pictures in the memory of the program take them from its heap, which cannot shrink while anything lies above a hole. Large blocks get pages of their own instead.
    static TextureStore()
    {
        const int mapFrom = -3;
        if (
            OperatingSystem.IsLinux()
            && NativeLibrary.TryLoad("libc.so.6", out var library)
            && NativeLibrary.TryGetExport(library, "mallopt", out var set)
        )
            ((delegate* unmanaged<int, int, int>)set)(mapFrom, 256 << 10);
    }

    readonly List<Engine.Texture> gone = [];
    long now;

    public uint Get(Engine.Texture texture)
    {
        if (!entries.TryGetValue(texture, out var entry))
            entries[texture] = entry = Send(texture);
        else if (entry.version != texture.Version)
            Update(texture, entry);
        entry.used = now;
        return entry.id;
    }

    /// The frame buffer that draws into a texture.
    public uint Target(Engine.Texture texture)
    {
        Get(texture);
        var entry = entries[texture];
        if (entry.frame != 0)
            return entry.frame;
        entry.frame = Rlgl.LoadFramebuffer();
        Rlgl.FramebufferAttach(entry.frame, entry.id, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        return entry.frame;
    }

    static Entry Send(Engine.Texture texture)
    {
        uint id;
        fixed (byte* data = texture.pixels)
            id = Rlgl.LoadTexture(data, texture.Width, texture.Height, PixelFormat.UncompressedR8G8B8A8, 1);
        if (id == 0)
            Log.Error($"The graphics card has no room for \"{texture.Name}\" ({texture.Width} × {texture.Height})");
        if (texture.Shrinks)
        {
            int levels;
            Rlgl.GenTextureMipmaps(id, texture.Width, texture.Height, PixelFormat.UncompressedR8G8B8A8, &levels);
        }
        Rlgl.TextureParameters(id, MagFilter, texture.Smooth ? Linear : Nearest);
        Rlgl.TextureParameters(
            id,
            MinFilter,
            !texture.Smooth ? Nearest
                : texture.Shrinks ? Trilinear
                : Linear
        );
        Rlgl.TextureParameters(id, WrapS, texture.Repeat ? Repeat : Clamp);
        Rlgl.TextureParameters(id, WrapT, texture.Repeat ? Repeat : Clamp);
        Taken(texture);
        return new() { id = id, version = texture.Version };
    }

    static void Update(Engine.Texture texture, Entry entry)
    {
        var (from, to) = texture.ChangedRows;
        if (texture.pixels != null && to > from)
            fixed (byte* data = &texture.pixels[from * texture.Width * 4])
                Rlgl.UpdateTexture(entry.id, 0, from, texture.Width, to - from, PixelFormat.UncompressedR8G8B8A8, data);
        entry.version = texture.Version;
        Taken(texture);
    }

    static void Taken(Engine.Texture texture)
    {
        texture.ChangedRows = default;
        if (!texture.KeepPixels)
            texture.pixels = null;
    }

    public void EndFrame()
    {
        now++;
        foreach (var (texture, entry) in entries)
            if (texture.IsReleased && entry.used < now - FramesToKeep)
                gone.Add(texture);
        foreach (var texture in gone)
        {
            entries.Remove(texture, out var entry);
            Free(entry!);
        }
        gone.Clear();
    }

    static void Free(Entry entry)
    {
        if (entry.frame != 0)
            Rlgl.UnloadFramebuffer(entry.frame);
        Rlgl.UnloadTexture(entry.id);
    }

    public void Dispose()
    {
        foreach (var entry in entries.Values)
            Free(entry);
        entries.Clear();
    }
}
