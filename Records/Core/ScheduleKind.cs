namespace Tarnwick.Records.Core;

/// The kinds of entries in the server's calendar.
public enum ScheduleKind
{
    Unknown,
    Mission,
    DailyLogin,
    Castle,
    ShopRefresh,
    PlayerEvent,
    EventGameplay,
    ShopPopup,
    Leaderboard,
    Blessing,
}
