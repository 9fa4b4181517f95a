using Xunit;

namespace Tarnwick.Tests.Main.Core;

/// A text file with what a test should see, which is written by the test itself.
static class Book
{
    public static void Compare(string file, string difference, IReadOnlyList<string> now)
    {
        if (!File.Exists(file))
        {
            File.WriteAllLines(file, now);
            Assert.Fail($"{file} is new. Please read it.");
        }
        var before = File.ReadAllLines(file);
        string[] changes = [.. before.Except(now).Select(l => "- " + l), .. now.Except(before).Select(l => "+ " + l)];
        Assert.True(
            changes.Length == 0,
            $"{difference} from {Path.GetFileName(file)}. If they should, delete it, and this test writes it anew:\n{string.Join('\n', changes)}"
        );
        Assert.Equal(before, now);
    }
}
