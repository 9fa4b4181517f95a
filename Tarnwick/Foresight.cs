using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.UI;
using Tarnwick.Server;

namespace Tarnwick;

/// While the player looks at the title, what comes behind it gets ready. Not before the title is there, for it would have to share the processor.
sealed class Foresight(GameServer? server) : Component
{
    protected override void OnStart() => StartRoutine(Prepare());

    IEnumerator Prepare()
    {
        while (MenuManager.instance?.CurrentMenu is not MenuStart || LandscapeView.IsLoading || Pieces.AreComing)
            yield return null;
        Homepage.WayHome.Load();
        server?.Services.ReadAhead();
        EarlyCompilation.Begin();
    }
}
