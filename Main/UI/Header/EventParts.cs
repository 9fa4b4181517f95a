using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Events;
using Tarnwick.Main.Player;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// How long an event can still be played, and after that how long its stall stays open.
public class EventTimer : HeaderTimer
{
    /// The event on screen if none is named.
    public EventData? customEventData;

    protected static EventHistoryManager History => UserInfo.Get().EventHistoryManager;

    protected EventData? Shown => customEventData ?? History.GetCurrentEventData();

    public override bool IsValid => User.instance != null;

    public override bool RefreshTimer()
    {
        if (Shown is not { } record)
            return Show(null);
        if (record.IsCurrentGameplayRunning())
            return Show(EventManager.instance?.GetRemainingGameplayTime(record.internalId));
        if (record.IsEventEnteredAndRunning() && !record.IsGameplayRunning())
            return Show(History.GetRemainingTime(record.internalId));
        Show(customEventData == null ? null : TextProvider.GetText("SHOP_ITEM_EXPIRED"));
        return false;
    }
}

/// How long a hero's tower stands, and after that how long its stall does.
public sealed class HeroEventTimer : EventTimer
{
    public override bool RefreshTimer() =>
        Shown is HeroEventData tower
        && UserInfo.Get().CastleHistoryManager.GetRemainingTimeOnAllCastle(tower.castleData.internalId) is { } left
            ? Show(left)
            : base.RefreshTimer();
}

/// The time of the event on screen. An event without an end has none.
public sealed class EventTimerComponent : HeaderComponent
{
    public EventTimerComponent(HeaderEnum kind) => type = kind;

    public override void Refresh()
    {
        var history = UserInfo.Get().EventHistoryManager;
        owner.SetActive(history.GetRemainingTime(history.currentEventId) != null);
    }
}

/// A few words and the faces that they are about.
public sealed class IconListHeader : HeaderComponent
{
    public required Label text;
    public required IconRow icons;

    public IconListHeader() => type = HeaderEnum.ICON_LIST;

    public void SetComponent(IReadOnlyList<AssetReference> pictures, string loca)
    {
        text.text = TextProvider.GetText(loca);
        icons.Show(pictures);
    }
}

/// The energy of an event. It fills up by itself while one looks.
public sealed class EventEnergyComponent : ResourceComponent
{
    public required LoadedImage icon;
    public required ParticleForceFieldProvider destination;

    /// The screens of an event and its stall say whose energy it is.
    public static IEnergyEvent? Event { get; set; }

    public EventEnergyComponent() => type = HeaderEnum.EVENT_ENERGY;

    protected override ItemData? Counted => Event?.Energy.Item;

    protected override void OnEnable() =>
        this.ListenWhileEnabled(OnEventUpdate, Notification.Type.EVENT_UPDATE, Notification.Type.GAMEPLAY_UPDATE);

    protected override void OnDisable() => Cancel(UpdateRefill);

    void OnEventUpdate(Notification notification)
    {
        if (Event is not { IsEnding: false })
            owner.SetActive(false);
    }

    public override void Refresh()
    {
        owner.SetActive(Event is { IsEnding: false });
        if (Event is not { IsEnding: false, Energy: { Item: { } item } energy })
            return;
        count.Text = energy.Limit > 0 ? "{0}/" + energy.Limit : "";
        icon.LoadIcon(item.GetIcon());
        destination.SetDataId(item);
        UpdateRefill();
    }

    /// What has come back meanwhile counts, though the server has not booked it yet.
    public void UpdateRefill()
    {
        Cancel(UpdateRefill);
        if (Event is not { } shown)
            return;
        var (value, next) = EventEnergy.Get(shown);
        count.StopAnim();
        count.DisplayValue(value);
        if (next > 0)
            Delay(UpdateRefill, next / (float)TimeUnit.SEC_IN_MS);
    }

    public override void Increment(CurrencyIncrementManager incrementManager) => UpdateRefill();

    public void OpenPopup()
    {
        if (Event != null && MenuManager.instance?.IsPopupActive != true)
            PopupManager.OpenPopup(new EnergyEventLayerData(Event));
    }
}

/// Tells whether an event's boost is at work, and leads to the advert that gives it where it is not.
public sealed class EventBoostHeader : HeaderComponent
{
    static readonly Notification.Type[] news = [Notification.Type.BOOST, Notification.Type.EVENT_UPDATE, Notification.Type.GAMEPLAY_UPDATE];

    RulesEventData? eventData;

    public EventBoostHeader() => type = HeaderEnum.EVENT_BOOST;

    protected override void OnEnable() => this.ListenWhileEnabled(OnEventUpdate, news);

    protected override void OnDisable() => Cancel(Refresh);

    void OnEventUpdate(Notification notification) => Refresh();

    public override void Refresh()
    {
        eventData = UserInfo.Get().EventHistoryManager.GetCurrentEventData() as RulesEventData;
        var isUseful =
            eventData is { boostAd.ID: not -1 }
            && eventData.IsCurrentGameplayRunning()
            && !string.IsNullOrEmpty(eventData.boostAd.GetIdForCurrentPlatform());
        owner.SetActive(isUseful);
        if (!isUseful)
            return;
        var left = EventManager.GetBoostDuration(eventData!);
        Skin.Dress(owner.Need<Button>(), owner.Need<Piece>(), left == 0 ? Tone.Blue : Tone.Honey);
        if (left > 0)
            Delay(Refresh, left / (float)TimeUnit.SEC_IN_MS + 0.1f);
    }

    public void OnClick()
    {
        if (eventData == null || MenuManager.instance?.IsPopupActive == true)
            return;
        if (EventManager.GetBoostDuration(eventData) is not 0 and var left)
            Notify(eventData, left);
        else
            PopupManager.OpenPopup(new(SceneType.MENU, ScreenType.HERO_EVENT_BOOST_POPUP));
    }

    static void Notify(RulesEventData boosted, long left)
    {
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
