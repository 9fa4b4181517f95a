/*
 * Checks the timing of curves, tweens, sequences, flights, clips, timelines and particles with
 * frames made by hand, so no test waits for real time. Most motions hang on one owner in the
 * active scene and are moved by Pass, which calls World.Frame. Most particle tests bypass the
 * scene and call Advance themselves, then count particles or measure the quads drawn.
 */
using System.Numerics;
using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Engine;

public class AnimationTests
{
    sealed class Owner : Component;

    readonly Owner owner = new();

    /// <summary>
    /// The test framework makes a new instance for each case, so this runs before each of them.
    /// World, Scenes and Clock are shared, and tests leave motions behind or stop the clock, so
    /// they depend on this fresh start.
    /// </summary>
    public AnimationTests()
    {
        World.Reset();
        Scenes.Active.Add(new("Owner", owner));
    }

    static void Pass(float seconds, float step = 0.05f)
    {
        // The last frame takes only what is left: 0.3 seconds in steps of 0.04 are seven full
        // frames and one of 0.02. The small bound keeps rounding errors from adding a nearly empty
        // frame.
        for (var left = seconds; left > 1e-4f; left -= step)
            World.Frame(Math.Min(step, left));
    }

    [Theory]
    [InlineData(-1, 2)] // before the first key
    [InlineData(0, 2)]
    [InlineData(0.5f, 3)]
    [InlineData(1, 4)]
    [InlineData(9, 4)] // after the last one
    public void A_curve_keeps_its_end_values(float time, float value) => Assert.Equal(value, new Curve((0, 2), (1, 4)).At(time), 4);

    [Fact]
    public void A_soft_curve_never_swings_beyond_its_points()
    {
        // The steep rise to 0.9 followed by a nearly flat stretch is where a smooth curve that
        // carries its slope on would overshoot 1. The tiny margin in the check allows for
        // rounding.
        var curve = new Curve((0, 0), (0.1f, 0.9f), (0.5f, 1), (1, 1));
        for (var time = 0f; time <= 1; time += 0.01f)
            Assert.InRange(curve.At(time), 0, 1.00001f);
    }

    [Fact]
    public void A_tween_reaches_its_exact_end_and_reports_it_once()
    {
        List<float> values = [];
        var ended = 0;
        // Frames of 0.04 give 14 and 18; the third would be at 0.12, past the end, and must
        // deliver exactly 20. The remaining frames must add neither a value nor a second ending.
        _ = new Tween(owner, 10, 20, 0.1f, values.Add) { completed = () => ended++ };
        Pass(0.3f, 0.04f);
        Assert.Equal([14, 18, 20], values.Select(v => MathF.Round(v)));
        Assert.Equal(20, values[^1]);
        Assert.Equal(1, ended);
    }

    [Fact]
    public void A_tween_stops_when_it_is_killed_or_its_owner_is_destroyed()
    {
        float killed = 0,
            orphan = 0;
        var words = new List<string>();
        var first = new Tween(owner, 0, 1, 1, v => killed = v)
        {
            completed = () => words.Add("completed"),
            killed = () => words.Add("killed"),
        };
        _ = new Tween(owner, 0, 1, 1, v => orphan = v) { completed = () => words.Add("orphan"), killed = () => words.Add("orphan") };
        Pass(0.5f);
        // The second Kill must be silent, as the single "killed" in the list shows. Killing leaves
        // the value where it was and does not count as completion.
        first.Kill();
        first.Kill();
        Assert.Equal(0.5f, killed, 3);
        // The inner owner is the scene object that holds the component. Destroying it stops the
        // tween without calling either of its callbacks.
        owner.owner.Destroy();
        Pass(2);
        Assert.Equal(0.5f, orphan, 3);
        Assert.Equal(["killed"], words);
    }

    [Fact]
    public void Remaining_time_passes_on_within_a_sequence()
    {
        float value = 0;
        var called = false;
        // Of the single frame of 0.2 the wait uses 0.1, the call takes no time, and the tween gets
        // the other 0.1. Were the rest dropped at each step, the value would still be 0.
        _ = new Sequence(owner) { 0.1f, () => called = true, new Tween(owner, 0, 1, 1, v => value = v) };
        World.Frame(0.2f);
        Assert.True(called);
        Assert.Equal(0.1f, value, 3);
    }

    [Fact]
    public void A_sequence_can_be_completed_or_killed_at_any_moment()
    {
        List<string> heard = [];
        var value = 0f;
        Sequence Make(string name) =>
            new(owner)
            {
                new Tween(owner, 0, 1, 1, v => value = v) { killed = () => heard.Add(name + " stops") },
                () => heard.Add(name + " goes on"),
                new Tween(owner, 1, 5, 1, v => value = v),
            };
        // Both sequences write to the same value, so a second one that survived its Kill would
        // overwrite the 5 during the last three seconds.
        var (first, second) = (Make("first"), Make("second"));
        first.completed = () => heard.Add("first ends");
        Pass(0.5f);
        // Completing halfway through the first tween still runs the call in the middle and jumps
        // to the end of the last tween. The first tween counts as finished, so "first stops" is
        // not heard, and a repeated Complete changes nothing.
        first.Complete();
        first.Complete();
        Assert.Equal(5, value);
        second.Kill();
        Pass(3);
        Assert.Equal((5, "first goes on, first ends, second stops"), (value, string.Join(", ", heard)));
    }

    [Fact]
    public void Only_motions_of_the_interface_go_on_during_a_pause_and_none_outlives_what_it_moves()
    {
        var (game, menu, ended) = (0f, 0f, false);
        _ = new Tween(owner, 0, 1, 1, v => game = v);
        _ = new Tween(owner, 0, 1, 1, v => menu = v) { unscaled = true };
        var coin = Scenes.Active.Add(new SceneObject("Coin"));
        _ = new Flight(owner, coin, new(1, 0), 1) { unscaled = true, completed = () => ended = true };
        // Scaled time stands still from here, so the first tween stays at 0 while the unscaled
        // ones run on.
        Clock.Scale = 0;
        Pass(0.5f);
        // The flight is halfway through its second when its coin disappears. It must end without
        // reporting completion, although its owner is still there.
        coin.Destroy();
        Pass(1);
        Assert.Equal((0, 1, false), (game, menu, ended));
    }

    [Fact]
    public void Back_and_forth_goes_on_for_ever_and_can_pause()
    {
        float value = 0;
        var tween = new Tween(owner, 0, 1, 1, v => value = v) { loops = -1, backAndForth = true };
        // A round trip takes 2 seconds, so 50 of them fill 100. Of the remaining 1.25, one second
        // goes forward and 0.25 back, which leaves 0.75.
        Pass(101.25f);
        Assert.Equal(0.75f, value, 2);
        tween.paused = true;
        Pass(0.5f);
        Assert.Equal(0.75f, value, 2);
    }

    /// <summary>
    /// Four loops mean four runs in all. After 1.25 seconds the second run is a quarter done: 0.25
    /// when it starts over, 0.75 when it goes back. After 2.25 the third run goes forward again in
    /// both modes.
    /// </summary>
    [Theory]
    [InlineData(false, 1.25f, 0.25f)]
    [InlineData(true, 1.25f, 0.75f)]
    [InlineData(true, 2.25f, 0.25f)]
    [InlineData(false, 9, 1)]
    [InlineData(true, 9, 0)] // the last of four runs goes back
    public void A_motion_can_be_repeated(bool backAndForth, float seconds, float value)
    {
        // Starts at a value that no run delivers, so a tween that never reports cannot pass.
        float now = -1;
        _ = new Tween(owner, 0, 1, 1, v => now = v) { loops = 4, backAndForth = backAndForth };
        Pass(seconds);
        Assert.Equal(value, now, 2);
    }

    [Fact]
    public void A_shake_restores_the_position_even_when_it_is_stopped()
    {
        var thing = new SceneObject("Thing") { localPosition = new(3, 4, 0) };
        Scenes.Active.Add(thing);
        var shake = Tween.Shake(owner, thing, new(0, 0.15f), 8, 0.5f);
        Pass(0.07f, 0.01f);
        Assert.NotEqual(4, thing.localPosition.Y);
        // Someone else moves the thing during the shake. Stopping may take back only the shake's
        // own offset, so X ends at 3 + 1 = 4 instead of at its old 3.
        thing.localPosition += new Vector3(1, 0, 0);
        shake.Kill();
        Assert.Equal(4, thing.localPosition.X, 4);
        Assert.Equal(4, thing.localPosition.Y, 4);
    }

    [Fact]
    public void A_flight_arrives_in_time_although_its_goal_moves_in_every_frame()
    {
        var thing = new SceneObject("Coin");
        Scenes.Active.Add(thing);
        var flight = new Flight(owner, thing, new(10, 0), 20) { ease = Ease.InSine };
        var goal = new Vector2(10, 0);
        // A flight of 10 units at a speed of 20 takes about 0.5 seconds, and 40 frames of 0.02
        // allow 0.8. Turning to a new goal must not start the flight afresh, or it would not
        // arrive within them.
        for (var frame = 0; frame < 40 && !flight.IsDone; frame++)
        {
            World.Frame(0.02f);
            flight.Aim(goal += new Vector2(0, 0.05f));
        }
        Assert.True(flight.IsDone);
        Assert.Equal(goal.X, thing.position.X, 1);
        // The goal moves once more after the frame of arrival, so the thing may be a step of 0.05
        // behind. The tolerance covers two such steps.
        Assert.Equal(goal.Y, thing.position.Y, 0.11f);
    }

    [Theory]
    [InlineData(0.01f)]
    [InlineData(0.1f)]
    public void Following_softly_depends_on_time_not_on_frames(float step)
    {
        float value = 0,
            velocity = 0;
        // Two steps of 0.1 must lead to the same value as twenty of 0.01. The velocity is handed
        // from call to call, and the small bound prevents an extra step caused by rounding.
        for (var time = 0f; time < 0.2f - 1e-4f; time += step)
            value = Smooth.Follow(value, 1, ref velocity, 0.35f, step);
        Assert.Equal(0.317f, value, 2);
        // Even the short steps add up to 2 seconds here, enough to settle at the goal without ever
        // passing it.
        for (var i = 0; i < 200; i++)
            Assert.True((value = Smooth.Follow(value, 1, ref velocity, 0.35f, step)) <= 1);
        Assert.Equal(1, value, 3);
    }

    [Fact]
    public void A_clip_player_raises_skipped_events()
    {
        List<string> heard = [];
        // The events are listed out of order on purpose of the check: they must be heard by time,
        // and one exactly at the end must not be lost.
        var player = new ClipPlayer { clips = [new("upgrade", 2) { events = [new("late", 1.5f), new("early", 0.5f), new("end", 2)] }] };
        player.Event += e => heard.Add(e.name);
        player.Finished += clip => heard.Add("finished " + clip.Name);
        owner.owner.Add(player);
        player.Play();
        Pass(0.6f);
        // At 0.6 only "early" has been heard. Skipping must still deliver the other two before the
        // finish, and the frames after it must not repeat anything.
        player.SkipToEnd();
        Pass(3);
        string[] all = ["early", "late", "end", "finished upgrade"];
        Assert.Equal(all, heard);
        player.Play();
        Pass(3);
        Assert.Equal([.. all, .. all], heard);
    }

    [Fact]
    public void A_timeline_can_be_paused_by_a_call_and_reports_only_its_real_end()
    {
        List<string> heard = [];
        // The call below pauses the film that contains it, so the variable has to exist first. It
        // is read only when the call runs, long after the assignment.
        Timeline film = null!;
        film = new(1) { calls = [(0.7f, () => heard.Add("second")), (0.5f, () =>
                {
                    heard.Add("first");
                    film.Pause();
                })] };
        film.Stopped += () => heard.Add("stopped");
        owner.owner.Add(film);
        film.Play();
        // The second frame reaches 0.5, where the call pauses the film. The other ten frames must
        // not move it, so its time stays exactly there.
        Pass(3, 0.25f);
        Assert.Equal(["first"], heard);
        Assert.Equal(0.5f, film.Time);
        film.Resume();
        Pass(0.5f, 0.25f);
        Assert.Equal(["first", "second", "stopped"], heard);
        film.Play();
        // Stopping by hand is silent: the count stays at 3, so neither "stopped" nor a call of the
        // film was heard.
        film.Stop();
        Pass(2);
        Assert.Equal(3, heard.Count);
        // After Stop the film starts from the beginning, so it pauses at "first" again and needs
        // another Resume to reach its end.
        film.Play();
        Pass(1);
        film.Resume();
        Pass(2);
        Assert.Equal(["first", "second", "stopped"], heard.Skip(3));
        // Play also starts over after a natural end. The last word was "stopped" before, so
        // hearing "first" proves it.
        film.Play();
        Pass(1);
        Assert.Equal("first", heard[^1]);
    }

    [Fact]
    public void Films_and_clips_show_their_first_and_their_last_moment()
    {
        List<float> film = [],
            clip = [],
            loop = [];
        var timeline = new Timeline(1) { tracks = [film.Add] };
        ClipPlayer once = new() { clips = [new("once", 2) { tracks = [clip.Add] }] },
            ever = new() { clips = [new("ever", 1) { tracks = [loop.Add], loop = true }] };
        foreach (var part in (Component[])[timeline, once, ever])
            owner.owner.Add(part);
        timeline.Play();
        once.Play();
        ever.Play();
        // Nine frames of 0.25. Play itself shows moment 0, so the loop has ten values, and the
        // clip of 2 seconds has nine, because its last frame comes after the end. At its full
        // second the loop shows 0 and not 1.
        Pass(2.25f, 0.25f);
        Assert.Equal([0, 0.25f, 0.5f, 0.75f, 1], film);
        Assert.Equal((0, 1.75f, 2, 9), (clip[0], clip[^2], clip[^1], clip.Count));
        Assert.Equal([0, 0.25f, 0.5f, 0.75f, 0, 0.25f, 0.5f, 0.75f, 0, 0.25f], loop);
        Assert.Equal((false, false, true), (timeline.IsPlaying, once.IsPlaying, ever.IsPlaying));
        // No frame passes before the check, so Play has to show the first moment at once.
        timeline.Play();
        Assert.Equal(0, film[^1]);
    }

    /// <summary>
    /// Shared by several tests, some of which borrow only its sprite. The varying life and speed
    /// make the seed matter.
    /// </summary>
    static readonly ParticleEffect fountain = new()
    {
        sprites =
        [
            new()
            {
                name = "dot",
                texture = Texture.White,
                source = new(0, 0, 1, 1),
                size = Vector2.One,
            },
        ],
        duration = 1,
        rate = 40,
        bursts = [(0.25f, 5)],
        life = (0.5f, 1),
        speed = (1, 3),
        gravity = new(0, -5),
    };

    /// <summary>
    /// The view moves the origin to the middle of the target, and the sum takes that shift off each
    /// corner again. With four corners per quad, the sum divided by four times the number of quads
    /// is the mean position.
    /// </summary>
    static (int Quads, Vector2 Sum) Draw(Particles particles, Matrix3x2 place)
    {
        var list = new DrawList { targetSize = new(1000) };
        list.view = Matrix3x2.CreateTranslation(500, 500);
        particles.Draw(list, place, Color.White);
        return (list.Quads, list.vertices.Take(list.Quads * 4).Aggregate(Vector2.Zero, (sum, v) => sum + v.position - new Vector2(500)));
    }

    [Fact]
    public void Particles_look_the_same_at_any_frame_rate_and_mirrored_with_their_parent()
    {
        (int Quads, Vector2 Sum) After(float step, Matrix3x2 place)
        {
            // The same seed in each run, so differences can come only from the step or the place.
            var particles = new Particles { effect = fountain, seed = 7 };
            particles.Play();
            // Steps of 1/64 and 1/8 are exact in binary, so 48 and 6 of them reach exactly the
            // same 0.75 seconds.
            for (var i = 0; i < (int)MathF.Round(0.75f / step); i++)
                particles.Advance(step, place);
            return Draw(particles, place);
        }
        var smooth = After(1 / 64f, Matrix3x2.Identity);
        // By 0.75 seconds 0.75 × 40 = 30 particles and a burst of 5 were born, at most 35. The
        // shortest life is 0.5, so at least the 0.5 × 40 = 20 of the last half second are left.
        Assert.InRange(smooth.Quads, 20, 35);
        var mirrored = After(1 / 64f, Matrix3x2.CreateScale(-1, 1));
        Assert.Equal(smooth.Quads, mirrored.Quads);
        Assert.Equal(-smooth.Sum.X, mirrored.Sum.X, 1);
        Assert.Equal(smooth.Sum.Y, mirrored.Sum.Y, 1);
        // Births and deaths near the edge of a long step may fall differently, so two particles
        // more or less are allowed.
        Assert.InRange(Math.Abs(smooth.Quads - After(1 / 8f, Matrix3x2.Identity).Quads), 0, 2);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Sparks_burst_out_again_in_every_pass(bool loops)
    {
        var particles = new Particles
        {
            effect = new()
            {
                sprites = fountain.sprites,
                bursts = [(0, 10)],
                life = 0.5f,
                loop = loops,
            },
        };
        for (var pass = 0; pass < 3; pass++)
        {
            // A looping effect is started only once and must repeat its burst by itself; the other
            // is started anew for each pass.
            if (!loops || pass == 0)
                particles.Play();
            particles.Advance(0.1f, Matrix3x2.Identity);
            // Exactly ten, because the sparks of the pass before lived only 0.5 seconds and are
            // gone.
            Assert.Equal(10, particles.Count);
            particles.Advance(0.9f, Matrix3x2.Identity);
        }
    }

    [Fact]
    public void An_emitter_lives_until_its_last_particle_dies()
    {
        var view = new ParticleRenderer { effect = fountain };
        var top = new SceneObject("Effect") { new SceneObject("Sparks", view) };
        Scenes.Active.Add(top);
        Pass(0.5f);
        // Stop ends the births but not the lives. The longest life is 1 second, so 1.1 more are
        // enough for the last particle to die. The question is put to the parent, which has to
        // look into its children.
        view.Particles.Stop();
        Assert.True(top.HasLiveParticles());
        Assert.False(view.Particles.IsPlaying);
        Pass(1.1f);
        Assert.False(top.HasLiveParticles());
    }

    /// Ten sparks on a ring of radius 2 are asked for, but only six may live at once.
    [Theory]
    [InlineData(0.5f, 6)]
    [InlineData(1.5f, 0)]
    public void Sparks_fly_outwards_from_a_ring_and_are_never_too_many(float seconds, int seen)
    {
        var particles = new Particles
        {
            effect = new()
            {
                sprites = fountain.sprites,
                shape = ParticleShape.Ring,
                extent = new(2),
                outward = true,
                bursts = [(0, 10)],
                most = 6,
                life = 1,
                speed = 4,
            },
        };
        particles.Play();
        // A step of zero lets the burst at time 0 happen first, so the next step ages all sparks
        // by its full length.
        particles.Advance(0, Matrix3x2.Identity);
        particles.Advance(seconds, Matrix3x2.Identity);
        var list = new DrawList { targetSize = new(1000), view = Matrix3x2.CreateTranslation(500, 500) };
        particles.Draw(list, Matrix3x2.Identity, Color.White);
        Assert.Equal(seen, list.Quads);
        // The mean of two opposite corners is the middle of a quad. After 0.5 seconds at speed 4 a
        // spark has flown 2 units from the ring of radius 2, so it is 4 from the centre.
        for (var i = 0; i < seen; i++)
            Assert.Equal(4, ((list.vertices[i * 4].position + list.vertices[i * 4 + 2].position) / 2 - new Vector2(500)).Length(), 2);
    }

    [Fact]
    public void Pulled_particles_end_at_their_target()
    {
        var particles = new Particles
        {
            effect = new()
            {
                sprites = fountain.sprites,
                bursts = [(0, 10)],
                life = 1,
                speed = 5,
                size = 0.1f,
            },
            target = new(30, 40),
        };
        particles.Play();
        particles.Advance(0, Matrix3x2.Identity);
        // Just short of the life of 1 second: at its end the particles would be gone and there
        // would be nothing to measure.
        particles.Advance(0.999f, Matrix3x2.Identity);
        var (quads, sum) = Draw(particles, Matrix3x2.Identity);
        Assert.Equal(10, quads);
        // Ten quads with four corners each make 40, so this is the mean position, which must be
        // the target although the particles first set off at speed 5.
        Assert.Equal(30, sum.X / 40, 1);
        Assert.Equal(40, sum.Y / 40, 1);
    }
}
