/*
 * Turns one entry of the calendar from JSON into a ScheduleEvent. Create settles the kind first,
 * because ReadData chooses by it the type into which the inner JSON text is read. Data of type
 * EventScheduleEventData then has the same text parsed once more, for the start of its sub-event.
 * JSON, record and format errors are logged and leave as a single exception type, but an
 * unreadable sub-event date only falls back to the start of the entry.
 */
using System.Text.Json;
using Tarnwick.Engine;

namespace Tarnwick.Records.Core;

/// Reads an entry as the calendar service writes it: the kind by name, the dates as texts, and the data as JSON within a text.
public sealed class ScheduleEventConverter : RecordReader<ScheduleEvent>
{
    public override bool Fills => false;

    public override object Create(Type expected, JsonElement json, Reading reading)
    {
        try
        {
            var text = json.String("data", null);
            // A missing or unreadable kind becomes Unknown, so the entry is still read.
            var kind = ParseKind(json.String("kind", "")) ?? ScheduleKind.Unknown;
            var scheduled = new ScheduleEvent
            {
                id = json.Int("id", 0),
                recurringId = json.Int("recurringId", 0),
                instanceId = json.Int("instanceId", 0),
                kind = kind,
                stringData = text,
                startTimeTicks = Ticks(json.String("startTime", null)),
                endTimeTicks = Ticks(json.String("endTime", null)),
                data = ReadData(kind, text),
            };
            // This comes last because the fallback is the start time just parsed.
            if (scheduled.data is EventScheduleEventData data)
                data.subEventStartTimeTicks = SubEventStart(text) ?? scheduled.startTimeTicks;
            return scheduled;
        }
        catch (Exception error) when (error is JsonException or JsonRecordException or FormatException)
        {
            Log.Error($"Could not parse ScheduleEvent: {error.Message}");
            throw new JsonRecordException(error.Message, error);
        }
    }

    /// <summary>
    /// An absent or null date gives -1, the same mark that the constructor of ScheduleEvent sets
    /// for no date.
    /// </summary>
    static long Ticks(string? date) => date == null ? -1 : TimeSyncManager.ParseServerTimeString(date).Ticks;

    /// A kind by its exact name or its number; null for anything else.
    public static ScheduleKind? ParseKind(string? text) => Enum.TryParse<ScheduleKind>(text?.Trim(), out var kind) ? kind : null;

    /// <summary>
    /// A number without a name, such as 42, passes ParseKind and ends in the last case with null,
    /// whereas Unknown gets an empty object.
    /// </summary>
    static BaseScheduleEventData? ReadData(ScheduleKind kind, string? text) =>
        kind switch
        {
            ScheduleKind.Unknown => new EmptyScheduleEventData(),
            ScheduleKind.Mission => Read<MissionScheduleEventData>(text),
            ScheduleKind.DailyLogin => Read<DailyLoginScheduleEventData>(text),
            ScheduleKind.Castle => Read<CastleScheduleEventData>(text),
            ScheduleKind.ShopRefresh => Read<SectionSecheduleEventData>(text),
            ScheduleKind.PlayerEvent => Read<EventScheduleEventData>(text),
            ScheduleKind.EventGameplay => Read<EventGameplayScheduleEventData>(text),
            ScheduleKind.ShopPopup => Read<ShopPopupEventData>(text),
            ScheduleKind.Leaderboard => Read<LeaderboardScheduleEventData>(text),
            ScheduleKind.Blessing => Read<BlessingScheduleEventData>(text),
            _ => null,
        };

    /// <summary>
    /// Without text the data is a new object with its default values, not null.
    /// </summary>
    static T? Read<T>(string? text)
        where T : BaseScheduleEventData, new() => string.IsNullOrEmpty(text) ? new() : Json.Read<T>(text);

    static long? SubEventStart(string? data)
    {
        if (string.IsNullOrEmpty(data))
            return null;
        using var json = JsonDocument.Parse(data);
        if (json.RootElement.String("sub_event_start", null) is not { Length: > 0 } date)
            return null;
        // Caught here, since a FormatException that reached Create would cost the whole entry.
        try
        {
            return TimeSyncManager.ParseServerTimeString(date).Ticks;
        }
        catch (FormatException)
        {
            return null;
        }
    }
}
