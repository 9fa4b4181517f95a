using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Start;
using Tarnwick.Main.Onboarding;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Network;

namespace Tarnwick.Tests.Main.Onboarding;

/// The game with lessons, and a player who follows them.
public abstract class LedGame : OnlineGame
{
    /// Records in addition to those of the small world, and the fields of the game that refer to them.
    protected abstract (string Game, string Records) Taught { get; }

    protected override SmallWorld.More More => new(Taught.Records, Game: Taught.Game);

    /// Taps on the title and waits for the first steps.
    protected void Tap()
    {
        Until(() => CanStart);
        ServerListManager.instance!.GoToServer();
    }

    protected void Accept()
    {
        Until(() => Popup<TermsPopup>() != null);
        foreach (var toggle in Popup<TermsPopup>()!.toggles)
            toggle.isOn = true;
        Popup<TermsPopup>()!.TryAccept();
    }

    protected static string? Spoken =>
        PopupManager.IsDialogRunning && PopupManager.instance!.CurrentDialogRunner!.dialogText.text.text is { Length: > 0 } words
            ? words
            : null;

    /// The object that the hand points at.
    protected static SceneObject? Wanted =>
        World.First<PointingHand>() is { target: { ActiveInHierarchy: true } target } && SceneFieldManager.instance.fading!.IsInStandBy()
            ? target
            : null;

    /// The text that the player has to read, or the name of the object to press.
    protected string Asked()
    {
        Until(() => Spoken != null || Wanted != null);
        return Spoken ?? Wanted!.name;
    }

    protected void Obey()
    {
        if (Spoken == null)
        {
            Until(() => !NetworkHelper.instance.IsLoadingOverlayActive());
            robot.Wait(0.5f).Press(Wanted!);
            return;
        }
        var runner = PopupManager.instance!.CurrentDialogRunner!;
        Until(() =>
        {
            runner.OnTap();
            return !runner.IsDialogRunning;
        });
    }

    protected static bool IsVeiled => World.First<FtueForceActionLayer>() != null;
}
