/*
 * Checks which content tag DLCManager chooses from a map of keys, judged by the last line it logs.
 * Each case lists its keys from the most to the least specific, and the first one that fits must
 * win.
 */
using Tarnwick.Client;
using Xunit;

namespace Tarnwick.Tests.Client.Core;

public sealed class ContentRevisionTests : CoreFixture
{
    /// A server can have content for a platform, for a version, and for all of its corrections.
    [Theory]
    [InlineData("A-exact", "android-1.0.0", "1.0.0", "android-1.0", "1.0")]
    [InlineData("A-exact", "1.0.0", "android-1.0", "1.0")]
    [InlineData("A-exact", "android-1.0", "1.0")]
    [InlineData("A-exact", "1.0")]
    [InlineData("A-general", "2.0")]
    public void The_most_specific_content_is_used(string expected, params string[] keys)
    {
        var content = new DLCManager();
        root.Add(content);
        Assert.Equal(
            ("android", "1.0.0", "1.0"),
            (Versioning.GetPlatform(), Versioning.GetGameVersion(), Versioning.GetGameVersionWithoutPatch())
        );
        // The first key gets A-exact and the others A-other1, A-other2 and so on, so a wrong
        // choice tells which key was taken. The key 2.0 does not fit version 1.0, so dlcTag is
        // used.
        content.GetActiveRevisionFromAppEnvInfo(
            new()
            {
                dlcTag = "A-general",
                DlcTags = keys.Select((key, i) => (key, i)).ToDictionary(k => k.key, k => k.i == 0 ? "A-exact" : $"A-other{k.i}"),
            }
        );
        Assert.Equal($"dlcNextRevisionTag set to {expected}", Logged[^1]);
    }
}
