using Tarnwick.Records;

namespace Tarnwick.Client;

/// The event and the castle that are the present ones when it is made. From their screens the player can reach other events.
public sealed class Whereabouts
{
    readonly int eventId = Events.currentEventId;
    readonly int castleId = Castles.currentCastleId;
    readonly CastleType castleType = Castles.currentCastleType;

    static EventHistoryManager Events => UserInfo.Get().EventHistoryManager;
    static CastleHistoryManager Castles => UserInfo.Get().CastleHistoryManager;

    /// Makes them the present ones again.
    public void Resume()
    {
        Events.currentEventId = eventId;
        (Castles.currentCastleId, Castles.currentCastleType) = (castleId, castleType);
    }
}
