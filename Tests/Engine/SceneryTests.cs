using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Engine;

public sealed class SceneryTests : IDisposable
{
    public SceneryTests() => World.Reset();

    public void Dispose() => World.Reset();

    [Fact]
    public void Distant_layers_stay_behind_the_camera_and_come_back_with_it()
    {
        var camera = Scenes.Active.Add(new SceneObject("Camera", new Camera()));
        var landscape = Landscape.Create(
            new()
            {
                name = "dunes",
                layers = [new() { name = "sky", move = 0 }, new() { name = "hills", move = 0.25f }, new() { name = "ground" }],
            },
            null
        );
        landscape.Add(Parallax.Of(landscape));
        Scenes.Active.Add(landscape);
        foreach (var x in (float[])[1, 3, 4, 0])
        {
            camera.position = new(x, 0, 0);
            World.Frame(0.1f);
            Assert.Equal([x, x * 0.75f, 0], landscape.Children.Select(layer => layer.position.X));
        }
    }

    [Theory]
    [InlineData(1, 2)]
    [InlineData(2, 1)]
    public void The_nearer_of_two_things_is_pressed(float first, float second)
    {
        Scenes.Active.Add(new SceneObject("Camera", new Camera()));
        foreach (var depth in (float[])[first, second])
            Scenes.Active.Add(new SceneObject($"{depth}", new CircleShape { radius = 1 }) { localPosition = new(0, 0, depth) });
        Assert.Equal("1", Pointer.At(Screen.Size / 2, out _)!.name);
    }
}
