using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Client;

/// All timed events by type and state, for event screens, home buttons and battles. Rebuilt from the calendar whenever something changes.
public sealed partial class EventManager : Manager<EventManager>
{
    /// The events of one type: by state, then by `schedulerId`.
    public sealed class EventsCategory
    {
        public readonly OrderedDictionary<int, List<ScheduleEvent>>[] events =
        [
            .. Enum.GetValues<EventData.EventState>().Select(_ => new OrderedDictionary<int, List<ScheduleEvent>>()),
        ];

        public void Clear() => Array.ForEach(events, s => s.Clear());
    }

    static readonly Notification.Type[] occasions =
    [
        Notification.Type.EVENT_UPDATE,
        Notification.Type.TIME_CHANGED,
        Notification.Type.ACCOUNT_LOADED,
        Notification.Type.APPLICATION_RESUME,
        Notification.Type.ITEM_UPDATE,
        Notification.Type.CASTLE_UPDATE,
        Notification.Type.CASTLE_WAITING_UPDATE,
        Notification.Type.SCHEDULEDEVENT_UPDATED,
    ];

    public readonly EventsCategory[] eventsCategory = [.. Enum.GetValues<EventType>().Select(_ => new EventsCategory())];

    /// By the event's own id.
    public readonly Dictionary<int, EventGameplayStatus> gameplayEvents = [];

    /// True while an event is being entered, to prevent a second attempt.
    public bool EventEnterRequested { get; private set; }

    /// Raised after each rebuild.
    public event Action? EventsRefreshed;

    protected override void OnStart()
    {
        this.Listen(OnOccasion, occasions);
        RefreshEvents();
    }

    public void Reset() => EventEnterRequested = false;

    /// See <see cref="EventHistoryManager.StartEvent"/>.
    public void Enter(EventData record, Action<bool, bool> callback)
    {
        if (EventEnterRequested)
            return;
        EventEnterRequested = true;
        UserInfo
            .Get()
            .EventHistoryManager.StartEvent(record, (isStarted, isError) =>
            {
                EventEnterRequested = false;
                callback(isStarted, isError);
            });
    }

    void OnOccasion(Notification notification) => RefreshEvents();

    public void RefreshEvents()
    {
        Array.ForEach(eventsCategory, c => c.Clear());
        gameplayEvents.Clear();
        if (GameDataManager.Current is not { } catalogue)
            return;
        GetEvents(catalogue);
        SetHomepageButtons();
    }

    public void SetHomepageButtons() => EventsRefreshed?.Invoke();

    void GetEvents(GameDataManager catalogue)
    {
        var calendar = ScheduleManager.instance.eventList.Values;
        // These must be set first, because the state of an event depends on them.
        foreach (var entries in calendar.Where(e => e.kind == ScheduleKind.EventGameplay).GroupBy(e => e.data!.Subject))
            (gameplayEvents[entries.Key] = new()).Follow([.. entries]);
        foreach (var entry in calendar.Where(e => e.kind == ScheduleKind.PlayerEvent))
            if (catalogue.registryEventData.GetDataWithSchedulerId(entry.data!.Subject) is { } record)
                Place(record, entry);
        foreach (var id in gameplayEvents.Keys)
            NotificationManager.Post(new GameplayUpdateNotification(id), true);
    }

    /// All running entries are listed, but only the next one to come and the last one that has ended.
    void Place(EventData record, ScheduleEvent entry)
    {
        var state = record.GetCurrentEventState(entry);
        if (state == EventData.EventState.ENDED && record.GetEventType() == EventType.MINING)
            return;
        var byId = eventsCategory[(int)record.GetEventType()].events[(int)state];
        if (!byId.TryGetValue(record.schedulerId, out var list))
            byId[record.schedulerId] = [entry];
        else if (state is EventData.EventState.RUNNING or EventData.EventState.ENDING)
            list.Add(entry);
        else if (
            state == EventData.EventState.ENDED ? entry.endTimeTicks > list[0].endTimeTicks : entry.startTimeTicks < list[0].startTimeTicks
        )
            list[0] = entry;
    }

    (EventData.EventState State, List<ScheduleEvent>? List) Find(EventData record)
    {
        var states = eventsCategory[(int)record.GetEventType()].events;
        for (var state = 0; state < states.Length; state++)
            if (states[state].TryGetValue(record.schedulerId, out var list))
                return ((EventData.EventState)state, list);
        return (EventData.EventState.NOT_STARTED, null);
    }

    public EventData.EventState FindEventState(EventData record) => Find(record).State;

    public List<ScheduleEvent>? GetScheduleEventList(EventData record) => Find(record).List;

    public int GetCurrentEventSchedulerId(int id) =>
        GameDataManager.Current?.registryEventData.Find(id) is { } record && GetScheduleEventList(record) is [var first, ..]
            ? first.id
            : -1;

    EventGameplayStatus? Gameplay(int id) => gameplayEvents.GetValueOrDefault(id);

    public long GetEventGameplayStart(int id) => Gameplay(id)?.startTimeTicks ?? 0;

    /// How long an event can still be played.
    public string? GetPlayLeft(EventData record, ScheduleEvent? occurrence) =>
        record switch
        {
            HeroEventData tower => UserInfo.Get().CastleHistoryManager.GetRemainingTimeOnAllCastle(tower.castleData.internalId),
            SpecialEventData fair => GetRemainingGameplayTime(fair.internalId),
            _ => occurrence?.RemainingTime,
        };

    public string? GetRemainingGameplayTime(int id) => Gameplay(id)?.RemainingTime;

    public int GetCurrentGameplaySchedulerId(int id) => Gameplay(id)?.schedulerEventId ?? 0;

    public bool IsGameplayActive(int id) => Gameplay(id)?.IsActiveAndRunning() == true;

    /// Whether the player can continue in the current playing time. An event entered in an earlier one must be entered again.
    public bool IsCurrentGameplayActive(int id) =>
        Gameplay(id) is { } status
        && status.IsActiveAndRunning()
        && (
            PlayerFacts.Current.GetEnteredEvent(id) is not { isActiveAndRunning: true } entered
            || entered.gamePlayEventId == status.schedulerEventId
        );

    public static long GetBoostDuration(RulesEventData record) => EventPoints.GetBoostDuration(record);
}
