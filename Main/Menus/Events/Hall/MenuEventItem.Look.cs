/*
 * Builds the card of a poster once and changes its look afterwards. The constructor creates the
 * scene with one updater for each category; they share the card, and only the current one should
 * write to it. Updaters call Show when the state changes and ShowTime at each refresh, so Show
 * holds what depends on state alone and ShowTime the layout that depends on the text.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using static Tarnwick.Records.EventData.EventState;

namespace Tarnwick.Main.Menus.Events;

public sealed partial class MenuEventItem
{
    readonly LoadedImage bg = LoadedImage.CreateLarge(RectTransform.Fill());

    /// Darkens the picture of events that cannot be played now.
    readonly Image shade = new() { color = Color.Clear, raycastTarget = false };
    /// <summary>
    /// The clock and the seal share a corner, which works because Show never has both active: one
    /// needs NOT_STARTED, the other ENDED or HIDDEN.
    /// </summary>
    readonly SceneObject clock = Skin.Art("sign-clock", Skin.At(28, 30, 76, 76));
    readonly SceneObject seal = Skin.Art("wax-seal", Skin.At(20, 24, 92, 92));

    /// The icon of the kind of event.
    readonly LoadedImage kind = LoadedImage.Create(Skin.At(280, -16, 92, 92));

    /// The band under the title.
    readonly Piece bgTitle = new("title-off") { raycastTarget = false };
    readonly Label title = Skin.Words("", 40, smallest: 22);
    internal readonly Label timerTitle = Skin.Sentence("", 28, smallest: 20);
    readonly SceneObject timeIcon = Skin.Art("sign-clock", Skin.Middle(66, 66));
    readonly UiTimer timer = new()
    {
        timerText = Skin.Print("", 48, wrap: false),
        container = new("Time", Skin.At(30, 520, 296, 66), new Row { spacing = 12 }),
    };

    /// Which heroes are allowed; hidden for most events.
    internal readonly SceneObject restrictions = new(
        "Who may come",
        Skin.At(26, 516, 304, 84),
        new Piece("panel-inset") { raycastTarget = false }
    );
    internal readonly IconRow allowed;

    /// Lies over the picture of an event that has not begun.
    static readonly Color dusk = Color.Hex("#2E2657").WithAlpha(0.48f);

    /// <summary>
    /// The given band is used only for events that are open; others get the grey one. Open events
    /// keep the dusk colour with zero alpha, so their picture stays clear.
    /// </summary>
    void Show(EventData.EventState state, string band)
    {
        var isOver = state is ENDED or HIDDEN;
        bgTitle.Name = isOver || state == NOT_STARTED ? "title-off" : band;
        shade.color =
            isOver ? Color.Hex("#646080").WithAlpha(0.66f)
            : state == NOT_STARTED ? dusk
            : dusk.WithAlpha(0);
        clock.Active = state == NOT_STARTED;
        seal.Active = isOver;
        timer.timerText.color = state == ENDING ? Color.Hex("#C9457C") : Skin.Ink;
    }

    /// With <paramref name="inOneLine"/> there is room for something below the time.
    void ShowTime(string? text, string about, bool inOneLine)
    {
        // The key ends in the name of a state, such as MENU_EVENT_TIME_ENDED, so each state that
        // can be shown needs a text.
        timerTitle.text = TextProvider.GetText("MENU_EVENT_TIME_" + about);
        timerTitle.horizontal = inOneLine ? HorizontalAlignment.Left : HorizontalAlignment.Center;
        timerTitle.wrap = !inOneLine;
        var place = timerTitle.owner.rect!;
        // In one line the text takes 164 of the 296 and leaves the rest to the time on its right.
        // Without a time it may use the full width.
        place.sizeDelta = new(inOneLine && text != null ? 164 : 296, 46);
        // Heights count downwards as negative numbers. In one line the text (462, 46 high) and the
        // time (452, 66 high) share the middle 485. Otherwise the text stands at 468 above the
        // time at 520, or 40 lower if it is alone.
        place.anchoredPosition = new(
            30,
            inOneLine ? -462
                : text == null ? -508
                : -468
        );
        timer.container!.Active = text != null;
        timer.container.rect!.anchoredPosition = new(30, inOneLine ? -452 : -520);
        timer.container.Get<Row>()!.childAlignment = inOneLine ? Anchor.MiddleRight : Anchor.MiddleCenter;
        timer.timerText.size = inOneLine ? 34 : 48;
        timer.UpdateTimer(text);
        timeIcon.Active = !inOneLine;
    }

    public MenuEventItem()
    {
        bg.icon!.preserveAspect = false;
        kind.owner.localRotation = -8;
        // Hidden until an event with restrictions is shown.
        restrictions.With(IconRow.Create(RectTransform.Fill(), out allowed, 66, 30)).Active = false;
        var card = new SceneObject(
            "EventEntry",
            Skin.Middle(356, 632),
            new Piece("panel-paper"),
            new Button(OnClick),
            new GenericButtonSFX(GenericButtonSfxEnum.Open),
            this
        )
        {
            Skin.Framed(Skin.At(14, 14, 328, 392), bg.owner, new SceneObject("Shade", RectTransform.Fill(), shade)),
            clock,
            seal,
            kind.owner,
            new SceneObject("Band", Skin.At(-8, 370, 372, 76), bgTitle)
            {
                new SceneObject("Title", RectTransform.Fill(28, 28, 2, 8), title),
            },
            new SceneObject("Until", Skin.At(30, 468, 296, 46), timerTitle),
            timer.container!.With(timeIcon, new SceneObject("Left", Skin.Middle(10, 66), timer.timerText)),
            restrictions,
        };
        // The order must match MenuEvents.Category, because Init uses the category's number as the
        // index: MINING is 1 and finds the second updater.
        updater = [new HeroItemUpdater(this), new MiningItemUpdater(this), new SpecialItemUpdater(this), new DailyItemUpdater(this)];
        foreach (var kindOfEvent in updater)
        {
            card.Add(kindOfEvent);
            // Containers start hidden, as each belongs to one category; fairs and calendars have
            // none.
            card.Add(kindOfEvent.container?.Hidden());
        }
    }
}
