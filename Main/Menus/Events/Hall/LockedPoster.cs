/*
 * Builds a fixed poster for an event behind a story battle. Nothing on it is refreshed later, so
 * it has to be created again once the battle is won. A click does not open the event but repeats
 * the condition printed on the card.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Events;

/// The poster of an event that the story has not unlocked yet. It tells which battle does.
static class LockedPoster
{
    public static SceneObject Create(EventData record)
    {
        // The record must have an unlock condition with a battle; callers have to check this
        // first, as a null in either place throws.
        var condition = TextProvider.GetText("LOCKED_MODE_BUTTON", record.eventSharedData.unlockCondtion!.battleToUnlock!.GetNodeText());
        var picture = LoadedImage.CreateLarge(RectTransform.Fill());
        // Lets the picture stretch to the whole frame instead of leaving borders.
        picture.icon!.preserveAspect = false;
        picture.LoadIcon(record.eventSharedData.customBackground);
        var shade = new LockedShade(RectTransform.Fill(), Skin.Middle(120, 120, 0, -24));
        shade.Show(true, true);
        return new(
            "Locked event",
            Skin.Middle(356, 632),
            new Piece("panel-paper"),
            new Button(() => PopupManager.NotifyUser(condition)),
            new GenericButtonSFX(GenericButtonSfxEnum.Open)
        )
        {
            Skin.Framed(Skin.At(14, 14, 328, 392), picture.owner, shade.owner),
            Skin.Art("title-off", Skin.At(-8, 370, 372, 76))
                .With(
                    new SceneObject(
                        "Title",
                        RectTransform.Fill(28, 28, 2, 8),
                        Skin.Words(TextProvider.GetText(record.EventName), 38, wrap: false, smallest: 20)
                    )
                ),
            Skin.Text(Skin.Print(condition, 44, wrap: false, smallest: 26), Skin.At(30, 488, 296, 70)),
        };
    }
}
