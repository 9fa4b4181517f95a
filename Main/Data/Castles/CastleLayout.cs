namespace Tarnwick.Main.Data;

/// What stands on a cell of a castle's floor. The account tells it by these numbers.
public enum CastleCellType : byte
{
    START_NODE, STANDARD_BATTLE, ELITE_BATTLE, BOSS_BATTLE, CHEST, CAMP_FIRE, ALCHEMIC_CIRCLE, MERCENARY_CAMP, FLOOR_END_CHEST, EMPTY,
}

/// A floor as its designer draws it, "s bb bcb bb f E": a letter for each cell, a word for each column.
public static class CastleLayout
{
    const string letters = "sbeBcfamE.";

    /// The form in which a run carries its floors: the number of columns, then for each column its size and its cells.
    public static byte[] ToBytes(string layout)
    {
        var columns = layout.Split(' ');
        return [(byte)columns.Length, .. columns.SelectMany(c => c.Select(letter => (byte)letters.IndexOf(letter)).Prepend((byte)c.Length))];
    }

    /// None for a floor that can be walked.
    public static string? FaultOf(string layout)
    {
        var columns = layout.Split(' ');
        if (columns is not ["s", .., "E"]) return "a floor begins with \"s\" and ends with \"E\"";
        if (layout.FirstOrDefault(c => c != ' ' && !letters.Contains(c)) is not '\0' and var unknown) return $"\"{unknown}\" is no kind of cell";
        for (var i = 0; i < columns.Length - 1; i++)
            if (columns[i].Length % 2 == i % 2) return $"\"{columns[i]}\" must have an {(i % 2 == 0 ? "odd" : "even")} number of cells, or no path leads there";
        return null;
    }
}
