using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Events;

/// The poster of an event. An <see cref="Updater"/> for each category fills it.
public sealed partial class MenuEventItem : Component
{
    /// By <see cref="MenuEvents.Category"/>.
    readonly Updater[] updater;

    Updater? current;

    public void Init(ScheduleEvent occurrence, MenuEvents.Category category)
    {
        var wanted = updater[(int)category];
        if (current != wanted)
        {
            current?.ResetState();
            current?.Hide();
            current = wanted;
        }
        owner.Active = true;
        current.Init(occurrence);
        bg.LoadIcon(current.BgAsset);
        kind.LoadIcon(current.KindAsset);
        RefreshTitle();
    }

    public void Hide()
    {
        owner.Active = false;
        current?.Hide();
    }

    public void RefreshTitle() => title.text = TextProvider.GetText(current?.TitleKey ?? "");

    void OnClick() => current?.Go();

    /// Fills the poster of one category of events.
    public abstract class Updater(MenuEventItem item) : Component
    {
        protected readonly MenuEventItem item = item;

        /// Shown below the time.
        public SceneObject? container { get; protected init; }

        protected EventData.EventState? state { get; private set; }
        protected ScheduleEvent? scheduler { get; private set; }

        public abstract string TitleKey { get; }
        public abstract AssetReference? BgAsset { get; }
        public abstract AssetReference? KindAsset { get; }

        /// The piece behind the title.
        protected abstract string TitleBand { get; }

        public virtual void Init(ScheduleEvent occurrence)
        {
            scheduler = occurrence;
            container?.Active = true;
            RefreshTimer();
            Repeat(RefreshTimer, 1, 1);
        }

        protected bool IsOpen => state is EventData.EventState.RUNNING or EventData.EventState.ENDING;

        public abstract void Go();

        protected abstract void RefreshTimer();

        public void ResetState() => state = null;

        public virtual void Hide()
        {
            Cancel(RefreshTimer);
            container?.Active = false;
        }

        protected void SetState(EventData.EventState now)
        {
            if (state == now)
                return;
            state = now;
            item.Show(now, TitleBand);
        }

        /// The end of the key for the text above the time.
        protected virtual string TimeKey => $"{state}";

        /// Whether something is shown below the time.
        protected virtual bool HasMore => false;

        /// Null hides the time. An open event without an end has no line about it either.
        protected void ShowTimer(string? text)
        {
            item.ShowTime(text, TimeKey, HasMore);
            item.timerTitle.owner.Active = text != null || !IsOpen;
            if (text == null)
                Cancel(RefreshTimer);
        }
    }
}
