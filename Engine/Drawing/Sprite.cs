using System.Numerics;

namespace Tarnwick.Engine;

/// A part of a texture with its size in units, its pivot and the borders that stay unstretched.
public sealed class Sprite
{
    public required string name;
    public required Texture texture;

    /// In pixels of the texture, from its top left corner.
    public required Area source;

    /// Size in units as it was drawn, transparent edges included. The packer may have cut those off: see <see cref="trim"/>.
    public Vector2 size;

    /// The part of <see cref="size"/> that <see cref="source"/> covers, from the lower left corner. Empty stands for all of it.
    public Area trim;

    /// From the lower left corner, as a share of the size.
    public Vector2 pivot = new(0.5f);

    /// Left, bottom, right, top in units: the borders of a nine-slice.
    public Vector4 border;

    /// How much larger than its place on a screen the picture is meant to be. The clear edge that an icon needs for its outline lies outside of the place.
    public float bleed = 1;

    public Area Covered => trim.Size == Vector2.Zero ? new(Vector2.Zero, size) : trim;
}
