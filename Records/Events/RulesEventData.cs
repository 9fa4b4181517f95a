/*
 * Turns an event's score, blessings, adverts and schedule into what its screens and battles ask
 * for. Subclasses supply the items, the event's own blessings and the battle mode. IsUnitBoosted,
 * GetStartingBoost and GetBoostBlessingStr reach the blessings through the virtual
 * GetStartingBlessings, so one override changes them together. GetCurrentEventState checks the
 * schedule first, then the announcement, then the gameplay, and leaves the end to AfterGameplay.
 * Points are not kept here: Score reads them from the player's items at each call.
 */
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// An event for points, with a page of rules, blessings, and an advert that boosts the rewards.
public abstract class RulesEventData : EventData
{
    public FakeLeaderboardData? fakeLeaderboard;
    public string eventKey = "";
    public AdsBoostConfig boostAd = new();

    public abstract ItemData? ScoreItem { get; }
    public abstract ItemData? GachaItem { get; }
    public abstract List<BlessingData> StartingBlessings { get; }
    public abstract bool HeaderEventTimer { get; }
    public abstract BattleModeEnum battleMode { get; }

    public string RulesTitleKey => BaseLoca + "_RULES_TITLE";
    public string RulesSubtitleKey => BaseLoca + "_RULES_SUB_TITLE";
    public string RulesKey => BaseLoca + "_RULES";
    public long Score => ScoreItem is { } item ? Player.GetQuantityOfItem(item.itemType, item.internalId) : 0;

    /// <summary>
    /// Needs fakeLeaderboard to be set; check it for null before the call.
    /// </summary>
    public int GetFakeRank() => fakeLeaderboard!.GetFakeRank(Score);

    /// <summary>
    /// Compares instances, not numbers: another object with the same id does not count.
    /// </summary>
    public bool IsItemRelative(ItemData item) =>
        item.itemType == ItemType.EVENT && (ReferenceEquals(item, GachaItem) || ReferenceEquals(item, ScoreItem));

    /// <summary>
    /// Scheduled blessings for this battle mode come first, then the event's own. An override that
    /// returns only StartingBlessings shuts the scheduled ones out of the boosts as well.
    /// </summary>
    public virtual List<BlessingData> GetStartingBlessings() =>
        [.. Player.GetScheduledBlessings(battleMode, internalId), .. StartingBlessings];

    public override bool IsUnitBoosted(UnitData unit) =>
        GetStartingBlessings().Exists(b => b.IsBoostedByBlessing(unit)) || base.IsUnitBoosted(unit);

    public override void GetStartingBoost(UnitData unitData, Dictionary<string, BoostData> boostDatas)
    {
        base.GetStartingBoost(unitData, boostDatas);
        foreach (var blessing in GetStartingBlessings())
            if (blessing.IsBoostedByBlessing(unitData))
                blessing.GetBoostOfBlessing(boostDatas, this);
    }

    public override List<(float, string)> GetBoostBlessingStr(IReadOnlyCollection<PlayableUnitConfig> units)
    {
        var lines = new List<(float, string)>();
        var (score, blessings) = (ScoreItem, GetStartingBlessings());
        // One line for each pair of unit and blessing, so two units under the same blessing give
        // two lines. Empty places in the team are skipped.
        foreach (var unit in units)
        foreach (var blessing in blessings)
            if (unit?.unitData is { } data && blessing.IsBoostedByBlessing(data) && blessing.GetBoostBlessingStr(score) is { } line)
                lines.Add(line);
        return lines;
    }

    /// The portraits of the heroes that the event boosts.
    public virtual (string, IReadOnlyList<AssetReference>) GetHeaderIconList()
    {
        var icons = new List<AssetReference>();
        // A copy, because heroes are removed from it below. Without a catalogue it is empty and so
        // is the result.
        var heroes = GameDataManager.Current?.GetPlayableUnitDataList().Values.ToList() ?? [];
        foreach (var boost in eventSharedData.eventScore.eventBoost)
            for (var i = heroes.Count - 1; i >= 0; i--)
            {
                if (heroes[i].ultimateHudIcon is { } icon && !icons.Contains(icon))
                {
                    // A hero that this boost does not fit stays for the next one. With heroes A,
                    // B, C and a first boost for A and C, the icons start with C, A, and only B is
                    // tested again.
                    if (!BoostData.UnitValidate(boost, heroes[i]))
                        continue;
                    icons.Add(icon);
                }
                heroes.RemoveAt(i);
            }
        return ("HEADER_BOOSTED_UNITS", icons);
    }

    /// The placements of the adverts on the event's screens; null if there are none.
    public virtual List<string>? GetAdsPlacementIds() => boostAd.GetIdForCurrentPlatform() is { Length: > 0 } id ? [id] : null;

    /// <summary>
    /// Leaves the given list unchanged and builds a new one. Null stays null if there is nothing to
    /// add; null and "x" give a list of just "x".
    /// </summary>
    protected static List<string>? With(List<string>? ids, string? more) => string.IsNullOrEmpty(more) ? ids : [.. ids ?? [], more];

    public override EventState GetCurrentEventState(ScheduleEvent scheduleEvent)
    {
        if (!scheduleEvent.IsActiveAndRunning())
            return OutsideSchedule(scheduleEvent, EventState.HIDDEN);
        // Other kinds of schedule data count as 0, and then the player's own start of the gameplay
        // decides.
        var opening = (scheduleEvent.data as EventScheduleEventData)?.subEventStartTimeTicks ?? 0;
        if (opening <= 0)
            opening = Player.GetEventGameplayStart(internalId);
        if (IsAnnouncing(scheduleEvent.startTimeTicks, scheduleEvent.endTimeTicks, opening))
            return EventState.NOT_STARTED;
        return IsGameplayRunning() ? EventState.RUNNING : AfterGameplay(scheduleEvent);
    }

    /// The end of an event is only shown to players who took part.
    protected EventState AfterGameplay(ScheduleEvent entry) =>
        Player.GetEnteredEvent(internalId)?.schedulerEventId == entry.id ? EventState.ENDING : EventState.ENDED;

    public override bool IsCurrentGameplayRunning() => Player.IsCurrentGameplayActive(internalId);
}
