/*
 * Checks scenery through its visible results: where layers stand, where a cloud is drawn and which
 * object the pointer finds. Layers and pointer are tested in the static World, which is reset
 * around each test; the cloud is drawn straight into a DrawList, with the time passed in.
 */
using System.Numerics;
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
            // A layer follows the camera by 1 - move: 0 keeps up fully, 0.25 covers three quarters
            // of the way. Ending at 0 shows that no error adds up.
            Assert.Equal([x, x * 0.75f, 0], landscape.Children.Select(layer => layer.position.X));
        }
    }

    [Theory]
    [InlineData(0, 1200)]
    [InlineData(0.25f, 1225)]
    [InlineData(1, -1200)]
    public void A_cloud_that_leaves_on_one_side_returns_on_the_other(float seconds, float place)
    {
        var cloud = new Sprite
        {
            name = "cloud",
            texture = Texture.White,
            source = new(0, 0, 1, 1),
            size = new(20),
        };
        var sky = new SceneryLayerData
        {
            things =
            [
                new()
                {
                    sprite = cloud,
                    place = new(1200, 300),
                    drift = 100,
                },
            ],
        };
        var list = new DrawList { targetSize = new(4000) };
        // The cloud wraps at 1250 on either side, a span of 2500. After one second 1200 + 100 =
        // 1300 lies outside, so it appears at 1300 - 2500 = -1200.
        SceneryLayer.Draw(list, sky, Matrix3x2.CreateTranslation(2000, 0), seconds, null, 1250);
        var corners = list.vertices.Take(4).Select(v => v.position - new Vector2(2000, 0)).ToList();
        Assert.Equal(place, corners.Average(c => c.X), 0.1f);
        Assert.Equal(300, corners.Average(c => c.Y));
    }

    [Theory]
    [InlineData(1, 2)]
    [InlineData(2, 1)]
    public void The_nearer_of_two_things_is_pressed(float first, float second)
    {
        Scenes.Active.Add(new SceneObject("Camera", new Camera()));
        // The theory adds the depths in both orders, so the smaller depth must win, not the later
        // object.
        foreach (var depth in (float[])[first, second])
            Scenes.Active.Add(new SceneObject($"{depth}", new CircleShape { radius = 1 }) { localPosition = new(0, 0, depth) });
        Assert.Equal("1", Pointer.At(Screen.Size / 2, out _)!.name);
    }
}
