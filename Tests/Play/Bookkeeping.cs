using System.Text.RegularExpressions;
using Tarnwick.Engine;
using Tarnwick.Main.Network;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Server;
using World = Tarnwick.Engine.World;

namespace Tarnwick.Tests.Play;

/// What a calm screen shows must be what the game has in its books: the way back leads to what is open, and the bar tells what is in the purse.
static partial class Bookkeeping
{
    /// Counters may still be running, and curtains rising.
    const float patience = 3;

    [GeneratedRegex("^[A-Z][A-Z0-9]*(_[A-Z0-9]+)+$")]
    private static partial Regex Key();

    /// Nothing when all is well. The server's books are only compared when it is given.
    public static string? Fault(Robot robot, GameServer? server)
    {
        for (var waited = 0f; waited < patience && Look(robot, server) != null; waited += 0.25f)
            robot.Wait(0.25f);
        return Look(robot, server);
    }

    /// Server and game keep the same books: what an answer has brought is what the account holds. Only of use while no answer gets lost.
    static string? Drift(GameServer server)
    {
        if (!User.instance!.IsAccountLoaded() || !NetworkHelper.instance!.IsIdle)
            return null;
        var (info, held) = (UserInfo.Get(), Screens.Own(server).Account.player);
        foreach (var currency in Enum.GetValues<CurrencyEnum>())
            if (
                info.CurrencyManager.GetAccountCurrency(currency).currentValue is var known
                && known != held.currencies[(int)currency].currentValue
            )
                return $"The game knows of {known} {currency}, the server of {held.currencies[(int)currency].currentValue}";
        foreach (
            var stack in held.inventoryManager.itemInventories.SelectMany(i =>
                i.Value.content.Select(s => (Type: (ItemType)i.Key, s.itemId, s.quantity))
            )
        )
            if (
                GameDataManager.Current!.GetItemDataList().TryGetValue(stack.itemId, out var item)
                && info.InventoryManager.GetQuantityOfItem(stack.Type, stack.itemId) is var known
                && known != stack.quantity
            )
                return $"The game knows of {known} {item.name}, the server of {stack.quantity}";
        foreach (var hero in held.unitInventory.content)
            if (info.UnitManager.GetUnitConfig(hero.id) is var own && (own?.level, own?.star) != (hero.level, hero.starLevel))
                return $"The game knows {own} as {own?.level} with {own?.star} stars, the server as {hero.level} with {hero.starLevel}";
        return info.GetLevel() == held.level ? null : $"The game knows of level {info.GetLevel()}, the server of {held.level}";
    }

    static string? Look(Robot robot, GameServer? server)
    {
        if (
            SceneFieldManager.instance is not { CurrentSceneType: SceneType.MENU } scenes
            || SceneFieldManager.IsSceneLoading
            || scenes.IsFadingInOrActive
            || MenuManager.instance is not { CurrentMenu: { } menu } menus
        )
            return null;
        var open = menus.ActivePopup?.Data ?? menu.Data;
        if (!ReferenceEquals(open, scenes.CurrentNavigationData))
            return $"{open} is on the screen, and the way back begins at {scenes.CurrentNavigationData}: {scenes.GetStringNavigation()}";
        if (menus.popupOverlay?.ActiveSelf != menus.IsPopupActive)
            return "The dark behind the popups is not as they are";
        if (menus.menuContainer.Children.Count(m => m.ActiveSelf) != 1)
            return "Not one menu is seen, but "
                + string.Join(", ", menus.menuContainer.Children.Where(m => m.ActiveSelf).Select(m => m.name));
        foreach (var text in robot.Texts)
            if (Key().IsMatch(text))
                return $"A text has no words: {text}";
        foreach (var badge in World.All<ButtonBadge>())
            if (badge.badge.IsAvaible() && badge.badge.updater.ComputeValue() is var due && badge.notificationText is { } number)
            {
                var told = number.owner.ActiveSelf ? number.text : "0";
                if (told != (due > badge.maxValue ? badge.maxValue + "+" : $"{Math.Max(0, due)}"))
                    return $"A badge tells {told} and counts {due}: {badge.owner.Parent?.name}";
            }
        // What a window brings is seen once it has closed.
        if (menus.IsPopupActive)
            return null;
        if (server != null && Drift(server) is { } drift)
            return drift;
        var purse = UserInfo.Get().CurrencyManager;
        foreach (var counter in World.All<CurrencyComponent>())
        {
            var (shown, held) = (counter.count.text.text, TextProvider.BigNumbers(purse.GetVisualCurrency(counter.currency)));
            if (shown.Split('/')[0] != held)
                return $"The bar tells of {shown} {counter.currency}, and the purse holds {held}";
            if (purse.GetVisualCurrency(counter.currency) != purse.GetCurrency(counter.currency))
                return $"The purse holds {purse.GetCurrency(counter.currency)} {counter.currency}, of which {held} are shown";
        }
        return null;
    }
}
