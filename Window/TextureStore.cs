using System.Collections.Concurrent;
using System.Diagnostics;
using System.Diagnostics.CodeAnalysis;
using System.Runtime.InteropServices;
using Raylib_cs;
using Tarnwick.Engine;

namespace Tarnwick.Window;

/// Keeps the engine's textures on the graphics card: sent when first drawn, or piece by piece before that when somebody knows that they will be; brought up to date when changed; freed when released and no longer drawn.
sealed unsafe class TextureStore : IDisposable
{
    /// The card may still draw what a frame or two ago was handed to it.
    const int FramesToKeep = 3;

    /// What a frame gives to the sending of what is not seen yet, and the bytes after which the clock is read again.
    const double MillisecondsAhead = 2.5;

    /// What it gives at most to what should be seen already. Without a graphics card a new screen would take ten times as long.
    const double MillisecondsSeen = 6;
    const int SentAtOnce = 1 << 18;

    /// Without a graphics card, room for so many bytes takes as long as a whole frame may. One that has already worked for so long leaves it to the next.
    const int LargeRoom = 4 << 20;
    const double MillisecondsBeforeRoom = 10;

    const int MagFilter = 0x2800,
        MinFilter = 0x2801,
        WrapS = 0x2802,
        WrapT = 0x2803;
    const int Texture2D = 0x0DE1,
        Rgba = 0x1908,
        FourBytes = 0x8058,
        UnsignedByte = 0x1401,
        OutOfMemory = 0x0505;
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

        /// How far it has been sent: which copy, and which of its rows. Nothing is left once there are no more copies.
        public int copies,
            copy,
            row,
            offset;
    }

    readonly Dictionary<Engine.Texture, Entry> entries = [];

    /// Drivers that keep pictures in the memory of the program take them from its heap, which cannot shrink while anything lies above a hole. Large blocks get pages of their own instead.
    /// What they need for one frame they would give back and take anew in the next, and each time the system clears it for them: so the end of the heap stays.
    static TextureStore()
    {
        const int mapFrom = -3,
            keepAtEnd = -1,
            takeMore = -2;
        if (
            OperatingSystem.IsLinux()
            && NativeLibrary.TryLoad("libc.so.6", out var library)
            && NativeLibrary.TryGetExport(library, "mallopt", out var set)
        )
        {
            var choose = (delegate* unmanaged<int, int, int>)set;
            choose(mapFrom, 256 << 10);
            choose(keepAtEnd, 32 << 20);
            choose(takeMore, 2 << 20);
        }
    }

    static readonly delegate* unmanaged<int, uint*, void> createNames = (delegate* unmanaged<int, uint*, void>)OpenGL.Find("glGenTextures");
    static readonly delegate* unmanaged<void> finish = (delegate* unmanaged<void>)OpenGL.Find("glFinish");
    static readonly delegate* unmanaged<int> nextError = (delegate* unmanaged<int>)OpenGL.Find("glGetError");

    static readonly delegate* unmanaged<int, int, int, int, int, int, int, int, void*, void> makeRoom = FindWithPixels("glTexImage2D"),
        sendPart = FindWithPixels("glTexSubImage2D");

    static delegate* unmanaged<int, int, int, int, int, int, int, int, void*, void> FindWithPixels(string function) =>
        (delegate* unmanaged<int, int, int, int, int, int, int, int, void*, void>)OpenGL.Find(function);

    /// What lies on the card: the name of each picture and its bytes.
    public IEnumerable<(string Name, long Bytes)> Held =>
        entries.Select(e => (e.Key.Name, (long)e.Key.Width * e.Key.Height * (e.Key.Shrinks ? 16 : 12) / 3));

    readonly ConcurrentQueue<Engine.Texture> awaited = [];
    readonly List<Engine.Texture> gone = [];
    long now;

    /// Milliseconds that this frame has spent on new pictures.
    double spent;

    /// Whether this frame, or the last, left a large picture to the next.
    bool isLeft,
        wasLeft;

    /// Bytes of pictures that the card has taken over since the collector was last told. They would lie about for minutes.
    static long handedOver;
    const long Heap = 24 << 20;

    /// Pictures go to the card on a thread of their own, through a second way into the driver. Without it, frames carry them in parts.
    readonly SideDoor? door = SideDoor.Open();
    readonly ConcurrentQueue<(Engine.Texture Texture, Entry Entry)> arrived = [];
    readonly SemaphoreSlim work = new(0);

    /// What a frame misses goes first.
    volatile Engine.Texture? urgent;
    volatile bool isOpen;

    public TextureStore()
    {
        Engine.Texture.WillBeSeen = texture =>
        {
            awaited.Enqueue(texture);
            work.Release();
        };
        if (door == null)
            return;
        isOpen = true;
        new Thread(Carry) { IsBackground = true, Name = "Pictures" }.Start();
    }

    void Carry()
    {
        try
        {
            if (!door!.Enter())
                return;
            var sent = new HashSet<Engine.Texture>();
            while (isOpen)
            {
                work.Wait();
                if (urgent is { } wanted && sent.Add(wanted))
                    Carry(wanted);
                if (awaited.TryDequeue(out var next) && sent.Add(next))
                    Carry(next);
                sent.RemoveWhere(t => t.IsReleased);
            }
        }
        catch (Exception error)
        {
            Log.Error("Pictures", error);
        }
        finally
        {
            // From now on frames carry them again.
            isOpen = false;
        }
    }

    void Carry(Engine.Texture texture)
    {
        if (texture.IsReleased || texture.unsent == null)
            return;
        var entry = Begin(texture);
        while (!IsWhole(entry))
            SendPart(texture, entry);
        finish();
        arrived.Enqueue((texture, entry));
    }

    void TakeArrived()
    {
        while (arrived.TryDequeue(out var one))
            if (!entries.TryAdd(one.Texture, one.Entry))
                Free(one.Entry);
    }

    /// False while it is still on its way. Whoever cannot do without it waits.
    bool HasCome(Engine.Texture texture, bool mayWait)
    {
        if (entries.ContainsKey(texture))
            return true;
        urgent = texture;
        work.Release();
        while (isOpen && !texture.IsReleased && !entries.ContainsKey(texture))
        {
            if (mayWait)
                return false;
            Thread.Sleep(0);
            TakeArrived();
        }
        return true;
    }

    /// The texture's number on the card. None when it <paramref name="mayWait"/> and the frame has no time left to send it.
    public uint? Get(Engine.Texture texture, bool mayWait)
    {
        if (isOpen && !texture.IsTarget && texture.pixels == null && !HasCome(texture, mayWait))
            return null;
        // What the program draws itself, such as letters, changes on the way and is small.
        mayWait &= texture.unsent != null;
        var entry = entries.GetValueOrDefault(texture);
        while (!IsWhole(entry))
        {
            if (mayWait && (spent > MillisecondsSeen || entry == null && IsLeftToNext(texture)))
                return null;
            entry = Advance(texture, entry);
        }
        if (entry.version != texture.Version)
            Update(texture, entry);
        entry.used = now;
        return entry.id;
    }

    /// Never twice in a row: where all frames are slow, pictures come all the same.
    bool IsLeftToNext(Engine.Texture texture)
    {
        if (
            wasLeft
            || Picture.IsCovered
            || texture.Width * texture.Height * 4 < LargeRoom
            || Stopwatch.GetElapsedTime(World.FrameBegan).TotalMilliseconds < MillisecondsBeforeRoom
        )
            return false;
        return isLeft = true;
    }

    static bool IsWhole([NotNullWhen(true)] Entry? entry) => entry != null && entry.copy == entry.copies;

    /// Makes room for a texture, then sends it part by part.
    Entry Advance(Engine.Texture texture, Entry? entry)
    {
        var start = Stopwatch.GetTimestamp();
        if (entry == null)
            entries[texture] = entry = Begin(texture);
        else
            SendPart(texture, entry);
        spent += Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        return entry;
    }

    /// The frame buffer that draws into a texture.
    public uint Target(Engine.Texture texture)
    {
        Get(texture, false);
        var entry = entries[texture];
        if (entry.frame != 0)
            return entry.frame;
        entry.frame = Rlgl.LoadFramebuffer();
        Rlgl.FramebufferAttach(entry.frame, entry.id, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        return entry.frame;
    }

    /// Makes room for the texture and its copies.
    static Entry Begin(Engine.Texture texture)
    {
        var copies = texture.Shrinks ? SmallerCopies.Count(texture.Width, texture.Height) : 1;
        uint id;
        createNames(1, &id);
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
        // A driver that knows the filter by now takes the room for all copies at once, and need not take it again.
        Rlgl.EnableTexture(id);
        var (width, height) = (texture.Width, texture.Height);
        for (var copy = 0; copy < copies; copy++, width = Math.Max(1, width / 2), height = Math.Max(1, height / 2))
            makeRoom(Texture2D, copy, FourBytes, width, height, 0, Rgba, UnsignedByte, null);
        Rlgl.DisableTexture();
        if (nextError() == OutOfMemory)
            Log.Error($"The graphics card has no room for \"{texture.Name}\" ({texture.Width} × {texture.Height})");
        return new() { id = id, copies = copies };
    }

    /// Sends the next part of what is still missing.
    static void SendPart(Engine.Texture texture, Entry entry)
    {
        var bytes = SentAtOnce;
        Rlgl.EnableTexture(entry.id);
        while (entry.copy < entry.copies && bytes > 0)
        {
            int width = Math.Max(1, texture.Width >> entry.copy),
                height = Math.Max(1, texture.Height >> entry.copy),
                rows = Math.Clamp(bytes / (width * 4), 1, height - entry.row);
            lock (texture.reading)
                fixed (byte* data = PixelsOf(texture, entry.copy > 0))
                    if (data != null)
                        sendPart(Texture2D, entry.copy, 0, entry.row, width, rows, Rgba, UnsignedByte, data + entry.offset);
            bytes -= rows * width * 4;
            entry.row += rows;
            entry.offset += rows * width * 4;
            if (entry.row < height)
                continue;
            (entry.copy, entry.row) = (entry.copy + 1, 0);
            if (entry.copy == 1)
                entry.offset = 0;
        }
        Rlgl.DisableTexture();
        if (!IsWhole(entry))
            return;
        entry.version = texture.Version;
        Taken(texture);
    }

    static ReadOnlySpan<byte> PixelsOf(Engine.Texture texture, bool smaller) =>
        (smaller ? texture.unsentCopies : texture.unsent) is { } block ? block.Span
        : smaller ? texture.copies
        : texture.pixels;

    /// To send a large picture at once would hold up a frame.
    void SendAhead()
    {
        TakeArrived();
        if (isOpen)
            return;
        while (spent < MillisecondsAhead && awaited.TryPeek(out var texture))
            if (texture.IsReleased || entries.GetValueOrDefault(texture) is var entry && IsWhole(entry))
                awaited.TryDequeue(out _);
            else if (entry == null && IsLeftToNext(texture))
                break;
            else
                Advance(texture, entry);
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
            handedOver += (texture.pixels?.Length ?? 0) + (texture.copies?.Length ?? 0);
        texture.copies = null;
        if (!texture.KeepPixels)
            texture.pixels = null;
        texture.Forget();
    }

    public void EndFrame()
    {
        SendAhead();
        spent = 0;
        (wasLeft, isLeft) = (isLeft, false);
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
        if (handedOver < Heap || awaited.Count > 0)
            return;
        handedOver = 0;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
    }

    static void Free(Entry entry)
    {
        if (entry.frame != 0)
            Rlgl.UnloadFramebuffer(entry.frame);
        Rlgl.UnloadTexture(entry.id);
    }

    public void Dispose()
    {
        Engine.Texture.WillBeSeen = null;
        isOpen = false;
        work.Release();
        foreach (var entry in entries.Values)
            Free(entry);
        entries.Clear();
    }
}
