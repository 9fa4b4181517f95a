/*
 * Pins down the life of scene objects: the order of component callbacks, routines, delayed calls,
 * scene loads and places in the tree. Each Probe writes its callbacks into the list calls, which
 * it shares with the test; Take joins the entries and empties the list, so an assertion sees only
 * what came since the last Take. Tests let time pass by calling World.Frame. The world, clock and
 * log are static, so tests run one after another and reset the world before and after.
 */
using System.Collections;
using Tarnwick.Engine;
using Xunit;

[assembly: CollectionBehavior(DisableTestParallelization = true)]

namespace Tarnwick.Tests.Engine;

public sealed class ObjectTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each test, so the list begins empty.
    /// </summary>
    readonly List<string> calls = [];

    public ObjectTests() => World.Reset();

    public void Dispose() => World.Reset();

    sealed class Probe(List<string> calls, string name) : Component
    {
        /// <summary>
        /// Runs after the frame entry is written, so an action that throws still leaves that entry.
        /// </summary>
        public Action? frame;

        protected override void OnCreate() => calls.Add(name + " created");

        protected override void OnEnable() => calls.Add(name + " enabled");

        protected override void OnStart() => calls.Add(name + " started");

        protected override void OnFrame()
        {
            calls.Add(name + " frame");
            frame?.Invoke();
        }

        protected override void OnDisable() => calls.Add(name + " disabled");

        protected override void OnDestroy() => calls.Add(name + " destroyed");
    }

    SceneObject Make(string name) => new(name, new Probe(calls, name));

    string Take()
    {
        var text = string.Join(", ", calls);
        calls.Clear();
        return text;
    }

    [Fact]
    public void A_tree_is_created_whole_before_anything_starts()
    {
        var parent = Make("a");
        parent.Add(Make("b"));
        // Building a tree outside a scene calls nothing. Joining the scene creates and enables all
        // of it at once, while starting waits for the next frame.
        Assert.Equal("", Take());
        Scenes.Active.Add(parent);
        Assert.Equal("a created, b created, a enabled, b enabled", Take());
        World.Frame(0.1f);
        Assert.Equal("a started, b started, a frame, b frame", Take());
        parent.Active = false;
        Assert.Equal("a disabled, b disabled", Take());
        World.Frame(0.1f);
        parent.Active = true;
        World.Frame(0.1f);
        // Covers the hidden frame too, which must leave no entry. "started" is absent because a
        // component starts once, not at each showing.
        Assert.Equal("a enabled, b enabled, a frame, b frame", Take());
        parent.Destroy();
        // Destroy marks the whole tree as dead at once, children included, but the callbacks wait
        // for the next frame.
        Assert.False(parent.Children[0].IsAlive());
        Assert.Equal("", Take());
        World.Frame(0.1f);
        Assert.Equal("a disabled, b disabled, a destroyed, b destroyed", Take());
    }

    [Fact]
    public void An_object_created_inactive_wakes_when_it_is_first_shown()
    {
        var o = Make("a");
        o.Active = false;
        Scenes.Active.Add(o);
        World.Frame(0.1f);
        Assert.Equal("", Take());
        o.Active = true;
        Assert.Equal("a created, a enabled", Take());
    }

    [Fact]
    public void Objects_destroyed_before_their_first_frame_never_start()
    {
        var o = Scenes.Active.Add(Make("a"));
        o.Destroy();
        World.Frame(0.1f);
        Assert.Equal("a created, a enabled, a disabled, a destroyed", Take());
    }

    [Fact]
    public void An_error_in_one_component_is_logged_with_its_object_and_the_frame_goes_on()
    {
        var log = new List<string>();
        void Listen(LogLevel level, string text) => log.Add(text);
        Log.Written += Listen;
        // Added before "good", so the entry "good frame" proves that the frame went on past the
        // exception. The object is called "Chest" and the probe "bad", so the log must name the
        // object.
        var bad = new Probe(calls, "bad") { frame = () => throw new InvalidOperationException("ouch") };
        Scenes.Active.Add(new("Chest", bad));
        Scenes.Active.Add(Make("good"));
        World.Frame(0.1f);
        Log.Written -= Listen;
        Assert.Contains("good frame", calls);
        Assert.Contains("Chest", Assert.Single(log));
    }

    [Fact]
    public void A_routine_takes_its_first_step_at_once_waits_in_game_time_and_ends_with_its_object()
    {
        var o = Scenes.Active.Add(Make("a"));
        var probe = o.Need<Probe>();
        Take();
        IEnumerator Inner()
        {
            calls.Add("inner");
            yield return Wait.Seconds(1);
            calls.Add("second");
        }
        IEnumerator Steps()
        {
            calls.Add("first");
            // A yielded enumerator runs to its end before the outer one goes on. Its first step
            // belongs to the same call, hence "inner" before any frame.
            yield return Inner();
            yield return null;
            calls.Add("third");
            while (true)
                yield return null;
        }
        var routine = probe.StartRoutine(Steps());
        Assert.Equal("first, inner", Take());
        Clock.Scale = 0;
        // Twenty frames of 0.2 make 4 seconds, far more than the wait of 1, but none of it is game
        // time.
        for (var i = 0; i < 20; i++)
            World.Frame(0.2f);
        Assert.DoesNotContain("second", calls);
        Clock.Scale = 1;
        // 7 x 0.2 = 1.4 seconds: enough for the wait of 1 second and for the frames that the
        // return from Inner and the empty yield take.
        for (var i = 0; i < 7; i++)
            World.Frame(0.2f);
        Assert.Contains("third", calls);
        o.Active = false;
        Assert.True(routine.IsDone);
    }

    [Fact]
    public void A_routine_that_stops_itself_finishes_its_step_and_then_cleans_up()
    {
        var probe = Scenes.Active.Add(Make("a")).Need<Probe>();
        Take();
        IEnumerator Steps()
        {
            using var file = new StringWriter();
            // The writer is captured, as in calls that read their answer on another thread.
            void Write(string text) => calls.Add($"{text} {file.GetStringBuilder().Length}");
            try
            {
                yield return null;
                // The routine is stopped from inside its own running step. The step still goes on
                // to its next yield; then the finally block runs, and nothing after that yield
                // does.
                probe.StopRoutines();
                Write("still there");
                yield return null;
                Write("never");
            }
            finally
            {
                Write("cleaned up");
            }
        }
        probe.StartRoutine(Steps());
        for (var i = 0; i < 3; i++)
            World.Frame(0.1f);
        Assert.EndsWith("still there 0, cleaned up 0", Take().Replace(", a frame", ""));
    }

    [Fact]
    public void Errors_while_a_broken_routine_cleans_up_do_not_end_the_frame()
    {
        var errors = new List<string>();
        void Listen(LogLevel level, string text) => errors.Add(text);
        Log.Written += Listen;
        static IEnumerator Outer()
        {
            try
            {
                // Inner throws "first" in the frame below. Cleaning up Outer then runs its finally
                // block, which throws "second". Both must reach the log in this order, and neither
                // may leave World.Frame.
                yield return Inner();
            }
            finally
            {
                throw new InvalidDataException("second");
            }
        }
        static IEnumerator Inner()
        {
            yield return null;
            throw new InvalidDataException("first");
        }
        Scenes.Active.Add(Make("a")).Need<Probe>().StartRoutine(Outer());
        World.Frame(0.1f);
        Log.Written -= Listen;
        Assert.Equal(["first", "second"], errors.Select(e => e.Contains("first") ? "first" : "second"));
    }

    [Fact]
    public void A_scene_load_holds_at_nine_tenths_until_it_may_go_on_and_replaces_the_others()
    {
        Scenes.Register("menu", () => [Make("menu")]);
        var old = Scenes.Active.Add(Make("old"));
        var kept = Scenes.Active.Add(Make("kept"));
        kept.KeepAcrossScenes();
        var load = Scenes.Load("menu");
        load.allowActivation = false;
        for (var i = 0; i < 10; i++)
            World.Frame(0.1f);
        // Ten frames change nothing more while activation is held back, and the old objects live
        // on. Once it is allowed, a single frame makes the whole exchange.
        Assert.Equal(0.9f, load.Progress);
        Assert.True(old.IsAlive());
        load.allowActivation = true;
        World.Frame(0.1f);
        Assert.True(load.IsDone);
        Assert.False(old.IsAlive());
        Assert.True(kept.IsAlive());
        Assert.NotNull(World.Find("menu"));
    }

    [Fact]
    public void Delayed_and_repeating_calls_can_be_cancelled_by_operation()
    {
        var probe = Scenes.Active.Add(Make("a")).Need<Probe>();
        Take();
        void Tick() => calls.Add("tick");
        probe.Repeat(Tick, 1, 1);
        // 35 x 0.1 = 3.5 seconds give calls at 1, 2 and 3. The spare half second keeps rounding
        // from changing the count.
        for (var i = 0; i < 35; i++)
            World.Frame(0.1f);
        Assert.Equal(3, calls.Count(c => c == "tick"));
        // Tick becomes a new delegate here, so the match must go by target and method, not by
        // reference.
        probe.Cancel(Tick);
        for (var i = 0; i < 35; i++)
            World.Frame(0.1f);
        Assert.Equal(3, calls.Count(c => c == "tick"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_call_that_is_delayed_again_comes_once_and_later_and_only_real_time_goes_on_in_a_pause(bool isMinimised)
    {
        void Pause(bool pauses)
        {
            if (isMinimised)
                World.SetPaused(pauses);
            else
                Clock.Scale = pauses ? 0 : 1;
        }
        var probe = Scenes.Active.Add(Make("a")).Need<Probe>();
        void Game() => calls.Add("game");
        void Real() => calls.Add("real");
        void Pass(float seconds)
        {
            for (var i = 0; i < seconds * 10; i++)
                World.Frame(0.1f);
        }
        int Times(string name) => calls.Count(c => c == name);
        probe.Delay(Game, 1);
        Pass(0.5f);
        // Replaces the first request, which was due after another 0.5 seconds; the 0.7 that pass
        // next would have shown it. Both calls then have 0.3 seconds left. In the pause the real
        // one uses them up, while the game one keeps them until play goes on.
        probe.Delay(Game, 1);
        probe.DelayReal(Real, 1);
        Pass(0.7f);
        Assert.Equal(0, Times("game"));
        Pause(true);
        Pass(2);
        Assert.Equal((0, 1), (Times("game"), Times("real")));
        Pause(false);
        Pass(2);
        Assert.Equal((1, 1), (Times("game"), Times("real")));
    }

    /// The program was stopped for a while, for instance because its window was dragged.
    [Fact]
    public void After_a_long_frame_nothing_jumps()
    {
        var real = Clock.Real;
        World.Frame(60);
        // The step is capped at a quarter of a second, while real time takes in the full 60.
        Assert.Equal((0.25f, 60), (Clock.Step, Clock.Real - real));
    }

    [Fact]
    public void Destroyed_objects_are_not_called_any_more()
    {
        Probe first = Scenes.Active.Add(Make("a")).Need<Probe>(),
            second = Scenes.Active.Add(new SceneObject("parent") { Make("b") }).Children[0].Need<Probe>();
        // Both calls fall due in the same frame. The first destroys the parent of the second's
        // object, so the second must be skipped although its time has come.
        first.Delay(() => second.owner.Parent!.Destroy(), 0.05f);
        second.Delay(() => calls.Add("called"), 0.05f);
        World.Frame(0.1f);
        Assert.DoesNotContain("called", calls);
    }

    [Fact]
    public void Cleanup_actions_run_once()
    {
        var probe = Scenes.Active.Add(Make("a")).Need<Probe>();
        probe.WhenDisabled(() => calls.Add("until hidden"));
        probe.WhenDestroyed(() => calls.Add("for life"));
        Take();
        probe.owner.Active = false;
        probe.owner.Active = true;
        // The action comes before OnDisable and is then used up: when Destroy disables the probe
        // again, it is missing.
        Assert.Equal("until hidden, a disabled, a enabled", Take());
        probe.owner.Destroy();
        World.Frame(0.1f);
        Assert.Equal("a disabled, for life, a destroyed", Take());
    }

    [Fact]
    public void Places_follow_the_parent_and_survive_a_move_when_asked()
    {
        var parent = Scenes.Active.Add(
            new SceneObject("p")
            {
                localPosition = new(10, 0, 1),
                localScale = new(2, 2),
                localRotation = 90,
            }
        );
        var child = new SceneObject("c") { localPosition = new(1, 0, 0.5f) };
        parent.Add(child);
        // The child's (1, 0) is doubled to (2, 0), turned by 90 degrees to (0, 2) and moved to
        // (10, 2). Depth is only added: 1 + 0.5.
        Assert.Equal(10, child.position.X, 4);
        Assert.Equal(2, child.position.Y, 4);
        Assert.Equal(1.5f, child.position.Z, 4);
        parent.localPosition = new(0, 0, 0);
        Assert.Equal(2, child.position.Y, 4);
        // Without a parent, the child's own scale has to take over the parent's factor of 2.
        child.SetParent(null, keepWorldPlace: true);
        Assert.Equal(2, child.position.Y, 4);
        Assert.Equal(2, child.localScale.X, 4);
    }
}
