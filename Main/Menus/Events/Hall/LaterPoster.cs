/*
 * Builds a fixed poster for an event that cannot be opened, with the same card size as a real
 * event poster. Day chooses between two forms: with a date it shows a clock and a dusky picture,
 * without one it shows the lock and names the battle to win. The reason is worked out once in
 * Create and used both on the card and in the message after a click, so the two agree.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Events;

/// The poster of an event that is not announced yet. It tells which battle unlocks the event, or on which day it comes.
sealed record LaterPoster(EventData Event, DateTime? Day = null)
{
    public SceneObject Create()
    {
        // Without a day, the event must have an unlock condition with a battle, or this throws.
        // The format "M" writes month and day in the order of the culture, such as June 15 for
        // American English.
        var reason = Day is { } day
            ? TextProvider.GetText("MENU_EVENT_FROM", day.ToString("M", TextProvider.culture))
            : TextProvider.GetText("LOCKED_MODE_BUTTON", Event.eventSharedData.unlockCondtion!.battleToUnlock!.GetNodeText());
        var picture = LoadedImage.CreateLarge(RectTransform.Fill());
        picture.icon!.preserveAspect = false;
        picture.LoadIcon(Event.eventSharedData.customBackground);
        var shade = new LockedShade(RectTransform.Fill(), Skin.Middle(120, 120, 0, -24));
        shade.Show(Day == null, true);
        return new(
            "Later event",
            Skin.Middle(356, 632),
            new Piece("panel-paper"),
            new Button(() => PopupManager.NotifyUser(reason)),
            new GenericButtonSFX(GenericButtonSfxEnum.Open)
        )
        {
            Skin.Framed(
                Skin.At(14, 14, 328, 392),
                picture.owner,
                shade.owner,
                Day == null ? null : new("Shade", RectTransform.Fill(), MenuEventItem.Dusk())
            ),
            Day == null ? null : Skin.Art("sign-clock", Skin.At(28, 30, 76, 76)),
            Skin.Art("title-off", Skin.At(-8, 370, 372, 76))
                .With(
                    new SceneObject(
                        "Title",
                        RectTransform.Fill(28, 28, 2, 8),
                        Skin.Words(TextProvider.GetText(Event.EventName), 38, wrap: false, smallest: 20)
                    )
                ),
            Skin.Text(Skin.Print(reason, 44, wrap: false, smallest: 26), Skin.At(30, 488, 296, 70)),
        };
    }
}
