/*
 * Checks that an additive loader loads its scenes in order, and removes all of them again. Each
 * scene is registered with a builder that notes when it runs.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Tests.Client;
using Xunit;

namespace Tarnwick.Tests.Main.Core;

public sealed class ExtraSceneTests : CoreFixture
{
    [Fact]
    public void Scenes_come_one_after_the_other_and_all_go_again()
    {
        var loader = new AdditiveSceneLoader();
        root.Add(loader);
        List<SceneField> wanted = [new("first"), new("second"), new("third")];
        List<string> begun = [];
        foreach (var scene in wanted)
            Scenes.Register(scene, () =>
            {
                begun.Add(scene);
                return [new SceneObject(scene)];
            });
        // The loader empties its own list while loading, so the test keeps another.
        loader.scenes.AddRange(wanted);
        loader.LoadAll();
        // A second call must not load anything twice.
        loader.LoadAll();
        Pass(1);
        Assert.Equal(["first", "second", "third"], begun);
        Assert.Empty(loader.scenes);
        Assert.True(wanted.TrueForAll(loader.IsLoaded));

        loader.UnloadAll();
        Pass(1);
        Assert.DoesNotContain(wanted, loader.IsLoaded);
        Assert.Null(Scenes.Find("second"));
    }
}
