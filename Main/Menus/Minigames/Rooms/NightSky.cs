/*
 * Builds the night sky with its hook, ladder, moon, three stars and the closing climb. Ladder and
 * moon exist twice: as things that lie about, and as hidden pieces on the hook that the acts
 * "Ladder" and "Moon" bring out. The stars carry their own act for polishing. Climb moves Dimity
 * by fixed numbers, so it depends on where she, the ladder and the moon are placed.
 */
using Tarnwick.Engine;
using static Tarnwick.Main.Menus.Minigames.Rooms.Room;

namespace Tarnwick.Main.Menus.Minigames.Rooms;

/// The room of the game in which the moon is hung up again: first the ladder, then the moon, then the stars are polished.
static class NightSky
{
    static readonly Color dull = Color.Hex("#0A0824D0");

    public static IEnumerable<SceneObject> Create()
    {
        var ladder = Art("long-ladder", 0, Off(112, 582));
        // The hung moon starts with its touch area off, so it can't be pressed while it is
        // invisible.
        var moon = Toy(
            "HungMoon",
            default,
            new SceneObject("Face", new Prop("moon-hang", 250) { anchor = new(196 / 300f, 1 - 24 / 330f) }),
            new() { hangs = true },
            Touch(230, 260, -140, false)
        );
        // With a scale of 0 both pieces are unseen until their act on the hook sets a size.
        ladder.localScale = moon.localScale = new(0);
        var moonlight = Prop.Light("#6A5A2A", 1100, 0);
        var chain = Toy(
            "Chain",
            Off(0, -292),
            new SceneObject("Links", new Prop("sky-hook") { anchor = new(78 / 150f, 1) }),
            new() { hangs = true, weight = 3 }
        );
        // The ladder keeps its full width from the first frame and only stretches in height. The
        // moon grows from 0.8 over 1.08 to 1.
        var hook = new SceneObject(
            "Hook",
            new MinigameDropTarget(),
            new Jolt(chain),
            Touch(330, 560, -90),
            Acts(
                Act("Ladder", 0.4f, "", Track.Of(new((0, 0.94f), (0.14f, 1.04f), (0.3f, 1)), height => ladder.localScale = new(1, height))),
                Act("Moon", 0.5f, "moon", Track.Scale(moon, new((0, 0.8f), (0.2f, 1.08f), (0.4f, 1))), t =>
                {
                    // The factor 2 fits the act's length: after 0.5 s the alpha is 1. A longer act
                    // needs a smaller factor.
                    moonlight.color = moonlight.color.WithAlpha(2 * t);
                    // From now on the hung moon can be touched.
                    On<Shape>(moon).Enabled = true;
                })
            )
        )
        {
            chain,
            new SceneObject("Glow", moonlight).Put(Off(-60, 150)),
            ladder,
            moon,
            new SceneObject("MoonPlace").Put(Off(-40, 150)),
        }.Put(At(1063, 252));
        // Without the moon that she usually holds.
        var sitting = Toy("Dimity", At(420, 815), Actor("dimity", 1.85f, "happy", "itemNear back", false), new(), Touch(220, 470));
        var tuft = Toy("Tuft", At(1362, 826), Actor("tuft", 1.6f, "shut").Mirrored(), new(), Touch(170, 230));
        // This is the moon that lies on the ground, not the one on the hook; the two are separate
        // objects.
        var rest = Thing("Moon", At(700, 800), "moon-hang", 250, height: 275);
        // The bubble holds three pictures and begins with the ladder.
        var wish = Wish.Create(
            "Wish",
            600,
            262,
            "Ladder",
            ("Ladder", "long-ladder", 34),
            ("Moon", "moon-hang", 104),
            ("Star", "sky-star", 104)
        );
        // The sky's touch shape stands first, behind the stars, the hook and the figures. The film
        // "Moonlight" gets the hung moon, not the one on the ground.
        return Room.Create(
            Outdoors,
            new SceneObject("Sky", new BoxShape { size = new(14, 6.4f) }).Put(At(800, 500)),
            Ground("night-sky"),
            Star("FirstStar", 1330, 150, 150, -10),
            Star("SecondStar", 1440, 330, 170, 12),
            Star("ThirdStar", 1512, 508, 136, 6),
            hook,
            Thing("Ladder", At(1175, 1240), "long-ladder", 150, height: 620),
            tuft,
            Art("cloud-stand", 330, At(415, 790)),
            sitting,
            rest,
            wish,
            new SceneObject("Moonlight", Climb(sitting, tuft, moon))
        );
    }

    /// Dull until it is rubbed.
    static SceneObject Star(string name, float x, float y, float size, float turn)
    {
        // Two colours make the star dull: the effect laid over it and the greyish tint. The act
        // below has to start from the same two values, or the star jumps when it is rubbed.
        var picture = new Prop("sky-star", size)
        {
            anchor = new(0.5f),
            effect = dull,
            color = Color.Hex("#B0A8C8"),
        };
        var shine = Prop.Light("#8A7A3A", size * 2.6f, 0);
        var machine = Acts(Act("On", 0.4f, "polish", t =>
            {
                // The divisor is the act's length, so the share runs from 0 to 1: at 0.2 s the
                // star is half polished and its shine has alpha 0.5. If the length changes, this
                // number must follow.
                var share = t / 0.4f;
                picture.effect = Color.Lerp(dull, Color.Clear, share);
                (picture.color, shine.color) = (Color.Lerp(Color.Hex("#B0A8C8"), Color.White, share), shine.color.WithAlpha(share));
            }));
        // After the star has been validated its touch area goes, so it can't be polished twice.
        return Toy(
            name,
            At(x, y),
            new SceneObject("Star", picture) { new SceneObject("Shine", shine) }.Turned(turn),
            new() { hangs = true },
            machine,
            new MinigameTapTarget { hitboxDisapearOnValidation = true },
            Touch(size, size, 0.01f)
        );
    }

    /// Dimity climbs the ladder and sits down on the moon.
    static Timeline Climb(SceneObject dimity, SceneObject tuft, SceneObject moon)
    {
        // Seconds at which she reaches the ladder, leaves its upper end and sits on the moon.
        const float hops = 0.9f;
        const float climbs = 2.6f;
        const float sits = 3.2f;
        // The start (-3.8, -3.65) is At(420, 815), where she stands. She leaps to x = 3.4 with the
        // top of the jump at 0.45 s, climbs straight up, and swings over to the moon at (1.9, -1).
        Curve x = new((0, -3.8f), (hops, 3.4f), (climbs, 3.4f), (sits, 1.9f)),
            y = new((0, -3.65f), (hops / 2, -0.9f), (hops, -3f), (climbs, -0.4f), (2.9f, 0.1f), (sits, -1));
        // Six steps sound from 0.9 to 2.3 s, all during the climb. The moon bounces when she sits
        // down, Tuft is happy 0.2 s later, and the rest of the 4 s is stillness.
        return new(4)
        {
            calls =
            [
                (0, () => Hear("hop")),
                .. Enumerable.Range(0, 6).Select(i => (hops + 0.28f * i, (Action)(() => Hear("step")))),
                (sits, () => moon.Need<Toy>().Hop(0.6f)),
                (sits + 0.2f, () => On<ISkeletonView>(tuft).Skeleton?.mood = "happy"),
            ],
            tracks = [Track.Place(dimity, x, y), Track.Scale(dimity, new((hops, 1), (sits, 0.8f)))],
        };
    }
}
