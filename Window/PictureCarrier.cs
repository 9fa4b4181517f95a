using Tarnwick.Engine;

namespace Tarnwick.Window;

/// Sends pictures on a thread of its own. A driver without a graphics card clears the room for a large one first, and a frame would have to wait for that.
sealed unsafe class PictureCarrier : IDisposable
{
    static readonly delegate* unmanaged<void> finish = (delegate* unmanaged<void>)OpenGL.Find("glFinish");

    readonly SecondContext context;
    readonly Thread thread;

    /// Also the lock with which both threads wait for each other.
    readonly List<CardTexture> waiting = [];
    volatile bool isOpen = true;

    PictureCarrier(SecondContext context)
    {
        this.context = context;
        thread = new(Work) { IsBackground = true, Name = "Pictures" };
        thread.Start();
    }

    /// None where the driver lets in one thread only.
    public static PictureCarrier? Open() => SecondContext.Open() is { } context ? new(context) : null;

    /// False once it has ended, or something went wrong. Then frames send what is left, from where it stopped.
    public bool IsOpen => isOpen;

    public void Take(CardTexture picture)
    {
        picture.isOnItsWay = true;
        lock (waiting)
        {
            waiting.Add(picture);
            Monitor.PulseAll(waiting);
        }
    }

    /// Comes back when the picture has arrived, or will not.
    public void WaitFor(CardTexture picture)
    {
        lock (waiting)
            while (isOpen && picture.isOnItsWay)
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
                // Only what is finished can be seen from the other thread.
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

    /// What a frame has missed goes first. None at the end.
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
            picture.isOnItsWay = false;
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
