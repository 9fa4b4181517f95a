using System.Collections.Concurrent;
using System.Diagnostics;
using System.Runtime.InteropServices;
using Tarnwick.Engine;

namespace Tarnwick.Window;

/// Keeps the engine's textures on the graphics card: sent when first drawn, or before that when somebody knows that they will be; brought up to date when changed; freed when released and no longer drawn.
/// Frames send pictures piece by piece, unless there is a carrier for them.
sealed unsafe class TextureStore : IDisposable
{
    /// The card may still draw what a frame or two ago was handed to it.
    const int FramesToKeep = 3;

    /// What a frame gives to the sending of what is not seen yet.
    const double MillisecondsAhead = 2.5;

    /// What it gives at most to what should be seen already. Without a graphics card a new screen would take ten times as long.
    const double MillisecondsSeen = 6;

    /// Without a graphics card, room for so many bytes takes as long as a whole frame may. One that has already worked for so long leaves it to the next.
    const int LargeRoom = 4 << 20;
    const double MillisecondsBeforeRoom = 10;

    /// Drivers that keep pictures in the memory of the program take them from its heap, which cannot shrink while anything lies above a hole. Large blocks get pages of their own instead.
    /// What they need for one frame they would give back and take anew in the next, and each time the system clears it for them: so the end of the heap stays.
    static TextureStore()
    {
        const int mapFrom = -3;
        const int keepAtEnd = -1;
        const int takeMore = -2;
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

    readonly Dictionary<Engine.Texture, CardTexture> known = [];
    readonly ConcurrentQueue<Engine.Texture> awaited = [];
    readonly List<Engine.Texture> gone = [];
    readonly PictureCarrier? carrier;
    long now;

    /// Milliseconds that this frame has spent on new pictures.
    double spent;

    /// Whether this frame, or the last, left a large picture to the next.
    bool isLeft,
        wasLeft;

    /// Bytes of pictures that the card has taken over since the collector was last told. They would lie about for minutes.
    long handedOver;
    const long Heap = 24 << 20;

    public TextureStore(PictureCarrier? carrier)
    {
        this.carrier = carrier;
        Engine.Texture.WillBeSeen = awaited.Enqueue;
    }

    /// What lies on the card: the name of each picture and its bytes.
    public IEnumerable<(string Name, long Bytes)> Held => known.Values.Where(t => t.Id != 0).Select(t => (t.Texture.Name, t.Bytes));

    /// The texture's number on the card. None when it <paramref name="mayWait"/> and is still on its way, or the frame has no time left to send it.
    public uint? Get(Engine.Texture texture, bool mayWait)
    {
        var there = Find(texture);
        if (IsCarried(there))
        {
            there.isMissed = true;
            if (mayWait)
                return null;
            carrier!.WaitFor(there);
        }
        // What the program draws itself, such as letters, changes on the way and is small.
        mayWait &= texture.unsent != null;
        while (!there.IsWhole)
        {
            if (mayWait && (spent > MillisecondsSeen || there.Id == 0 && IsLeftToNext(texture)))
                return null;
            Advance(there);
        }
        if (there.Version != texture.Version)
        {
            there.Update();
            Taken(texture);
        }
        there.used = now;
        return there.Id;
    }

    /// The frame buffer that draws into a texture.
    public uint Target(Engine.Texture texture)
    {
        Get(texture, false);
        return known[texture].Frame();
    }

    CardTexture Find(Engine.Texture texture)
    {
        if (known.TryGetValue(texture, out var there))
            return there;
        known[texture] = there = new(texture);
        if (texture.unsent != null && carrier is { IsOpen: true })
            carrier.Take(there);
        return there;
    }

    bool IsCarried(CardTexture there) => there.isOnItsWay && carrier!.IsOpen;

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

    void Advance(CardTexture there)
    {
        var start = Stopwatch.GetTimestamp();
        there.Advance();
        if (there.IsWhole)
            Taken(there.Texture);
        spent += Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    void Taken(Engine.Texture texture)
    {
        texture.ChangedRows = default;
        if (!texture.KeepPixels)
            handedOver += (texture.pixels?.Length ?? 0) + (texture.copies?.Length ?? 0);
        texture.copies = null;
        if (!texture.KeepPixels)
            texture.pixels = null;
        texture.Forget();
    }

    /// To send a large picture at once would hold up a frame.
    void SendAhead()
    {
        while (spent < MillisecondsAhead && awaited.TryPeek(out var texture))
            if (texture.IsReleased || Find(texture) is var there && (there.IsWhole || IsCarried(there)))
                awaited.TryDequeue(out _);
            else if (there.Id == 0 && IsLeftToNext(texture))
                break;
            else
                Advance(there);
    }

    public void EndFrame()
    {
        SendAhead();
        spent = 0;
        (wasLeft, isLeft) = (isLeft, false);
        now++;
        foreach (var (texture, there) in known)
            if (texture.IsReleased && there.used < now - FramesToKeep && !IsCarried(there))
                gone.Add(texture);
        foreach (var texture in gone)
        {
            known.Remove(texture, out var there);
            there!.Free();
        }
        gone.Clear();
        if (handedOver < Heap || awaited.Count > 0)
            return;
        handedOver = 0;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
    }

    public void Dispose()
    {
        Engine.Texture.WillBeSeen = null;
        carrier?.Dispose();
        foreach (var there in known.Values)
            there.Free();
        known.Clear();
    }
}
