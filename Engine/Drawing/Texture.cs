namespace Tarnwick.Engine;

/// A picture that can be drawn. The window keeps a copy on the graphics card and frees it when the texture is released and no longer drawn.
public sealed class Texture
{
    public Texture(string name, int width, int height, byte[]? pixels = null)
    {
        Name = name;
        Width = width;
        Height = height;
        this.pixels = pixels;
    }

    static long last;

    /// Unlike the name, it belongs to this texture alone.
    public long Number { get; } = Interlocked.Increment(ref last);

    public string Name { get; }
    public int Width { get; }
    public int Height { get; }

    /// Set by the window: called for textures that have been read and will be drawn soon. Called on any thread.
    public static Action<Texture>? WillBeSeen { get; set; }

    /// Rows from the top, premultiplied, with <see cref="PixelSize"/> bytes a pixel. Null for render targets, and after the window has
    /// taken them.
    public byte[]? pixels;

    /// The smaller copies, until the window has taken them.
    public byte[]? copies;

    /// In place of <see cref="pixels"/> for a picture that only the window reads.
    public NativeBlock? unsent;

    /// In place of <see cref="copies"/> for such a picture.
    public NativeBlock? unsentCopies;

    /// Reads the pixels of a texture that may never be seen. <see cref="Fetch"/> calls it on another thread.
    public Action<Texture>? ReadLater { private get; init; }

    Task? fetching;

    /// Begins to read the pixels, if that has been left for later.
    public Task Fetch() =>
        ReadLater is not { } read
            ? Task.CompletedTask
            : fetching ??= Task.Run(() =>
            {
                try
                {
                    read(this);
                }
                catch (InvalidDataException error)
                {
                    Log.Error(Name, error);
                }
                if (IsReleased)
                    Forget();
                else
                    WillBeSeen?.Invoke(this);
            });

    /// Held by the window while it reads, because assets are released on any thread.
    public readonly Lock reading = new();

    /// Increases when pixels have changed; the window then sends <see cref="ChangedRows"/> again.
    public int Version { get; private set; } = 1;

    /// The rows that have changed since the window last read them.
    public (int From, int To) ChangedRows { get; set; }

    /// A camera draws into this texture.
    public bool IsTarget { get; init; }

    /// Only tells how much of each pixel is covered, in white. That takes a quarter of the memory.
    public bool IsCoverage { get; init; }

    /// Bytes a pixel: red, green, blue and alpha, or only the coverage.
    public int PixelSize => IsCoverage ? 1 : 4;

    public bool Smooth { get; init; } = true;

    /// Has smaller copies, against flickering when the picture is drawn much smaller than it is.
    public bool Shrinks { get; init; }
    public bool Repeat { get; init; }

    /// Keeps the pixels after the window has taken them: for hit tests and for pictures that change.
    public bool KeepPixels { get; init; }

    /// The texture is no longer needed. The window frees it after the frames that still draw it.
    public bool IsReleased { get; private set; }

    public void Release()
    {
        IsReleased = true;
        // Texts that are no longer shown may still refer to the texture.
        (pixels, copies) = (null, null);
        Forget();
    }

    /// Frees the memory that was only for the window.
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
