using System.Numerics;

namespace Tarnwick.Engine;

/// A part of a texture with its size in units, its pivot and the borders that are not stretched.
public sealed class Sprite
{
    public required string name;
    public required Texture texture;

    /// In pixels of the texture, from its top left corner.
    public required Area source;

    /// The original size in units, including transparent edges that the packer may have cut off: see <see cref="trim"/>.
    public Vector2 size;

    /// The part of <see cref="size"/> that <see cref="source"/> covers, from the lower left corner. Empty means all of it.
    public Area trim;

    /// From the lower left corner, as a share of the size.
    public Vector2 pivot = new(0.5f);

    /// Left, bottom, right, top in units: the borders of a nine-slice.
    public Vector4 border;

    /// How much larger than its rectangle the picture is drawn. Icons need this for their outline, which lies outside of the rectangle.
    public float bleed = 1;

    public Area Covered => trim.Size == Vector2.Zero ? new(Vector2.Zero, size) : trim;
}
