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
    public void Only_a_machine_that_is_weak_in_everything_begins_with_fewer_lines(int processors, int memory, bool isSlow) =>
        Assert.Equal(isSlow, new GameResolutionUpdater().IsSlow(processors, memory));
}
