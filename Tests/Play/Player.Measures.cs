/*
 * Measures the running game and lists what it holds: time and memory of frames, draw calls,
 * textures, objects and pieces not yet released. Player merges this table into `orders`, finds an
 * entry by the first word of a script line, and calls its delegate with itself and the remaining
 * words. Results go to the console; CheckKept can also throw an exception that Play turns into a
 * failed order. Counts come from Picture.Shots, which hold the picture composed last, so it
 * matters when Picture.Compose was called.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Tests.Play;

/// Orders that print measurements and the content of the screen.
sealed partial class Player
{
    /// <summary>
    /// A property works here where a field might not: `orders` reads it in a static initializer,
    /// and C# does not define the order of static fields across the files of a partial class, so a
    /// field could still be null. Play takes the first entry whose name matches, so a name used
    /// twice hides the later one.
    /// </summary>
    static Order[] Measures =>
        [
            new("texts", "prints all visible texts", (p, _) => Console.WriteLine(string.Join('\n', p.robot.Texts))),
            new("small", "prints texts that are hard to read: small, covered, cut off, or larger than their background", (_, _) =>
                Console.WriteLine(string.Join('\n', Legibility.Faults().Select(f => $"        {f}")))
            ),
            new("tree NAME", "prints the objects below the first one with that name", (_, w) => Tell(World.Find(w.Text), 0)),
            new("sounds", "from now on prints which sounds begin, and when", (_, _) => Sounds.Tell()),
            new("record FILE", "from now on writes what the game plays into a WAV file", (_, w) => Recorder.Start(w.Text)),
            new(
                "cost [X Y X Y]",
                "prints the processor time of frames and the memory in use; if there are two points, while dragging between them",
                (p, w) => p.TellCost(w.AreThere ? share => Input.SetPointer(Vector2.Lerp(w.Point(0), w.Point(2), share), share < 1) : null)
            ),
            new("slow MILLISECONDS", "from now on prints which frames take longer, and why", (_, w) => SlowFrames.Limit = w.Number(0)),
            new("frames", "prints how long the visible frames took since the last time", (_, _) =>
                Console.WriteLine($"        {SlowFrames.Tell()}")
            ),
            new("draw", "from now on draws each frame, as in the real program; needed for the correct memory in \"cost\"", (p, _) =>
                p.DrawEachFrame()
            ),
            new("proof", "draws each frame, and from now on reports pictures that differ from one that is painted anew", (p, _) =>
                p.ProveEachFrame()
            ),
            new("kept", "fails if more pieces are held than at the first time: screens that are gone must have released theirs", (p, _) =>
                p.CheckKept()
            ),
            new("batches", "prints the draw calls of a frame", (_, _) => TellBatches()),
            new("pictures", "prints all textures on the graphics card, the largest first", (p, _) => p.TellPictures()),
        ];

    HashSet<string>? kept;

    void CheckKept()
    {
        // ToHashSet makes a copy, so ExceptWith leaves Pieces.Held alone.
        var held = Pieces.Held.ToHashSet();
        kept ??= held;
        held.ExceptWith(kept);
        if (held.Count > 0)
            throw new InvalidOperationException($"Nobody has released {string.Join(", ", held.Order())}");
    }

    /// <summary>
    /// Each call makes a new Proof, whose count of frames starts at zero, so its first comparison
    /// comes with the tenth frame drawn.
    /// </summary>
    void ProveEachFrame() => Screens.Drawing = new Proof(window).Draw;

    /// <summary>
    /// Writes to the same delegate as "proof", so whichever order came last decides, and "draw"
    /// ends the comparing.
    /// </summary>
    void DrawEachFrame() => Screens.Drawing = window.Draw;

    /// Measures the processor time of this thread, because the machine may be busy with other things.
    void TellCost(Action<float>? drag)
    {
        const int frames = 300;
        var costs = new List<(double Game, double Picture, double Drawing, double Painting, int Collections)>();
        var allocated = 0L;
        for (var i = 0; i < frames; i++)
        {
            // The share runs from 1/300 to exactly 1 in the last frame, where the delegate of
            // "cost" passes null instead of a point, so no point is left set for later orders.
            drag?.Invoke((i + 1f) / frames);
            // Loading in the background needs real time.
            if (drag != null)
                Thread.Sleep(5);
            // Read after the drag and the sleep, so neither counts as game time. Each later
            // reading ends one stage and begins the next: 10, 14, 15 and 18 ms mean 4 for the
            // game, 1 for the picture and 3 for drawing.
            var (painting, start, collections) = (ThreadClock.Painting, ThreadClock.Milliseconds, GC.CollectionCount(0));
            var before = GC.GetAllocatedBytesForCurrentThread();
            World.Frame(1 / 60f);
            var game = ThreadClock.Milliseconds;
            Picture.Compose();
            var picture = ThreadClock.Milliseconds;
            window.Draw();
            var drawing = ThreadClock.Milliseconds;
            // Summed before costs.Add, so the growth of the list is not counted. Allocations of
            // other threads are not in it either.
            allocated += GC.GetAllocatedBytesForCurrentThread() - before;
            costs.Add(
                (game - start, picture - game, drawing - picture, ThreadClock.Painting - painting, GC.CollectionCount(0) - collections)
            );
        }
        // Counts the picture of the last measured frame. The world does not advance before the
        // second count, so both describe the same moment under different values of MostTextures.
        var (quads, batches) = CountPicture();
        var most = DrawList.MostTextures;
        DrawList.MostTextures = DrawList.Slots;
        Picture.Compose();
        var mixed = CountPicture().Batches;
        // The limit is static and later pictures are composed with it, so the old value has to
        // come back.
        DrawList.MostTextures = most;
        // GetTotalMemory(true) forces a collection, so it has to stay behind the timing loop; the
        // working set is read just before it. A shift by 20 turns bytes into MB, rounded down.
        Console.WriteLine(
            $"        {costs.Average(c => c.Game + c.Picture):0.00} ms a frame and {costs.Average(c => c.Drawing):0.00} to draw it, {costs.Average(c => c.Painting):0.0} of the driver's threads; {allocated / frames} bytes; {quads} quads in {batches} batches, {mixed} on a graphics card; {Environment.WorkingSet >> 20} MB, {GC.GetTotalMemory(true) >> 20} MB of them managed"
        );
        // Index comes before the sort, so each line keeps the frame's own number, 0 to 299.
        // Painting has no part in the ranking.
        foreach (var (i, c) in costs.Index().OrderByDescending(c => c.Item.Game + c.Item.Picture + c.Item.Drawing).Take(3))
            Console.WriteLine(
                $"        frame {i}: game {c.Game:0.0} ms, picture {c.Picture:0.0} ms, drawing {c.Drawing:0.0} ms{(c.Collections > 0 ? ", with the collector" : "")}"
            );
    }

    /// <summary>
    /// Sums over the shots of whatever picture was composed last; the caller decides which one that
    /// is.
    /// </summary>
    static (int Quads, int Batches) CountPicture()
    {
        var (quads, batches) = (0, 0);
        foreach (var shot in Picture.Shots)
            (quads, batches) = (quads + shot.list.Quads, batches + shot.list.BatchCount);
        return (quads, batches);
    }

    static void TellBatches()
    {
        Picture.Compose();
        foreach (var (s, shot) in Picture.Shots.ToArray().Index())
            for (var i = 0; i < shot.list.BatchCount; i++)
            {
                // Both printed numbers start at 0: "1.0" is the first batch of the second shot.
                var batch = shot.list[i];
                // OfType drops null entries, so an empty slot prints nothing.
                var pages = batch.textures.OfType<Texture>().Select(t => t.Name);
                Console.WriteLine($"        {s}.{i, -3} {batch.quads, 5} quads  {string.Join(", ", pages)}");
            }
    }

    void TellPictures()
    {
        var held = window.Pictures.OrderByDescending(p => p.Bytes).ToList();
        // Describes the heap as the last garbage collection left it, not as it is now.
        var heap = GC.GetGCMemoryInfo();
        Console.WriteLine(
            $"        {Environment.WorkingSet >> 20} MB in all, {heap.TotalCommittedBytes >> 20} MB for the managed heap with {heap.HeapSizeBytes >> 20} MB in it, {heap.FragmentedBytes >> 20} of them holes; {held.Sum(p => p.Bytes) >> 20} MB in {held.Count} pictures"
        );
        Console.WriteLine($"        kept by screens: {string.Join(", ", Pieces.Held.Order())}");
        // Only the 60 largest get a line, though the sum above covers all. The division keeps
        // fractions: 524288 bytes print as 0.5, where a shift would give 0.
        foreach (var (name, bytes) in held.Take(60))
            Console.WriteLine($"        {bytes / 1048576.0, 6:0.0} MB {name}");
    }

    /// <summary>
    /// Prints an object and then its children, two spaces deeper at each level, inactive ones
    /// included. Null prints nothing, so "tree" does not fail when no object was found.
    /// </summary>
    static void Tell(SceneObject? o, int depth)
    {
        if (o == null)
            return;
        // With a rect: its centre on the screen, and its size in its own units. Without one: the
        // object's position.
        var place = o.rect is { } rect ? $"{rect.LocalToScreen(rect.Area.Center):0} {rect.Area.Size:0}" : $"{o.position:0.##}";
        Console.WriteLine($"{new string(' ', depth * 2)}{o.name}{(o.Active ? "" : " (off)")} {place}");
        foreach (var child in o.Children)
            Tell(child, depth + 1);
    }
}
