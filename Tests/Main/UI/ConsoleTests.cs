/*
 * Writes more to the log than the console window keeps, and checks what it shows, where it is
 * scrolled to and what it copies.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Developer;
using Tarnwick.Main.UI;
using Tarnwick.Tests.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.UI;

public sealed class ConsoleTests : WidgetFixture
{
    [Fact]
    public void The_drawer_shows_the_last_hundred_lines_once_it_is_open()
    {
        var window = new ConsoleLogWindow(Skin.Middle(800, 200));
        root.Add(new SceneObject("Screen", new Canvas()) { window.owner });
        for (var i = 0; i < 150; i++)
            Log.Info($"line {i}");
        Pass(0.1f);
        Assert.Equal("", window.textMesh.text);
        window.Enable();
        Pass(0.1f);
        Assert.Equal(Enumerable.Range(50, 100).Select(i => $"line {i}"), window.textMesh.text.Split('\n'));
        Assert.Equal(0, window.scrollRect.normalizedPosition.Y, 0.01f);
        window.CopyText();
        Assert.Equal(window.textMesh.text, Input.ReadClipboard());

        // A single line can be too long as well: of 6000 signs, 5000 are left.
        Log.Info(new string('x', 6000));
        Pass(0.1f);
        Assert.Equal(5000, window.textMesh.text.Length);
    }
}
