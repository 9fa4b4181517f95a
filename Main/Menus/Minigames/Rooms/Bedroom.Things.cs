/*
 * Builds the moving things of the bedroom: window bars, lamps, the theft of the socks and the
 * snoring letters. Each method returns a scene object that rests unlit or unseen until an animator
 * state or a timeline drives it. Places are given in pixels of a 1600 by 900 picture, while the
 * curves work in units of 100 pixels counted from its middle, with y upwards. Both have to agree
 * where a film takes over a figure.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using static Tarnwick.Main.Menus.Minigames.Rooms.Room;

namespace Tarnwick.Main.Menus.Minigames.Rooms;

static partial class Bedroom
{
    /// The window's bars once more, in front of the figure that looks in.
    static SceneObject WindowBars()
    {
        // Two strips cross at the middle of the window. Each opening shows the room's picture
        // shifted back by the strip's own place, so the painted bars line up with those on the
        // wall behind.
        return new("WindowBars") { Bar(1236, 270, 21, 310), Bar(1236, 270, 310, 21) };

        static SceneObject Bar(float x, float y, float width, float height) =>
            new SceneObject("Bar", new Opening(width, height)) { Art("bedroom", 0, At(800, 900) - At(x, y)) }.Put(At(x, y));
    }

    /// Touched too early the lamp flickers and goes out again.
    static SceneObject Lamp(string name, Vector3 place, Prop shade, Vector2 size, Vector3 bulb, string colour, float reach)
    {
        // The light starts with alpha 0 and is brightened only by the curves below.
        var light = Prop.Light(colour, reach, 0);
        shade.color = dark;
        // One curve drives shade and light together. In "Flicker" the value 0.8 at 0.05 s brings
        // the shade four fifths of the way from dark to white and the light to alpha 0.8.
        // "Flicker" ends at 0, but "On" ends at 1 and so leaves the lamp lit.
        Action<float> Shine(params ReadOnlySpan<(float, float)> points)
        {
            var curve = new Curve(points);
            return t => (shade.color, light.color) = (Color.Lerp(dark, Color.White, curve.At(t)), light.color.WithAlpha(curve.At(t)));
        }
        var machine = Acts(
            Act("Flicker", 0.5f, "", Shine((0, 0), (0.05f, 0.8f), (0.12f, 0.2f), (0.2f, 0.7f), (0.5f, 0))),
            Act("On", 0.5f, "lamp", Shine((0, 0), (0.06f, 1), (0.12f, 0.6f), (0.2f, 1)))
        );
        var lamp = Toy(
            name,
            place,
            new SceneObject("Shade", shade),
            new()
            {
                hangs = size.Y < 0,
                touched = () =>
                {
                    // A lamp that is on ignores the touch, since a flicker would end in the dark.
                    if (!machine.State.IsName("On"))
                        machine.SetTrigger("Flicker");
                },
            },
            machine,
            new MinigameTapTarget { hitboxDisapearOnValidation = true },
            Touch(size.X, Math.Abs(size.Y), size.Y / 2)
        );
        lamp.Add(new SceneObject("Light", light).Put(bulb));
        // A negative height means a hanging lamp: -320 gives a touch area 320 high, centred at
        // -160, and a cord.
        if (size.Y < 0)
            lamp.Children[0].Add(new SceneObject("Cord", new Cord(104)));
        return lamp;
    }

    /// Brackle takes the socks from where they were dropped and dives under the bed.
    static SceneObject Steal(SceneObject brackle, SceneObject socks, SceneObject dozing, SceneObject wish)
    {
        // Seconds in the film: the socks are caught, Brackle starts to run, he is under the bed,
        // and the sleeper has slid into view.
        const float caught = 0.4f;
        const float runs = 1.1f;
        const float gone = 1.6f;
        const float length = 2.2f;
        var look = On<LoadedSkeleton>(brackle);
        var pair = new Prop("things/Socks", 104) { color = Color.Clear };
        var loot = new SceneObject("Loot", pair);
        brackle.Add(loot);
        // The curves begin where the figures stand, or they would jump: (5.36, -4.02) is At(1336,
        // 852), and bedside / 100 = 5.2 is the sleeper's hidden place. Whoever moves a figure must
        // move its curve too.
        Curve way = new((runs, 5.36f), (gone, 2)),
            stoops = new((runs, -4.02f), (gone, -3.6f)),
            bedWay = new((gone, bedside / 100), (length, 1.5f));
        var film = new Timeline(length)
        {
            calls =
            [
                (0, () => On<Animator>(wish).SetTrigger("Gone")),
                (caught, () => On<ISkeletonView>(brackle).Skeleton?.mood = "happy"),
                (caught, Cheer),
                (caught + 0.35f, Cheer),
                (runs, () => look.Play("Run", true)),
                (length, () => On<BoxShape>(dozing).Enabled = true),
            ],
            tracks =
            [
                t =>
                {
                    // The share stays at 1 after the catch, which keeps the socks with Brackle
                    // while he runs.
                    var share = Ease.OutSine(Math.Min(1, t / caught));
                    // The loot is a child of Brackle, so the place of the dropped socks is turned
                    // into his coordinates first.
                    var from = brackle.ToLocal(new Vector2(socks.position.X, socks.position.Y));
                    var at = Vector2.Lerp(from, new(-0.55f, 0.35f), share);
                    // The added term is an arc: 0 at both ends and 0.6 at half way.
                    loot.localPosition = new(at.X, at.Y + 2.4f * share * (1 - share), -0.01f);
                    pair.color = Color.White;
                },
                t =>
                {
                    // Before the run his place is left alone; from then on it is set in each
                    // frame.
                    if (t >= runs)
                        brackle.localPosition = new(way.At(t), stoops.At(t), -0.75f);
                },
                t => dozing.localPosition = dozing.localPosition with { X = bedWay.At(t) },
            ],
        };
        return new("Catching", film, Acts(Act("Catch", film.Play)));

        void Cheer()
        {
            Hear("hop");
            brackle.Need<Toy>().Hop(1.3f);
        }
    }

    static SceneObject Snore()
    {
        Label[] letters = [Skin.Words("z", 44), Skin.Words("z", 56), Skin.Words("z", 72)];
        Vector2[] places = [new(668, 330), new(716, 282), new(778, 222)];
        var canvas = new SceneObject(
            "Snore",
            new Canvas { mode = CanvasMode.World, takesPresses = false },
            RectTransform.At(0, 0, 1600, 900)
        )
        {
            localScale = new(0.01f),
        };
        // Pixels count from the top left, the canvas from its middle: (668, 330) becomes (-132,
        // 120), and the scale of 0.01 makes that (-1.32, 1.2) in the room.
        foreach (var (i, letter) in letters.Index())
        {
            letter.color = letter.color.WithAlpha(0);
            canvas.Add(
                new SceneObject("z", RectTransform.At(places[i].X - 800, 450 - places[i].Y, 90, 90), letter) { localRotation = -12 }
            );
        }
        // The letters appear 0.3 s apart, stay until 1.8 s and fade together by 2.5 s. The last
        // 0.1 s is a pause before the loop begins anew.
        var breath = new AnimationClip("On", 2.6f)
        {
            loop = true,
            events = [new("snore", 0)],
            tracks = [.. letters.Select((z, i) => Track.Alpha(z, new((0.3f * i, 0), (0.3f * i + 0.4f, 1), (1.8f, 1), (2.5f, 0))))],
        };
        canvas.Add(Acts(new AnimatorState("On", breath)));
        return canvas;
    }
}
