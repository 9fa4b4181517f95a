/*
 * Checks the place file in which a GameWindow keeps its position and size, as "x y width height".
 * Each test opens a window with such a file, runs a frame, closes the window and reads the file
 * again.
 */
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
        // Full screen is static and would otherwise carry over into the next test.
        Engine.Screen.FullScreen = false;
        display.Dispose();
    }

    [Fact]
    public void A_window_has_its_old_size_again_after_a_game_that_filled_the_screen()
    {
        var place = Path.GetTempFileName();
        // The plain window comes first and stores its size. The one that fills the screen must
        // then leave 640 360 in the file.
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

    /// A monitor may be gone, and another program may have damaged the file. The folder of a first start does not exist yet.
    [Theory]
    [InlineData("5000 5000 500 300", " 500 300")]
    [InlineData("10 20 500 300", "10 20 500 300")]
    [InlineData("10 20 -1 300", " 640 360")]
    [InlineData("nonsense", " 640 360")]
    [InlineData(null, " 640 360")]
    public void A_window_opens_where_it_can_be_seen(string? stored, string kept)
    {
        var folder = Directory.CreateTempSubdirectory("tarnwick-test").FullName;
        // Without a stored text the path leads through a folder that is missing, which the window
        // has to create.
        var place = Path.Combine(folder, stored == null ? "new/window" : "window");
        if (stored != null)
            File.WriteAllText(place, stored);
        using (var window = new GameWindow("test", 640, 360, hidden: true, place))
            window.Frame(0);
        var now = File.ReadAllText(place);
        Assert.EndsWith(kept, now);
        // The position 5000 5000 must have been replaced, while its size of 500 300 is kept.
        Assert.All(now.Split(' ')[..2], n => Assert.InRange(int.Parse(n), 0, 4000));
        Directory.Delete(folder, true);
    }
}
