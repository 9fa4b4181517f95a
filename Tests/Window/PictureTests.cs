using Tarnwick.Engine;
using Tarnwick.Window;
using Xunit;

namespace Tarnwick.Tests.Window;

/// Whether the graphics card shows what the engine has put together. All else that a window does is played by the scripts of `Tests/Play`.
public sealed class PictureTests
{
    [Fact]
    public void Colours_places_and_masks_arrive_on_the_screen()
    {
        using var display = VirtualDisplay.Open();
        Assert.True(display != null, "There is no display, and Xvfb is not installed");
        World.Reset();
        using var window = new GameWindow("test", 320, 180, hidden: true);
        // Red and green above, blue and a white that is half clear below.
        var four = new Texture("four", 2, 2, [255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 128, 128, 128, 128]) { Smooth = false };
        var sprite = new Sprite
        {
            name = "four",
            texture = four,
            source = new(0, 0, 2, 2),
            size = new(2, 2),
        };
        var canvas = new SceneObject("Canvas", new Canvas())
        {
            new SceneObject("Ground", RectTransform.Fill(), new Image { color = Color.Hex("#000080") }),
            new SceneObject("Four", RectTransform.Fill(), new Image { sprite = sprite }),
            // A black box that is larger than its window in the middle.
            new SceneObject("Mask", RectTransform.At(0, 0, 400, 400), new RectMask())
            {
                new SceneObject("Box", RectTransform.At(0, 0, 1600, 200), new Image { color = Color.Black }),
            },
        };
        Scenes.Active.Add(canvas);
        World.Frame(0);
        window.Draw();

        var (width, height, pixels) = window.Capture();
        Assert.Equal((320, 180), (width, height));
        string At(int x, int y) => Convert.ToHexString(pixels, (y * width + x) * 4, 3);
        Assert.Equal(("FF0000", "00FF00", "0000FF"), (At(10, 10), At(310, 10), At(10, 170)));
        Assert.Equal("8080C0", At(310, 170));
        Assert.Equal(("000000", "FF0000", "00FF00"), (At(160, 90), At(110, 85), At(165, 60)));
    }
}
