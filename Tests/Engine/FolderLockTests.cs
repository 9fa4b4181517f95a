using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Engine;

public sealed class FolderLockTests
{
    [Fact]
    public void A_folder_belongs_to_one_program_until_that_ends()
    {
        var folder = Directory.CreateTempSubdirectory("tarnwick-lock").FullName;
        // One that was killed left its file behind.
        File.WriteAllText(Path.Combine(folder, "lock"), "");
        using (var first = new FolderLock(folder))
        using (var second = new FolderLock(folder))
            Assert.Equal((false, true), (first.IsTaken, second.IsTaken));
        using (var third = new FolderLock(folder))
            Assert.False(third.IsTaken);
        // No folder can be made there, but nobody has it either.
        using (var none = new FolderLock(Path.Combine(folder, "lock", "player")))
            Assert.False(none.IsTaken);
        Directory.Delete(folder, true);
    }
}
