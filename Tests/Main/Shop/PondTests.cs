/*
 * Sorts the places that BellagioSequence yields for ten flowers and compares them with 0 to 9, so
 * a gap or a repeat fails.
 */
using Tarnwick.Main.Menus.Shop;
using Xunit;

namespace Tarnwick.Tests.Main.Shop;

public class PondTests
{
    [Theory]
    [InlineData(0, -1, true)]
    [InlineData(9, -1, false)]
    [InlineData(0, 9, true)] // from two places in both directions
    [InlineData(5, 4, true)]
    public void Opening_all_flowers_reaches_each_of_them(int first, int second, bool clockwise) =>
        Assert.Equal(Enumerable.Range(0, 10), new BellagioSequence(first, second, clockwise).Places(10).Order());
}
