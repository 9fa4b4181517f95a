using System.Text.RegularExpressions;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Server;

namespace Tarnwick.Tests.Play;

/// Checks that the screen shows the actual state: the back button leads to the screen before, and the header shows what the player owns.
static partial class Bookkeeping
{
    /// Counters may still be running, and curtains opening.
    const float patience = 3;

    /// Values that do not change with time alone.
    static readonly string[] belongings = ["level ", "currency ", "hero ", "item "];

    [GeneratedRegex("^[A-Z][A-Z0-9]*(_[A-Z0-9]+)+$")]
    private static partial Regex Key();

    /// Returns null if everything is correct. The server's state is only compared if the server is given.
    public static string? Fault(Robot robot, GameServer? server)
    {
        var fault = Look(robot, server);
        for (var waited = 0f; waited < patience && fault != null; waited += 0.25f)
        {
            robot.Wait(0.25f);
            fault = Look(robot, server);
        }
        return fault;
    }

    /// Compares the account in the game with that on the server. Only possible while no answer gets lost. The presents of a new day are
    /// excluded until they have been shown at home.
    static string? Drift(GameServer server) =>
        User.instance.IsAccountLoaded() && NetworkHelper.instance.IsIdle && DailyLoginPopupManager.instance is not { IsWaiting: true }
            ? Ledger.Differences(Screens.Own(server)).Find(d => Array.Exists(belongings, d.StartsWith))
            : null;

    static string? Look(Robot robot, GameServer? server)
    {
        if (
            SceneFieldManager.instance is not { CurrentSceneType: SceneType.MENU } scenes
            || SceneFieldManager.IsSceneLoading
            || scenes.IsFadingInOrActive
            || Navigation.CurrentMenu is not { } menu
            || MenuManager.instance is not { } menus
        )
            return null;
        var open = Navigation.ActivePopup?.Data ?? menu.Data;
        if (!ReferenceEquals(open, Navigation.CurrentNavigationData))
            return $"{open} is on the screen, and the way back begins at {Navigation.CurrentNavigationData}: {Navigation.GetStringNavigation()}";
        if (menus.popupOverlay?.Active != Navigation.IsPopupActive)
            return "The dark behind the popups is not as they are";
        if (menus.menuContainer.Children.Count(m => m.Active) != 1)
            return "Not one menu is seen, but " + string.Join(", ", menus.menuContainer.Children.Where(m => m.Active).Select(m => m.name));
        foreach (var text in robot.Texts)
            if (Key().IsMatch(text))
                return $"A text has no words: {text}";
        foreach (var badge in World.All<ButtonBadge>())
            if (badge.badge.IsAvaible() && badge.badge.updater.ComputeValue() is var due && badge.notificationText is { } number)
            {
                var told = number.owner.Active ? number.text : "0";
                if (told != (due > badge.maxValue ? badge.maxValue + "+" : $"{Math.Max(0, due)}"))
                    return $"A badge tells {told} and counts {due}: {badge.owner.Parent?.name}";
            }
        // Changes are shown after the popup has closed.
        if (Navigation.IsPopupActive)
            return null;
        if (server != null && Drift(server) is { } drift)
            return drift;
        var purse = UserInfo.Get().CurrencyManager;
        foreach (var counter in World.All<CurrencyComponent>())
        {
            var (shown, count) = (counter.count.text.text, purse.GetVisualCurrency(counter.currency));
            var held = counter.count.bigNumbersMode ? TextProvider.BigNumbers(count) : count.ToString("n0", TextProvider.nfi);
            if (shown.Split('/')[0] != held)
                return $"The bar tells of {shown} {counter.currency}, and the purse holds {held}";
            if (purse.GetVisualCurrency(counter.currency) != purse.GetCurrency(counter.currency))
                return $"The purse holds {purse.GetCurrency(counter.currency)} {counter.currency}, of which {held} are shown";
        }
        return null;
    }
}
