using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// An occurrence of something that opens. Its id depends only on the record and the start date, so it never changes.
/// <param name="Record">what is open</param>
/// <param name="Start">`default` if it has always been open</param>
/// <param name="End">`default` if it never ends</param>
public sealed record TimetableEntry(
    ScheduleKind Kind,
    int RecordId,
    DateTime Start,
    DateTime End,
    DataAsset Record,
    BaseScheduleEventData Data
)
{
    /// Enough for the days of 50 years.
    const int days = 20_000;

    /// The highest number of records of one kind.
    const int records = 10_000;

    public int Id => IdOf(Kind, RecordId, InstanceId);

    /// The same for all entries of a record.
    public int RecurringId => (int)Kind * records + RecordId;

    public int InstanceId => DateOnly.FromDateTime(Start).DayNumber % days;

    public bool IsEndless => End == default;

    public bool IsOpen(DateTime now) => now >= Start && (IsEndless || now < End);

    /// The id of an entry, from its parts.
    public static int IdOf(ScheduleKind kind, int recordId, int instanceId) => ((int)kind * records + recordId) * days + instanceId;

    internal static (ScheduleKind Kind, int RecordId) Split(int id) => ((ScheduleKind)(id / days / records), id / days % records);

    /// Whether a record's id is small enough to be part of an entry's id.
    public static bool CanName(int recordId) => recordId is >= 0 and < records;
}
