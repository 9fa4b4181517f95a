using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;
using static Tarnwick.Main.Menus.Minigames.Rooms.Room;

namespace Tarnwick.Main.Menus.Minigames.Rooms;

/// Tuft cannot sleep: socks in his bed, the quilt at its foot, and no light. Somebody else would be glad of the socks.
static class Bedroom
{
    /// From the middle of the gap under the bed to where nobody is seen any more.
    const float bedside = 520;

    static readonly Color dark = Color.Hex("#8E88BC"),
        night = Color.Hex("#141B5252"),
        warm = Color.Hex("#141B5228");

    public static IEnumerable<SceneObject> Create()
    {
        var veil = new FilmPicture { isVeil = true, color = night };
        var moonlight = Prop.Light("#141C54", 760);
        SceneObject left = Lamp("LeftLamp", At(143, 644), new Prop("mushroom-lamp"), new(170, 220), Off(0, -170), "#8A5A20", 620),
            right = Lamp(
                "RightLamp",
                At(436, 0),
                new Prop("paper-lamp", 100) { anchor = new(0.5f, 1 + 92 / 133f) },
                new(100, -320),
                Off(0, 152),
                "#6A4418",
                560
            );
        var tuft = Toy("Tuft", Off(-140, -268), Actor("tuft", 2.2f, "sad"), new(), new MinigameDropTarget(), Touch(230, 300));
        var socks = Thing("Socks", Off(60, -290), "things/Socks", 130);
        var blanket = Thing("Blanket", Off(255, -268), "quilt", 330, false);
        var cover = Art("quilt-up", 800, Off(40, -163));
        On<Prop>(cover).color = Color.Clear;
        var dozing = Toy("Dozing", Off(bedside, 98), Actor("brackle", 1.45f, "sleep").Mirrored(), new(), Touch(180, 110, 130));
        var loot = Art("things/Socks", 84, Off(108, -46)).Turned(16);
        dozing.Add(loot);
        var brackle = Toy("Brackle", At(1336, 852), Actor("brackle", 1.75f).Mirrored(), new(), Touch(190, 250));
        var wanted = Wish.Create("SocksWish", 1452, 484, "Socks", ("Socks", "things/Socks", 104));
        brackle.Add(Steal(brackle, socks, dozing, wanted));
        var bed = new SceneObject(
            "Bed",
            new MinigameDropTarget(),
            Touch(830, 270, 330),
            Acts(
                Act(
                    "Cover",
                    0.5f,
                    "blanket",
                    Track.Of(new((0, 0), (0.08f, 1)), a => On<Prop>(cover).color = Color.White.WithAlpha(a)),
                    t =>
                        cover.localScale = new(
                            new Curve((0, 0.7f), (0.4f, 1)).At(t),
                            new Curve((0, 0.6f), (0.25f, 1.08f), (0.5f, 1)).At(t)
                        ),
                    Track.Place(tuft, new((0, -1.4f), (0.4f, -2.0f)), new((0, 2.68f), (0.2f, 2.9f), (0.4f, 2.56f)))
                )
            )
        )
        {
            Art("bed", 0, default),
            tuft,
            cover,
            blanket,
            socks,
            Art("bed-front", 0, default),
        }.Put(At(760, 860));
        var zzz = Snore();
        var dimity = Actor("dimity", 1.1f, "happy", true).Mirrored().Put(Off(8, -300));
        return Room.Create(
            Art("bedroom", 0, At(800, 900)),
            new SceneObject(
                "Window",
                new Opening(293, 293),
                Acts(
                    new AnimatorState(
                        "Moon",
                        new("Moon", 1.6f)
                        {
                            tracks = [Track.Place(dimity, new((0, 0.08f)), new((0, 3), (1.1f, -1.5f), (1.6f, -1.3f)))],
                            events = [new("moon", 0.2f)],
                        }
                    )
                    {
                        ways = [Transition.AtEnd("Here")],
                    },
                    new AnimatorState("Here")
                )
            )
            {
                dimity,
            }.Put(At(1236, 270)),
            Bars(),
            Toy("Teddy", At(240, 298), Art("things/TeddyBear", 104, default), new(), Touch(90, 104)),
            new SceneObject("Veil", veil),
            new SceneObject("Moonlight", moonlight).Put(At(1236, 270)),
            Art("nightstand", 0, At(144, 840)),
            left,
            right,
            bed,
            new SceneObject("UnderTheBed", new Opening(762, 116))
            {
                Toy("Blot", Off(-260, 76), Actor("blot", 1.2f), new(), Touch(110, 110)),
                dozing,
            }.Put(At(726, 774)),
            brackle,
            wanted,
            Wish.Create("Wish", 822, 212, "", ("Blanket", "quilt", 116), ("Lamp", "mushroom-lamp", 80)),
            zzz,
            new SceneObject(
                "Night",
                new Timeline(1.6f)
                {
                    calls =
                    [
                        (0, () => On<ISkeletonView>(tuft).Skeleton?.mood = "sleep"),
                        (0.3f, () => On<Animator>(left).SetTrigger("On")),
                        (0.6f, () => On<Animator>(right).SetTrigger("On")),
                        (0.9f, () => On<Animator>(zzz).SetTrigger("On")),
                    ],
                    tracks =
                    [
                        Track.Of(new((0, 0), (1.6f, 1)), share => veil.color = Color.Lerp(night, warm, share)),
                        Track.Of(new((0, 0), (1.6f, 1)), share =>
                            moonlight.color = Color.Lerp(Color.Hex("#141C54"), Color.Hex("#4A3A5A"), share)
                        ),
                        Track.Turn(tuft, new((0, 0), (0.8f, 20))),
                    ],
                }
            )
        );
    }

    /// The bars of the window, once more, before whoever looks in.
    static SceneObject Bars()
    {
        return new("WindowBars") { Bar(1236, 270, 21, 310), Bar(1236, 270, 310, 21) };

        static SceneObject Bar(float x, float y, float width, float height) =>
            new SceneObject("Bar", new Opening(width, height)) { Art("bedroom", 0, At(800, 900) - At(x, y)) }.Put(At(x, y));
    }

    /// Too early it flickers, and goes out again.
    static SceneObject Lamp(string name, Vector3 place, Prop shade, Vector2 size, Vector3 bulb, string colour, float reach)
    {
        var light = Prop.Light(colour, reach, 0);
        shade.color = dark;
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
                    if (!machine.State.IsName("On"))
                        machine.SetTrigger("Flicker");
                },
            },
            machine,
            new MinigameTapTarget(),
            Touch(size.X, Math.Abs(size.Y), size.Y / 2)
        );
        lamp.Add(new SceneObject("Light", light).Put(bulb));
        if (size.Y < 0)
            lamp.Children[0].Add(new SceneObject("Cord", new Cord(104)));
        return lamp;
    }

    /// Brackle gets the socks, wherever they were let go, is glad, and dives under the bed with them.
    static SceneObject Steal(SceneObject brackle, SceneObject socks, SceneObject dozing, SceneObject wish)
    {
        const float caught = 0.4f,
            runs = 1.1f,
            gone = 1.6f,
            length = 2.2f;
        var look = On<LoadedSkeleton>(brackle);
        var loot = Art("things/Socks", 104, default);
        On<Prop>(loot).color = Color.Clear;
        brackle.Add(loot);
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
            ],
            tracks =
            [
                t =>
                {
                    var share = Ease.OutSine(Math.Min(1, t / caught));
                    var from = brackle.ToLocal(new Vector2(socks.position.X, socks.position.Y));
                    var at = Vector2.Lerp(from, new(-0.55f, 0.35f), share);
                    loot.localPosition = new(at.X, at.Y + 1.2f * share * (1 - share) * 4 * 0.5f, -0.01f);
                    On<Prop>(loot).color = Color.White;
                },
                t =>
                {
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
        foreach (var (i, letter) in letters.Index())
        {
            letter.color = letter.color.WithAlpha(0);
            canvas.Add(
                new SceneObject("z", RectTransform.At(places[i].X - 800, 450 - places[i].Y, 90, 90), letter) { localRotation = -12 }
            );
        }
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
