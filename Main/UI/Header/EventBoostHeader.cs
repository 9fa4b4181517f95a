/*
 * Shows a button for the current event's boost and keeps its colour up to date. Refresh picks the
 * event, hides the button where a boost is of no use, and sets an alarm for the end of a running
 * boost. Notifications and that alarm lead back to Refresh. OnClick uses the event stored by the
 * last Refresh and either tells about the running boost or opens the popup that offers one.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// Shows whether the boost of an event is active. If not, a press offers it for an advert.
public sealed class EventBoostHeader : HeaderComponent
{
    static readonly Notification.Type[] news =
    [
        Notification.Type.BOOST,
        Notification.Type.EVENT_UPDATE,
        Notification.Type.GAMEPLAY_UPDATE,
        Notification.Type.CASTLE_MOVE,
    ];

    RulesEventData? eventData;

    /// <summary>
    /// Calls Refresh when a timed boost ends, so the button changes colour without a notification.
    /// </summary>
    readonly ServerAlarm end;

    public EventBoostHeader()
    {
        type = HeaderEnum.EVENT_BOOST;
        end = new(this);
    }

    protected override void OnEnable() => this.ListenWhileEnabled(OnEventUpdate, news);

    /// <summary>
    /// A hidden button needs no alarm.
    /// </summary>
    protected override void OnDisable() => end.Cancel();

    void OnEventUpdate(Notification notification) => Refresh();

    public override void Refresh()
    {
        // Null if there is no current event or it is of another kind; the button is then hidden.
        eventData = UserInfo.Get().EventHistoryManager.GetCurrentEventData() as RulesEventData;
        // Needs an advert with an id for this platform, an event still being played, and a tower
        // not yet completed.
        var isUseful =
            eventData is { boostAd.ID: not -1 }
            && eventData.IsCurrentGameplayRunning()
            && !string.IsNullOrEmpty(eventData.boostAd.GetIdForCurrentPlatform())
            && !IsAtTop(eventData);
        owner.Active = isUseful;
        if (!isUseful)
            return;
        // Zero means no boost. Other values count as boosted, even negative ones, which have no
        // remaining time to show or wait for.
        var left = EventManager.GetBoostDuration(eventData!);
        Skin.Dress(owner.Need<Button>(), owner.Need<Piece>(), left == 0 ? Tone.Blue : Tone.Honey);
        if (left > 0)
            end.SetIn(left, Refresh);
    }

    /// On the roof of a tower there are no more points to be won.
    static bool IsAtTop(RulesEventData data) =>
        data is HeroEventData tower
        && UserInfo.Get().CastleHistoryManager.GetAccountCastle(tower.castleData.internalId)?.IsCompleted() == true;

    public void OnClick()
    {
        // A press does nothing while another popup is open.
        if (eventData == null || Navigation.IsPopupActive)
            return;
        if (EventManager.GetBoostDuration(eventData) is not 0 and var left)
            Notify(eventData, left);
        else
            Navigation.OpenPopup(new(SceneType.MENU, ScreenType.HERO_EVENT_BOOST_POPUP));
    }

    static void Notify(RulesEventData boosted, long left)
    {
        // The order matters: a purchase comes first, then a hero event, which has its own text
        // without a time. The remaining time is told just for other events, and a negative value
        // ends in the purchase text.
        if (PlayerFacts.Current.GetEnteredEvent(boosted.internalId)?.madeAPurchase == true)
            PopupManager.NotifyUserLoca("EVENT_BOOSTED_NOTIF_PURCHASE");
        else if (boosted is HeroEventData)
            PopupManager.NotifyUserLoca("HERO_EVENT_BOOSTED_NOTIF");
        else if (left > 0)
            PopupManager.NotifyUserLoca("EVENT_BOOSTED_NOTIF_DURATION", TimeSyncManager.GetTimeString(left, true) ?? "");
        else
            PopupManager.NotifyUserLoca("EVENT_BOOSTED_NOTIF_PURCHASE");
    }
}
