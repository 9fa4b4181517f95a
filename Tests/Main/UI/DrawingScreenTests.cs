/*
 * Covers the drawn screens that stand before the game: the message of a failed start, and the
 * hand-over of texts to the game.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Start;
using Tarnwick.Records.Core;
using Tarnwick.Tests.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.UI;

public sealed class DrawingScreenTests : WidgetFixture
{
    [Fact]
    public void A_game_that_cannot_start_tells_why_and_ends_with_a_press()
    {
        foreach (var reason in new[] { "START_FAILED_FOLDER", "START_FAILED_TWICE" })
        {
            var told = FailedStart.Show(new(reason, "/home"));
            Pass(0.1f);
            Assert.Contains(told, new Robot().Texts);
        }
        // Telling the reason must not end the program by itself. Only the press does, and it may
        // land anywhere, here in the middle.
        Assert.False(World.IsQuitting);
        new Robot().Press(Screen.Size / 2);
        Assert.True(World.IsQuitting);
    }

    [Fact]
    public void The_game_can_bring_its_own_texts_after_the_drawing()
    {
        var screen = new DrawingScreen();
        Pass(0.1f);
        screen.Show(0.5f);
        screen.Leave();
        // The game brings a second TextProvider. It must survive and become the instance, which
        // needs the drawing to have given up its own in Leave.
        var game = new SceneObject("Game", new TextProvider { defaultLoca = StartTexts.Read() });
        Scenes.Active.Add(game);
        Pass(0.1f);
        Assert.True(game.IsAlive());
        Assert.Same(game, TextProvider.instance!.owner);
    }
}
