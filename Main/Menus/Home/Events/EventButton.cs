/*
 * Shows one event as a button and keeps its remaining time current. The constructor builds the
 * object once, and EventButtonsManager then reuses it: Init fills and shows it, Clear empties and
 * hides it. While enabled, it refreshes the timer every second. A press is passed to EventManager
 * if the event can still be entered.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Events;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Home;

/// A button on the home screen that leads into an event, with its name and remaining time.
public class EventButton : Component
{
    readonly Label text = Skin.Words("", 32, smallest: 18);
    readonly UiTimer timer = new()
    {
        timerText = Skin.Words("", 26, Color.Hex("#FFE081"), wrap: false, smallest: 18),
        container = Skin.Art("panel-glass", Skin.At(74, 78, 170, 42)),
    };

    /// The band with the name.
    readonly Piece background = new("title-off") { raycastTarget = false };

    readonly LoadedImage picture = LoadedImage.Create(Skin.At(279, 23, 80, 80));

    /// Builds the button's object, its <see cref="Component.owner"/>.
    public EventButton() =>
        new SceneObject(
            "Event",
            Skin.Middle(380, 124),
            new Image { color = Color.Clear },
            new Button(OnClick),
            new GenericButtonSFX(GenericButtonSfxEnum.Open)
        )
        {
            timer.container!.With(new SceneObject("Time", RectTransform.Fill(8, 8, 0, 2), timer.timerText)),
            new SceneObject("Band", Skin.At(0, 20, 310, 60), background) { new SceneObject("Name", Skin.At(24, 4, 222, 46), text) },
            Skin.Art("portrait", Skin.At(258, 2, 122, 122)),
            picture.owner,
        }.Add(this);

    /// <summary>
    /// Null after Clear and before the first Init, which makes a press do nothing. The occurrence
    /// may be null even when an event is set.
    /// </summary>
    protected EventData? eventData { get; private set; }
    protected ScheduleEvent? scheduleEvent { get; private set; }

    public void Init(ScheduleEvent? occurrence, EventData record, string key)
    {
        (scheduleEvent, eventData) = (occurrence, record);
        // The event's name is passed as an argument, so the key can be the name itself or a
        // sentence that the name is put into.
        text.text = TextProvider.GetText(key, TextProvider.GetText(record.EventName));
        picture.LoadIcon(record.eventSharedData.icon);
        background.Name = record.GetEventType().Kind.Band;
        background.Enabled = record.eventSharedData.buttonBg;
        owner.Active = true;
        // A button that was already visible gets no new OnEnable, so without this call it would
        // show the previous event's time for up to a second.
        RefreshTimer();
    }

    public void Clear()
    {
        (scheduleEvent, eventData) = (null, null);
        owner.Active = false;
    }

    protected override void OnEnable() => Repeat(RefreshTimer, 0, 1);

    /// <summary>
    /// Ends the repetition begun in OnEnable, so that showing the button again does not leave two
    /// running.
    /// </summary>
    protected override void OnDisable() => Cancel(RefreshTimer);

    void RefreshTimer()
    {
        // A mine has no room for it beside its long name.
        var left = eventData is null or MiningEventData
            ? null
            : EventManager.instance.GetPlayLeft(eventData, scheduleEvent) ?? scheduleEvent?.RemainingTime;
        timer.container!.Active = left != null;
        timer.UpdateTimer(left);
    }

    public void OnClick()
    {
        if (eventData == null)
            return;
        // States after ENDING block the press, for example when the occurrence has run out since
        // the buttons were last refreshed. Without an occurrence there is no state to check and
        // the press goes through.
        if (scheduleEvent != null && eventData.GetCurrentEventState(scheduleEvent) > EventData.EventState.ENDING)
            return;
        EventManager.instance.OnEventButton(eventData);
    }
}
