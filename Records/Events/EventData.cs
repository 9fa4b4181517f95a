using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

public enum EventType
{
    HERO,
    MINING,
    SEASONAL,
    REGIONAL,
}

/// What all kinds of event have.
public sealed class EventSharedData
{
    public AssetReference? icon;

    /// Its picture, on posters and medals.
    [Key("poster")]
    public AssetReference? customBackground;
    public bool buttonBg = true;

    /// A copy for newcomers: it needs no schedule, but its gate.
    public bool isTutorial;

    [Key("unlockCondition")]
    public GlobalUnlockCondition? unlockCondtion;

    [Key("leaderboard")]
    public LeaderboardData? leaderBoardData;

    [Key("guildLeaderboard")]
    public LeaderboardData? guildLeaderBoardData;
    public bool heroBonusOnlyWhenInBattle;
    public EventScore eventScore = new();

    [Key("missions")]
    public MissionListData? missionList;
    public int menuShopID = -1;
    public MenuShopData.ForceSection? forceSection;
    public Restriction restrictions = new();

    public bool IsUnitAllowed(UnitData unit) => restrictions.Validate(unit.classMask, unit.raceMask, unit.unitNameReference);
}

/// A timed event. The schedule says when it runs, the player state how far the player is; the record answers what follows from both.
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

    /// The ids under which tutorial copies pretend to be scheduled, by <see cref="EventType"/>.
    static readonly int[] tutoId = [-3, -4];

    public int schedulerId = -1;

    [Key("shared")]
    public EventSharedData eventSharedData = new();
    public AssetReference? teamBg;
    public DialogSequence? startDialog;

    protected static PlayerFacts Player => PlayerFacts.Current;

    /// All text keys of the event begin so.
    public abstract string BaseLoca { get; }
    public virtual string EventName => BaseLoca + "_NAME";
    public virtual string TitleKey => BaseLoca + "_TITLE";

    public virtual void GetStartingBoost(UnitData unitData, Dictionary<string, BoostData> boostDatas) =>
        eventSharedData.eventScore.GetEventBoost(unitData, boostDatas);

    /// What the blessings of the event give to the score for the heroes that are fielded.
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

    /// The schedule entry that a tutorial copy makes for itself while it is to be seen. Without a window it counts as ended,
    /// and the copy as running all the same.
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

    /// The state of an event that its schedule does not run now.
    protected EventState OutsideSchedule(ScheduleEvent entry, EventState before) =>
        eventSharedData.isTutorial ? EventState.RUNNING
        : entry.IsFinished() ? EventState.ENDED
        : before;

    /// Whether the event is shown already but cannot be played yet.
    public static bool IsAnnouncing(long start, long end, long opening)
    {
        var now = Player.ServerTicks;
        return start <= now && now < opening && opening < end;
    }
}
