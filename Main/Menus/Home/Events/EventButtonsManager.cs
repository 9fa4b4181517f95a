using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using static Tarnwick.Records.EventData.EventState;

namespace Tarnwick.Main.Menus.Home;

/// The current events at the right edge of the home screen. Hero events have places of their own, above the others.
public sealed class EventButtonsManager : Component
{
    /// Which states of an event type are shown, in this order.
    public sealed record DisplayRule(EventType type, params EventData.EventState[] order);

    readonly List<DisplayRule> displayRules =
    [
        .. EventKinds.ordered.Where(type => type != EventType.HERO).Select(type => new DisplayRule(type, RUNNING, ENDING)),
    ];

    readonly SceneObject container = new("Fairs", Skin.Middle(380, 124), new Column { spacing = 10 });

    /// One for each hero event.
    readonly List<HeroEventButton> heroes =
    [
        .. (GameDataManager.Current?.registryEventData.Records ?? []).OfType<HeroEventData>().Select(e => new HeroEventButton(e)),
    ];

    /// How many other events are shown.
    const int max = 2;

    /// How many buttons fit on the screen.
    const int room = 3;

    readonly List<EventButton> buttons = [];

    /// Builds the column. The <paramref name="door"/> to all events comes last.
    public EventButtonsManager(RectTransform rect, SceneObject door) =>
        new SceneObject("Events", rect, new Column { spacing = 6, childAlignment = Anchor.UpperRight })
            .With([.. heroes.Select(h => h.owner), container, door])
            .Add(this);

    protected override void OnEnable()
    {
        EventManager.instance.EventsRefreshed += RefreshButtons;
        WhenDisabled(() => EventManager.instance.EventsRefreshed -= RefreshButtons);
        RefreshButtons();
    }

    public void RefreshButtons()
    {
        heroes.ForEach(h => h.CheckActivation());
        var shown = displayRules
            .SelectMany(rule => rule.order.SelectMany(state => GetClosestScheduleEvent(rule.type, state)))
            .Take(Math.Min(max, room - heroes.Count(h => h.owner.Active)))
            .ToList();
        while (buttons.Count < shown.Count)
        {
            buttons.Add(new());
            container.Add(buttons[^1].owner);
        }
        foreach (var (i, button) in buttons.Index())
            if (i < shown.Count)
            {
                var (occurrence, record) = shown[i];
                button.Init(
                    occurrence,
                    record,
                    record.GetCurrentEventState(occurrence) == ENDING ? "EVENT_HERO_BUTTON_END" : record.EventName
                );
            }
            else
                button.Clear();
        container.Active = shown.Count > 0;
    }

    /// The occurrence of each event that ends first, sorted by end.
    static IEnumerable<(ScheduleEvent Occurrence, EventData Record)> GetClosestScheduleEvent(EventType type, EventData.EventState state) =>
        from occurrence in EventManager.instance.eventsCategory[(int)type].events[(int)state].Values.SelectMany(l => l)
        let id = (occurrence.data as EventScheduleEventData)?.eventId ?? -1
        group occurrence by id into ofEvent
        let closest = ofEvent.MinBy(o => o.endTimeTicks)
        orderby closest.endTimeTicks
        let record = GameDataManager.Current?.registryEventData.GetDataWithSchedulerId(ofEvent.Key)
        where record != null && record.eventSharedData.unlockCondtion?.ConditionIsLocked() != true
        select (closest, record);
}
