/*
 * Turns an occurrence from the schedule into the contents of a poster, for events that have a
 * record in the registry. The base class finds the record, works out its state and chooses which
 * time to show; subclasses override HasMore, CurrentState and IsScheduled to change those answers.
 * In Init the record must be set before base.Init, which refreshes the timer at once and reads it.
 * The base also switches the container on, so subclasses decide its visibility only after calling
 * base.Init.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Events;

/// The common part of the posters of all events.
public abstract class EventItemUpdater(MenuEventItem item) : MenuEventItem.Updater(item)
{
    protected EventData? data { get; private set; }

    public override string TitleKey => data?.EventName ?? "";
    protected int EventID => data?.internalId ?? -1;
    public override AssetReference? BgAsset => data?.eventSharedData.customBackground;
    public override AssetReference? KindAsset => data?.eventSharedData.icon;
    protected override string TitleBand => (data?.GetEventType() ?? default).Kind.Band;

    /// Whether the occurrence contains the id of its event, as for tutorial events.
    protected virtual bool IsScheduled(int schedulerId) => EventData.IsTuto(schedulerId);

    public override void Init(ScheduleEvent occurrence)
    {
        var registry = GameDataManager.Current?.registryEventData;
        var id = (occurrence.data as EventScheduleEventData)?.eventId ?? -1;
        // An id can mean two things here. If the occurrence is a tutorial, eventId is the record's
        // own id and Find is right; otherwise it is a scheduler id and needs the other lookup.
        data = IsScheduled(occurrence.id) ? registry?.Find(id) : registry?.GetDataWithSchedulerId(id);
        var isRestricted = data?.HasRestrictions == true;
        item.restrictions.Active = isRestricted;
        if (isRestricted)
            item.allowed.Show(data!.GetRestrictionsFilter().ConvertAll(f => f.icon));
        base.Init(occurrence);
        // Comes last because state is set by the refresh inside base.Init.
        item.owner.name = $"EventEntry - {data?.schedulerId} - {occurrence.id} - {state}";
    }

    public override void Hide()
    {
        // The updater for calendars does not touch this panel, so it has to be off before the
        // poster passes to another category.
        item.restrictions.Active = false;
        base.Hide();
    }

    /// <summary>
    /// A missing record or occurrence gives HIDDEN, which the poster draws like an ended event.
    /// </summary>
    protected virtual EventData.EventState CurrentState =>
        data != null && scheduler != null ? data.GetCurrentEventState(scheduler) : EventData.EventState.HIDDEN;

    protected override bool HasMore => data?.HasRestrictions == true;

    /// A shorter text if there is something below the time.
    protected override string TimeKey => IsOpen && HasMore ? "RUNNING" : base.TimeKey;

    /// <summary>
    /// Also true without a record, so that RefreshTimer then shows no time.
    /// </summary>
    protected bool IsTutorial => data is not { eventSharedData.isTutorial: false };

    /// The time until the event can be played.
    protected string? BeforeOpening()
    {
        if (scheduler?.data is not EventScheduleEventData { subEventStartTimeTicks: var opening })
            return null;
        // Zero or less means that the occurrence has no opening time of its own, so the event
        // manager is asked for the start of play.
        if (opening <= 0)
            opening = EventManager.instance.GetEventGameplayStart(EventID);
        // Ticks become milliseconds: an opening 36,000,000,000 ticks ahead gives 3,600,000, which
        // is one hour.
        return TimeSyncManager.GetTimeString((opening - PlayerFacts.Current.ServerTicks) / TimeSpan.TicksPerMillisecond, true);
    }

    /// The time in which the event can still be played.
    string? PlayLeft => data == null ? null : EventManager.instance.GetPlayLeft(data, scheduler);

    protected override void RefreshTimer()
    {
        // Must come first, because the choice of time below and the key of its text both depend on
        // the new state.
        SetState(CurrentState);
        ShowTimer(
            IsTutorial
                ? null
                : state switch
                {
                    EventData.EventState.RUNNING => PlayLeft,
                    EventData.EventState.ENDING => scheduler?.RemainingTime,
                    EventData.EventState.NOT_STARTED => BeforeOpening(),
                    _ => null,
                }
        );
    }

    public override void Go() => EventManager.instance.OnEventButton(data!);
}

/// The poster of a hero event, with the places of the player and the guild.
public sealed class HeroItemUpdater : EventItemUpdater
{
    readonly Label personalRank = Skin.Print("", 40);
    readonly Label allianceRank = Skin.Print("", 40);

    public HeroItemUpdater(MenuEventItem item)
        : base(item) =>
        container = new("Places", Skin.At(26, 516, 304, 84))
        {
            Skin.Recess("items/LeaderboardTrophy", personalRank, Skin.At(0, 0, 148, 84)),
            Skin.Recess("menus/Guild", allianceRank, Skin.At(156, 0, 148, 84)),
        };

    /// Only players who take part have a place.
    protected override bool HasMore => PlayerFacts.Current.GetEnteredEvent(EventID) != null || base.HasMore;

    public override void Init(ScheduleEvent occurrence)
    {
        base.Init(occurrence);
        // The places share their rectangle with the restrictions, so they give way to them. What
        // remains is a player who has entered an event without restrictions.
        container!.Active = HasMore && data?.HasRestrictions != true;
        var (player, guild) = EventRankWidget.GetRanks(data as RulesEventData);
        EventRankWidget.SetRank(personalRank, player);
        EventRankWidget.SetRank(allianceRank, guild);
    }
}

/// The poster of a fair.
public sealed class SpecialItemUpdater(MenuEventItem item) : EventItemUpdater(item);

/// The poster of a mine. Closed mines only tell what they will give.
public sealed class MiningItemUpdater : EventItemUpdater
{
    readonly Label announceText = Skin.Sentence("", smallest: 22);

    public MiningItemUpdater(MenuEventItem item)
        : base(item) => container = Skin.Text(announceText, Skin.At(26, 458, 304, 140));

    bool IsAnnounce => scheduler is { id: var id } && MiningEventData.IsAnnounce(id);

    /// <summary>
    /// An announced mine keeps the roomy layout of the time even if its record has restrictions.
    /// </summary>
    protected override bool HasMore => !IsAnnounce && base.HasMore;

    /// <summary>
    /// The occurrence decides here, not the record, so an announced mine counts as not started.
    /// </summary>
    protected override EventData.EventState CurrentState => IsAnnounce ? EventData.EventState.NOT_STARTED : base.CurrentState;

    /// Mines have no shop that stays open longer.
    protected override string TimeKey => IsOpen ? "RUNNING" : base.TimeKey;

    /// <summary>
    /// Announcements carry the id of the record itself, as tutorials do, so Init must use the same
    /// lookup for them.
    /// </summary>
    protected override bool IsScheduled(int schedulerId) => base.IsScheduled(schedulerId) || MiningEventData.IsAnnounce(schedulerId);

    public override void Init(ScheduleEvent occurrence)
    {
        base.Init(occurrence);
        container!.Active = IsAnnounce;
        // The text starts at 458 and the restrictions at 516. A height of 54 ends at 512, just
        // above them; without them 140 reaches down to 598.
        container.rect!.sizeDelta = new(304, data?.HasRestrictions == true ? 54 : 140);
        announceText.text = data is MiningEventData mine ? TextProvider.GetText("MENU_EVENT_MINING_ANNOUNCE_" + mine.miningEventType) : "";
    }

    protected override void RefreshTimer()
    {
        base.RefreshTimer();
        // The base switches this line on again at each refresh while the mine is not open, so it
        // is hidden after the base call.
        if (!IsOpen)
            item.timerTitle.owner.Active = false;
    }
}
