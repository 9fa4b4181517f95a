using System.Numerics;
using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Engine;

/// What the keys reach that belong to no control in particular.
public sealed class InterfaceFocusTests : InterfaceTests
{
    readonly List<string> calls = [];

    SceneObject Add(string name, float x, float y = 300, Action<Button>? mark = null)
    {
        var button = new Button(() => calls.Add(name));
        mark?.Invoke(button);
        var box = Box(name, x, y, 100, 60, button);
        canvas.Add(box);
        return box;
    }

    [Fact]
    public void Enter_presses_the_main_button_of_a_screen_and_never_the_way_out()
    {
        canvas.Add(Box("Paper", 0, 0, 1600, 900));
        Add("back", -600, mark: b => b.isWayOut = true);
        player.Press(Key.Enter).Press(new Vector2(5, 5));
        Assert.Empty(calls);
        Add("other", 0);
        var play = Add("play", 300, mark: b => b.isMain = true);
        // The space bar only presses what the player has chosen.
        player.Press(Key.Space);
        Assert.Empty(calls);
        player.Press(Key.Enter);
        Assert.Equal(["play"], calls);
        player.Press(Key.Tab);
        Assert.Same(play, Focus.Current!.owner);
        play.Destroy();
        player.Press(new Vector2(5, 5)).Press(Key.Tab).Press(Key.Space);
        Assert.Equal(["play", "other"], calls);
    }

    [Fact]
    public void Arrows_scroll_a_text_in_which_there_is_nothing_to_press()
    {
        var text = Box("Text", 0, 0, 300, 2000);
        text.rect!.pivot = new(0.5f, 1);
        var view = new ScrollView { content = text.rect };
        var window = Box("Window", 0, -100, 300, 400, view, new RectMask());
        window.Add(text);
        canvas.Add(window);
        Add("close", 0);
        view.verticalNormalizedPosition = 1;
        player.Press(Key.Tab).Press(Key.Down).Wait(1);
        Assert.InRange(view.verticalNormalizedPosition, 0.7f, 0.9f);
        player.Press(Key.Space);
        Assert.Equal(["close"], calls);
    }
}
