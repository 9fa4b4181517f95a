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
        Assert.Equal([100, 50, 0, 128], Png.ReadTexture("t", Png.Write(1, 1, [200, 100, 0, 128])).pixels!);
    }

    [Fact]
    public void A_damaged_picture_is_told_and_not_drawn()
    {
        var png = Png.Write(4, 4, new byte[64]);
        Assert.Throws<InvalidDataException>(() => Png.Read(png[..40]));
        Assert.Throws<InvalidDataException>(() => Png.Read([1, 2, 3]));
    }
}
