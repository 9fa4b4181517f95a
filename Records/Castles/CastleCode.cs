namespace Tarnwick.Records;

/// The layout of all floors of a castle as the server encodes it: a header of three bytes, the number of floors, the offset of each floor,
/// and for each floor its number of columns, and for each column its number of cells and their contents. The last column is the chest.
public sealed class CastleCode
{
    const int table = 4;
    readonly byte[] bytes;

    CastleCode(byte[] bytes) => this.bytes = bytes;

    public int FloorCount => (sbyte)bytes[3];

    /// Null if the text is not a castle.
    public static CastleCode? Read(string? text)
    {
        var bytes = new byte[text?.Length ?? 0];
        if (text == null || !Convert.TryFromBase64String(text, bytes, out var length) || length <= table)
            return null;
        var code = new CastleCode(bytes[..length]);
        return
            code.FloorCount > 0
            && length >= table + 2 * code.FloorCount
            && Enumerable.Range(0, code.FloorCount).All(f => code.StartOf(f) >= table && code.StartOf(f) < length)
            ? code
            : null;
    }

    int StartOf(int floor) => (sbyte)bytes[table + 1 + 2 * floor] * 128 + (bytes[table + 2 * floor] & 0x7F) - 1;

    /// The bytes of a floor, counted from 0; those of the last floor for any number beyond.
    public ReadOnlySpan<byte> Floor(int floor)
    {
        floor = Math.Clamp(floor, 0, FloorCount - 1);
        var start = StartOf(floor);
        var end = floor == FloorCount - 1 ? bytes.Length : StartOf(floor + 1);
        return end > start ? bytes.AsSpan(start..end) : [];
    }

    public int ColumnsOf(int floor) => Floor(floor) is { Length: > 0 } cells ? cells[0] : 0;

    /// The columns of all floors below this one, or below the last one for any number beyond.
    public int ColumnsBefore(int floor) => Enumerable.Range(0, Math.Clamp(floor, 0, FloorCount - 1)).Sum(ColumnsOf);

    /// Encodes the layouts of floors.
    public static string Write(IEnumerable<string> layouts)
    {
        var floors = layouts
            .Select(CastleRooms.Read)
            .Select(columns =>
                (byte[])
                    [(byte)columns.Count, .. columns.SelectMany(column => column.Select(room => (byte)room).Prepend((byte)column.Count))]
            )
            .ToList();
        var code = new List<byte> { 1, 0, 0, (byte)floors.Count };
        var start = table + 2 * floors.Count + 1;
        foreach (var floor in floors)
        {
            code.AddRange([(byte)(start & 0x7F), (byte)(start / 128)]);
            start += floor.Length;
        }
        return Convert.ToBase64String([.. code, .. floors.SelectMany(floor => floor)]);
    }

    /// The content of a cell, all numbers counted from 0. Null if there is no such cell.
    public CastleCellType? CellAt(int floor, int column, int cell)
    {
        var cells = Floor(floor);
        if (cells.Length == 0 || column < 0 || column >= cells[0])
            return null;
        var at = 1;
        for (var c = 0; c < column && at < cells.Length; c++)
            at += 1 + cells[at];
        return at < cells.Length && cell >= 0 && cell < cells[at] && at + 1 + cell < cells.Length
            ? (CastleCellType)cells[at + 1 + cell]
            : null;
    }

    /// The position of a cell in its column, in cells above the middle. Paths lead from each cell to those half a cell above and below it
    /// in the next column. The chest is level with the last cell.
    public float HeightOf(int floor, int column, int cell) =>
        column == ColumnsOf(floor) - 1 ? 0.5f : cell - CellsIn(floor, column) * 0.5f + 0.5f;

    public bool IsNext(int floor, int column, int cell, int nextCell) =>
        Math.Abs(HeightOf(floor, column, cell) - HeightOf(floor, column + 1, nextCell)) == 0.5f;

    public int CellsIn(int floor, int column)
    {
        var cells = Floor(floor);
        var at = 1;
        for (var c = 0; c < column && at < cells.Length; c++)
            at += 1 + cells[at];
        return at < cells.Length ? cells[at] : 0;
    }
}
