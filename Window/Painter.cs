using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;
using Tarnwick.Engine;

namespace Tarnwick.Window;

/// Draws with OpenGL: all vertices of a camera are sent at once, followed by one call for each batch.
sealed unsafe partial class Painter : IDisposable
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

    /// There is no graphics card.
    public readonly bool isDrawnByProcessor = IsDrawnByProcessor();
    readonly Changes changes = new();

    /// The size of the window in the last picture.
    Vector2 painted;

    /// The part of the vertices that has been sent.
    int sent;

    /// Keeps the picture, if that is worth it: see <see cref="PrepareCanvas"/>.
    Engine.Texture? canvas;

    /// The quad that shows it.
    readonly DrawList stretched = new();

    public Painter()
    {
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
    public static bool IsDrawnByProcessor()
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

    /// The next picture is painted from nothing.
    public void Forget() => changes.Forget(Changes.Part.Whole);

    /// Paints what has changed since the last picture, and returns whether that is anything. With <paramref name="anew"/> the window gets
    /// the picture in any case. Textures may appear some frames late, unless a curtain hides the screen or <paramref name="isComplete"/> is
    /// set.
    public bool Draw(ReadOnlySpan<Shot> shots, bool isComplete = false, bool anew = false)
    {
        mayWait = !isComplete && !Picture.IsCovered;
        PrepareCanvas();
        changes.Find(shots, canvas == null ? 1 : Engine.Screen.Size.Y / canvas.Height);
        KeepTextures(shots);
        var isNew = anew || changes.Areas.Count > 0;
        // The window does not keep what was painted on it.
        if (isNew && canvas == null)
            changes.FindAll();
        if (isNew)
            Paint(shots);
        textures.EndFrame();
        return isNew;
    }

    void KeepTextures(ReadOnlySpan<Shot> shots)
    {
        foreach (var shot in shots)
            for (var i = 0; i < shot.list.BatchCount; i++)
                foreach (var texture in shot.list[i].textures)
                    if (texture != null)
                        textures.Keep(texture);
    }

    void Paint(ReadOnlySpan<Shot> shots)
    {
        Rlgl.DrawRenderBatchActive();
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthTest();
        // Colours are premultiplied: the factors are 1 and 1 - alpha, so additive light (alpha 0) needs no other state.
        Rlgl.SetBlendFactors(1, 0x0303, 0x8006);
        Rlgl.SetBlendMode(BlendMode.Custom);
        if (canvas != null)
            Rlgl.EnableFramebuffer(textures.Target(canvas));
        else
            Rlgl.DisableFramebuffer();
        // Vertices are in pixels of the target.
        Rlgl.Viewport(0, 0, Width, Height);
        Rlgl.EnableScissorTest();
        var (cleared, quads) = (false, 0);
        foreach (var shot in shots)
        {
            if (shot.background != null || !cleared)
                Clear(shot.background ?? Engine.Color.Black);
            cleared = true;
            Draw(shot.list, quads);
            quads += shot.list.Quads;
        }
        Rlgl.DisableScissorTest();
        Rlgl.DisableFramebuffer();
        Rlgl.Viewport(0, 0, Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        if (canvas != null)
            Show(canvas);
        Rlgl.ActiveTextureSlot(0);
        Rlgl.DisableTexture();
        Rlgl.DisableShader();
        Rlgl.SetBlendMode(BlendMode.Alpha);
    }

    int Width => canvas?.Width ?? (int)Engine.Screen.Size.X;
    int Height => canvas?.Height ?? (int)Engine.Screen.Size.Y;

    /// Limits drawing to an area.
    void Limit(Changes.Part area)
    {
        int left = area.Left * Width / Changes.Columns,
            bottom = area.Bottom * Height / Changes.Rows;
        Rlgl.Scissor(left, bottom, (area.Right + 1) * Width / Changes.Columns - left, (area.Top + 1) * Height / Changes.Rows - bottom);
    }

    void Clear(Engine.Color color)
    {
        var packed = color.Pack();
        Rlgl.ClearColor((byte)packed, (byte)(packed >> 8), (byte)(packed >> 16), (byte)(packed >> 24));
        foreach (var area in changes.Areas)
        {
            Limit(area);
            Rlgl.ClearScreenBuffers();
        }
    }

    /// A processor paints so slowly that it is worth keeping the picture and painting only what changes. A window with more lines than are
    /// drawn needs a smaller one.
    void PrepareCanvas()
    {
        var size = Engine.Screen.Size;
        var isLarge = Engine.Screen.MostLines > 0 && size.Y > Engine.Screen.MostLines;
        var height =
            isLarge ? Engine.Screen.MostLines
            : isDrawnByProcessor ? (int)size.Y
            : 0;
        var width =
            isLarge ? (int)(size.X * height / size.Y)
            : height > 0 ? (int)size.X
            : 0;
        if (painted == size && (canvas?.Width ?? 0, canvas?.Height ?? 0) == (width, height))
            return;
        painted = size;
        canvas?.Release();
        canvas = height > 0 ? new("screen", width, height) { IsTarget = true } : null;
        Forget();
    }

    void Show(Engine.Texture picture)
    {
        if ((picture.Width, picture.Height) == (Raylib.GetRenderWidth(), Raylib.GetRenderHeight()))
        {
            const int source = 0x8CA8;
            const int colours = 0x4000;
            Rlgl.BindFramebuffer(source, textures.Target(picture));
            CopyPicture(0, 0, picture.Width, picture.Height, 0, 0, picture.Width, picture.Height, colours);
            Rlgl.BindFramebuffer(source, 0);
        }
        else
            Stretch(picture);
    }

    [LibraryImport("raylib", EntryPoint = "rlBlitFramebuffer")]
    private static partial void CopyPicture(int fromX, int fromY, int fromRight, int fromTop, int x, int y, int right, int top, int what);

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
        shader.Use(list);
        Rlgl.EnableVertexArray(array);
        Choose(list[0].textures);
        sent = -1;
        Draw(list, 0, 1);
        Rlgl.DisableVertexArray();
    }

    /// Draws the changed areas. The quads of the shots before are <paramref name="earlier"/>.
    void Draw(DrawList list, int earlier)
    {
        if (list.Quads == 0)
            return;
        shader.Use(list);
        Rlgl.EnableVertexArray(array);
        sent = -1;
        for (var i = 0; i < list.BatchCount; i++)
        {
            var batch = list[i];
            bool? isThere = null;
            foreach (var area in changes.Areas)
                for (int quad = batch.firstQuad, end = quad + batch.quads; quad < end; quad++)
                {
                    if (!changes[earlier + quad].Touches(area))
                        continue;
                    if (!(isThere ??= Choose(batch.textures)))
                    {
                        changes.Forget(changes[earlier + quad]);
                        continue;
                    }
                    var first = quad;
                    while (quad + 1 < end && changes[earlier + quad + 1].Touches(area))
                        quad++;
                    Limit(area);
                    Draw(list, first, quad + 1);
                }
        }
        Rlgl.DisableVertexArray();
    }

    void Draw(DrawList list, int quad, int end)
    {
        while (quad < end)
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
