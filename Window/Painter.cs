using System.Runtime.CompilerServices;
using Raylib_cs;
using Tarnwick.Engine;

namespace Tarnwick.Window;

/// Sends the engine's quads to the graphics card: the corners of a whole camera in one go, then one call for each batch.
sealed unsafe class Painter : IDisposable
{
    /// Indices have 16 bits, so a buffer holds this many quads; what is more is sent in further goes.
    const int MostQuads = 65536 / 4;
    const int Float = 0x1406, Byte = 0x1401;

    readonly uint array, corners, indices;
    readonly TextureStore textures = new();
    readonly ShaderStore shaders = new();

    public Painter()
    {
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
            (order[quad * 6], order[quad * 6 + 1], order[quad * 6 + 2]) = ((ushort)at, (ushort)(at + 1), (ushort)(at + 2));
            (order[quad * 6 + 3], order[quad * 6 + 4], order[quad * 6 + 5]) = ((ushort)at, (ushort)(at + 2), (ushort)(at + 3));
        }
        fixed (ushort* data = order) indices = Rlgl.LoadVertexBufferElement(data, order.Length * sizeof(ushort), false);
        Rlgl.DisableVertexArray();
    }

    static void Attribute(uint index, int size, int type, bool normalized, int offset)
    {
        Rlgl.SetVertexAttribute(index, size, type, normalized, sizeof(Vertex), offset);
        Rlgl.EnableVertexAttribute(index);
    }

    public void Draw(ReadOnlySpan<Shot> shots)
    {
        Rlgl.DrawRenderBatchActive();
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthTest();
        // Colours come multiplied by their alpha: one and one minus alpha, so that light (alpha 0) needs no other state.
        Rlgl.SetBlendFactors(1, 0x0303, 0x8006);
        Rlgl.SetBlendMode(BlendMode.Custom);
        var cleared = false;
        foreach (var shot in shots)
        {
            if (shot.target != null) Rlgl.EnableFramebuffer(textures.Target(shot.target));
            else Rlgl.DisableFramebuffer();
            var size = shot.list.targetSize;
            Rlgl.Viewport(0, 0, (int)size.X, (int)size.Y);
            if (shot.background is { } color || shot.target == null && !cleared)
            {
                var packed = (shot.background ?? Engine.Color.Black).Pack();
                Rlgl.ClearColor((byte)packed, (byte)(packed >> 8), (byte)(packed >> 16), (byte)(packed >> 24));
                Rlgl.ClearScreenBuffers();
            }
            cleared |= shot.target == null;
            Draw(shot);
        }
        Rlgl.DisableFramebuffer();
        Rlgl.Viewport(0, 0, Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        Rlgl.ActiveTextureSlot(0);
        Rlgl.DisableTexture();
        Rlgl.DisableShader();
        Rlgl.SetBlendMode(BlendMode.Alpha);
        textures.EndFrame();
    }

    void Draw(Shot shot)
    {
        var list = shot.list;
        if (list.Quads == 0) return;
        Rlgl.EnableVertexArray(array);
        var sent = -1;
        for (var i = 0; i < list.BatchCount; i++)
        {
            var batch = list[i];
            for (var slot = 0; slot < DrawList.Slots && batch.textures[slot] is { } texture; slot++)
            {
                Rlgl.ActiveTextureSlot(slot);
                Rlgl.EnableTexture(textures.Get(texture));
            }
            shaders.Use(batch.material, shot, textures);
            for (int quad = batch.firstQuad, end = quad + batch.quads; quad < end;)
            {
                var part = quad / MostQuads;
                if (part != sent)
                {
                    sent = part;
                    var count = Math.Min(MostQuads, list.Quads - part * MostQuads);
                    fixed (Vertex* data = &list.vertices[part * MostQuads * 4]) Rlgl.UpdateVertexBuffer(corners, data, count * 4 * sizeof(Vertex), 0);
                }
                var last = Math.Min(end, (part + 1) * MostQuads);
                Rlgl.DrawVertexArrayElements((quad - part * MostQuads) * 6, (last - quad) * 6, null);
                quad = last;
            }
        }
        Rlgl.DisableVertexArray();
    }

    public void Dispose()
    {
        textures.Dispose();
        Rlgl.UnloadVertexBuffer(corners);
        Rlgl.UnloadVertexBuffer(indices);
        Rlgl.UnloadVertexArray(array);
    }
}
