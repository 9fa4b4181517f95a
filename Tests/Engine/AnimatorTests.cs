/*
 * Checks how an Animator moves through a small state machine as World.Frame advances time. The
 * constructor, which xUnit runs anew for each test, resets the static world, builds a fighter of
 * four states and puts its animator into the active scene. Clip events and Listener behaviours
 * write into the same list, heard, so a test can compare their order across both sources. Tests
 * set parameters or swap the controller, overrides or figure, step the frames, and then read the
 * animator's state, that list or the latest pose.
 */
using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Engine;

public class AnimatorTests
{
    sealed class Listener(List<string> heard) : StateBehaviour
    {
        public override void OnEnter(Animator animator, StateInfo state) => heard.Add($"enter {tag}");

        /// <summary>
        /// Keeps the latest time, so that OnExit can report how far the state had come at its last
        /// update.
        /// </summary>
        public override void OnUpdate(Animator animator, StateInfo state) => last = state.normalizedTime;

        public override void OnExit(Animator animator, StateInfo state) => heard.Add($"exit {tag} at {last}");

        float last;
    }

    /// <summary>
    /// Records only the last pose, as clip name and seconds with at most two decimals. The
    /// invariant culture keeps the decimal point the same on every machine.
    /// </summary>
    sealed class Figure : IClipTarget
    {
        public string pose = "";

        public void Pose(string clip, float time) => pose = FormattableString.Invariant($"{clip} {time:0.##}");
    }

    readonly List<string> heard = [];
    readonly Animator animator;

    /// A small fighter: stands, prepares, strikes, falls.
    public AnimatorTests()
    {
        World.Reset();
        animator = new()
        {
            controller = new()
            {
                states =
                [
                    new("Idle", new("Idle", 1) { loop = true, events = [new("breath", 0.5f)] })
                    {
                        // Both conditions must hold, so the trigger alone does not start the
                        // action. The target is named by the last part of its path, not by the
                        // full "Full Action.PrepareAction.Ultimate Prepare".
                        ways = [new("Ultimate Prepare", Condition.Trigger("StartAction"), Condition.Is("ActionType", 3))],
                    },
                    new("Full Action.PrepareAction.Ultimate Prepare", new("Ultimate Prepare", 0.5f) { events = [new("prepare_sfx", 0)] })
                    {
                        behaviours = [() => new Listener(heard) { tag = 1 }],
                        ways = [Transition.AtEnd("Ultimate")],
                    },
                    new("Full Action.Action.Ultimate", new("Ultimate", 1) { events = [new("hit_low", 0.2f), new("hit_high", 1)] })
                    {
                        behaviours = [() => new Listener(heard) { tag = 2 }],
                        ways = [Transition.AtEnd("Idle")],
                    },
                    new("Incapacitated", new("Incapacitated", 1)) { ways = [new("Idle", Condition.Off("Incapacitated"))] },
                ],
                fromAny = [new("Incapacitated", Condition.On("Incapacitated"))],
            },
        };
        animator.Event += e => heard.Add(e.name);
        Scenes.Active.Add(new("Fighter", animator));
        // A frame of length zero runs the scene once without moving any clip forward.
        World.Frame(0);
    }

    [Fact]
    public void One_fast_frame_loses_no_event_and_reports_every_end()
    {
        // Speed 10 turns the 0.2 second frame into 2 seconds of animation: 0.5 for the
        // preparation, 1 for the strike, and the remaining 0.5 in Idle. That is just enough to
        // reach "breath" at 0.5, and each Listener still sees its state at 1 before the exit.
        animator.speed = 10;
        animator.SetInt("ActionType", 3);
        animator.SetTrigger("StartAction");
        World.Frame(0.2f);
        Assert.Equal(["enter 1", "prepare_sfx", "exit 1 at 1", "enter 2", "hit_low", "hit_high", "exit 2 at 1", "breath"], heard);
        Assert.True(animator.State.IsName("Base Layer.Idle"));
        Assert.Equal(0.5f, animator.State.normalizedTime, 3);
    }

    [Fact]
    public void A_trigger_stays_set_until_a_transition_uses_it()
    {
        // ActionType is not 3 yet, so the transition fails on its second condition and must not
        // consume the trigger. Once the number is set, the next frame takes the transition and
        // clears it.
        animator.SetTrigger("StartAction");
        World.Frame(0.1f);
        Assert.True(animator.IsTriggerSet("StartAction"));
        animator.SetInt("ActionType", 3);
        World.Frame(0.1f);
        Assert.False(animator.IsTriggerSet("StartAction"));
        Assert.Equal(Animator.Hash("Base Layer.Full Action.PrepareAction.Ultimate Prepare"), animator.State.fullPathHash);
        Assert.Equal(Animator.Hash("Ultimate Prepare"), animator.State.shortNameHash);
    }

    [Fact]
    public void A_loop_raises_each_event_once_a_pass()
    {
        for (var i = 0; i < 35; i++)
            World.Frame(0.1f);
        // The normalized time of a loop counts whole passes and is not wrapped. "breath" is due at
        // 0.5, 1.5, 2.5 and 3.5; the extra 0.01 carries the time past the last one even if 35
        // float additions end slightly below 3.5.
        Assert.Equal(3.5f, animator.State.normalizedTime, 3);
        World.Frame(0.01f);
        Assert.Equal(4, heard.Count);
    }

    [Fact]
    public void A_transition_from_any_state_is_used_once_and_the_animator_can_be_paused()
    {
        // The parameter stays on during both frames. If the transition from any state fired again,
        // the time would start over and read 0.1 instead of 0.2.
        animator.SetBool("Incapacitated", true);
        World.Frame(0.1f);
        World.Frame(0.1f);
        Assert.Equal(0.2f, animator.State.normalizedTime, 3);
        animator.speed = 0;
        World.Frame(0.1f);
        Assert.Equal(0.2f, animator.State.normalizedTime, 3);
        animator.speed = 1;
        animator.SetBool("Incapacitated", false);
        World.Frame(0.1f);
        Assert.True(animator.State.IsName("Idle"));
    }

    [Fact]
    public void A_hero_can_replace_common_clips_by_its_own()
    {
        var figure = new Figure();
        animator.figure = figure;
        animator.overrides = new Dictionary<string, AnimationClip> { ["Ultimate"] = new("Ultimate", 4) { pose = "whirl" } };
        // Play poses the figure at once, without a frame. Half of the replaced clip's 4 seconds
        // gives "whirl 2"; a clip without an override keeps the controller's length.
        animator.Play("Ultimate", 0.5f);
        Assert.Equal("whirl 2", figure.pose);
        Assert.Equal(4, animator.Clip("Ultimate")!.Length);
        Assert.Equal(0.5f, animator.Clip("Ultimate Prepare")!.Length);
    }

    [Fact]
    public void A_figure_is_posed_in_each_frame_and_leaves_a_loop_only_where_it_may()
    {
        var figure = new Figure();
        animator.figure = figure;
        animator.controller = new()
        {
            states =
            [
                new("Walk", new("Walk", 1) { loop = true, pose = "walk" })
                {
                    ways = [new("Fall", Condition.On("Shot")) { exit = 0.5f }, new("Sit", Condition.On("Tired")) { exit = 0.5f }],
                },
                new("Sit", new("Sit", 0.4f) { pose = "sit" }) { speed = 2 },
                new("Fall", new("Fall", 1) { pose = "fall" }),
            ],
        };
        List<string> poses = [];
        foreach (var step in (float[])[0.2f, 0.25f, 0.25f, 0.25f, 0.25f, 0.25f, 0.1f, 0.1f, 0.1f])
        {
            // Tired is set at 0.7, after the exit point of the first pass, so Walk has to go on
            // until 1.5. The seventh step runs from 1.45 to 1.55; the 0.05 seconds left over, at
            // speed 2, put Sit at 0.1. Sit does not loop and stops at its length, 0.4.
            if (poses.Count == 3)
                animator.SetBool("Tired", true);
            World.Frame(step);
            poses.Add(figure.pose);
        }
        Assert.Equal(["walk 0.2", "walk 0.45", "walk 0.7", "walk 0.95", "walk 0.2", "walk 0.45", "sit 0.1", "sit 0.3", "sit 0.4"], poses);
        Assert.Equal(1, animator.State.normalizedTime);
    }

    [Fact]
    public void An_animator_restarts_when_its_object_is_shown_again()
    {
        animator.Play("Ultimate", 0.5f);
        animator.Enabled = false;
        animator.Enabled = true;
        Assert.True(animator.State.IsName("Ultimate"));
        // Switching only the animator off and on keeps its state, while hiding its owner sends it
        // back to the first state. The last lines repeat the first check, to show that a restart
        // leaves no lasting effect on Enabled.
        animator.owner.Active = false;
        animator.owner.Active = true;
        World.Frame(0.1f);
        Assert.True(animator.State.IsName("Idle"));
        animator.Play("Ultimate", 0.5f);
        animator.Enabled = false;
        animator.Enabled = true;
        Assert.True(animator.State.IsName("Ultimate"));
    }

    [Fact]
    public void The_figure_below_takes_the_pose_and_its_own_clips()
    {
        var data = new SkeletonData
        {
            name = "stick",
            bones = [new("root", -1, new(0, 0, 0))],
            slots = [],
            clips = new()
            {
                ["Idle"] = new()
                {
                    name = "Idle",
                    length = 2,
                    rate = 1,
                    loop = true,
                    bones = [new() { bone = 0, x = [0, 10, 20] }],
                },
            },
        };
        var view = new SkeletonRenderer { data = data };
        animator.owner.Add(new SceneObject("Figure", view));
        animator.overrides = AnimationClip.Of(data);
        animator.Play("Idle", 0.5f);
        // The skeleton's own Idle lasts 2 seconds, so half of it is second 1, where the x keys at
        // one per second give 10. The controller's clip of 1 second would have led to another
        // place.
        Assert.Equal(10, view.Skeleton!.Bone("root").M31, 3);
    }

    [Fact]
    public void A_running_animator_allocates_nothing()
    {
        animator.owner.Add(
            new ParticleRenderer
            {
                effect = new()
                {
                    sprites =
                    [
                        new()
                        {
                            name = "dot",
                            texture = Texture.White,
                            source = new(0, 0, 1, 1),
                            size = new(1),
                        },
                    ],
                    rate = 50,
                    loop = true,
                },
            }
        );
        _ = new Tween(animator, 0, 1, 1, _ => { }) { loops = -1 };
        // The transition's condition holds in every frame and its target is the state already
        // playing, so the check covers this path as well.
        animator.controller = new()
        {
            states = [new("Idle", new("Idle", 1) { loop = true })],
            fromAny = [new("Idle", Condition.Off("Dead"))],
        };
        // The first 200 frames let one-time allocations happen before measuring. The counter
        // covers the current thread only.
        for (var i = 0; i < 200; i++)
            World.Frame(0.02f);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++)
            World.Frame(0.02f);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
