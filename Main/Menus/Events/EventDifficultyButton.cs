/*
 * Builds the tile that leads to the paths of an event, with a lantern and a number for the chosen
 * path and a badge in the corner. The component sits on the lantern's object and reads the path
 * anew at each OnEnable, so a choice made meanwhile shows when the tile is enabled again.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Events;

/// Shows the chosen path of the present event, and how many others have opened since.
public sealed class EventDifficultyButton : Component
{
    readonly Label text = Skin.Words("", 30);
    readonly Piece lantern = new("difficulty-1") { raycastTarget = false, preserveAspect = true };

    protected override void OnEnable()
    {
        // Shows the first path before one is chosen.
        var chosen = UserInfo.Get().EventHistoryManager.GetCurrentEventData() is { } record
            ? Math.Max(0, EventHistoryManager.GetPath(record))
            : 0;
        // Paths count from 0 in the records but from 1 in the art and on the screen: path 2 shows
        // "difficulty-3" and "3". Math.Max has turned a negative path into 0, so GetColor gets no
        // negative index either.
        lantern.Name = $"difficulty-{chosen + 1}";
        text.text = $"{chosen + 1}";
        (text.color, text.lowerColor) = (GameDataManager.Current!.eventDifficultySettings.GetColor(chosen), Color.White);
    }

    public static SceneObject Create(Action press, RectTransform rect)
    {
        var shown = new EventDifficultyButton();
        return Skin.Tile("", "EVENT_TILE_DIFFICULTY", press, rect)
            .With(
                new SceneObject("Lantern", RectTransform.At(Anchor.UpperCenter, 0, -6, 80, 80), shown.lantern, shown)
                {
                    new SceneObject("Number", Skin.Middle(50, 40, 0, 6), shown.text),
                },
                Badge.Create(RectTransform.At(Anchor.UpperRight, 14, 12, 0, 0), new EventDifficultyBadge())
            );
    }
}
