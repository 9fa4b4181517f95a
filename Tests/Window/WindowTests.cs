using System.Runtime.InteropServices;
using Raylib_cs;
using Tarnwick.Engine;
using Tarnwick.Window;
using Xunit;
using Button = Tarnwick.Engine.Button;
using Image = Tarnwick.Engine.Image;

namespace Tarnwick.Tests.Window;

/// Keys and sizes that only a real window has.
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

    /// As if the player had pressed or released it since the last frame.
    static void Move(KeyboardKey key, bool isDown) =>
        Raylib.PlayAutomationEvent(MemoryMarshal.Cast<int, AutomationEvent>([0, isDown ? 2 : 1, (int)key, 0, 0, 0])[0]);

    [Fact]
    public void Alt_and_Enter_fill_the_screen_and_press_no_button()
    {
        using var window = new GameWindow("test", 640, 360, hidden: true);
        var presses = 0;
        Scenes.Active.Add(
            new SceneObject("Canvas", new Canvas())
            {
                new SceneObject("Main", RectTransform.Fill(), new Image(), new Button(() => presses++) { isMain = true }),
            }
        );
        foreach (var withAlt in (bool[])[false, true])
        {
            Move(KeyboardKey.LeftAlt, withAlt);
            Move(KeyboardKey.Enter, true);
            window.Frame(0.1f);
            Assert.Equal((withAlt, 1), (Engine.Screen.FullScreen, presses));
            Move(KeyboardKey.Enter, false);
            window.Frame(0.1f);
        }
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
