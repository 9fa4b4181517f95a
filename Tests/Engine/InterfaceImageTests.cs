/*
 * Checks the geometry that an image hands to the renderer. Each test puts a box on the canvas,
 * runs one frame so that the layout has taken effect, and composes a draw list. It then compares
 * corner positions, texture coordinates or covered area with numbers worked out by hand.
 */
using System.Numerics;
using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Engine;

public sealed class InterfaceImageTests : InterfaceTests
{
    static readonly Texture texture = new("panel", 100, 100);

    static Sprite Panel(float border = 0) =>
        new()
        {
            name = "panel",
            texture = texture,
            source = new(0, 0, 100, 100),
            size = new(100),
            border = new(border),
        };

    /// <summary>
    /// The areas are signed, so quads of opposite winding would cancel out and overlapping ones
    /// count twice. A sum equal to the expected area therefore speaks against both gaps and
    /// overlaps.
    /// </summary>
    float Covered(DrawList list)
    {
        // The area of all quads, by the shoelace formula.
        var sum = 0f;
        for (var q = 0; q < list.Quads; q++)
        for (var i = 0; i < 4; i++)
        {
            Vector2 a = list.vertices[q * 4 + i].position,
                b = list.vertices[q * 4 + (i + 1) % 4].position;
            sum += (a.X * b.Y - b.X * a.Y) / 2;
        }
        return sum;
    }

    [Theory]
    [InlineData(300, 200, 30, 30)]
    [InlineData(30, 200, 15, 15)] // too narrow for its margins: both directions shrink alike
    [InlineData(50, 50, 50, 50)] // a small copy is scaled whole
    public void Margins_of_a_nine_slice_keep_their_proportion(float width, float height, float marginX, float marginY)
    {
        var box = Box("Panel", 0, 0, width, height);
        box.Get<Image>()!.sprite = Panel(30);
        canvas.Add(box);
        World.Frame(0.02f);
        var list = Compose();
        var corner = list.vertices.Take(4).ToArray();
        Near(new(800 - width / 2, 450 - height / 2, marginX, marginY), new(corner[0].position, corner[2].position - corner[0].position));
        // The margin is 30 of 100 texture units, hence 0.3. V runs downwards, so the lower left
        // corner has v = 1 and the height is negative.
        var share = width == 50 ? 1 : 0.3f;
        Near(new(0, 1, share, -share), new(corner[0].uv, corner[2].uv - corner[0].uv));
        Assert.Equal(width * height, Covered(list), 1f);
    }

    [Theory]
    [InlineData(ImageFill.Horizontal, 0.3f)]
    [InlineData(ImageFill.Vertical, 0.75f)]
    [InlineData(ImageFill.Radial, 0.25f)]
    [InlineData(ImageFill.Radial, 0.5f)]
    [InlineData(ImageFill.Radial, 0.875f)]
    public void A_filled_image_shows_its_share(ImageFill fill, float share)
    {
        var box = Box("Bar", 0, 0, 200, 200);
        var image = box.Get<Image>()!;
        image.sprite = Panel(20);
        image.fill = fill;
        image.fillAmount = share;
        canvas.Add(box);
        World.Frame(0.02f);
        Assert.Equal(200 * 200 * share, Covered(Compose()), 5f);
    }

    [Fact]
    public void A_trimmed_edge_of_a_packed_sprite_stays_empty()
    {
        var box = Box("Icon", 0, 0, 200, 200);
        var sprite = Panel();
        (sprite.source, sprite.trim) = (new(10, 10, 50, 50), new(25, 0, 50, 50));
        box.Get<Image>()!.sprite = sprite;
        canvas.Add(box);
        World.Frame(0.02f);
        var list = Compose();
        // The 100 units of the sprite fill 200, a factor of 2: the trim of 25 moves the left edge
        // from 700 to 750, and 50 become 100. The texture coordinates come from the source alone:
        // 10 / 100 and (10 + 50) / 100.
        Near(new(750, 350, 100, 100), new(list.vertices[0].position, list.vertices[2].position - list.vertices[0].position));
        Near(new(0.1f, 0.6f, 0.5f, -0.5f), new(list.vertices[0].uv, list.vertices[2].uv - list.vertices[0].uv));
    }

    [Fact]
    public void Groups_fade_and_masks_cut_what_lies_below_them()
    {
        var cell = Box("Cell", 100, 0, 200, 100);
        canvas.Add(
            new SceneObject("Window", RectTransform.At(0, 0, 200, 100), new RectMask(), new CanvasGroup { alpha = 0.5f })
            {
                cell,
                Box("Beside", 300, 0, 50, 50),
            }
        );
        World.Frame(0.02f);
        var list = Compose();
        // The window spans 700 to 900 and the cell 800 to 1000, so 100 units of the cell remain.
        // The other box starts at 1075 and yields no quad.
        Assert.Equal(1, list.Quads);
        Assert.Equal(100 * 100, Covered(list), 1f);
        // The top byte is alpha: half of 255, rounded up.
        Assert.Equal(128u, list.vertices[0].color >> 24);
    }
}
