/*
 * Checks that a lesson bound to a column of the castle map waits until the player has moved there.
 * The published castle has only the attic floor, and the lesson's conditions name floor 0 and
 * column 1, which a single chest room is enough to reach.
 */
using Tarnwick.Main.Menus.Castle;
using Tarnwick.Main.UI;
using Tarnwick.Tests.Client;
using Xunit;

namespace Tarnwick.Tests.Main.Castle;

/// A castle of chests, and a lesson in its second row.
public sealed class CastleLessonTests : CastleGame
{
    /// <summary>
    /// The lesson is hooked in by text replacement, which relies on "starts" being a key that
    /// Content writes once.
    /// </summary>
    protected override void Publish(string revision) =>
        SmallWorld.Publish(
            Path.Combine(folder, "published"),
            "ca57ca571e55",
            SmallWorld.Heroes,
            Content("\"attic\"").Replace("\"starts\":", "\"lessons\": \"later\", \"starts\":"),
            """
            {
                "dialog look": { "lines": ["LEFT LOOK"] },
                "lessons later": { "sequences": [
                    { "name": "row", "on": "CASTLE", "conditions": [{ "type": "CASTLE_POSITION", "params": ["CastleId castle tower", "Floor 0", "Column 1"] }], "steps": [{ "kind": "dialog", "dialog": "look" }] },
                ] },
            }
            """
        );

    [Fact]
    public void A_lesson_about_a_row_begins_when_the_player_stands_there()
    {
        EnterGame();
        Open();
        // The player still stands in column 0, so these frames must pass without a dialog.
        Frames(60);
        Assert.False(PopupManager.IsDialogRunning);
        Tap(Room(1, 1));
        Until(() => Popup<CastleCellDetailPopup>() != null);
        Popup<CastleCellDetailPopup>()!.OnPressGoButton();
        Until(() => Popup<PopupResultRewards>() != null);
        Popup<PopupResultRewards>()!.Close();
        Until(() => PopupManager.IsDialogRunning);
    }
}
