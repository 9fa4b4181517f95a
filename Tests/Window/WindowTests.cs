using Tarnwick.Engine;
using Tarnwick.Window;
using Xunit;

namespace Tarnwick.Tests.Window;

/// Sizes that only a real window has.
public sealed class WindowTests : IDisposable
{
    readonly VirtualDisplay display = VirtualDisplay.Open()
        ?? throw new InvalidOperationException("There is no display, and Xvfb is not installed");

    public WindowTests() => World.Reset();

    public void Dispose()
    {
        Engine.Screen.FullScreen = false;
        display.Dispose();
    }

    [Fact]
    public void A_window_has_its_old_size_again_after_a_game_that_filled_the_screen()
    {
        var place = Path.GetTempFileName();
        foreach (var fillsScreen in (bool[])[false, true])
        {
            using var window = new GameWindow("test", 640, 360, hidden: true, place);
            Engine.Screen.FullScreen = fillsScreen;
            window.Frame(0);
            Assert.Equal(fillsScreen, GameWindow.IsFullScreen);
        }
        Assert.EndsWith(" 640 360", File.ReadAllText(place));
        File.Delete(place);
    }
}
