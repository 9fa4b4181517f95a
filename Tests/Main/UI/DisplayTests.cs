/*
 * Checks that IsSlow needs both a single processor and little memory; two processors or 8000 of
 * memory are enough to escape it.
 */
using Tarnwick.Main.UI;
using Xunit;

namespace Tarnwick.Tests.Main.UI;

public sealed class DisplayTests
{
    [Theory]
    [InlineData(1, 1000, true)]
    [InlineData(1, 8000, false)]
    [InlineData(2, 1000, false)]
    [InlineData(16, 32000, false)]
    public void Only_a_weak_machine_begins_with_a_lower_resolution(int processors, int memory, bool isSlow) =>
        Assert.Equal(isSlow, new GameResolutionUpdater().IsSlow(processors, memory));
}
