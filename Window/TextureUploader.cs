using Tarnwick.Engine;

namespace Tarnwick.Window;

/// Sends textures on a thread of its own. A software driver clears the memory of a large texture first, which would delay a frame.
sealed unsafe class TextureUploader : IDisposable
{
    static readonly delegate* unmanaged<void> finish = (delegate* unmanaged<void>)OpenGL.Find("glFinish");

    readonly SecondContext context;
    readonly Thread thread;

    /// Also the lock by which both threads wait for each other.
    readonly List<CardTexture> waiting = [];
    volatile bool isOpen = true;

    TextureUploader(SecondContext context)
    {
        this.context = context;
        thread = new(Work) { IsBackground = true, Name = "Pictures" };
        thread.Start();
    }

    /// Null where the driver allows only one thread.
    public static TextureUploader? Open() => SecondContext.Open() is { } context ? new(context) : null;

    /// False after it has ended, or after an error. Frames then send the remaining textures, from where it stopped.
    public bool IsOpen => isOpen;

    public void Take(CardTexture picture)
    {
        picture.isUploading = true;
        lock (waiting)
        {
            waiting.Add(picture);
            Monitor.PulseAll(waiting);
        }
    }

    /// Returns when the texture has arrived, or cannot be sent here.
    public void WaitFor(CardTexture picture)
    {
        lock (waiting)
            while (isOpen && picture.isUploading)
                Monitor.Wait(waiting);
    }

    void Work()
    {
        try
        {
            if (!context.Enter())
                return;
            while (Next() is { } picture)
            {
                while (!picture.IsWhole)
                    picture.Advance();
                // Other threads can only use a texture after this.
                finish();
                picture.Texture.Forget();
                Arrive(picture);
            }
        }
        catch (Exception error)
        {
            Log.Error("Pictures", error);
        }
        finally
        {
            context.Leave();
            Close();
        }
    }

    /// The next texture, those that a frame has missed first. Null at the end.
    CardTexture? Next()
    {
        lock (waiting)
        {
            while (isOpen && waiting.Count == 0)
                Monitor.Wait(waiting);
            if (!isOpen)
                return null;
            var next = waiting.Find(p => p.isMissed) ?? waiting[0];
            waiting.Remove(next);
            return next;
        }
    }

    void Arrive(CardTexture picture)
    {
        lock (waiting)
        {
            picture.isUploading = false;
            Monitor.PulseAll(waiting);
        }
    }

    void Close()
    {
        lock (waiting)
        {
            isOpen = false;
            Monitor.PulseAll(waiting);
        }
    }

    public void Dispose()
    {
        Close();
        thread.Join();
        context.Dispose();
    }
}
