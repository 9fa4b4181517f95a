using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Engine;

public sealed class PreferenceTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("preferences").FullName;

    /// The preferences contain the key to the player's account, so losing them would lose the story.
    [Theory]
    [InlineData("", "{\"broken")]
    [InlineData("", null)]
    [InlineData(".key", "{\"broken")]
    public void A_damaged_or_missing_file_is_replaced_by_its_copy(string end, string? left)
    {
        var file = Path.Combine(folder, "preferences.json");
        Preferences.Open(file);
        var secret = Preferences.Secret;
        Preferences.Set("identity", "me");
        Preferences.Save();
        Preferences.Set("volume", 3);
        Preferences.Save();
        File.Delete(file + end);
        if (left != null)
            File.WriteAllText(file + end, left);
        // The program may be killed after the first time.
        for (var start = 0; start < 2; start++)
        {
            Preferences.Open(file);
            Assert.Equal(("me", secret), (Preferences.GetText("identity"), Preferences.Secret));
        }
    }

    /// Otherwise the game would send them to the server, which refuses them.
    [Fact]
    public void Values_that_nobody_can_decode_any_more_are_set_aside()
    {
        var file = Path.Combine(folder, "preferences.json");
        Preferences.Open(file);
        Preferences.Set("identity", "me");
        Preferences.Save();
        File.Delete(file + ".key");
        File.Delete(file + ".key.copy");
        Preferences.Open(file);
        Assert.False(Preferences.Has("identity"));
        Assert.Contains("me", File.ReadAllText(file + ".damaged"));
    }

    public void Dispose()
    {
        Preferences.Close();
        Directory.Delete(folder, true);
    }
}
