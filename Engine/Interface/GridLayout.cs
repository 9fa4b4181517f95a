/*
 * Arranges children in cells of one size. The layout pass asks for widths and sets them, then does
 * the same for heights, and that order matters: a flexible grid counts its columns from the final
 * width, so its height can only be calculated afterwards. SetLayoutVertical therefore does the
 * actual placing along both axes. Lines, Length and Fitting convert between counts of children,
 * counts of cells and lengths.
 */
using System.Numerics;

namespace Tarnwick.Engine;

public enum GridAxis
{
    Horizontal,
    Vertical,
}

public enum GridCorner
{
    UpperLeft,
    UpperRight,
    LowerLeft,
    LowerRight,
}

public enum GridConstraint
{
    /// <summary>
    /// The length of a line follows from the group's own size; further lines are added even if they
    /// stick out.
    /// </summary>
    Flexible,
    FixedColumnCount,
    FixedRowCount,
}

/// Children in cells of one size, line after line.
public class GridLayout : LayoutGroup
{
    public Vector2 cellSize
    {
        get;
        set => Set(ref field, value);
    } = new(100);
    public Vector2 spacing
    {
        get;
        set => Set(ref field, value);
    }

    /// The corner of the first child.
    public GridCorner startCorner
    {
        get;
        set => Set(ref field, value);
    }

    /// The direction of a line.
    public GridAxis startAxis
    {
        get;
        set => Set(ref field, value);
    }

    public GridConstraint constraint
    {
        get;
        set => Set(ref field, value);
    }

    /// Centres the last row if it has fewer children.
    public bool centresLastRow
    {
        get;
        set => Set(ref field, value);
    }

    /// The number of columns or rows that the constraint fixes.
    public int constraintCount
    {
        get;
        // Lines divides by this count, so it must not fall below 1.
        set => Set(ref field, Math.Max(1, value));
    } = 2;

    public override void CalculateLayoutInputHorizontal()
    {
        base.CalculateLayoutInputHorizontal();
        var children = this.children.Count;
        // A flexible grid can shrink to one column but prefers a roughly square shape: 10 children
        // ask for 4 columns.
        var (least, wanted) = constraint switch
        {
            GridConstraint.FixedColumnCount => (constraintCount, constraintCount),
            GridConstraint.FixedRowCount => (Lines(children, constraintCount), Lines(children, constraintCount)),
            _ => (1, (int)Math.Ceiling(Math.Sqrt(children))),
        };
        SetSizes(0, padding.Sum(0) + Length(0, least), padding.Sum(0) + Length(0, wanted), -1);
    }

    public override void CalculateLayoutInputVertical()
    {
        var rows = constraint switch
        {
            GridConstraint.FixedColumnCount => Lines(children.Count, constraintCount),
            GridConstraint.FixedRowCount => constraintCount,
            _ => Lines(children.Count, Fitting(0)),
        };
        var length = padding.Sum(1) + Length(1, rows);
        SetSizes(1, length, length, -1);
    }

    /// <summary>
    /// Only the widths are final here; the place 0 is provisional and SetLayoutVertical replaces
    /// it.
    /// </summary>
    public override void SetLayoutHorizontal()
    {
        // Places need the number of rows, which is only known when the widths are set.
        foreach (var child in children)
            SetChild(child, 0, 0, cellSize.X);
    }

    public override void SetLayoutVertical()
    {
        var total = children.Count;
        // Without children a fixed row count gives 0 columns, and Lines would divide by zero.
        if (total == 0)
            return;
        var (columns, rows) = constraint switch
        {
            GridConstraint.FixedColumnCount => (constraintCount, Lines(total, constraintCount)),
            GridConstraint.FixedRowCount => (Lines(total, constraintCount), constraintCount),
            _ => (Fitting(0), Fitting(1)),
        };
        var across = startAxis == GridAxis.Horizontal;
        var line = across ? columns : rows;
        // Only occupied cells count for the alignment: 4 children in 3 fixed columns, filled
        // downwards, make 2 rows and use just 2 columns.
        var usedColumns = across ? Math.Min(columns, total) : Math.Min(columns, Lines(total, line));
        var usedRows = across ? Math.Min(rows, Lines(total, line)) : Math.Min(rows, total);
        // Counts lines beyond those that fit, so that mirroring below cannot give them a negative
        // index.
        if (constraint == GridConstraint.Flexible)
            (usedColumns, usedRows) = across ? (usedColumns, Lines(total, line)) : (Lines(total, line), usedRows);
        var start = new Vector2(StartOffset(0, Length(0, usedColumns)), StartOffset(1, Length(1, usedRows)));
        for (var i = 0; i < total; i++)
        {
            var (column, row) = across ? (i % line, i / line) : (i / line, i % line);
            if (startCorner is GridCorner.UpperRight or GridCorner.LowerRight)
                column = usedColumns - 1 - column;
            if (startCorner is GridCorner.LowerLeft or GridCorner.LowerRight)
                row = usedRows - 1 - row;
            // With 7 children in lines of 3 from the left, the last one moves by (3 - 1) * 0.5 = 1
            // cell. A full last line has no remainder and stays.
            var missing = centresLastRow && across && i >= total - total % line ? Math.Min(line, total) - total % line : 0;
            SetChild(children[i], 0, start.X + (cellSize.X + spacing.X) * (column + missing * 0.5f), cellSize.X);
            SetChild(children[i], 1, start.Y + (cellSize.Y + spacing.Y) * row, cellSize.Y);
        }
    }

    /// <summary>
    /// Rounds up: 7 children at 3 per line need 3 lines, none need 0.
    /// </summary>
    static int Lines(int children, int perLine) => (children + perLine - 1) / perLine;

    /// <summary>
    /// There is one gap fewer than cells: 3 cells of 100 with spacing 10 take 320.
    /// </summary>
    float Length(int along, int cells) => cells <= 0 ? 0 : cells * (cellSize[along] + spacing[along]) - spacing[along];

    /// How many cells fit into the group's own size along an axis.
    int Fitting(int along)
    {
        // One extra spacing is added to the free length because the last cell needs none: (320 +
        // 10) / 110 = 3. Halving the largest integer keeps the sum in Lines from overflowing.
        var step = cellSize[along] + spacing[along];
        // The small addition tolerates rounding errors where the cells fit exactly.
        return step <= 0
            ? int.MaxValue / 2
            : Math.Max(1, (int)Math.Floor((Rect.Size[along] - padding.Sum(along) + spacing[along] + 0.001f) / step));
    }
}
