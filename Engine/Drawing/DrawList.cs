using System.Numerics;
using System.Runtime.InteropServices;

namespace Tarnwick.Engine;

/// A corner of a quad, in the layout of the graphics card.
[StructLayout(LayoutKind.Sequential)]
public struct Vertex
{
    /// In pixels of the target, from its lower left corner.
    public Vector2 position;

    /// In shares of the texture, from its upper left corner.
    public Vector2 uv;

    /// Multiplied with the texture: see <see cref="Color.Pack"/>.
    public uint color;

    /// Added light in red, green and blue; the alpha byte is the share of grey.
    public uint effect;

    /// The index of the texture within the batch.
    public float slot;
}

/// One draw call: quads that share at most <see cref="DrawList.Slots"/> textures.
public sealed class Batch
{
    public readonly Texture?[] textures = new Texture?[DrawList.Slots];
    public int firstQuad;
    public int quads;

    internal void Begin(Texture texture)
    {
        Array.Clear(textures);
        textures[0] = texture;
        firstQuad = quads = 0;
    }

    /// −1 when the batch cannot draw it.
    internal int SlotFor(Texture texture)
    {
        for (var i = 0; i < DrawList.MostTextures; i++)
        {
            textures[i] ??= texture;
            if (textures[i] == texture)
                return i;
        }
        return -1;
    }
}

/// Everything that one camera draws in a frame, in order. The engine fills it and the window draws it; without a window it is only counted.
public sealed class DrawList
{
    public const int Slots = 8;

    /// How many textures a batch may use. The window sets 1 where choosing between textures in the shader costs more than another batch.
    public static int MostTextures { get; set; } = Slots;

    readonly List<Batch> pool = [];
    readonly Stack<Area> masks = new();
    readonly Coverage coverage = new();

    /// Four for each quad: in the order of the calls, and by batch after <see cref="Arrange"/>.
    public Vertex[] vertices = new Vertex[4096];

    Vertex[] arranged = [];
    int[] batchOf = new int[1024];

    public int Quads { get; private set; }
    public int BatchCount { get; private set; }

    public Batch this[int index] => pool[index];

    /// Transforms world or canvas units to pixels of the target.
    public Matrix3x2 view = Matrix3x2.Identity;

    /// Tints what is drawn next.
    public Color light = Color.White;

    public Vector2 targetSize;

    public void Clear()
    {
        Quads = BatchCount = 0;
        coverage.Clear();
        masks.Clear();
        light = Color.White;
        view = Matrix3x2.Identity;
    }

    /// Limits drawing to an area (in pixels of the target) until <see cref="PopMask"/>.
    public void PushMask(Area area) => masks.Push(masks.TryPeek(out var outer) ? outer.Intersect(area) : area);

    public void PopMask() => masks.Pop();

    public Area? Mask => masks.TryPeek(out var mask) ? mask : null;

    /// A quad in units of the current view. Corners in the order lower left, lower right, upper right, upper left.
    public void Quad(Texture texture, Vertex a, Vertex b, Vertex c, Vertex d)
    {
        a.position = Vector2.Transform(a.position, view);
        b.position = Vector2.Transform(b.position, view);
        c.position = Vector2.Transform(c.position, view);
        d.position = Vector2.Transform(d.position, view);
        var min = Vector2.Min(Vector2.Min(a.position, b.position), Vector2.Min(c.position, d.position));
        var max = Vector2.Max(Vector2.Max(a.position, b.position), Vector2.Max(c.position, d.position));
        if (max.X <= 0 || max.Y <= 0 || min.X >= targetSize.X || min.Y >= targetSize.Y)
            return;
        if (masks.TryPeek(out var mask))
        {
            if (max.X <= mask.Min.X || max.Y <= mask.Min.Y || min.X >= mask.Max.X || min.Y >= mask.Max.Y)
                return;
            if (min.X < mask.Min.X || min.Y < mask.Min.Y || max.X > mask.Max.X || max.Y > mask.Max.Y)
            {
                var place = Coverage.Find(Vector2.Max(min, mask.Min), Vector2.Min(max, mask.Max), targetSize);
                Clip(texture, place, mask, a, b, c, d);
                return;
            }
        }
        Put(texture, Coverage.Find(min, max, targetSize), a, b, c, d);
    }

    /// Draws a sprite in the space of a matrix, in a packed colour; see <see cref="Color.Pack"/>.
    public void Sprite(Sprite sprite, in Matrix3x2 place, uint color, uint effect = 0)
    {
        var covered = sprite.Covered;
        var from = covered.Min - sprite.pivot * sprite.size;
        var to = from + covered.Size;
        var pixel = new Vector2(1f / sprite.texture.Width, 1f / sprite.texture.Height);
        Vector2 uvFrom = sprite.source.Min * pixel,
            uvTo = sprite.source.Max * pixel;
        Quad(
            sprite.texture,
            new()
            {
                position = Vector2.Transform(from, place),
                uv = new(uvFrom.X, uvTo.Y),
                color = color,
                effect = effect,
            },
            new()
            {
                position = Vector2.Transform(new(to.X, from.Y), place),
                uv = uvTo,
                color = color,
                effect = effect,
            },
            new()
            {
                position = Vector2.Transform(to, place),
                uv = new(uvTo.X, uvFrom.Y),
                color = color,
                effect = effect,
            },
            new()
            {
                position = Vector2.Transform(new(from.X, to.Y), place),
                uv = uvFrom,
                color = color,
                effect = effect,
            }
        );
    }

    void Put(Texture texture, Coverage.Place place, in Vertex a, in Vertex b, in Vertex c, in Vertex d)
    {
        var (batch, slot) = Join(texture, coverage.LastIn(place));
        coverage.Paint(place, batch);
        var at = Quads * 4;
        if (at + 4 > vertices.Length)
        {
            Array.Resize(ref vertices, vertices.Length * 2);
            Array.Resize(ref batchOf, vertices.Length / 4);
        }
        vertices[at] = a;
        vertices[at + 1] = b;
        vertices[at + 2] = c;
        vertices[at + 3] = d;
        vertices[at].slot = vertices[at + 1].slot = vertices[at + 2].slot = vertices[at + 3].slot = slot;
        batchOf[Quads++] = batch;
        pool[batch].quads++;
    }

    /// The first batch that can draw the texture, not before the earliest allowed one, and the texture's slot in it.
    (int Batch, int Slot) Join(Texture texture, int earliest)
    {
        for (var batch = earliest; batch < BatchCount; batch++)
            if (pool[batch].SlotFor(texture) is >= 0 and var slot)
                return (batch, slot);
        if (BatchCount == pool.Count)
            pool.Add(new());
        pool[BatchCount].Begin(texture);
        return (BatchCount++, 0);
    }

    /// Sorts the quads by batch. To be called when the picture is complete.
    public void Arrange()
    {
        if (arranged.Length < vertices.Length)
            arranged = new Vertex[vertices.Length];
        var next = 0;
        for (var i = 0; i < BatchCount; i++)
        {
            pool[i].firstQuad = next;
            next += pool[i].quads;
            pool[i].quads = 0;
        }
        for (var quad = 0; quad < Quads; quad++)
        {
            var batch = pool[batchOf[quad]];
            vertices.AsSpan(quad * 4, 4).CopyTo(arranged.AsSpan((batch.firstQuad + batch.quads++) * 4));
        }
        (vertices, arranged) = (arranged, vertices);
    }

    /// Cuts a quad at the edges of the mask, so that masks need no batches of their own.
    void Clip(Texture texture, Coverage.Place place, Area mask, Vertex a, Vertex b, Vertex c, Vertex d)
    {
        Span<Vertex> polygon = stackalloc Vertex[12];
        Span<Vertex> next = stackalloc Vertex[12];
        polygon[0] = a;
        polygon[1] = b;
        polygon[2] = c;
        polygon[3] = d;
        var count = 4;
        for (var edge = 0; edge < 4 && count > 2; edge++)
        {
            var kept = 0;
            for (var i = 0; i < count; i++)
            {
                ref var from = ref polygon[i];
                ref var to = ref polygon[(i + 1) % count];
                float inFrom = Inside(from.position, edge, mask),
                    inTo = Inside(to.position, edge, mask);
                if (inFrom >= 0)
                    next[kept++] = from;
                if (inFrom >= 0 != inTo >= 0)
                    next[kept++] = Between(from, to, inFrom / (inFrom - inTo));
            }
            next[..kept].CopyTo(polygon);
            count = kept;
        }
        // The polygon as a fan of quads; the last one repeats a corner when the number is odd.
        for (var i = 1; i + 1 < count; i += 2)
            Put(texture, place, polygon[0], polygon[i], polygon[i + 1], polygon[Math.Min(i + 2, count - 1)]);
    }

    static float Inside(Vector2 p, int edge, Area mask) =>
        edge switch
        {
            0 => p.X - mask.Min.X,
            1 => mask.Max.X - p.X,
            2 => p.Y - mask.Min.Y,
            _ => mask.Max.Y - p.Y,
        };

    static Vertex Between(in Vertex from, in Vertex to, float share) =>
        new()
        {
            position = Vector2.Lerp(from.position, to.position, share),
            uv = Vector2.Lerp(from.uv, to.uv, share),
            color = Mix(from.color, to.color, share),
            effect = from.effect,
        };

    static uint Mix(uint from, uint to, float share)
    {
        if (from == to)
            return from;
        uint mixed = 0;
        for (var shift = 0; shift < 32; shift += 8)
        {
            float a = from >> shift & 255,
                b = to >> shift & 255;
            mixed |= (uint)(a + (b - a) * share + 0.5f) << shift;
        }
        return mixed;
    }
}
