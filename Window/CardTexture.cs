using Raylib_cs;
using Tarnwick.Engine;

namespace Tarnwick.Window;

/// One texture on the graphics card, and how much of it has been sent.
sealed unsafe class CardTexture(Engine.Texture texture)
{
    /// Sent in one call, after which the caller checks the time again.
    const int BytesAtOnce = 1 << 18;

    const int MagFilter = 0x2800;
    const int MinFilter = 0x2801;
    const int WrapS = 0x2802;
    const int WrapT = 0x2803;
    const int Texture2D = 0x0DE1;
    const int Rgba = 0x1908;
    const int FourBytes = 0x8058;
    const int Red = 0x1903;
    const int OneByte = 0x8229;
    const int Channels = 0x8E46;
    const int UnsignedByte = 0x1401;
    const int OutOfMemory = 0x0505;
    const int Nearest = 0x2600;
    const int Linear = 0x2601;
    const int Trilinear = 0x2703;
    const int Clamp = 0x812F;
    const int Repeat = 0x2901;

    static readonly delegate* unmanaged<int, uint*, void> createNames = (delegate* unmanaged<int, uint*, void>)OpenGL.Find("glGenTextures");
    static readonly delegate* unmanaged<int, int, int*, void> setParameters = (delegate* unmanaged<int, int, int*, void>)
        OpenGL.Find("glTexParameteriv");
    static readonly delegate* unmanaged<int> nextError = (delegate* unmanaged<int>)OpenGL.Find("glGetError");

    static readonly delegate* unmanaged<int, int, int, int, int, int, int, int, void*, void> makeRoom = FindWithPixels("glTexImage2D");
    static readonly delegate* unmanaged<int, int, int, int, int, int, int, int, void*, void> sendPart = FindWithPixels("glTexSubImage2D");

    static delegate* unmanaged<int, int, int, int, int, int, int, int, void*, void> FindWithPixels(string function) =>
        (delegate* unmanaged<int, int, int, int, int, int, int, int, void*, void>)OpenGL.Find(function);

    readonly int format = texture.IsCoverage ? Red : Rgba;
    readonly int copies = texture.Shrinks ? SmallerCopies.Count(texture.Width, texture.Height) : 1;
    uint frame;

    // The next part to send: the copy, its row, and the offset of that row in the pixels.
    int copy;
    int row;
    int offset;

    /// The frame that drew it last.
    public long used;

    /// The uploader is sending it; other threads must not touch it.
    public volatile bool isUploading;

    /// A frame needed it before it had arrived.
    public bool isMissed;

    /// The OpenGL name of the texture, 0 before it has been allocated.
    public uint Id { get; private set; }

    /// The version of the texture that was sent.
    public int Version { get; private set; }
    public bool IsWhole => copy == copies;
    public Engine.Texture Texture => texture;

    /// The memory that it takes on the card. Smaller copies add a third.
    public long Bytes => (long)texture.Width * texture.Height * texture.PixelSize * (texture.Shrinks ? 4 : 3) / 3;

    /// Allocates the texture, or sends the next part of it.
    public void Advance()
    {
        if (Id == 0)
            MakeRoom();
        else
            SendPart();
    }

    void MakeRoom()
    {
        // What changes while it is being sent is sent again.
        Version = texture.Version;
        uint id;
        createNames(1, &id);
        Id = id;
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
        // With the filter set before, drivers allocate all copies at once instead of allocating the texture twice.
        Rlgl.EnableTexture(id);
        if (texture.IsCoverage)
        {
            // Shaders read the same value from all channels.
            var channels = stackalloc int[] { Red, Red, Red, Red };
            setParameters(Texture2D, Channels, channels);
        }
        var (width, height) = (texture.Width, texture.Height);
        for (var i = 0; i < copies; i++, width = Math.Max(1, width / 2), height = Math.Max(1, height / 2))
            makeRoom(Texture2D, i, texture.IsCoverage ? OneByte : FourBytes, width, height, 0, format, UnsignedByte, null);
        Rlgl.DisableTexture();
        if (nextError() == OutOfMemory)
            Log.Error($"The graphics card has no room for \"{texture.Name}\" ({texture.Width} × {texture.Height})");
    }

    void SendPart()
    {
        var bytes = BytesAtOnce;
        Rlgl.EnableTexture(Id);
        while (copy < copies && bytes > 0)
        {
            int width = Math.Max(1, texture.Width >> copy),
                height = Math.Max(1, texture.Height >> copy),
                stride = width * texture.PixelSize,
                rows = Math.Clamp(bytes / stride, 1, height - row);
            lock (texture.reading)
                fixed (byte* data = Pixels(copy > 0))
                    if (data != null)
                        sendPart(Texture2D, copy, 0, row, width, rows, format, UnsignedByte, data + offset);
            bytes -= rows * stride;
            row += rows;
            offset += rows * stride;
            if (row < height)
                continue;
            (copy, row) = (copy + 1, 0);
            if (copy == 1)
                offset = 0;
        }
        Rlgl.DisableTexture();
    }

    ReadOnlySpan<byte> Pixels(bool smaller) =>
        (smaller ? texture.unsentCopies : texture.unsent) is { } block ? block.Span
        : smaller ? texture.copies
        : texture.pixels;

    /// Sends the rows that have changed.
    public void Update()
    {
        var (from, to) = texture.ChangedRows;
        if (texture.pixels != null && to > from)
            fixed (byte* data = &texture.pixels[from * texture.Width * texture.PixelSize])
            {
                Rlgl.EnableTexture(Id);
                sendPart(Texture2D, 0, 0, from, texture.Width, to - from, format, UnsignedByte, data);
                Rlgl.DisableTexture();
            }
        Version = texture.Version;
    }

    /// The frame buffer for drawing into the texture.
    public uint Frame()
    {
        if (frame != 0)
            return frame;
        frame = Rlgl.LoadFramebuffer();
        Rlgl.FramebufferAttach(frame, Id, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        return frame;
    }

    public void Free()
    {
        if (frame != 0)
            Rlgl.UnloadFramebuffer(frame);
        if (Id != 0)
            Rlgl.UnloadTexture(Id);
    }
}
