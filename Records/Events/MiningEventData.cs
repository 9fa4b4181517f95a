using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// A few battles for one kind of reward, with a limited number of tries.
public sealed class MiningEventData : EventData
{
    public enum MiningType
    {
        ESSENCE,
        GEAR,
        GOLD,
        PARTY,
    }

    /// In the order of the list.
    public static readonly IReadOnlyList<MiningType> order = [MiningType.GOLD, MiningType.ESSENCE, MiningType.GEAR, MiningType.PARTY];

    const int announceId = -40;

    [Key("mines")]
    public MiningType miningEventType;

    [Key("region")]
    public RegionData regionData = null!;

    /// Paid for each try.
    public ItemData tryResource = null!;
    public int tryCount = 3;

    public override string BaseLoca => "MINING_EVENT_" + miningEventType;
    public override string EventName => TitleKey;

    public override EventType GetEventType() => EventType.MINING;

    public override bool TutoEventIsVisible() => false;

    public IReadOnlyList<BattleData> Battles => regionData.GetBattleDatas();

    /// No tries are left.
    public bool IsCompleted() => IsEventEnteredAndRunning() && !Cost.CanPay([new Cost(tryResource, 1)], 1);

    public static bool IsAnnounce(int schedulerId) => schedulerId == announceId;

    /// The schedule entry that announces the event before it is scheduled.
    public ScheduleEvent GetAnnouce() => Synthetic(announceId);

    public override EventState GetCurrentEventState(ScheduleEvent scheduleEvent) =>
        !scheduleEvent.IsActiveAndRunning() ? OutsideSchedule(scheduleEvent, EventState.NOT_STARTED)
        : IsCompleted() ? EventState.ENDING
        : EventState.RUNNING;
}
