/*
 * Checks that Png.Write and Png.Read undo each other, that textures get premultiplied colours, how
 * SmallerCopies halves a picture, and that broken data throws.
 */
using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Engine;

public sealed class PngTests
{
    [Fact]
    public void A_picture_comes_back_as_it_was_written_and_is_multiplied_by_its_alpha_for_drawing()
    {
        var pixels = new byte[7 * 5 * 4];
        new Random(3).NextBytes(pixels);
        var (width, height, read) = Png.Read(Png.Write(7, 5, pixels));
        Assert.Equal((7, 5), (width, height));
        Assert.Equal(pixels, read);
        // 200 x 128 / 255 is about 100, and 100 gives 50; alpha itself stays.
        Assert.Equal([100, 50, 0, 128], Png.ReadTexture("t", Png.Write(1, 1, [200, 100, 0, 128])).pixels!);
    }

    [Fact]
    public void Each_smaller_copy_has_the_middle_of_four_pixels_and_sides_of_one_stay()
    {
        byte[] Grey(params byte[] tones) => [.. tones.SelectMany(t => new[] { t, t, t, t })];
        // 5 x 2 becomes 2 x 1, then 1 x 1; the odd column is left out.
        Assert.Equal(Grey(25, 101, 63), SmallerCopies.Of(5, 2, Grey(10, 20, 100, 100, 255, 30, 40, 100, 104, 255)));
        // Only pairs are averaged here: 10 and 30 give 20.
        Assert.Equal(Grey(20, 20, 20), SmallerCopies.Of(1, 4, Grey(10, 30, 20, 20)));
    }

    [Fact]
    public void A_damaged_picture_is_reported_and_not_drawn()
    {
        var png = Png.Write(4, 4, new byte[64]);
        // Forty bytes keep the whole header, so the failure comes from the picture data.
        Assert.Throws<InvalidDataException>(() => Png.Read(png[..40]));
        Assert.Throws<InvalidDataException>(() => Png.Read([1, 2, 3]));
    }
}
