namespace Tarnwick.Records.Core;

/// What the server's calendar switches on and off.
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
