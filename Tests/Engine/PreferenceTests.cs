using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Engine;

public sealed class PreferenceTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("preferences").FullName;

    /// The preferences contain the key to the player's account, so losing them would lose the story.
    [Theory]
    [InlineData("")]
    [InlineData(".key")]
    public void A_damaged_file_is_replaced_by_its_copy(string end)
    {
        var file = Path.Combine(folder, "preferences.json");
        Preferences.Open(file);
        var secret = Preferences.Secret;
        Preferences.Set("identity", "me");
        Preferences.Save();
        Preferences.Set("volume", 3);
        Preferences.Save();
        File.WriteAllText(file + end, "{\"broken");
        // The program may be killed after the first time.
        for (var start = 0; start < 2; start++)
        {
            Preferences.Open(file);
            Assert.Equal(("me", secret), (Preferences.GetText("identity"), Preferences.Secret));
        }
    }

    public void Dispose()
    {
        Preferences.Close();
        Directory.Delete(folder, true);
    }
}
