using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Start;
using Tarnwick.Main.UI;
using Tarnwick.Server;

namespace Tarnwick;

/// Loads what follows the title while the title is shown. It waits until the title is complete, so as not to slow it down.
sealed class Preloader(GameServer? server) : Component
{
    protected override void OnStart() => StartRoutine(Prepare());

    IEnumerator Prepare()
    {
        while (Navigation.CurrentMenu is not MenuStart || LandscapeView.IsLoading || Pieces.AreComing)
            yield return null;
        Homepage.WayHome.Load();
        server?.Services.ReadAhead();
        EarlyCompilation.Begin();
    }
}
