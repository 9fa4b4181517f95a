using Tarnwick.Client;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// How long an event can be played, and after that how long its shop stays open.
public class EventTimer : HeaderTimer
{
    /// The present event if it is null.
    public EventData? customEventData;

    protected static EventHistoryManager History => UserInfo.Get().EventHistoryManager;

    protected EventData? Shown => customEventData ?? History.GetCurrentEventData();

    public override bool IsValid => User.instance.IsAccountLoaded();

    public override bool RefreshTimer()
    {
        if (Shown is not { } record)
            return Show(null);
        if (record.IsCurrentGameplayRunning())
            return Show(EventManager.instance.GetRemainingGameplayTime(record.internalId));
        if (record.IsEventEnteredAndRunning() && !record.IsGameplayRunning())
            return Show(History.GetRemainingTime(record.internalId));
        Show(customEventData == null ? null : TextProvider.GetText("SHOP_ITEM_EXPIRED"));
        return false;
    }
}

/// How long the tower of an event can be climbed, and after that how long its shop stays open.
public sealed class HeroEventTimer : EventTimer
{
    public override bool RefreshTimer()
    {
        if (Shown is not HeroEventData tower)
            return base.RefreshTimer();
        return UserInfo.Get().CastleHistoryManager.GetRemainingTimeOnAllCastle(tower.castleData.internalId) is { } left
            ? Show(TextProvider.GetText("EVENT_HERO_CASTLE_TIME", left))
            : base.RefreshTimer() && Show(TextProvider.GetText("EVENT_HERO_EVENT_TIME", timer.timerText.text));
    }
}

/// Hidden for events without an end.
public sealed class EventTimerComponent : HeaderComponent
{
    public EventTimerComponent(HeaderEnum kind) => type = kind;

    public override void Refresh()
    {
        var history = UserInfo.Get().EventHistoryManager;
        owner.Active = history.GetRemainingTime(history.currentEventId) != null;
    }
}
