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
    Flexible,
    FixedColumnCount,
    FixedRowCount,
}

/// Children in cells of one size, line after line.
public class GridLayout : LayoutGroup
{
    Vector2 cell = new(100);
    Vector2 gap;
    GridCorner corner;
    GridAxis axis;
    GridConstraint rule;
    int count = 2;
    bool evens;

    public Vector2 cellSize
    {
        get => cell;
        set => Set(ref cell, value);
    }
    public Vector2 spacing
    {
        get => gap;
        set => Set(ref gap, value);
    }

    /// The corner of the first child.
    public GridCorner startCorner
    {
        get => corner;
        set => Set(ref corner, value);
    }

    /// The direction of a line.
    public GridAxis startAxis
    {
        get => axis;
        set => Set(ref axis, value);
    }

    public GridConstraint constraint
    {
        get => rule;
        set => Set(ref rule, value);
    }

    /// Centres the last row if it has fewer children.
    public bool centresLastRow
    {
        get => evens;
        set => Set(ref evens, value);
    }

    /// The number of columns or rows that the constraint fixes.
    public int constraintCount
    {
        get => count;
        set => Set(ref count, Math.Max(1, value));
    }

    public override void CalculateLayoutInputHorizontal()
    {
        base.CalculateLayoutInputHorizontal();
        var children = this.children.Count;
        var (least, wanted) = rule switch
        {
            GridConstraint.FixedColumnCount => (count, count),
            GridConstraint.FixedRowCount => (Lines(children, count), Lines(children, count)),
            _ => (1, (int)Math.Ceiling(Math.Sqrt(children))),
        };
        SetSizes(0, padding.Sum(0) + Length(0, least), padding.Sum(0) + Length(0, wanted), -1);
    }

    public override void CalculateLayoutInputVertical()
    {
        var rows = rule switch
        {
            GridConstraint.FixedColumnCount => Lines(children.Count, count),
            GridConstraint.FixedRowCount => count,
            _ => Lines(children.Count, Fitting(0)),
        };
        var length = padding.Sum(1) + Length(1, rows);
        SetSizes(1, length, length, -1);
    }

    public override void SetLayoutHorizontal()
    {
        // Places need the number of rows, which is only known when the widths are set.
        foreach (var child in children)
            SetChild(child, 0, 0, cell.X);
    }

    public override void SetLayoutVertical()
    {
        var total = children.Count;
        if (total == 0)
            return;
        var (columns, rows) = rule switch
        {
            GridConstraint.FixedColumnCount => (count, Lines(total, count)),
            GridConstraint.FixedRowCount => (Lines(total, count), count),
            _ => (Fitting(0), Fitting(1)),
        };
        var across = axis == GridAxis.Horizontal;
        var line = across ? columns : rows;
        var usedColumns = across ? Math.Min(columns, total) : Math.Min(columns, Lines(total, line));
        var usedRows = across ? Math.Min(rows, Lines(total, line)) : Math.Min(rows, total);
        if (rule == GridConstraint.Flexible)
            (usedColumns, usedRows) = across ? (usedColumns, Lines(total, line)) : (Lines(total, line), usedRows);
        var start = new Vector2(StartOffset(0, Length(0, usedColumns)), StartOffset(1, Length(1, usedRows)));
        for (var i = 0; i < total; i++)
        {
            var (column, row) = across ? (i % line, i / line) : (i / line, i % line);
            if (corner is GridCorner.UpperRight or GridCorner.LowerRight)
                column = usedColumns - 1 - column;
            if (corner is GridCorner.LowerLeft or GridCorner.LowerRight)
                row = usedRows - 1 - row;
            var missing = evens && across && i >= total - total % line ? Math.Min(line, total) - total % line : 0;
            SetChild(children[i], 0, start.X + (cell.X + gap.X) * (column + missing * 0.5f), cell.X);
            SetChild(children[i], 1, start.Y + (cell.Y + gap.Y) * row, cell.Y);
        }
    }

    static int Lines(int children, int perLine) => (children + perLine - 1) / perLine;

    float Length(int along, int cells) => cells <= 0 ? 0 : cells * (cell[along] + gap[along]) - gap[along];

    /// How many cells fit into the group's own size along an axis.
    int Fitting(int along)
    {
        var step = cell[along] + gap[along];
        // The small addition tolerates rounding errors where the cells fit exactly.
        return step <= 0
            ? int.MaxValue / 2
            : Math.Max(1, (int)Math.Floor((Rect.Size[along] - padding.Sum(along) + gap[along] + 0.001f) / step));
    }
}
