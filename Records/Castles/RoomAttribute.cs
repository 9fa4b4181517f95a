namespace Tarnwick.Records;

/// What the builder, the server, the screens and the tools know of a kind of room. All of them read it here, through
/// <see cref="CastleRooms"/>.
[AttributeUsage(AttributeTargets.Field)]
public sealed class RoomAttribute(char letter, string piece = "", float height = 0) : Attribute
{
    public RoomAttribute(char letter, string piece, float height, CastleBattleType battle)
        : this(letter, piece, height) => Battle = battle;

    /// Stands for the room in the layout of a floor.
    public char Letter => letter;

    /// The picture of what stands there, and its height.
    public string Piece => piece;
    public float Height => height;

    /// Null for rooms without a battle.
    public CastleBattleType? Battle { get; }

    /// Nobody can go there.
    public bool IsClosed { get; init; }

    /// What stands there is visible from any distance.
    public bool NeverHidden { get; init; }

    /// Played when the hero arrives.
    public string Sound { get; init; } = "room-taken";
}
