/*
 * Looks a name up in the game data, first among the cinematics and then among the dialogs, and
 * starts what it finds; an unknown name throws before anything is launched.
 */
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Tests.Play;

/// Shows a cinematic or a dialog.
static class Films
{
    public static void Start(string name)
    {
        var content = GameDataManager.Current!.names;
        if (content.Find<CinematicData>(name) is { } film)
            SceneFieldManager.instance.StartCinematic(new(film));
        else
            PopupManager.LaunchDialog(
                content.Find<DialogSequence>(name) ?? throw new FormatException($"There is no cinematic and no dialog \"{name}\""),
                null
            );
    }
}
