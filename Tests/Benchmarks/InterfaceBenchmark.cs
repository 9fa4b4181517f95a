/*
 * Builds a grid of 400 cells on one canvas and measures the average time and allocation of a
 * frame, first with nothing changing and then with 200 icons moving and turning. Build creates the
 * scene and collects the icons to be moved; Measure runs warm-up frames and then the measured ones
 * through Frame. Both measurements use the same scene, so the still one has to come first. The
 * batches printed are those of the last picture composed.
 */
using System.Diagnostics;
using Tarnwick.Engine;

namespace Tarnwick.Benchmarks;

/// The largest screen: 400 cells of five objects each. A frame may take 4 ms without drawing and 60 batches to draw; a frame without
/// changes allocates nothing.
static class InterfaceBenchmark
{
    const int Cells = 400;
    const int Moving = 200;
    const int Warmup = 600;
    const int Frames = 2000;

    public static void Run()
    {
        World.Reset();
        Screen.Resize(1600, 900);
        var moving = new List<SceneObject>();
        Build(moving);
        Measure("still", () => { });
        var time = 0f;
        Measure($"{Moving} moving", () =>
        {
            time += 1 / 60f;
            for (var i = 0; i < moving.Count; i++)
            {
                // Moves each icon on a circle of radius 6 around its anchor. Adding the index to
                // the time puts the icons at different points of their circles.
                moving[i].rect!.anchoredPosition = new(MathF.Sin(time + i) * 6, MathF.Cos(time + i) * 6);
                moving[i].localRotation = time * 20 + i;
            }
        });
        World.Reset();
    }

    static void Build(List<SceneObject> moving)
    {
        // Panels use page 0, frames page 1 and icons pages 2 to 5. Neighbouring cells thus have
        // icons from different textures, which makes joining quads into batches harder.
        var pages = Enumerable.Range(0, 6).Select(i => new Texture($"page {i}", 2048, 2048)).ToList();
        Sprite Piece(int page, float border = 0) =>
            new()
            {
                name = "piece",
                texture = pages[page],
                source = new(0, 0, 64, 64),
                size = new(64),
                border = new(border),
            };
        var (panel, frame, icon) = (Piece(0, 12), Piece(1, 12), Enumerable.Range(2, 4).Select(i => Piece(i)).ToList());
        var grid = new SceneObject(
            "Grid",
            RectTransform.Fill(),
            new GridLayout
            {
                cellSize = new(60, 40),
                spacing = new(4, 4),
                padding = new(10),
            }
        );
        for (var i = 0; i < Cells; i++)
        {
            var picture = new SceneObject(
                "Icon",
                RectTransform.At(-10, 0, 32, 32),
                new Image { sprite = icon[i % 4], raycastTarget = false }
            );
            // The first 200 icons move and the rest stay, so the moving case mixes changed and
            // unchanged cells.
            if (i < Moving)
                moving.Add(picture);
            // The cell, its content, icon, count and frame are the five objects that the printed
            // total of 2,000 is based on. The grid and the canvas are left out of it.
            grid.Add(
                new SceneObject($"Cell {i}", new Image { sprite = panel }, new Button())
                {
                    new SceneObject("Content", RectTransform.Fill(4, 4, 4, 4))
                    {
                        picture,
                        new SceneObject(
                            "Count",
                            RectTransform.At(Anchor.LowerRight, 0, 0, 30, 16),
                            new Label($"x{i * 37}", 16) { outline = 0.09f }
                        ),
                    },
                    new SceneObject("Frame", RectTransform.Fill(), new Image { sprite = frame, raycastTarget = false }),
                }
            );
        }
        Scenes.Active.Add(new SceneObject("Canvas", new Canvas()) { grid });
    }

    static void Measure(string name, Action move)
    {
        // The 600 frames before the counters are read keep the first layout and compilation out of
        // the averages.
        for (var i = 0; i < Warmup; i++)
            Frame(move);
        var before = GC.GetAllocatedBytesForCurrentThread();
        var watch = Stopwatch.StartNew();
        for (var i = 0; i < Frames; i++)
            Frame(move);
        var milliseconds = watch.Elapsed.TotalMilliseconds / Frames;
        // The division keeps fractions, but the output is rounded: fewer than 1,000 bytes over the
        // 2,000 frames appear as 0.
        var bytes = (GC.GetAllocatedBytesForCurrentThread() - before) / (double)Frames;
        var list = Picture.Shots[^1].list;
        Console.WriteLine(
            $"  {Cells * 5} objects, {name}: {milliseconds:0.000} ms and {bytes:0} bytes a frame, {list.Quads} quads in {list.BatchCount} batches"
        );
    }

    static void Frame(Action move)
    {
        // The changes come before the frame and the picture after it, so that one measured frame
        // includes the full cost of what moved.
        move();
        // The pointer rests at the centre of the 1600 by 900 screen set in Run.
        Input.SetPointer(new(800, 450), false);
        World.Frame(1 / 60f);
        Picture.Compose();
    }
}
