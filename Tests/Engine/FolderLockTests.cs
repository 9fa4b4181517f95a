using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Engine;

public sealed class FolderLockTests
{
    [Fact]
    public void A_folder_belongs_to_one_program_until_that_ends()
    {
        var folder = Directory.CreateTempSubdirectory("tarnwick-lock").FullName;
        // The file of a program that was killed.
        File.WriteAllText(Path.Combine(folder, "lock"), "");
        using (var first = new FolderLock(folder))
        using (var second = new FolderLock(folder))
        {
            Assert.Equal((false, true), (first.IsTaken, second.IsTaken));
            using var heard = new ManualResetEventSlim();
            first.Wanted += heard.Set;
            second.Knock();
            Assert.True(heard.Wait(TimeSpan.FromMinutes(1)));
        }
        using (var third = new FolderLock(folder))
            Assert.False(third.IsTaken);
        // No folder can be created there, but no other program uses it.
        using (var none = new FolderLock(Path.Combine(folder, "lock", "player")))
            Assert.False(none.IsTaken);
        Directory.Delete(folder, true);
    }

    /// A game that was closed needs a moment to save everything. If it is opened again meanwhile, it must not say that it is open already.
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task The_next_program_waits_for_one_that_is_ending(bool continues)
    {
        var folder = Directory.CreateTempSubdirectory("tarnwick-lock").FullName;
        using (var first = new FolderLock(folder))
        {
            first.Wanted += continues ? first.Answer : first.Dispose;
            var next = Task.Run(() => FolderLock.Await(folder, TimeSpan.FromDays(1)));
            using var second = await next.WaitAsync(TimeSpan.FromMinutes(1));
            Assert.Equal(continues, second.IsTaken);
        }
        Directory.Delete(folder, true);
    }
}
