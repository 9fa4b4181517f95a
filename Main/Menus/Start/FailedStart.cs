/*
 * Puts a translated reason on a bare screen when the game cannot start, and a tap anywhere on it
 * quits.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Start;

/// Tells why the game cannot start.
public static class FailedStart
{
    /// Returns the text, which is also written to the terminal.
    public static string Show(TextProvider.LocaInfo reason)
    {
        // The start may have failed before there was a TextProvider. The title, the reason and the
        // returned text all come from it, so BareScreen.Texts has to run first, but only when none
        // is alive.
        if (!TextProvider.instance.IsAlive())
            BareScreen.Texts();
        BareScreen.Show(
            "FailedStart",
            new SceneObject(
                "Title",
                Skin.Middle(1400, 110, 0, -200),
                Skin.Words(TextProvider.GetText("START_FAILED_TITLE"), 76, Skin.Honey)
            ),
            new SceneObject("Reason", Skin.Middle(1160, 300, 0, 20), Skin.Sentence(TextProvider.GetText(reason), 42, Skin.Cream, 26)),
            new SceneObject(
                "Close",
                RectTransform.At(Anchor.LowerCenter, 0, 70, 1000, 70),
                Skin.Words(TextProvider.GetText("START_FAILED_CLOSE"), 40),
                new Breathing()
            ),
            Skin.Area("Anywhere", RectTransform.Fill(), World.Quit)
        );
        return TextProvider.GetText(reason);
    }
}
