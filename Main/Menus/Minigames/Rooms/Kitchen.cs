/*
 * Builds the kitchen with two eaters, four foods, a bubble of wishes and a closing film of flying
 * pastry. The eaters' habits call the local functions Eat and Burp, which share the food array and
 * the oven with Create. Eat is not told what was given; it finds out from which food has become
 * inactive. Names tie the parts together, since a food's object name is also its picture name.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;
using static Tarnwick.Main.Menus.Minigames.Rooms.Room;

namespace Tarnwick.Main.Menus.Minigames.Rooms;

/// The room of the game in which Cinderjaw wants apple, honey and bread. The cook shows no wish, but takes the cheese.
static class Kitchen
{
    /// <summary>
    /// Mouths are given in the figure's own coordinates; Eat turns them into world places.
    /// </summary>
    static readonly Vector2 mouth = new(-1.25f, 1.7f);
    static readonly Vector2 cooksMouth = new(0.2f, 2.4f);

    public static IEnumerable<SceneObject> Create()
    {
        // The order counts, as the room takes the foods by index and Eat searches from the front.
        SceneObject[] food = [Food("Apple", 452, 136), Food("Honey", 604, 144), Food("Bread", 760, 144), Food("Cheese", 912, 136)];
        // Cinderjaw takes both drops and taps, for he is fed first and poked later.
        var oven = Toy(
            "Cinderjaw",
            At(1240, 806),
            Actor("cinderjaw", 2.7f).Mirrored(),
            new() { weight = 2 },
            new MinigameDropTarget(),
            new MinigameTapTarget(),
            Touch(520, 560)
        );
        oven.Add(Habits(("StartAction", 0.75f, () => Eat(oven, mouth)), ("Burp", 0.9f, Burp)));
        // An empty mark for the chimney's mouth. With the oven at At(1240, 806) it lies at (5.44,
        // 1.1), the point from which Baking lets the pastry fly. Moving the oven means changing
        // those numbers too.
        oven.Add(new SceneObject("Chimney").Put(Off(104, -466)));
        var cook = Toy("Gnawbone", At(268, 806), Actor("gnaw", 1.8f), new() { weight = 1.5f }, new MinigameDropTarget(), Touch(390, 440));
        cook.Add(Habits(("StartAction", 1, () => Eat(cook, cooksMouth))));
        cook.Add(new SceneObject("GnawbonesHeart").Put(Off(20, -430)));
        // Empty here; Baking fills it while the room is put together.
        var buns = new SceneObject("Buns");
        return Room.Create(
            Indoors,
            Ground("kitchen"),
            new SceneObject("Dusk", new FilmPicture { isVeil = true, color = Color.Hex("#141B5228") }),
            new SceneObject("Warmth", Prop.Light("#7A3A14", 1000)).Put(At(1190, 640)),
            cook,
            oven,
            new SceneObject("Fire", Prop.Light("#8A4A14", 460)).Put(At(1130, 640)),
            Bubble(),
            new SceneObject("Shadow", new Prop("ground-shadow", 640)) { localScale = new(1, 0.25f) }.Put(At(700, 900)),
            new SceneObject("Table", new Prop("table", 640) { anchor = new(0.5f, 1) }, new Jolt(food), Touch(590, 150, -75)).Put(
                At(700, 690)
            ),
            food[0],
            food[1],
            food[2],
            food[3],
            buns,
            new SceneObject("Happy", Baking(oven, cook, buns))
        );

        // Takes the first food that is inactive and not yet tagged. With the apple already eaten
        // and the honey just given, the apple is skipped by its tag and the honey is found. If
        // nothing is found, the figure still plays its movement.
        void Eat(SceneObject who, Vector2 at)
        {
            if (Array.Find(food, f => !f.Active && f.tag == "") is { } eaten)
            {
                // Only once.
                eaten.tag = "eaten";
                Swallow(who.Need<Toy>(), eaten, "things/" + eaten.name, 136, who.ToWorld(at));
            }
            var figure = On<LoadedSkeleton>(who);
            // The action plays once and then hands over to the endless "Idle".
            figure.Play("Action A", then: () => figure.Play("Idle", true));
            // The mouth tells who is eating: only the cook is made happy here.
            if (at == cooksMouth)
                On<ISkeletonView>(who).Skeleton?.mood = "happy";
        }

        void Burp()
        {
            Hear("burp");
            var figure = On<LoadedSkeleton>(oven);
            figure.Play("Action B", then: () => figure.Play("Idle", true));
            oven.Need<Toy>().Hop(1.4f);
        }
    }

    /// <summary>
    /// The name has to exist as a picture under "things/", because Eat and the bubble build the
    /// same path from it.
    /// </summary>
    static SceneObject Food(string name, float x, float width) => Thing(name, At(x, 742), "things/" + name, width);

    /// Shows three wishes at once; each disappears when it is fulfilled. After them he wants to be poked.
    static SceneObject Bubble()
    {
        // The finger is clear until "Tickle" shows it.
        var finger = new Prop("finger", 84) { anchor = new(0.5f), color = Color.Clear };
        var wishes = new SceneObject("Wishes")
        {
            new SceneObject("Cloud", new Prop("wish", 300)).Mirrored().Put(Off(0, 158)),
            new SceneObject("Finger", finger),
        };
        // The wishes stand 78 pixels apart at -82, -4 and 74, with the middle one 10 pixels
        // higher.
        foreach (var (i, name) in new[] { "Apple", "Honey", "Bread" }.Index())
            wishes.Add(
                new SceneObject("Wish" + name, new Prop("things/" + name, 92) { anchor = new(0.5f) }).Put(Off(-82 + 78 * i, -i % 2 * 10))
            );
        // "Tickle" lets the whole bubble spring up again from nothing, now with the finger. "Gone"
        // swells it a little and then shrinks it to 0.
        return new SceneObject(
            "Wish",
            Acts(
                Act(
                    "Tickle",
                    0.4f,
                    "thought",
                    _ => finger.color = Color.White,
                    Track.Scale(wishes, new((0, 0), (0.2f, 1.14f), (0.34f, 1)))
                ),
                Act("Gone", 0.24f, "", Track.Scale(wishes, new((0, 1), (0.1f, 1.1f), (0.24f, 0))))
            )
        )
        {
            wishes,
        }.Put(At(950, 238));
    }

    /// <summary>
    /// Seven pieces leave the chimney 0.22 s apart and fly 1.5 s each. The last starts at 1.32 s
    /// and lands at 2.82 s, within the film's 7 * 0.22 + 1.5 = 3.04 s.
    /// </summary>
    static Timeline Baking(SceneObject oven, SceneObject cook, SceneObject buns)
    {
        const float each = 0.22f;
        const float flight = 1.5f;
        string[] baked = ["things/Cookie", "things/Cake", "things/Bread", "things/Cookie", "things/Cake", "things/Cookie", "things/Bread"];
        var calls = new List<(float, Action)>();
        var tracks = new List<Action<float>>();
        foreach (var (i, piece) in baked.Index())
        {
            var bun = new SceneObject(piece, new Prop(piece, 92) { anchor = new(0.5f) }) { localScale = new(0) };
            buns.Add(bun);
            // The goals run from 3.2 on the right to -5.8 on the left, so the pieces spread over
            // the whole room.
            var (start, goal) = (i * each, 3.2f - 1.5f * i);
            calls.Add((start, () => Out(i)));
            tracks.Add(time =>
            {
                // Clamped, because the track also runs before the start and after the landing of
                // its piece. In both cases the scale below is 0 and the piece is hidden.
                var share = Math.Clamp((time - start) / flight, 0, 1);
                // The path rises to about 2.2 at half way and ends at 1.1 - 6.5 = -5.4, below the
                // picture's lower edge at -4.5.
                bun.localPosition = new(5.44f + (goal - 5.44f) * share, 1.1f + 11 * share * (1 - share) - 6.5f * share * share, 0);
                bun.localRotation = 300 * share;
                // Pieces leave the chimney at 0.4 of their size and are full size from a share of
                // 0.15.
                bun.localScale = new(share is 0 or 1 ? 0 : Math.Min(1, 0.4f + share * 4));
            });
        }
        return new(baked.Length * each + flight) { calls = [.. calls], tracks = [.. tracks] };

        // The oven hops for each piece, the cook only for numbers 1, 3 and 5.
        void Out(int number)
        {
            Hear("hop");
            oven.Need<Toy>().Hop(0.7f);
            if (number % 2 == 1)
                cook.Need<Toy>().Hop(1.2f);
        }
    }
}
