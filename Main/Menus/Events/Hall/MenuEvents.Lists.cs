/*
 * Collects the occurrences for the event posters and puts them in display order. GetScheduleEvents
 * first files entries by state and type, then walks through displayRules and picks the matching
 * ones, so the rules alone decide the order after the tutorials. An entry whose state has no rule,
 * such as HIDDEN, is filed but not listed. Types, categories and event kinds are matched by the
 * names of their enum members, so renaming one changes how events are sorted or breaks the lookup.
 */
using Tarnwick.Client;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using static Tarnwick.Records.EventData.EventState;

namespace Tarnwick.Main.Menus.Events;

/// Chooses and sorts the events for the posters.
public sealed partial class MenuEvents
{
    /// The names of <see cref="EventType"/>, and calendars.
    public enum Type
    {
        HERO,
        MINING,
        SEASONAL,
        REGIONAL,
        DAILY_LOGIN,
    }

    /// <summary>
    /// The numbers serve as indexes into the updaters of MenuEventItem, so both must keep the same
    /// order.
    /// </summary>
    public enum Category
    {
        HERO,
        MINING,
        SPECIAL,
        DAILY_LOGIN,
    }

    /// The order of types for the events of one state.
    public sealed record DisplayRule(EventData.EventState state, params Type[] order);

    /// <summary>
    /// Throws if Type has no member with the same name.
    /// </summary>
    static Type TypeOf(EventType kind) => Enum.Parse<Type>(kind.ToString());

    /// Those without posters of their own have those of fairs.
    static Category CategoryOf(Type type) => Enum.TryParse(type.ToString(), out Category own) ? own : Category.SPECIAL;

    /// <summary>
    /// The reverse of CategoryOf: SPECIAL gives SEASONAL and REGIONAL, as neither has a category of
    /// that name, while MINING gives only itself.
    /// </summary>
    static Type[] TypesOf(Category category) => Array.FindAll(Enum.GetValues<Type>(), t => CategoryOf(t) == category);

    /// A class, because generic lists of structs would have to be compiled while the screen opens.
    sealed record Filed(EventData.EventState state, Type type, ScheduleEvent entry);

    static readonly Type[] happenings = Array.ConvertAll(EventKinds.ordered, TypeOf);

    /// Calendars come after the events that can be played now.
    readonly List<DisplayRule> displayRules =
    [
        new(RUNNING, happenings),
        new(ENDING, happenings),
        new(RUNNING, Type.DAILY_LOGIN),
        new(NOT_STARTED, happenings),
        new(ENDED, happenings),
    ];

    /// Tutorial events come first.
    readonly List<EventType> tutoOrder = [EventType.HERO, EventType.MINING];

    static IEnumerable<EventData> Records => GameDataManager.Current?.registryEventData.Records ?? [];

    /// <summary>
    /// An event without a condition counts as unlocked.
    /// </summary>
    static bool IsLocked(EventData record) => record.eventSharedData.unlockCondtion?.ConditionIsLocked() == true;

    /// Null for the states or the types means all of them.
    public List<(ScheduleEvent Occurrence, Category Category)> GetScheduleEvents(
        IReadOnlyCollection<EventData.EventState>? states,
        IReadOnlyCollection<Type>? types
    )
    {
        types ??= Enum.GetValues<Type>();
        var filed = new List<Filed>();
        foreach (var kind in EventKinds.ordered)
            if (types.Contains(TypeOf(kind)))
                FileEvents(kind, TypeOf(kind));
        // Calendars are filed as running whatever their status says, because only the rule for
        // RUNNING lists them. The poster works out the real state itself.
        if (types.Contains(Type.DAILY_LOGIN))
            File(RUNNING, Type.DAILY_LOGIN, GetDailyLoginEvents());
        // Tutorials skip the filing and go straight to the front, but only if running events are
        // wanted.
        var listed = IsWanted(RUNNING) ? GetTutos(types) : [];
        foreach (var rule in displayRules)
        foreach (var type in rule.order)
        {
            var entries = filed.Where(f => f.state == rule.state && f.type == type);
            // Open events are sorted by their start, earliest first. Others keep the order in
            // which they were filed, which preserves the rotation of announced mines.
            foreach (var file in rule.state is RUNNING or ENDING ? entries.OrderBy(f => f.entry.startTimeTicks) : entries)
                listed.Add((file.entry, CategoryOf(type)));
        }
        return listed;

        // Without states the comparison is null != false, which is true, so nothing is filtered
        // out.
        bool IsWanted(EventData.EventState state) => states?.Contains(state) != false;

        void File(EventData.EventState state, Type type, IEnumerable<ScheduleEvent> entries)
        {
            if (IsWanted(state))
                filed.AddRange(entries.Select(e => new Filed(state, type, e)));
        }

        void FileEvents(EventType kind, Type type)
        {
            foreach (var entry in EventManager.instance.eventsCategory[(int)kind].events.SelectMany(s => s.Values).SelectMany(l => l))
            {
                if (entry.data is not EventScheduleEventData { eventId: var id })
                    continue;
                // Events without a record or behind a locked battle are left out here.
                if (GameDataManager.Current?.registryEventData.GetDataWithSchedulerId(id) is not { } record || IsLocked(record))
                    continue;
                File(record.GetCurrentEventState(entry), type, [entry]);
                if (record is not MiningEventData mine)
                    continue;
                // Only one mine is open at a time. The others are only announced.
                File(NOT_STARTED, type, GetAnnounces(mine));
                // Leaves the loop after the first unlocked mine, even if its state was not wanted.
                // Other kinds go through all their entries.
                break;
            }
        }
    }

    List<(ScheduleEvent, Category)> GetTutos(IReadOnlyCollection<Type> types)
    {
        var tutos = new List<(ScheduleEvent, Category)>();
        // Follows tutoOrder, so heroes come before mines. Records with the id -1 or without a
        // tutorial are passed over.
        foreach (var kind in tutoOrder.Where(k => types.Contains(TypeOf(k))))
        foreach (var record in Records)
            if (record.GetEventType() == kind && record.internalId != -1 && record.GetTuto() is { } tuto)
                tutos.Add((tuto, CategoryOf(TypeOf(kind))));
        return tutos;
    }

    /// The next occurrence of each other mine, in their order after the given one.
    static IEnumerable<ScheduleEvent> GetAnnounces(MiningEventData mine)
    {
        var order = MiningEventData.order;
        // The type of the given mine must occur in the order, or First throws.
        var place = order.Index().First(o => o.Item == mine.miningEventType).Index;
        // Starts after the given mine and wraps around without reaching it again: with four mines
        // and place 2, the steps 1 to 3 give 3, 0 and 1. A type without an unlocked record gives
        // null, which OfType then drops.
        return Enumerable
            .Range(1, order.Count - 1)
            .Select(i =>
                Records.OfType<MiningEventData>().FirstOrDefault(m => m.miningEventType == order[(place + i) % order.Count] && !IsLocked(m))
            )
            .OfType<MiningEventData>()
            .Select(m => m.GetAnnouce());
    }

    /// <summary>
    /// Lower popupPriority comes first. A calendar needs to be unlocked, to have a status with a
    /// positive scheduler id and to be found in the schedule; otherwise it is left out.
    /// </summary>
    static IEnumerable<ScheduleEvent> GetDailyLoginEvents() =>
        from calendar in GameDataManager.Current?.GetDailyLoginList().Values.OrderBy(c => c.popupPriority)
            ?? Enumerable.Empty<DailyLoginData>()
        where calendar.IsUnlocked()
        let status = UserInfo.Get().DailyLoginManager.GetDailyLoginStatus(calendar.internalId)
        where status is { schedulerEventId: > 0 }
        let entry = ScheduleManager.instance.GetEventInfo(status.schedulerEventId)
        where entry != null
        select entry;
}
