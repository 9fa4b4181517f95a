/*
 * Asks whether to leave and, after OK, blocks the inputs and quits with a delay of 0.1; if no
 * popup opens, nothing happens.
 */
using Tarnwick.Client;

namespace Tarnwick.Main.UI;

/// Asks before the game is closed.
public static class QuitPopup
{
    extension(GameManager game)
    {
        public void ShowQuitPopupIfSupported()
        {
            var popup = GenericErrorPopup.ShowError("EXIT_TITLE", "EXIT_DESCRIPTION", true, _ =>
            {
                PopupManager.BlockInputs(true);
                game.Delay(game.QuitApplication, 0.1f);
            });
            // ShowError has already added OK, which AddCancelButton needs to pair the two as
            // choices. Null means that staying only closes the popup.
            popup?.AddCancelButton(null).NameButtons("BUTTON_LEAVE", "BUTTON_STAY");
        }
    }
}
