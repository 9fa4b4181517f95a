/*
 * Plays one cinematic by passing time and reads from the scene where its objects stand and whether
 * its timeline has ended. Move lets FilmMove.Start read the written move, then adds when it
 * starts, how long it lasts and whose it is. The last test gives Start words that it must refuse.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Story;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.Story;

/// How the moves of a cinematic are written and read.
public sealed class FilmTests : WidgetFixture
{
    static FilmMove Move(float at, float length, string who, string how)
    {
        var move = FilmMove.Start(how);
        move.at = at;
        move.length = length;
        move.who = who;
        return move;
    }

    [Fact]
    public void Objects_move_one_after_the_other_and_the_timeline_ends_with_the_last()
    {
        var film = new CinematicData
        {
            things = new()
            {
                ["Lamp"] = new()
                {
                    places =
                    [
                        [100, 200],
                        [300, 200],
                    ],
                    starts = "a0",
                },
            },
            timelines = new() { ["Lamps"] = [Move(0.5f, 1, "Lamp*", "x800 y450 line each0.5")] },
        };
        var stage = FilmStage.Create(film, new());
        root.Add(stage);
        var timeline = World.Find("Lamps")!.Need<Timeline>();
        var hasEnded = false;
        timeline.Stopped += () => hasEnded = true;
        timeline.Play();

        // Places are written in pixels and turned around the centre (800, 450), 100 to a unit, so
        // 100, 200 becomes -7, 2.5. Lamp1 moves from 0.5 to 1.5 and Lamp2, because of each0.5,
        // from 1 to 2. The checks fall at 0.4, 1.6 and 2.2.
        Pass(0.4f);
        Assert.Equal((-7, 2.5f), Place("Lamp1"));
        Pass(1.2f);
        Assert.Equal((0, 0), Place("Lamp1"));
        Assert.InRange(Place("Lamp2").X, -4.9f, -0.1f);
        Assert.False(hasEnded);
        Pass(0.6f);
        Assert.Equal((0, 0), Place("Lamp2"));
        Assert.True(hasEnded);

        static (float X, float Y) Place(string name) =>
            World.Find(name)!.localPosition is var at ? (MathF.Round(at.X, 3), MathF.Round(at.Y, 3)) : default;
    }

    [Theory]
    [InlineData("x")]
    [InlineData("q5")]
    [InlineData("backwards")]
    [InlineData("colour:red")]
    public void An_unknown_move_throws(string how) => Assert.ThrowsAny<Exception>(() => FilmMove.Start(how));
}
