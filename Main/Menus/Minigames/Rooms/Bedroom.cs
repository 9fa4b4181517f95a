/*
 * Puts the bedroom together and wires its figures to their animations. Create makes the figures
 * first, because the theft, the bed and the closing film hold references to them, and then lists
 * them as the room's children. The named objects with animators or timelines, such as "Bed",
 * "Catching" and "Night", wait to be set off. "Night" is the end: Tuft falls asleep, the lamps
 * come on one after the other, the snoring starts and the blue grows warmer.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Story;
using static Tarnwick.Main.Menus.Minigames.Rooms.Room;

namespace Tarnwick.Main.Menus.Minigames.Rooms;

/// The room of the game in which Tuft wants to sleep: the socks go to Brackle, the quilt over Tuft, and the lamp is lit.
static partial class Bedroom
{
    /// From the middle of the gap under the bed to where a figure is hidden.
    const float bedside = 520;

    /// <summary>
    /// The tint of a lamp shade that is not lit; Lamp blends from here to white.
    /// </summary>
    static readonly Color dark = Color.Hex("#8E88BC");
    static readonly Color night = Color.Hex("#141B5252");
    /// <summary>
    /// The same blue as night with less alpha, 28 instead of 52 in hex, so the veil gets thinner
    /// when the lamps are on.
    /// </summary>
    static readonly Color warmNight = Color.Hex("#141B5228");
    static readonly Color moonlight = Color.Hex("#141C54");
    static readonly Color warmMoonlight = Color.Hex("#4A3A5A");

    public static IEnumerable<SceneObject> Create()
    {
        // Veil and shine are kept in variables because the "Night" film recolours them.
        var veil = new FilmPicture { isVeil = true, color = night };
        // This is the value of moonlight, from which "Night" starts to blend. If only one of them
        // is changed, the light jumps when the film begins.
        var shine = Prop.Light("#141C54", 760);
        // Brackle is here twice: one figure stands in the room and runs off with the socks, the
        // other lies asleep under the bed. The sleeper's touch area starts switched off, and Steal
        // enables it when he has slid into view.
        SceneObject left = Lamp("LeftLamp", At(143, 644), new Prop("mushroom-lamp"), new(170, 220), Off(0, -170), "#8A5A20", 620),
            right = Lamp(
                "RightLamp",
                At(436, 0),
                new Prop("paper-lamp", 100) { anchor = new(0.5f, 1 + 92 / 133f) },
                new(100, -320),
                Off(0, 152),
                "#6A4418",
                560
            ),
            tuft = Toy("Tuft", Off(-140, -268), Actor("tuft", 2.2f, "sad"), new(), new MinigameDropTarget(), Touch(260, 330)),
            socks = Thing("Socks", Off(60, -290), "things/Socks", 130),
            dozing = Toy("Dozing", Off(bedside, 98), Actor("brackle", 1.45f, "sleep").Mirrored(), new(), Touch(180, 110, 130, false)),
            brackle = Toy("Brackle", At(1336, 852), Actor("brackle", 1.75f).Mirrored(), new(), Touch(240, 250)),
            wanted = Wish.Create("SocksWish", 1452, 484, "Socks", ("Socks", "things/Socks", 104)),
            zzz = Snore();
        // The sleeper has the socks with him from the start, but nobody sees it: he waits at 520,
        // and the opening under the bed reaches only 762 / 2 = 381 from its middle.
        dozing.Add(Art("things/Socks", 84, Off(108, -46)).Turned(16));
        // Steal also hangs the flying socks on Brackle, so it has to get the finished figures.
        brackle.Add(Steal(brackle, socks, dozing, wanted));
        // The order of the children matters: WindowBars follows Window so that the bars cross the
        // figure outside, and the veil comes after the wall it darkens. In "Night" the lamps
        // follow at 0.3 and 0.6 s and the snoring at 0.9 s, while the colours blend over the whole
        // 1.6 s.
        return Room.Create(
            Indoors,
            Ground("bedroom", 16),
            Window(),
            WindowBars(),
            Toy("Teddy", At(240, 298), Art("things/TeddyBear", 104, default), new(), Touch(90, 104)),
            new SceneObject("Veil", veil),
            new SceneObject("Moonlight", shine).Put(At(1236, 270)),
            Toy("Nightstand", At(144, 840), Art("nightstand", 0, default), new() { voice = "lid", weight = 3 }, Touch(190, 170)),
            left,
            right,
            Bed(tuft, socks),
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
                        Track.Of(new((0, 0), (1.6f, 1)), share => veil.color = Color.Lerp(night, warmNight, share)),
                        Track.Of(new((0, 0), (1.6f, 1)), share => shine.color = Color.Lerp(moonlight, warmMoonlight, share)),
                        Track.Turn(tuft, new((0, 0), (0.8f, 20))),
                    ],
                }
            )
        );
    }

    /// The trigger "Cover" pulls the quilt over the figure in it.
    static SceneObject Bed(SceneObject tuft, SceneObject socks)
    {
        // The spread quilt is there from the start but clear; "Cover" makes it visible within 0.08
        // s.
        var quilt = new Prop("quilt-up", 800) { color = Color.Clear };
        var cover = new SceneObject("Cover", quilt).Put(Off(40, -163));
        // This is the folded quilt as a thing of its own, apart from the spread one above.
        var blanket = Thing("Blanket", Off(255, -268), "quilt", 330, false, 194);
        // "Cover" unfolds the quilt from 0.7 of its width and 0.6 of its height, a little beyond
        // full height and back. Tuft's track starts at (-1.4, 2.68), which is the Off(-140, -268)
        // he is created with, so both have to change together. Among the children the cover
        // follows Tuft to lie over him, and the front of the bed comes last.
        var bed = new SceneObject(
            "Bed",
            new MinigameDropTarget(),
            Touch(830, 270, 330),
            Acts(
                Act(
                    "Cover",
                    0.5f,
                    "blanket",
                    Track.Of(new((0, 0), (0.08f, 1)), alpha => quilt.color = Color.White.WithAlpha(alpha)),
                    Track.Of(new((0, 0.7f), (0.4f, 1)), width => cover.localScale = cover.localScale with { X = width }),
                    Track.Of(new((0, 0.6f), (0.25f, 1.08f), (0.5f, 1)), height => cover.localScale = cover.localScale with { Y = height }),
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
        };
        // What falls beside the mattress is out of the bed.
        return new SceneObject("BedFrame", new Jolt(tuft, blanket, socks), Touch(940, 590)) { bed }.Put(At(760, 860));
    }

    /// The trigger "Here" lets Dimity come down outside.
    static SceneObject Window()
    {
        // Dimity waits 3 units above the middle of an opening that reaches only 1.465 up, and so
        // is out of sight.
        var dimity = Actor("dimity", 1.1f, "happy", "").Mirrored().Put(Off(8, -300));
        // The single key keeps x at 0.08, the same as Off(8, -300). She sinks to -1.5 and settles
        // at -1.3.
        var comes = new AnimationClip("Moon", 1.6f)
        {
            tracks = [Track.Place(dimity, new((0, 0.08f)), new((0, 3), (1.1f, -1.5f), (1.6f, -1.3f)))],
            events = [new("moon", 0.2f)],
        };
        // When the clip of "Moon" has run, the machine goes on to "Here", which has no clip and
        // leaves her where she is.
        return new SceneObject(
            "Window",
            new Opening(293, 293),
            Acts(new AnimatorState("Moon", comes) { ways = [Transition.AtEnd("Here")] }, new AnimatorState("Here"))
        )
        {
            dimity,
        }.Put(At(1236, 270));
    }
}
