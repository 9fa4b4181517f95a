using System.Text.Json.Nodes;
using Tarnwick.Engine;
using Tarnwick.Server.Accounts;
using Xunit;

namespace Tarnwick.Tests.Server;

public sealed class StoredAccountTests
{
    /// The file is an account of the first version. New values may be added to it, but none may be lost or changed.
    [Fact]
    public void An_account_of_the_first_version_is_read_completely()
    {
        var text = File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "stored-account.json"));
        var read = JsonNode.Parse(Json.WriteBytes(Json.Read<StoredAccount>(text)));
        Assert.Empty(Lost(JsonNode.Parse(text), read, ""));
    }

    /// The battles of a hero once stood twice, also as "battlePlayed", which is still there.
    internal static IEnumerable<string> Lost(JsonNode? old, JsonNode? now, string place) =>
        (old, now) switch
        {
            (JsonObject a, JsonObject b) => a.Where(p => p.Key != "battleCount")
                .SelectMany(p => Lost(p.Value, b[p.Key], $"{place}/{p.Key}")),
            (JsonArray a, JsonArray b) when a.Count == b.Count => a.Zip(b).SelectMany((p, i) => Lost(p.First, p.Second, $"{place}/{i}")),
            _ => JsonNode.DeepEquals(old, now) ? [] : [$"{place}: {old} became {now}"],
        };
}
