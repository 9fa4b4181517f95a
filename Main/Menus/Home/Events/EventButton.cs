using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Events;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Home;

/// A medal on the home screen that leads into an event, with its name and how long it goes on.
public class EventButton : Component
{
    public required Label text;
    public required UiTimer timer;

    /// The band with the name.
    public required Piece background;
    public required LoadedImage picture;

    protected EventData? eventData { get; private set; }
    protected ScheduleEvent? scheduleEvent { get; private set; }

    public void Init(ScheduleEvent? occurrence, EventData record, string key)
    {
        (scheduleEvent, eventData) = (occurrence, record);
        text.text = TextProvider.GetText(key);
        picture.LoadIcon(record.eventSharedData.customBackground);
        background.Name = MenuEventItem.BandOf(record.GetEventType());
        background.Enabled = record.eventSharedData.buttonBg;
        owner.SetActive(true);
        RefreshTimer();
    }

    public void Clear()
    {
        (scheduleEvent, eventData) = (null, null);
        owner.SetActive(false);
    }

    protected override void OnEnable() => Repeat(RefreshTimer, 0, 1);

    protected override void OnDisable() => Cancel(RefreshTimer);

    void RefreshTimer()
    {
        var left = eventData switch
        {
            HeroEventData hero => UserInfo.Get().CastleHistoryManager.GetRemainingTimeOnAllCastle(hero.castleData.internalId),
            SpecialEventData fair => EventManager.instance?.GetRemainingGameplayTime(fair.internalId),
            _ => null,
        };
        if (eventData is not MiningEventData)
            left ??= scheduleEvent?.RemainingTime;
        timer.Container!.SetActive(left != null);
        timer.UpdateTimer(left);
    }

    public void OnClick()
    {
        if (eventData == null || EventManager.instance is not { EventEnterRequested: false } events)
            return;
        if (scheduleEvent != null && eventData.GetCurrentEventState(scheduleEvent) > EventData.EventState.ENDING)
            return;
        if (eventData is MiningEventData)
            events.GoMiningEvent(eventData, -1);
        else
            events.OnEventButton(eventData);
    }

    protected static SceneObject Create(Func<Label, UiTimer, Piece, LoadedImage, EventButton> make, out EventButton button)
    {
        Label name = Skin.Words("", 32, wrap: false, smallest: 18),
            time = Skin.Words("", 26, Color.Hex("#FFE081"), wrap: false, smallest: 18);
        var band = new Piece("title-off") { raycastTarget = false };
        var left = Skin.Art("panel-glass", Skin.At(74, 78, 170, 42)).With(new SceneObject("Time", RectTransform.Fill(8, 8, 0, 2), time));
        // The middle of the poster, where faces are.
        var face = new RoundImage { raycastTarget = false, part = new(new(0.1f, 0.13f), new(0.8f, 0.6667f)) };
        var picture = new LoadedImage { icon = face };
        var made = button = make(name, new() { timerText = time, container = left }, band, picture);
        return new(
            "Event",
            Skin.Middle(380, 124),
            new Image { color = Color.Clear },
            new Button(made.OnClick),
            new GenericButtonSFX(GenericButtonSfxEnum.Open),
            made
        )
        {
            left,
            new SceneObject("Band", Skin.At(0, 20, 310, 60), band) { new SceneObject("Name", Skin.At(24, 4, 222, 46), name) },
            Skin.Art("portrait", Skin.At(258, 2, 122, 122)),
            new SceneObject("Picture", Skin.At(273, 17, 92, 92), face, picture),
        };
    }

    public static SceneObject Create(out EventButton button) =>
        Create(
            (text, timer, band, picture) =>
                new()
                {
                    text = text,
                    timer = timer,
                    background = band,
                    picture = picture,
                },
            out button
        );
}
