using Tarnwick.Engine;

namespace Tarnwick.Records.Core;

/// What an entry of the calendar is about. Entries with equal data are the same entry sent again.
public abstract class BaseScheduleEventData
{
    /// The number of the mission list, castle, event … that the entry opens; −1 for none.
    [NotOnWire]
    public abstract int Subject { get; }

    public override bool Equals(object? obj) =>
        obj is BaseScheduleEventData other && other.GetType() == GetType() && other.Subject == Subject;

    public override int GetHashCode() => Subject;
}

/// For kinds that this version does not know.
public sealed class EmptyScheduleEventData : BaseScheduleEventData
{
    public override int Subject => -1;
}

public sealed class MissionScheduleEventData : BaseScheduleEventData
{
    public int missionListId;

    public override int Subject => missionListId;
}

public sealed class DailyLoginScheduleEventData : BaseScheduleEventData
{
    public int dailyListId;
    public string additionalTimer = "";

    public override int Subject => dailyListId;

    public override bool Equals(object? obj) => base.Equals(obj) && ((DailyLoginScheduleEventData)obj!).additionalTimer == additionalTimer;

    public override int GetHashCode() => base.GetHashCode();
}

public sealed class CastleScheduleEventData : BaseScheduleEventData
{
    public int? castleId;

    public override int Subject => castleId ?? -1;
}

public sealed class SectionSecheduleEventData : BaseScheduleEventData
{
    public int listId;

    public override int Subject => listId;
}

public sealed class EventScheduleEventData : BaseScheduleEventData
{
    /// The event's `schedulerId`.
    public int eventId;

    /// When the event can be played; its own start if the calendar gives no other time.
    [NotOnWire]
    public long subEventStartTimeTicks;

    [OnWire("sub_event_start")]
    string? Opening => subEventStartTimeTicks > 0 ? new DateTime(subEventStartTimeTicks, DateTimeKind.Utc).ToString("O") : null;

    public override int Subject => eventId;
}

public sealed class EventGameplayScheduleEventData : BaseScheduleEventData
{
    [OnWire("game_data_id")]
    public int eventId;

    public override int Subject => eventId;
}

public sealed class ShopPopupEventData : BaseScheduleEventData
{
    public int? schedulerId;

    public override int Subject => schedulerId ?? -1;
}

public sealed class LeaderboardScheduleEventData : BaseScheduleEventData
{
    public int? eventId;
    public int? id;

    [NotOnWire]
    public int EventId => eventId ?? -1;

    [NotOnWire]
    public int Id => id ?? -1;

    public override int Subject => Id;

    public override bool Equals(object? obj) => base.Equals(obj) && ((LeaderboardScheduleEventData)obj!).eventId == eventId;

    public override int GetHashCode() => base.GetHashCode();
}

public sealed class BlessingScheduleEventData : BaseScheduleEventData
{
    public int? eventId;
    public int? blessingId;
    public int[]? battleMode;

    [NotOnWire]
    public int EventId => eventId ?? -1;

    [NotOnWire]
    public int BlessingId => blessingId ?? -1;

    [NotOnWire]
    public int[] BattleMode => battleMode ?? [];

    public override int Subject => BlessingId;

    /// The blessing of an event ignores the battle mode.
    public bool IsFor(BattleModeEnum mode, int eventId) => EventId >= 0 ? EventId == eventId : BattleMode.Contains((int)mode);

    public override bool Equals(object? obj) =>
        base.Equals(obj)
        && obj is BlessingScheduleEventData other
        && other.eventId == eventId
        && BattleMode.AsSpan().SequenceEqual(other.BattleMode);

    public override int GetHashCode() => base.GetHashCode();
}
