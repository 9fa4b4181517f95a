/*
 * Checks how the canvas, the layout groups and the fitters place objects. Most tests build a small
 * tree, run a frame to let the layout happen, and compare places measured in canvas units from the
 * lower left corner. Several then change one thing and run another frame, to see that the change
 * reaches the objects that depend on it. Two tests leave that second frame out on purpose, because
 * the result must be there at once.
 */
using System.Numerics;
using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Engine;

public sealed class InterfaceLayoutTests : InterfaceTests
{
    /// Becomes higher when it is narrow, like a text.
    sealed class Paragraph(float area) : Component, ILayoutElement, INeedsRect
    {
        /// <summary>
        /// A size of -1 means that the element sets none.
        /// </summary>
        public Vector2 MinSize => new(-1);
        /// <summary>
        /// The height depends on the width the layout has already given, so widths must be settled
        /// before heights are asked for: 60,000 / 400 = 150.
        /// </summary>
        public Vector2 PreferredSize => new(400, area / owner.rect!.Size.X);
        public Vector2 FlexibleSize => new(-1);
        public int LayoutPriority => 0;
    }

    [Theory]
    [InlineData(1600, 900, 1, 1600, 900)]
    [InlineData(3200, 1800, 2, 1600, 900)]
    [InlineData(2400, 900, 1, 2400, 900)] // wider: the height stays
    [InlineData(800, 600, 0.5f, 1600, 1200)] // narrower: nothing is cut off
    public void A_canvas_always_shows_its_whole_reference_size(int width, int height, float scale, float unitsWide, float unitsHigh)
    {
        Screen.Resize(width, height);
        var corner = new SceneObject("Corner", RectTransform.At(Anchor.UpperRight, -10, -20, 100, 50));
        canvas.Add(corner);
        World.Frame(0.02f);
        // The scale is the smaller of width / 1600 and height / 900. For 800 × 600 that is 0.5
        // rather than 0.67, and 600 / 0.5 gives 1200 units of height.
        Assert.Equal(scale, canvas.Get<Canvas>()!.ScaleFactor, 0.001f);
        Near(new(0, 0, unitsWide, unitsHigh), Place(canvas));
        // The offsets run from the upper right corner of the parent to that of the object: 10 +
        // 100 = 110 from the right, 20 + 50 = 70 from the top.
        Near(new(unitsWide - 110, unitsHigh - 70, 100, 50), Place(corner));
    }

    [Fact]
    public void A_column_sizes_only_elements_that_set_a_size()
    {
        var text = new SceneObject("Text", new Paragraph(60_000));
        var button = Box("Button", 0, 0, 300, 110);
        var hidden = new SceneObject("Hidden", new Image()) { Active = false };
        // The padding is given as left, right, top, bottom. The fitter replaces the height of 600
        // by what the children need.
        var column = new SceneObject(
            "Column",
            RectTransform.At(0, 0, 500, 600),
            new Column
            {
                padding = new(10, 20, 30, 40),
                spacing = 8,
                childAlignment = Anchor.UpperCenter,
            },
            new SizeFitter { verticalFit = FitMode.PreferredSize }
        )
        {
            text,
            hidden,
            button,
        };
        canvas.Add(column);
        World.Frame(0.02f);
        // 60,000 / 400 = 150 for the text, 8 between, 110 for the button, 70 around.
        Near(new(550, 450 - 169, 500, 338), Place(column));
        // The upper edge of the column is at 281 + 338 = 619. Unequal side padding of 10 and 20
        // moves the centre from 800 to 795, and 795 - 200 = 595.
        Near(new(595, 619 - 30 - 150, 400, 150), Place(text));
        // The button's image sets no layout size, so it keeps its own 300 × 110. The hidden object
        // between the two adds neither height nor a second gap.
        Near(new(645, 619 - 30 - 150 - 8 - 110, 300, 110), Place(button));
    }

    [Fact]
    public void Free_space_goes_to_flexible_elements_and_missing_space_is_shared()
    {
        SceneObject Child(float min, float preferred, float flexible) =>
            new(
                "Child",
                new LayoutElement
                {
                    min = new(min, 50),
                    preferred = new(preferred, 50),
                    flexible = new(flexible, -1),
                }
            );
        var (a, b) = (Child(100, 200, -1), Child(0, 100, 1));
        var row = new SceneObject("Row", RectTransform.At(Anchor.LowerLeft, 0, 0, 600, 50), new Row()) { a, b };
        canvas.Add(row);
        World.Frame(0.02f);
        // The preferred widths take 200 + 100 of 600. The remaining 300 go to the second child
        // alone, as the first has no flexible width.
        Near(new(0, 0, 200, 50), Place(a));
        Near(new(200, 0, 400, 50), Place(b));
        row.rect!.sizeDelta = new(200, 50);
        World.Frame(0.02f);
        // Halfway between the smallest sizes (100) and the wanted ones (300).
        Near(new(0, 0, 150, 50), Place(a));
        // The factor is (200 - 100) / (300 - 100) = 0.5, so the children get 100 + 0.5 × 100 = 150
        // and 0 + 0.5 × 100 = 50.
        Near(new(150, 0, 50, 50), Place(b));
    }

    [Theory]
    [InlineData(GridCorner.UpperLeft, GridAxis.Horizontal, 0, 70, 130, 10)]
    [InlineData(GridCorner.LowerRight, GridAxis.Horizontal, 130, 10, 0, 70)]
    [InlineData(GridCorner.UpperLeft, GridAxis.Vertical, 0, 70, 130, 70)]
    public void A_grid_fills_lines_from_its_corner(GridCorner corner, GridAxis axis, float firstX, float firstY, float lastX, float lastY)
    {
        var grid = new SceneObject(
            "Grid",
            RectTransform.At(Anchor.LowerLeft, 0, 0, 240, 120),
            new GridLayout
            {
                cellSize = new(60, 50),
                spacing = new(5, 10),
                startCorner = corner,
                startAxis = axis,
                constraint = GridConstraint.FixedColumnCount,
                constraintCount = 3,
            }
        );
        // Five cells in three columns leave the last column half full when lines run downwards, so
        // the last cell is in the upper row at 70. A sixth would be at 10, as in the horizontal
        // case.
        for (var i = 0; i < (axis == GridAxis.Horizontal ? 6 : 5); i++)
            grid.Add(new SceneObject($"{i}", new Image()));
        canvas.Add(grid);
        World.Frame(0.02f);
        // Columns are 65 apart and rows 60, so the third column starts at 130 and the upper row at
        // 120 - 50 = 70. The start corner only changes the order of the cells: the block of 190 ×
        // 110 stays at the upper left of the grid.
        Near(new(firstX, firstY, 60, 50), Place(grid.Children[0]));
        Near(new(lastX, lastY, 60, 50), Place(grid.Children[^1]));
    }

    [Theory]
    [InlineData(AspectMode.FitInParent, 400, 200)]
    [InlineData(AspectMode.EnvelopeParent, 600, 300)]
    [InlineData(AspectMode.WidthControlsHeight, 100, 50)]
    public void An_aspect_fitter_follows_its_parent(AspectMode mode, float width, float height)
    {
        var picture = Box("Picture", 0, 0, 100, 100, new AspectFitter { aspectRatio = 2, aspectMode = mode });
        var frame = Box("Frame", 0, 0, 50, 50);
        frame.Add(picture);
        canvas.Add(frame);
        World.Frame(0.02f);
        // The parent changes after the first layout, so the fitter has to react to it. At a ratio
        // of 2, a parent of 400 × 300 holds 400 × 200 and is covered by 600 × 300; the third mode
        // uses only the picture's own width of 100.
        frame.rect!.sizeDelta = new(400, 300);
        World.Frame(0.02f);
        Assert.Equal(new Vector2(width, height), picture.rect!.Size);
    }

    [Fact]
    public void A_change_deep_inside_lays_out_all_groups_above_in_the_same_frame()
    {
        var inner = new LayoutElement { preferred = new(100, 40) };
        var second = new SceneObject("Second", new LayoutElement { preferred = new(100, 10) });
        canvas.Add(
            new SceneObject("Outer", RectTransform.At(Anchor.UpperLeft, 0, 0, 300, 500), new Column())
            {
                new SceneObject("Inner", new Column()) { new SceneObject("Cell", inner) },
                second,
            }
        );
        World.Frame(0.02f);
        Near(new(0, 850, 100, 10), Place(second));
        // Only the innermost element changes. Both columns must be laid out again in one frame for
        // the second object to go down by 200, from 850 to 650.
        inner.preferred = new(100, 240);
        World.Frame(0.02f);
        Near(new(0, 650, 100, 10), Place(second));
    }

    [Fact]
    public void Hidden_cells_leave_no_gap()
    {
        List<SceneObject> cells = [.. Enumerable.Range(0, 3).Select(i => Box($"{i}", 0, 0, 100, 100))];
        canvas.Add(new SceneObject("Row", RectTransform.At(Anchor.LowerLeft, 0, 0, 300, 100), new Row()) { cells });
        // Runs a frame first, then lists the active cells from left to right with their positions,
        // so that one text shows both order and gaps.
        string Order()
        {
            World.Frame(0.02f);
            return string.Join(' ', cells.Where(c => c.Active).OrderBy(c => Place(c).Min.X).Select(c => $"{c.name}:{Place(c).Min.X:0}"));
        }
        Assert.Equal("0:0 1:100 2:200", Order());
        cells[1].Active = false;
        Assert.Equal("0:0 2:100", Order());
        cells[1].Active = true;
        Assert.Equal("0:0 1:100 2:200", Order());
    }

    [Fact]
    public void A_part_that_moves_to_another_window_fills_that_one()
    {
        SceneObject small = Box("Small", 0, 0, 100, 100),
            large = Box("Large", 0, 0, 700, 500),
            part = new("Part", RectTransform.Fill());
        small.Add(part);
        canvas.Add(small);
        canvas.Add(large);
        World.Frame(0.02f);
        Assert.Equal(new Vector2(100), part.rect!.Size);
        part.SetParent(large);
        // No frame has run since the move, so the size must already follow the new parent when it
        // is read.
        Assert.Equal(new Vector2(700, 500), part.rect.Size);
    }

    [Fact]
    public void An_immediate_rebuild_ignores_objects_that_will_be_destroyed()
    {
        var (first, second) = (Box("First", 0, 0, 100, 100), Box("Second", 0, 0, 100, 100));
        var row = new SceneObject("Row", RectTransform.At(Anchor.LowerLeft, 0, 0, 300, 100), new Row()) { first, second };
        canvas.Add(row);
        World.Frame(0.02f);
        // The object is still waiting to be destroyed when the row is rebuilt, as no frame comes
        // between. The second box must nevertheless move from 100 to 0.
        first.Destroy();
        Layout.Rebuild(row.rect!);
        Near(new(0, 0, 100, 100), Place(second));
    }

    [Fact]
    public void A_change_of_size_is_reported_once_after_the_layout()
    {
        var told = new List<Vector2>();
        var panel = new SceneObject("Panel", RectTransform.Fill(10, 10, 10, 10));
        canvas.Add(panel);
        World.Frame(0.02f);
        // The listener is added after the first layout, so the initial size is not recorded.
        panel.rect!.SizeChanged += () => told.Add(panel.rect.Size);
        panel.rect.sizeDelta = new(-100, -100);
        panel.rect.sizeDelta = new(-200, -200);
        Assert.Empty(told);
        World.Frame(0.02f);
        panel.rect.anchoredPosition = new(5, 5);
        World.Frame(0.02f);
        Screen.Resize(2400, 900);
        World.Frame(0.02f);
        // Two changes before one frame give one report with the final size, 1600 - 200 by 900 -
        // 200. The move to (5, 5) gives none, and the wider screen makes it 2400 - 200.
        Assert.Equal([new(1400, 700), new(2200, 700)], told);
    }
}
