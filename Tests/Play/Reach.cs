/*
 * Finds things that are seen but lose their presses, or that take presses far outside their
 * picture. The constructor does all the work in a fixed order: it captures a reference picture,
 * rules out squares that change by themselves, hides each thing in turn to learn where it is seen,
 * leaves shared squares to the inner thing, and then looks up what a press would hit in each
 * square. Faults and Paint only read the results. An instance describes one moment, so the game
 * must not advance while it is built.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Menus.Castle;
using Tarnwick.Main.Menus.Home.Map;
using Tarnwick.Main.UI;
using Tarnwick.Window;

namespace Tarnwick.Tests.Play;

/// Compares where things are seen with where a press reaches them, in squares of a few pixels.
sealed class Reach
{
    /// Pixels along the side of a square.
    const int side = 4;

    /// Smaller things are not judged.
    const int fewest = 60;

    /// How much the colours of a square must differ for a thing to be seen there.
    const int visible = 40;

    sealed class Thing(SceneObject owner)
    {
        public readonly SceneObject owner = owner;
        /// <summary>
        /// One flag a square, row by row from the top left. Final only after the constructor has
        /// taken away the squares of inner things.
        /// </summary>
        public required bool[] seen;

        /// Squares in which a press reaches it, and in which it is also seen.
        public int reached;
        /// <summary>
        /// Never more than `reached`, nor than the squares set in `seen`; Faults divides it by the
        /// latter to get the share.
        /// </summary>
        public int both;

        /// By the name of what is pressed instead.
        public readonly Dictionary<string, int> lost = [];
    }

    readonly GameWindow window;
    /// <summary>
    /// Counts whole squares only; pixels left over at the right and lower edges are ignored.
    /// 1600x900 gives 400 across and 90000 in all.
    /// </summary>
    readonly int across;
    readonly int squares;
    /// <summary>
    /// Press climbs from the object it hits to the nearest parent that is a key here.
    /// </summary>
    readonly Dictionary<SceneObject, Thing> things = [];
    /// <summary>
    /// A set, because several things can lose the same square.
    /// </summary>
    readonly HashSet<int> wrong = [];
    readonly (int Width, int Height, byte[] Pixels) picture;

    public Reach(GameWindow window)
    {
        this.window = window;
        picture = window.Capture();
        across = picture.Width / side;
        squares = across * (picture.Height / side);
        // What moves between two pictures of the same moment cannot be compared.
        var unsteady = Differences();
        foreach (var owner in Owners())
        {
            // Without puts back what it hid, so the next thing is compared with the same
            // reference.
            var seen = Without(owner);
            for (var i = 0; i < squares; i++)
                seen[i] &= !unsteady[i];
            things[owner] = new(owner) { seen = seen };
        }
        // Hiding a panel hides its buttons too, so a button's squares first count for both. They
        // are taken from all outer things and stay with the innermost. The order of things does
        // not matter, because each is subtracted from every listed parent directly.
        foreach (var thing in things.Values)
            for (var above = thing.owner.Parent; above != null; above = above.Parent)
                if (things.TryGetValue(above, out var outer))
                    for (var i = 0; i < squares; i++)
                        outer.seen[i] &= !thing.seen[i];
        // Must follow the subtraction, as Press reads the final flags.
        for (var i = 0; i < squares; i++)
            Press(i);
    }

    static IEnumerable<SceneObject> Owners()
    {
        // A set, so an object with several of these components is judged once.
        var all = new HashSet<SceneObject>(
            World.All<IPointerDown>().Concat<object>(World.All<IPointerClick>()).Select(c => ((Component)c).owner)
        );
        all.UnionWith(World.All<SlotSelecter>().Select(c => c.owner));
        all.UnionWith(World.All<BattleNode>().Select(c => c.owner));
        all.UnionWith(World.All<CastleCellView>().Select(c => c.owner));
        all.UnionWith(World.All<CastleCellStairs>().Select(c => c.owner));
        // In the world only what has an area takes part.
        all.RemoveWhere(o => o.rect == null && o.Get<Shape>() is not { IsActiveAndEnabled: true });
        // An open popup limits the test to what lies in it.
        return Navigation.ActivePopup is { } popup ? all.Where(o => IsIn(o, popup.owner)) : all;
    }

    /// <summary>
    /// Counts an object as inside itself, so the popup's own object passes too.
    /// </summary>
    static bool IsIn(SceneObject o, SceneObject above)
    {
        for (SceneObject? at = o; at != null; at = at.Parent)
            if (at == above)
                return true;
        return false;
    }

    /// The squares that look different without the thing.
    bool[] Without(SceneObject owner)
    {
        const int unseen = int.MinValue;
        List<SceneObject> parts = [owner];
        // The action icon of a battle slot belongs to the hud, yet counts as part of the slot, so
        // both are hidden together.
        if (owner.Get<SlotSelecter>() is { } place && BattleRunner.Instance?.HumanController is { } human)
            parts.Add(human.Hud.ActionIcons[place].owner);
        var groups = new List<CanvasGroup>();
        var layers = new List<(SceneObject Part, int Layer)>();
        // An object with a rect becomes transparent through a group. Others are hidden by changing
        // the layer of each renderer below them, and the old layers are noted for the way back.
        foreach (var part in parts)
            if (part.rect != null)
                groups.Add(part.Add(new CanvasGroup { alpha = 0 }));
            else
                foreach (var renderer in part.GetAllBelow<Renderer>())
                {
                    layers.Add((renderer.owner, renderer.owner.layer));
                    renderer.owner.layer = unseen;
                }
        // Has to lie between hiding and restoring, or there would be nothing to see.
        var changed = Differences();
        foreach (var group in groups)
        {
            // Switched off first, so that it stops hiding the part no matter when Destroy takes
            // effect.
            group.Enabled = false;
            group.Destroy();
        }
        foreach (var (part, layer) in layers)
            part.layer = layer;
        return changed;
    }

    bool[] Differences()
    {
        var now = window.Capture().Pixels;
        var changed = new bool[squares];
        for (var i = 0; i < squares; i++)
        {
            // Looks only at the middle pixel of a square. With a width of 1600, square 401 is row
            // 1, column 1, so its pixel is 6, 6, at 6 * 1600 + 6 = 9606.
            var at = (i / across * side + side / 2) * picture.Width + i % across * side + side / 2;
            var difference = 0;
            // Three of the four bytes of a pixel, without the alpha. Their differences are added
            // up: 14 in each makes 42 and counts, 13 in each makes 39 and does not.
            for (var colour = at * 4; colour < at * 4 + 3; colour++)
                difference += Math.Abs(now[colour] - picture.Pixels[colour]);
            changed[i] = difference > visible;
        }
        return changed;
    }

    void Press(int square)
    {
        // Squares count from the top, points from the bottom. At 1600x900 the middle of square 0
        // is the point 2, 898.
        var point = new Vector2(square % across + 0.5f, squares / across - square / across - 0.5f) * side;
        var hit = Pointer.At(point, out var isInterface);
        // Outside the interface, while the human controller is alive, PlaceAt decides instead, and
        // it may find nothing.
        if (!isInterface && BattleRunner.Instance?.HumanController is { } human && human.IsAlive())
            hit = human.PlaceAt(point)?.owner;
        Thing? pressed = null;
        // Ends with the nearest listed parent or with null, since a failed TryGetValue resets
        // `pressed`.
        for (var at = hit; at != null && !things.TryGetValue(at, out pressed); at = at.Parent) { }
        if (pressed != null)
            pressed.reached++;
        foreach (var thing in things.Values)
        {
            if (!thing.seen[square])
                continue;
            // Where the pressed thing is itself seen in this square, the press is nobody's loss.
            // Otherwise the loss is booked under its name, or under "nothing".
            if (thing == pressed)
                thing.both++;
            else if (pressed == null || !pressed.seen[square])
            {
                var name = pressed == null ? "nothing" : Name(pressed.owner);
                thing.lost[name] = thing.lost.GetValueOrDefault(name) + 1;
                wrong.Add(square);
            }
        }
    }

    /// <summary>
    /// Prefers the text of a label to the name of the unit in the slot. Things with equal names
    /// share one entry in `lost`.
    /// </summary>
    static string Name(SceneObject o)
    {
        var words = o.GetBelow<Label>()?.Words ?? o.Get<SlotSelecter>()?.unitOnSpot?.UnitConfig.GetUnitData()?.name;
        return $"{o.Parent?.name}/{o.name}" + (words == null ? "" : $" \"{words.ReplaceLineEndings(" ")}\"");
    }

    /// What a player would stumble over, the worst first.
    public IEnumerable<string> Faults() =>
        from thing in things.Values
        let size = thing.seen.Count(s => s)
        where size >= fewest
        let share = (float)thing.both / size
        let lost = thing.lost.OrderByDescending(l => l.Value).FirstOrDefault()
        let isWide = thing.reached > 3 * size && thing.reached > squares / 20
        where share < 0.5f || lost.Value > 0.1f * size || isWide
        orderby share
        select $"{share:0%} of {Name(thing.owner)}"
            + (lost.Value > 0 ? $", {(float)lost.Value / size:0%} belongs to {lost.Key}" : "")
            + (isWide ? $"; takes presses on {(float)thing.reached / size:0.0} times its size" : "");

    /// A picture in which a press is lost in the red squares.
    public byte[] Paint()
    {
        // Works on a copy, so the reference picture stays as it was captured.
        var painted = picture.Pixels.ToArray();
        // Only the first byte of each pixel is set to 255; the other colours stay, so the screen
        // can still be recognised under the red.
        foreach (var square in wrong)
            for (var y = 0; y < side; y++)
            for (var x = 0; x < side; x++)
                painted[(((square / across * side + y) * picture.Width) + square % across * side + x) * 4] = 255;
        return Png.Write(picture.Width, picture.Height, painted);
    }
}
