using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Client;

/// The blessings that the calendar gives for a limited time, in an event or in battle modes. They count as soon as the calendar has them.
public static class ScheduledBlessingsManager
{
    static IEnumerable<(ScheduleEvent Event, BlessingScheduleEventData Data)> Blessings()
    {
        foreach (var scheduled in ScheduleManager.instance.eventList.Values)
            if (scheduled.GetDataAsIfKindMatch<BlessingScheduleEventData>(ScheduleKind.Blessing) is { } data)
                yield return (scheduled, data);
    }

    public static List<int> GetActiveScheduledBlessings(BattleModeEnum battleMode, int eventId) =>
        [
            .. from blessing in Blessings()
            let data = blessing.Data
            where data.IsFor(battleMode, eventId) && (data.EventId >= 0 || Find(data.BlessingId) != null)
            select data.BlessingId,
        ];

    public static List<BlessingData> GetActiveScheduledBlessingsAsData(BattleModeEnum battleMode, int eventId) =>
        [.. GetActiveScheduledBlessings(battleMode, eventId).Select(Find).OfType<BlessingData>()];

    static BlessingData? Find(int id) => GameDataManager.Current?.registryBlessingData.Find(id);

    public static ScheduleEvent? GetScheduler(int blessingId) => Blessings().FirstOrDefault(b => b.Data.BlessingId == blessingId).Event;
}
