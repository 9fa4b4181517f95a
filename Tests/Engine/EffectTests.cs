/*
 * Checks what an Effect draws at a given moment and how an EffectPlayer takes one through its
 * start, loop and end. Make builds effects from data with plain sprites, so no asset has to be
 * loaded, and Middles draws into a fresh list and returns the sprites' positions. The first two
 * tests ask for moments directly; the last steps the world and listens to the player's events.
 */
using System.Numerics;
using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Engine;

public class EffectTests
{
    static readonly EffectMood mood = new("#FFFFFF", "#FFFFFF", "#FF0000", "#000000", "spark");

    static Effect Make(EffectData data) => new(data, mood, name => new()
            {
                name = name,
                texture = Texture.White,
                source = new(0, 0, 1, 1),
                size = new(10),
            });

    /// <summary>
    /// Draws with the origin at the middle of a 2000 by 2000 target and takes that offset off
    /// again. Corners 0 and 2 of a quad lie opposite each other, so their average is its centre,
    /// whatever its size or rotation.
    /// </summary>
    static List<Vector2> Middles(Effect effect, float time, float extra = 0, float? going = null)
    {
        var list = new DrawList { targetSize = new(2000) };
        effect.Draw(list, time, Matrix3x2.CreateTranslation(1000, 1000), null, extra, going);
        return
        [
            .. Enumerable
                .Range(0, list.Quads)
                .Select(q => (list.vertices[q * 4].position + list.vertices[q * 4 + 2].position) / 2 - new Vector2(1000)),
        ];
    }

    [Fact]
    public void Keys_move_a_sprite_and_properties_move_on_between_the_keys_that_name_them()
    {
        // The key at 1 names no x, so x runs straight from 0 at time 0 to 100 at time 2 and is 50
        // halfway. The key at 2 names no y, so y stays at 50. Past the duration of 2 nothing is
        // drawn.
        var effect = Make(
            new()
            {
                duration = 2,
                layers =
                [
                    new()
                    {
                        art = "star",
                        keys =
                        [
                            new()
                            {
                                t = 0,
                                x = 0,
                                y = 0,
                            },
                            new()
                            {
                                t = 1,
                                y = 50,
                                ease = "line",
                            },
                            new()
                            {
                                t = 2,
                                x = 100,
                                ease = "line",
                            },
                        ],
                    },
                ],
            }
        );
        // Recipes have y down, the world has y up.
        Assert.Equal(new Vector2(50, -50), Assert.Single(Middles(effect, 1)));
        Assert.Equal(new Vector2(100, -50), Assert.Single(Middles(effect, 2)));
        Assert.Empty(Middles(effect, 2.1f));
    }

    [Fact]
    public void Particles_depend_only_on_the_time_and_an_emitter_continues_through_a_loop()
    {
        var effect = Make(
            new()
            {
                duration = 1.5f,
                loop = [0.5f, 1],
                layers =
                [
                    new()
                    {
                        art = "spark",
                        rate = 10,
                        end = 1,
                        life = [0.4f],
                        speed = [100],
                        angle = [0, 360],
                        fade = [1, 1],
                    },
                ],
            }
        );
        // Directions are spread over the full circle, yet two separate draws of the same moment
        // must agree exactly.
        Assert.Equal(Middles(effect, 0.7f), Middles(effect, 0.7f));
        // Ten particles a second that live for 0.4 seconds leave four alive at once.
        Assert.Equal(4, Middles(effect, 0.79f).Count);
        // After a minute in the loop there are as many as before.
        Assert.InRange(Middles(effect, 0.6f, 59.1f, 60.05f).Count, 3, 5);
    }

    [Fact]
    public void A_status_stays_in_its_loop_until_it_leaves()
    {
        World.Reset();
        var effect = Make(
            new()
            {
                duration = 3,
                loop = [1, 2],
                effectFx = 0.5f,
                layers = [new() { art = "star", keys = [new() { t = 0 }, new() { t = 3 }] }],
            }
        );
        var root = Scenes.Active.Add(EffectPlayer.Create(effect));
        var player = root.Get<EffectPlayer>()!;
        List<string> heard = [];
        player.EffectFx += () => heard.Add("fx");
        player.Ended += () => heard.Add("ended");
        void Pass(float seconds)
        {
            // Steps of 0.1 seconds; the small threshold prevents an extra frame caused by float
            // rounding.
            for (var left = seconds; left > 0.001f; left -= 0.1f)
                World.Frame(0.1f);
        }
        // Without the loop the effect would be over after 3 seconds. It is still between 1 and 2,
        // and the event at 0.5 has come only once because the loop never goes back that far.
        Pass(7.5f);
        Assert.InRange(player.Moment, 1, 2);
        Assert.Equal(["fx"], heard);
        player.Leave();
        Pass(0.3f);
        player.Leave();
        Pass(0.2f);
        // Playing on from about 1.5 would give 2.0 after half a second. 2.5 shows that the first
        // Leave jumped to the loop's end at 2 and that the second did not set it back.
        Assert.Equal(2.5f, player.Moment, 2);
        Pass(0.7f);
        Assert.Equal(["fx", "ended"], heard);
        // The same status a second time, which ends before its loop has begun.
        player.Restart();
        Pass(5);
        Assert.InRange(player.Moment, 1, 2);
        player.Restart();
        Pass(0.3f);
        player.Leave();
        player.Leave();
        // Only 0.3 seconds have passed since the restart, yet leaving puts the moment at 2 without
        // waiting for a frame. The remaining second then leads to the end.
        Assert.Equal(2, player.Moment);
        Pass(1.1f);
        Assert.Equal("ended", heard[^1]);
        Assert.True(player.IsOver);
    }
}
