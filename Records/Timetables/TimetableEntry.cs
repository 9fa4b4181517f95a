using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// Something is open from here to there. Its number says what and since when, so the same opening has the same number whenever one asks,
/// and a new record moves no other.
/// <param name="Record">what is open</param>
/// <param name="Start">the beginning of time for what has always been</param>
/// <param name="End">the same for what never ends, as in accounts</param>
public sealed record TimetableEntry(
    ScheduleKind Kind,
    int RecordId,
    DateTime Start,
    DateTime End,
    DataAsset Record,
    BaseScheduleEventData Data
)
{
    /// Room for the days of half a century, and for ten thousand records of each kind.
    const int days = 20_000,
        records = 10_000;

    public int Id => IdOf(Kind, RecordId, InstanceId);

    /// All openings of the same record have it in common.
    public int RecurringId => (int)Kind * records + RecordId;

    public int InstanceId => DateOnly.FromDateTime(Start).DayNumber % days;

    public bool IsEndless => End == default;

    public bool IsOpen(DateTime now) => now >= Start && (IsEndless || now < End);

    /// The number of a record's opening, from its parts.
    public static int IdOf(ScheduleKind kind, int recordId, int instanceId) => ((int)kind * records + recordId) * days + instanceId;

    internal static (ScheduleKind Kind, int RecordId) Split(int id) => ((ScheduleKind)(id / days / records), id / days % records);

    /// Whether a record's number fits into that of its openings.
    public static bool CanName(int recordId) => recordId is >= 0 and < records;
}
