using Tarnwick.Content.Builder.World;
using Tarnwick.Records;
using Tarnwick.Server;
using Tarnwick.Tests.Client;
using Xunit;

namespace Tarnwick.Tests.Server;

/// The published world, built once for all tests. The content tests check that it has no faults.
static class RealWorld
{
    static readonly Lazy<byte[]> catalogue = new(() =>
    {
        var (built, errors) = WorldBuilder.Build(Path.GetFullPath("../../../../../Content/World", AppContext.BaseDirectory));
        Assert.True(built.Length > 0, string.Join('\n', errors));
        return built;
    });

    public static void Publish(string folder) => SmallWorld.Publish(folder, "4ea14ea14ea1", catalogue.Value);

    /// For questions that no call asks: the records of this thread then find each other in the server's content, as during a call.
    public static Services WithContent(this Services services)
    {
        GameDataManager.Current = services.World.Catalogue;
        return services;
    }
}
