namespace Tarnwick.Content.Builder.World;

/// A floor of a castle as its designer draws it, "s bb bcb bb f E": a letter for each cell, a word for each column.
static class CastleFloors
{
    const string letters = "sbeBcfamE.";

    /// None for a floor that can be walked.
    public static string? FaultOf(string layout)
    {
        var columns = layout.Split(' ');
        if (columns is not ["s", .., "E"])
            return "a floor begins with \"s\" and ends with \"E\"";
        if (layout.FirstOrDefault(c => c != ' ' && !letters.Contains(c)) is not '\0' and var unknown)
            return $"\"{unknown}\" is no kind of cell";
        for (var i = 0; i < columns.Length - 1; i++)
            if (columns[i].Length % 2 == i % 2)
                return $"\"{columns[i]}\" must have an {(i % 2 == 0 ? "odd" : "even")} number of cells, or no path leads there";
        if (columns[^2].Length != 1)
            return $"\"{columns[^2]}\" must be a single cell: from no other one can the chest be reached";
        return null;
    }
}
