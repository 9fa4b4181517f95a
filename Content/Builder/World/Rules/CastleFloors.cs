using Tarnwick.Records;

namespace Tarnwick.Content.Builder.World;

/// The layout of a castle's floor, such as "s bb bcb bb f E": a word for each column, and a letter for each cell.
static class CastleFloors
{
    /// Null if the floor can be completed.
    public static string? FaultOf(string layout)
    {
        var columns = layout.Split(' ');
        if (columns is not ["s", .., "E"])
            return "a floor begins with \"s\" and ends with \"E\"";
        if (layout.FirstOrDefault(c => c != ' ' && CastleRooms.Find(c) == null) is not '\0' and var unknown)
            return $"\"{unknown}\" is no kind of cell";
        for (var i = 0; i < columns.Length - 1; i++)
            if (columns[i].Length % 2 == i % 2)
                return $"\"{columns[i]}\" must have an {(i % 2 == 0 ? "odd" : "even")} number of cells, or no path leads there";
        if (columns[^2].Length != 1)
            return $"\"{columns[^2]}\" must be a single cell: from no other one can the chest be reached";
        return DeadEndOf(columns, CastleCode.Read(CastleCode.Write([layout]))!);
    }

    /// The first cell that players can reach and not leave.
    static string? DeadEndOf(string[] columns, CastleCode code)
    {
        var reached = new HashSet<int> { 0 };
        for (var column = 0; column < columns.Length - 1; column++)
        {
            var next = new HashSet<int>();
            foreach (var cell in reached)
            {
                var ways = Enumerable
                    .Range(0, columns[column + 1].Length)
                    .Where(to => code.IsNext(0, column, cell, to) && !code.CellAt(0, column + 1, to)!.Value.Room.IsClosed)
                    .ToList();
                if (ways.Count == 0)
                    return $"no path leads on from the \"{columns[column][cell]}\" in \"{columns[column]}\" (column {column + 1})";
                next.UnionWith(ways);
            }
            reached = next;
        }
        return null;
    }
}
