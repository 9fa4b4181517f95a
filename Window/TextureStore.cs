using System.Collections.Concurrent;
using System.Diagnostics;
using Tarnwick.Engine;

namespace Tarnwick.Window;

/// Manages the engine's textures on the graphics card. They are sent when first drawn, or earlier when
/// <see cref="Engine.Texture.WillBeSeen"/> announces them, updated when changed, and freed when released and no longer drawn. Frames send
/// textures in parts, unless there is an uploader.
sealed unsafe class TextureStore : IDisposable
{
    /// The card may still be drawing the last frames.
    const int FramesToKeep = 3;

    /// The time that a frame spends on textures that are not visible yet.
    const double MillisecondsAhead = 2.5;

    /// The time that a frame spends at most on visible textures. Without a graphics card a new screen needs ten times as much.
    const double MillisecondsSeen = 6;

    /// A software driver may need a whole frame to allocate this much. A frame that has already taken long leaves it to the next one.
    const int LargeRoom = 4 << 20;
    const double MillisecondsBeforeRoom = 10;

    readonly Dictionary<Engine.Texture, CardTexture> known = [];
    readonly ConcurrentQueue<Engine.Texture> awaited = [];
    readonly List<Engine.Texture> gone = [];
    readonly TextureUploader? uploader;
    long now;

    /// Milliseconds that this frame has spent on sending textures.
    double spent;

    /// Whether this frame has left a large texture to the next one.
    bool isLeft;

    /// Whether the last frame has done so.
    bool wasLeft;

    public TextureStore(TextureUploader? uploader)
    {
        this.uploader = uploader;
        Engine.Texture.WillBeSeen = awaited.Enqueue;
    }

    /// The name and size of each texture on the card.
    public IEnumerable<(string Name, long Bytes)> Held => known.Values.Where(t => t.Id != 0).Select(t => (t.Texture.Name, t.Bytes));

    /// The OpenGL name of a texture. Null if it <paramref name="mayWait"/> and has not arrived yet, or if the frame has no time left to
    /// send it.
    public uint? Get(Engine.Texture texture, bool mayWait)
    {
        if (texture.Fetch() is { IsCompleted: false } reading)
        {
            if (mayWait)
                return null;
            reading.Wait();
        }
        var there = Find(texture, texture.unsent != null);
        // Textures drawn by the program itself, such as letters, must never be missing.
        mayWait &= texture.unsent != null;
        if (IsUploading(there))
        {
            there.isMissed = true;
            if (mayWait)
                return null;
            uploader!.WaitFor(there);
        }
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

    /// A released texture stays as long as a picture contains it, also where that is not painted again.
    public void Keep(Engine.Texture texture)
    {
        if (known.TryGetValue(texture, out var there))
            there.used = now;
    }

    /// The frame buffer for drawing into a texture.
    public uint Target(Engine.Texture texture)
    {
        Get(texture, false);
        return known[texture].Frame();
    }

    CardTexture Find(Engine.Texture texture, bool mayUpload)
    {
        if (known.TryGetValue(texture, out var there))
            return there;
        known[texture] = there = new(texture);
        if (mayUpload && uploader is { IsOpen: true })
            uploader.Take(there);
        return there;
    }

    bool IsUploading(CardTexture there) => there.isUploading && uploader!.IsOpen;

    /// Whether a large texture is left to the next frame. Never twice in a row, so that textures also appear when all frames are slow.
    bool IsLeftToNext(Engine.Texture texture)
    {
        if (
            wasLeft
            || Picture.IsCovered
            || texture.Width * texture.Height * texture.PixelSize < LargeRoom
            || Stopwatch.GetElapsedTime(World.FrameBegan).TotalMilliseconds < MillisecondsBeforeRoom
        )
            return false;
        return isLeft = true;
    }

    void Advance(CardTexture there)
    {
        var start = Stopwatch.GetTimestamp();
        there.Advance();
        if (there.IsWhole && there.Version == there.Texture.Version)
            Taken(there.Texture);
        spent += Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    void Taken(Engine.Texture texture)
    {
        texture.ChangedRows = default;
        texture.copies = null;
        if (!texture.KeepPixels)
            texture.pixels = null;
        texture.Forget();
    }

    /// Sends textures in parts before they are drawn, because sending a large one at once would delay a frame.
    void SendAhead()
    {
        while (spent < MillisecondsAhead && awaited.TryPeek(out var texture))
            if (texture.IsReleased || Find(texture, true) is var there && (there.IsWhole || IsUploading(there)))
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
            if (texture.IsReleased && there.used < now - FramesToKeep && !IsUploading(there))
                gone.Add(texture);
        foreach (var texture in gone)
        {
            known.Remove(texture, out var there);
            there!.Free();
            // Software drivers need some milliseconds for a large one, so the next frames free the others.
            if (!Picture.IsCovered)
                break;
        }
        gone.Clear();
    }

    public void Dispose()
    {
        Engine.Texture.WillBeSeen = null;
        uploader?.Dispose();
        foreach (var there in known.Values)
            there.Free();
        known.Clear();
    }
}
