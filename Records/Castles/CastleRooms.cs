using System.Reflection;

namespace Tarnwick.Records;

/// Finds what is known of a kind of room.
public static class CastleRooms
{
    /// By the number of the kind.
    static readonly RoomAttribute[] known = Array.ConvertAll(Enum.GetNames<CastleCellType>(), name =>
        typeof(CastleCellType).GetField(name)!.GetCustomAttribute<RoomAttribute>()
        ?? throw new NotSupportedException($"{name} needs a [Room]")
    );

    extension(CastleCellType type)
    {
        public RoomAttribute Room => known[(int)type];
    }

    public static RoomAttribute RoomOf(CastleBattleType battle) => Array.Find(known, room => room.Battle == battle)!;

    /// Null if no kind of room has this letter.
    public static CastleCellType? Find(char letter) =>
        Array.FindIndex(known, room => room.Letter == letter) is >= 0 and var number ? (CastleCellType)number : null;

    /// The rooms of a floor by column. Its layout has a letter for each room: "s bb bcb bb f E".
    public static List<List<CastleCellType>> Read(string layout) =>
        [
            .. layout
                .Split(' ', StringSplitOptions.RemoveEmptyEntries)
                .Select(column => column.Select(c => Find(c) ?? throw new FormatException($"\"{c}\" is no kind of room")).ToList()),
        ];
}
