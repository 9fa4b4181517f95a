namespace Tarnwick.Engine;

/// A picture that can be drawn. The pixels live here; the window keeps a copy on the graphics card and drops it when the texture is released and nothing draws it any more.
public sealed class Texture
{
    public Texture(string name, int width, int height, byte[]? pixels = null)
    {
        Name = name;
        Width = width;
        Height = height;
        this.pixels = pixels;
    }

    public string Name { get; }
    public int Width { get; }
    public int Height { get; }

    /// The window listens here for what has been read and will be seen soon. Called on any thread.
    public static Action<Texture>? WillBeSeen { get; set; }

    /// Rows from the top, four bytes a pixel (red, green, blue, alpha), colours multiplied by alpha. Null for what cameras draw into, and once the window has taken them.
    public byte[]? pixels;

    /// The smaller copies, until the window has taken them.
    public byte[]? copies;

    /// What nobody but the window needs: the picture, and its smaller copies, until the window has taken them.
    public PixelBlock? unsent,
        unsentCopies;

    /// Held by the window while it reads, for assets are released on any thread.
    public readonly Lock reading = new();

    /// Counts up when pixels have changed; the window then sends <see cref="ChangedRows"/> again.
    public int Version { get; private set; } = 1;

    /// The rows that changed since the window last looked.
    public (int From, int To) ChangedRows { get; set; }

    /// A camera draws into this texture.
    public bool IsTarget { get; init; }

    public bool Smooth { get; init; } = true;

    /// Has smaller copies, so that the picture stays calm when it is drawn much smaller than it is.
    public bool Shrinks { get; init; }
    public bool Repeat { get; init; }

    /// Keep the pixels after the window has taken them: for hit tests and for pictures that change.
    public bool KeepPixels { get; init; }

    /// Nobody needs the texture any more. The window frees it after the frames that still draw it.
    public bool IsReleased { get; private set; }

    public void Release()
    {
        IsReleased = true;
        copies = null;
        Forget();
        if (!KeepPixels)
            pixels = null;
    }

    /// Gives back the room of what only the window needed.
    public void Forget()
    {
        lock (reading)
        {
            unsent?.Dispose();
            unsentCopies?.Dispose();
            (unsent, unsentCopies) = (null, null);
        }
    }

    public void MarkChanged(int fromRow, int toRow)
    {
        Version++;
        ChangedRows = ChangedRows is { From: 0, To: 0 }
            ? (fromRow, toRow)
            : (Math.Min(ChangedRows.From, fromRow), Math.Max(ChangedRows.To, toRow));
    }

    /// One white pixel, for plain colours.
    public static readonly Texture White = new("white", 1, 1, [255, 255, 255, 255]) { KeepPixels = true };
}
