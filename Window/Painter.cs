using System.Runtime.InteropServices;
using Raylib_cs;
using Tarnwick.Engine;

namespace Tarnwick.Window;

/// Draws with OpenGL: all vertices of a camera are sent at once, followed by one call for each batch.
sealed unsafe class Painter : IDisposable
{
    /// The indices have 16 bits, so a buffer holds this many quads; more are drawn in several steps.
    const int MostQuads = 65536 / 4;
    const int Float = 0x1406;
    const int Byte = 0x1401;

    readonly uint array;
    readonly uint corners;
    readonly uint indices;
    readonly TextureStore textures;

    public IEnumerable<(string Name, long Bytes)> Pictures => textures.Held;
    readonly QuadShader shader;
    bool mayWait;

    /// The render target for a window with more lines than are drawn, and the quad that stretches it.
    Engine.Texture? small;
    readonly DrawList stretched = new();

    public Painter()
    {
        var isDrawnByProcessor = IsDrawnByProcessor();
        if (isDrawnByProcessor)
            DrawList.MostTextures = 1;
        // Graphics cards allocate textures quickly, and the uploader has not been tested with one.
        textures = new(isDrawnByProcessor ? TextureUploader.Open() : null);
        shader = new();
        array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(array);
        corners = Rlgl.LoadVertexBuffer(null, MostQuads * 4 * sizeof(Vertex), true);
        Attribute(0, 2, Float, false, 0);
        Attribute(1, 2, Float, false, 8);
        Attribute(3, 4, Byte, true, 16);
        Attribute(4, 4, Byte, true, 20);
        Attribute(2, 1, Float, false, 24);
        var order = new ushort[MostQuads * 6];
        for (var quad = 0; quad < MostQuads; quad++)
        {
            var at = quad * 4;
            order[quad * 6] = (ushort)at;
            order[quad * 6 + 1] = (ushort)(at + 1);
            order[quad * 6 + 2] = (ushort)(at + 2);
            order[quad * 6 + 3] = (ushort)at;
            order[quad * 6 + 4] = (ushort)(at + 2);
            order[quad * 6 + 5] = (ushort)(at + 3);
        }
        fixed (ushort* data = order)
            indices = Rlgl.LoadVertexBufferElement(data, order.Length * sizeof(ushort), false);
        Rlgl.DisableVertexArray();
    }

    /// A software driver would read all textures of a batch for each pixel.
    static bool IsDrawnByProcessor()
    {
        const int renderer = 0x1F01;
        var ask = (delegate* unmanaged<int, nint>)OpenGL.Find("glGetString");
        var name = Marshal.PtrToStringAnsi(ask(renderer)) ?? "";
        return new[] { "llvmpipe", "softpipe", "SwiftShader", "GDI Generic", "Microsoft Basic" }.Any(name.Contains);
    }

    static void Attribute(uint index, int size, int type, bool normalized, int offset)
    {
        Rlgl.SetVertexAttribute(index, size, type, normalized, sizeof(Vertex), offset);
        Rlgl.EnableVertexAttribute(index);
    }

    /// Textures may appear some frames late, unless a curtain hides the screen or <paramref name="isComplete"/> is set.
    public void Draw(ReadOnlySpan<Shot> shots, bool isComplete = false)
    {
        mayWait = !isComplete && !Picture.IsCovered;
        Rlgl.DrawRenderBatchActive();
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthTest();
        // Colours are premultiplied: the factors are 1 and 1 - alpha, so additive light (alpha 0) needs no other state.
        Rlgl.SetBlendFactors(1, 0x0303, 0x8006);
        Rlgl.SetBlendMode(BlendMode.Custom);
        Shrink();
        if (small != null)
            Rlgl.EnableFramebuffer(textures.Target(small));
        else
            Rlgl.DisableFramebuffer();
        // Vertices are in pixels of the target.
        Rlgl.Viewport(0, 0, small?.Width ?? (int)Engine.Screen.Size.X, small?.Height ?? (int)Engine.Screen.Size.Y);
        var cleared = false;
        foreach (var shot in shots)
        {
            if (shot.background != null || !cleared)
                Clear(shot.background ?? Engine.Color.Black);
            cleared = true;
            Draw(shot.list);
        }
        Rlgl.DisableFramebuffer();
        Rlgl.Viewport(0, 0, Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        if (small != null)
            Stretch(small);
        Rlgl.ActiveTextureSlot(0);
        Rlgl.DisableTexture();
        Rlgl.DisableShader();
        Rlgl.SetBlendMode(BlendMode.Alpha);
        textures.EndFrame();
    }

    static void Clear(Engine.Color color)
    {
        var packed = color.Pack();
        Rlgl.ClearColor((byte)packed, (byte)(packed >> 8), (byte)(packed >> 16), (byte)(packed >> 24));
        Rlgl.ClearScreenBuffers();
    }

    void Shrink()
    {
        var size = Engine.Screen.Size;
        var lines = Engine.Screen.MostLines > 0 && size.Y > Engine.Screen.MostLines ? Engine.Screen.MostLines : 0;
        var width = lines > 0 ? (int)(size.X * lines / size.Y) : 0;
        if (small?.Width == width && small.Height == lines || small == null && lines == 0)
            return;
        small?.Release();
        small = lines > 0 ? new("screen", width, lines) { IsTarget = true } : null;
    }

    void Stretch(Engine.Texture picture)
    {
        var (list, size, white) = (stretched, Engine.Screen.Size, Engine.Color.White.Pack());
        list.Clear();
        list.targetSize = size;
        // Render targets are upside down.
        list.Quad(
            picture,
            new() { color = white },
            new()
            {
                position = new(size.X, 0),
                uv = new(1, 0),
                color = white,
            },
            new()
            {
                position = size,
                uv = new(1, 1),
                color = white,
            },
            new()
            {
                position = new(0, size.Y),
                uv = new(0, 1),
                color = white,
            }
        );
        list.Arrange();
        Draw(stretched);
    }

    void Draw(DrawList list)
    {
        if (list.Quads == 0)
            return;
        shader.Use(list);
        Rlgl.EnableVertexArray(array);
        var sent = -1;
        for (var i = 0; i < list.BatchCount; i++)
        {
            var batch = list[i];
            if (!Choose(batch.textures))
                continue;
            for (int quad = batch.firstQuad, end = quad + batch.quads; quad < end; )
            {
                var part = quad / MostQuads;
                if (part != sent)
                {
                    sent = part;
                    var count = Math.Min(MostQuads, list.Quads - part * MostQuads);
                    fixed (Vertex* data = &list.vertices[part * MostQuads * 4])
                        Rlgl.UpdateVertexBuffer(corners, data, count * 4 * sizeof(Vertex), 0);
                }
                var last = Math.Min(end, (part + 1) * MostQuads);
                Rlgl.DrawVertexArrayElements((quad - part * MostQuads) * 6, (last - quad) * 6, null);
                quad = last;
            }
        }
        Rlgl.DisableVertexArray();
    }

    /// False while one of the textures is missing.
    bool Choose(Engine.Texture?[] wanted)
    {
        for (var slot = 0; slot < DrawList.Slots && wanted[slot] is { } texture; slot++)
        {
            if (textures.Get(texture, mayWait) is not { } id)
                return false;
            Rlgl.ActiveTextureSlot(slot);
            Rlgl.EnableTexture(id);
        }
        return true;
    }

    public void Dispose()
    {
        textures.Dispose();
        Rlgl.UnloadVertexBuffer(corners);
        Rlgl.UnloadVertexBuffer(indices);
        Rlgl.UnloadVertexArray(array);
    }
}
