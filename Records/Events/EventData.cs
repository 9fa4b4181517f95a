using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

public enum EventType
{
    [EventKind(0, ScreenType.HERO_EVENT_MENU, "title-violet")]
    HERO,

    [EventKind(3, ScreenType.MINING_EVENT_MENU, "title-honey")]
    MINING,

    [EventKind(1, ScreenType.SPECIAL_EVENT_MENU, "title-rose")]
    SEASONAL,

    [EventKind(2, ScreenType.SPECIAL_EVENT_MENU, "title-rose")]
    REGIONAL,
}

/// What all kinds of events have in common.
public sealed class EventSharedData
{
    public AssetReference? icon;

    /// Shown on posters and medals.
    [Key("poster")]
    public AssetReference? customBackground;
    public bool buttonBg = true;

    /// The copy of an event for the tutorial: it is opened by its unlock condition, not by the schedule.
    public bool isTutorial;

    [Key("unlockCondition")]
    public GlobalUnlockCondition? unlockCondtion;

    [Key("leaderboard")]
    public LeaderboardData? leaderBoardData;

    [Key("guildLeaderboard")]
    public LeaderboardData? guildLeaderBoardData;

    [Unread]
    public bool heroBonusOnlyWhenInBattle;
    public EventScore eventScore = new();

    [Key("missions")]
    public MissionListData? missionList;
    public int menuShopID = -1;
    public MenuShopData.ForceSection? forceSection;
    public Restriction restrictions = new();

    public bool IsUnitAllowed(UnitData unit) => restrictions.Validate(unit.classMask, unit.raceMask, unit.unitNameReference);
}

/// A timed event. Combines the schedule, the player's progress and its own rules to answer whether it can be played.
public abstract class EventData : RegistryDataObject, IBoostConfig
{
    public enum EventState
    {
        RUNNING,
        ENDING,
        NOT_STARTED,
        ENDED,
        HIDDEN,
    }

    /// The ids of the schedule entries that tutorial copies create, by <see cref="EventType"/>.
    static readonly int[] tutoId = [-3, -4];

    public int schedulerId = -1;

    [Key("shared")]
    public EventSharedData eventSharedData = new();
    public AssetReference? teamBg;
    public DialogSequence? startDialog;

    protected static PlayerFacts Player => PlayerFacts.Current;

    /// The prefix of the event's text keys.
    public abstract string BaseLoca { get; }
    public virtual string EventName => BaseLoca + "_NAME";
    public virtual string TitleKey => BaseLoca + "_TITLE";

    public virtual void GetStartingBoost(UnitData unitData, Dictionary<string, BoostData> boostDatas) =>
        eventSharedData.eventScore.GetEventBoost(unitData, boostDatas);

    /// How much the event's blessings raise the score for these heroes.
    public virtual List<(float, string)>? GetBoostBlessingStr(IReadOnlyCollection<PlayableUnitConfig> units) => null;

    /// Fewer turns give more points.
    public virtual bool Efficiency => false;
    public abstract EventType GetEventType();
    public abstract bool TutoEventIsVisible();

    public virtual List<int>? GetAdsIds() => null;

    public abstract EventState GetCurrentEventState(ScheduleEvent scheduleEvent);

    public virtual bool IsUnitBoosted(UnitData unit) => eventSharedData.eventScore.IsUnitBoosted(unit);

    public virtual bool IsGameplayRunning() => IsCurrentGameplayRunning();

    public virtual bool IsCurrentGameplayRunning() => IsEventEnteredAndRunning();

    public virtual bool IsEventEnteredAndRunning() => Player.GetEnteredEvent(internalId)?.isActiveAndRunning == true;

    public MissionListData? MissionList => eventSharedData.missionList;
    public int MenuShopId => eventSharedData.menuShopID;
    public MenuShopData.ForceSection? ForceSection => eventSharedData.forceSection;
    public bool HasRestrictions => eventSharedData.restrictions.IsNotEmpty;
    public Restriction Restrictions => eventSharedData.restrictions;

    public List<FilterData> GetRestrictionsFilter() => eventSharedData.restrictions.GetRestrictionsFilter();

    public bool IsUnitAllowed(UnitData unit) => eventSharedData.IsUnitAllowed(unit);

    public static bool IsTuto(int id) => tutoId.Contains(id);

    /// The schedule entry that a tutorial copy creates while it is visible. It has no dates, so it counts as ended; the copy runs anyway.
    public ScheduleEvent? GetTuto() =>
        eventSharedData.isTutorial
        && eventSharedData.unlockCondtion?.ConditionIsLocked() != true
        && TutoEventIsVisible()
        && schedulerId == 0
            ? Synthetic(tutoId[(int)GetEventType()])
            : null;

    protected ScheduleEvent Synthetic(int id) =>
        new()
        {
            id = id,
            kind = ScheduleKind.PlayerEvent,
            data = new EventScheduleEventData { eventId = internalId },
        };

    /// The event's state while its schedule entry does not run.
    protected EventState OutsideSchedule(ScheduleEvent entry, EventState before) =>
        eventSharedData.isTutorial ? EventState.RUNNING
        : entry.IsFinished() ? EventState.ENDED
        : before;

    /// Whether the event is visible but cannot be played yet.
    public static bool IsAnnouncing(long start, long end, long opening)
    {
        var now = Player.ServerTicks;
        return start <= now && now < opening && opening < end;
    }
}
