/*
 * Checks how a Skeleton turns clips, tracks, skins and springs into bone places and drawn
 * pictures. The tests build on Stick, a chain of three bones. They either set a moment directly
 * with Pose, or start a clip on Tracks and let Advance move time on, which also raises events and
 * passes to queued clips. Tests that need a scene call World.Reset themselves, because this class
 * has no constructor or Dispose for it.
 */
using System.Numerics;
using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Engine;

public class SkeletonTests
{
    /// A stick that turns by 90 degrees in a second, with a hand at its end.
    static SkeletonData Stick(params ClipEvent[] events) =>
        new()
        {
            name = "stick",
            bones = [new("root", -1, new(0, 0, 0)), new("arm", 0, new(10, 0, 0)), new("hand", 1, new(5, 0, 0))],
            slots = [new("palm", 2, "", Color.White)],
            clips = new()
            {
                ["turn"] = new()
                {
                    name = "turn",
                    length = 1,
                    rate = 2,
                    bones = [new() { bone = 1, turn = [0, 45, 90] }],
                    events = events,
                },
                ["wave"] = new()
                {
                    name = "wave",
                    length = 1,
                    rate = 1,
                    loop = true,
                    bones = [new() { bone = 2, x = [5, 7] }],
                    events = events,
                },
            },
        };

    /// <summary>
    /// At rate 2 the three turn keys stand at 0, 0.5 and 1 second. Halfway the arm is turned by 45
    /// degrees, so the hand is at 10 + 5 x cos 45 = 13.53553 and 5 x sin 45 = 3.53553.
    /// </summary>
    [Theory]
    [InlineData(0, 15, 0)]
    [InlineData(0.5f, 13.53553f, 3.53553f)]
    [InlineData(1, 10, 5)]
    [InlineData(9, 10, 5)] // stays at its end
    public void A_pose_moves_the_child_bones(float time, float x, float y)
    {
        var skeleton = new Skeleton(Stick());
        skeleton.Pose("turn", time);
        var hand = skeleton.Bone("hand").Translation;
        Assert.Equal(x, hand.X, 3);
        Assert.Equal(y, hand.Y, 3);
    }

    [Fact]
    public void A_long_frame_loses_no_event_and_no_pass()
    {
        // Time runs to 0.5 and then to 2.4 in a clip of length 1. The second step therefore
        // crosses 0.9, the end, the start, 1.9, and the end and start again, and must report them
        // in that order.
        var skeleton = new Skeleton(Stick(new("first", 0), new("late", 0.9f)));
        List<string> seen = [];
        skeleton.Tracks.Event += (entry, e) => seen.Add(e.name);
        skeleton.Tracks.Completed += _ => seen.Add("pass");
        skeleton.Tracks.Set("wave", true);
        skeleton.Advance(0.5f, Matrix3x2.Identity);
        skeleton.Advance(1.9f, Matrix3x2.Identity);
        Assert.Equal(["first", "late", "pass", "first", "late", "pass", "first"], seen);
    }

    [Fact]
    public void A_queued_clip_starts_at_the_end_of_a_pass_with_the_remaining_time()
    {
        var skeleton = new Skeleton(Stick()) { ease = 0 };
        skeleton.Tracks.Set("wave", true);
        skeleton.Tracks.Add("turn", false);
        skeleton.Advance(1.5f, Matrix3x2.Identity);
        Assert.Equal("turn", skeleton.Tracks.Current()!.Clip.name);
        Assert.Equal(0.5f, skeleton.Tracks.Current()!.time, 3);
        // The first pass takes 1 of the 1.5 seconds and "turn" gets the other 0.5. With ease at 0
        // nothing of "wave" is mixed in, so the hand is exactly where Pose puts it at 0.5.
        Assert.Equal(13.53553f, skeleton.Bone("hand").M31, 3);
    }

    [Fact]
    public void Clips_wait_in_a_row_and_the_end_of_one_can_begin_another()
    {
        var skeleton = new Skeleton(Stick()) { ease = 0 };
        string Now() => skeleton.Tracks.Current()!.Clip.name;
        skeleton.Tracks.Set("turn", false);
        skeleton.Tracks.Add("wave", false);
        skeleton.Tracks.Add("turn", false);
        List<string> seen = [];
        for (var i = 0; i < 4; i++)
        {
            // Noted before the step, so the first entry is the clip just set. Each step of 1.1
            // outlasts a clip of length 1; after the third clip the queue is empty and "turn"
            // stays.
            seen.Add(Now());
            skeleton.Advance(1.1f, Matrix3x2.Identity);
        }
        Assert.Equal(["turn", "wave", "turn", "turn"], seen);
        skeleton.Tracks.Set("turn", false);
        skeleton.Tracks.Add("turn", false);
        // The handler sets a clip while another one waits in the queue. Its choice must win over
        // the waiting "turn".
        skeleton.Tracks.Completed += _ => skeleton.Tracks.Set("wave", true);
        skeleton.Advance(1.1f, Matrix3x2.Identity);
        Assert.Equal("wave", Now());
    }

    [Fact]
    public void A_face_follows_clothes_clips_and_mood()
    {
        static SkeletonAttachment Picture(string name) =>
            new(
                null,
                new()
                {
                    name = name,
                    texture = new(name, 1, 1),
                    source = new(0, 0, 1, 1),
                    size = Vector2.One,
                }
            );
        SkeletonData Figure()
        {
            var data = Stick();
            data.slots = [new("face", 0, "calm", Color.White)];
            // "winter" has only "calm", so the other faces must be found in the default skin.
            foreach (var skin in (string[])["default", "winter"])
                data.skins[skin] = new(1)
                {
                    slots =
                    {
                        [0] = (skin == "default" ? new[] { "calm", "angry", "happy" } : ["calm"]).ToDictionary(
                            n => n,
                            n => Picture($"{skin} {n}")
                        ),
                    },
                };
            // Half a second into "turn" the face in slot 0 changes to "angry"; the cases at 0.2
            // and 0.7 lie on either side.
            data.clips["turn"].attachments = [new(0, 0.5f, "angry")];
            return data;
        }
        var skeleton = new Skeleton(Figure()) { ease = 0 };
        string Face()
        {
            var list = new DrawList { targetSize = new(100) };
            list.view = Matrix3x2.CreateTranslation(50, 50);
            skeleton.Draw(list, Matrix3x2.Identity, Color.White);
            return list[0].textures[0]!.Name;
        }
        // The cases share one skeleton and build on each other, so their order matters. "wave"
        // names no face and brings back the slot's own one; ending the mood shows that the skin
        // was kept; new data goes back to the default skin.
        foreach (
            var (act, face) in ((Action, string)[])
                [
                    (() => skeleton.Pose("turn", 0.2f), "default calm"),
                    (() => skeleton.Pose("turn", 0.7f), "default angry"),
                    (() => skeleton.Pose("wave", 0), "default calm"),
                    (() => skeleton.SetSkin("winter"), "winter calm"),
                    (() => skeleton.mood = "happy", "default happy"),
                    (() => skeleton.mood = null, "winter calm"),
                    (() => skeleton.Data = Figure(), "default calm"),
                ]
        )
        {
            act();
            Assert.Equal(face, Face());
        }
    }

    [Fact]
    public void Figures_of_the_interface_move_during_a_pause()
    {
        World.Reset();
        var figure = new SkeletonGraphic { data = Stick() };
        Scenes.Active.Add(new SceneObject("Canvas", new Canvas()) { new SceneObject("Figure", figure) });
        figure.Skeleton!.Tracks.Set("turn", false);
        World.Frame(0.02f);
        Clock.Scale = 0;
        World.Frame(0.2f);
        // The time is about 0.22 if the paused frame counts and 0.02 if not. The tolerance accepts
        // only the first.
        Assert.Equal(0.2f, figure.Skeleton.Tracks.Current()!.time, 0.05f);
        World.Reset();
    }

    [Fact]
    public void A_follower_moves_with_the_bone_of_a_mirrored_figure()
    {
        World.Reset();
        var figure = new SkeletonRenderer { data = Stick() };
        var root = Scenes.Active.Add(new("figure", figure) { localScale = new(-1, 1), localPosition = new(3, 0, 0) });
        var follower = Scenes.Active.Add(new("glow", new BoneFollower { view = figure, bone = "hand" }));
        World.Frame(0.1f);
        // The hand rests at 15 in the skeleton, which is 0.15 in the world, and the mirrored scale
        // takes it to the left of 3.
        Assert.Equal(3 - 0.15f, follower.position.X, 4);
        root.DestroyNow();
        World.Frame(0.1f);
        // Once the figure is gone, the follower stays where it was.
        Assert.Equal(3 - 0.15f, follower.position.X, 4);
    }

    [Fact]
    public void A_swinging_part_lags_behind_and_comes_to_rest()
    {
        var data = Stick();
        data.springs = [new(1, new(0, -50), 200, 10, 40)];
        var skeleton = new Skeleton(data);
        skeleton.Bone(0);
        // The direction of the arm's x axis in radians, 0 at rest.
        float Angle() => MathF.Atan2(skeleton.Bone("arm").M12, skeleton.Bone("arm").M11);
        var x = 0f;
        for (var i = 0; i < 20; i++)
        {
            // The figure moves 8 to the right in each of 20 frames. The loop after it keeps the
            // place fixed for 300 frames, or 5 seconds, in which the swing must die away.
            skeleton.Advance(1 / 60f, Matrix3x2.CreateTranslation(x += 8, 0));
            skeleton.Bone(0);
        }
        Assert.True(Angle() < -0.1f, $"the tip hangs back: {Angle()}");
        for (var i = 0; i < 300; i++)
        {
            skeleton.Advance(1 / 60f, Matrix3x2.CreateTranslation(x, 0));
            skeleton.Bone(0);
        }
        Assert.Equal(0, Angle(), 2);
    }

    [Fact]
    public void Posing_and_drawing_allocate_nothing()
    {
        var data = Stick();
        var skin = new SkeletonSkin(1);
        skin.slots[0] = new()
        {
            [""] = new(
                null,
                new()
                {
                    name = "palm",
                    texture = Texture.White,
                    source = new(0, 0, 1, 1),
                    size = new(4),
                }
            ),
        };
        data.skins["default"] = skin;
        var skeleton = new Skeleton(data);
        var list = new DrawList { targetSize = new(100) };
        skeleton.Tracks.Set("wave", true);
        void Frame()
        {
            list.Clear();
            skeleton.Advance(0.016f, Matrix3x2.Identity);
            skeleton.Draw(list, Matrix3x2.Identity, Color.White);
        }
        // Each round covers 100 x 0.016 = 1.6 seconds of a clip of length 1, so going back to its
        // start is measured as well.
        Assert.Equal(0, Memory.CostOf(Frame));
        // Proves that the palm was really drawn; a figure without a picture would pass the memory
        // check for nothing. Clear keeps the count at one.
        Assert.Equal(1, list.Quads);
    }
}
