/*
 * Decides whether the screen of a mission can be reached, explains why not, and takes the player
 * there. CollectRefresh calls IsBlocked to choose the state of the button, and the checks behind
 * it leave their reason in notification. A press then runs GO on an open row or LockedClick on a
 * locked one, which shows that reason unless the list has an offer. Screens from which the player
 * should return to the errands get a stored way back before they open.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using Tarnwick.Client;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Missions;

/// Opens the screen on which a mission can be done. From most of them the player comes back to the errands.
public sealed partial class UIMission
{
    /// <summary>
    /// More than a question: a failing check also overwrites notification with its own reason. The
    /// switch is evaluated before collectAllowed, so that reason is stored even when the list is
    /// locked as well.
    /// </summary>
    bool IsBlocked() =>
        missionData!.missionGoType switch
        {
            MissionGoScreenType.MIRROR => CheckGoBattle("MISSION_GO_ERROR_MIRROR"),
            MissionGoScreenType.MAGIC_BEAN => CheckGoBattle("MISSION_GO_ERROR_MAGICBEAN"),
            MissionGoScreenType.CASTLE => CheckGoBattle("MISSION_GO_ERROR_CASTLE"),
            MissionGoScreenType.SHOP => CheckGoShop(),
            _ => false,
        } || !collectAllowed;

    /// All other battle modes are unlocked by the same battle.
    bool CheckGoBattle(string textKey)
    {
        if (UserInfo.Get().BattleHistoryManager.IsBattleFinished(GameConstants.modesBattleId))
            return false;
        // Names the battle that has to be won. If its data is missing, the name is left empty and
        // the row stays blocked.
        notification = TextProvider.GetText(
            textKey,
            GameDataManager.Current!.GetBattleDataList().GetValueOrDefault(GameConstants.modesBattleId)?.GetNodeText() ?? ""
        );
        return true;
    }

    /// <summary>
    /// True means blocked, as in CheckGoBattle: the mission names no shop that could be opened.
    /// </summary>
    bool CheckGoShop()
    {
        if (missionData!.GetShopGo() != null)
            return false;
        notification = TextProvider.GetText("MISSION_GO_ERROR_SHOP");
        return true;
    }

    /// Says what unlocks a list; null for an unlocked one.
    public static string? WhyLocked(MissionListData list) =>
        list.unlockConditions.Find(c => c.ConditionIsLocked()) switch
        {
            null => null,
            { battleToUnlock: { } battle } => TextProvider.GetText("LOCKED_MODE_BUTTON", battle.GetNodeText()),
            _ => TextProvider.GetText("MISSIONS_LOCKED"),
        };

    /// Opens the offer that unlocks the list, or says what else does.
    public void LockedClick()
    {
        if (List is not { } list)
            return;
        // The offer goes before the notification: with a shortcut on the list, the press leads to
        // the shop or says that the purchase is not available, and the stored reason is not shown.
        if (list.shopUnlockShortcut is not { } offer)
            PopupManager.NotifyUser(notification);
        else if (offer.IsIAP && !ShopManager.instance.IsIAPActive(offer))
            Notify("NOT_AVAILABLE");
        else
            MenuMissions.OpenShopShortcut(offer);
    }

    public void GO()
    {
        // After a collection the rows move up, perhaps below the next press.
        if (Navigation.GetCurrentMenu<MenuMissions>()?.missions.IsClaiming == true)
            return;
        // A type without a case does nothing here. For NOTHING, CollectRefresh hides the button of
        // an unfinished mission.
        switch (missionData!.missionGoType)
        {
            case MissionGoScreenType.HOMEPAGE:
                // Home is itself the target, so a way back to the errands must not remain stored.
                Navigation.ClearNavigationReplacer();
                Navigation.ForceBackMenu(ScreenType.HOME);
                break;
            case MissionGoScreenType.MIRROR:
                GoAndComeBack(ScreenType.MIRROR);
                break;
            case MissionGoScreenType.MAGIC_BEAN:
                GoAndComeBack(ScreenType.MAGIC_BEAN);
                break;
            case MissionGoScreenType.CASTLE:
                // Stored before StartCastle, so that it is in place when the first callback opens
                // the castle. The other callback opens nothing and drops it again.
                KeepWayBack();
                UserInfo
                    .Get()
                    .CastleHistoryManager.StartCastle(
                        GameDataManager.Current!.castleId,
                        () => Navigation.BasicMenuOpen(ScreenType.CASTLE),
                        Navigation.ClearNavigationReplacer
                    );
                break;
            case MissionGoScreenType.SHOP:
                // The state of the button dates from the last CollectRefresh, so the shop is asked
                // for again at the press and may be null by now.
                if (missionData.GetShopGo() is { } shop)
                    Navigation.OpenMenu(new MenuShopLayerData(shop, missionData.GetShopSectionGo()));
                else
                    Notify("MISSION_GO_ERROR_SHOP");
                break;
            case MissionGoScreenType.SETTINGS:
                Navigation.BasicMenuOpen(ScreenType.SETTINGS);
                break;
            case MissionGoScreenType.UNIT_LIST:
                Navigation.OpenMenu(new UnitListMenuData());
                break;
            case MissionGoScreenType.MINIGAME_LIST:
                Navigation.BasicMenuOpen(ScreenType.MINIGAME_LIST);
                break;
            case MissionGoScreenType.WEBSITE:
                GoWebsite();
                break;
        }
    }

    /// <summary>
    /// Assigning the list discards what was stored before; home is then added behind the errands.
    /// It has to run before the screen opens, and OnEnable of a row clears it once the errands are
    /// shown again.
    /// </summary>
    static void KeepWayBack()
    {
        Navigation.ReplacerNavigationScreen = [new(SceneType.MENU, ScreenType.MISSIONS)];
        Navigation.AddNavigationReplacer(new(SceneType.MENU, ScreenType.HOME));
    }

    static void GoAndComeBack(ScreenType screen)
    {
        KeepWayBack();
        Navigation.BasicMenuOpen(screen);
    }

    /// Opens a form on the web, with facts about the player filled in. Opening it completes the mission.
    void GoWebsite()
    {
        var (address, id) = missionData!.GetWebsiteGo();
        // The highest initial stars come first, so the form gets the top four heroes by that
        // order. With only two heroes, places 2 and 3 are answered with "None".
        var heroes = UserInfo.Get().UnitManager.SortUnits(UnitSortingOrders.ORDER_BY_INITIAL_STAR_DESCENDING);
        string Hero(int place) => place < heroes.Count ? GetUnitString(heroes[place]) : "None";
        (string Placeholder, string Value)[] answers =
        [
            ("OS", RuntimeInformation.OSDescription),
            ("userid", UserHelper.LoadAccountUid()),
            (
                "stageprogression",
                Number(PlayerFacts.Current.GetLastBeatenBattleIndex(GameDataManager.Current!.GetRegionList(BattleModeEnum.NORMAL)!))
            ),
            ("dayprogression", Number(UserInfo.Get().DailyLoginManager.TotalCollected)),
            ("unit1+id+lvl", "unit1+" + Hero(0)),
            ("unit2+id+lvl", Hero(1)),
            ("unit3+id+lvl", Hero(2)),
            ("unit4+id+lvl", Hero(3)),
        ];
        // The position in answers gives the number of the form field: "OS" at 0 belongs to
        // entry.1000000001, "unit1+id+lvl" at 4 to entry.1000000005. Moving or inserting an answer
        // shifts the fields after it.
        foreach (var (i, (placeholder, value)) in answers.Index())
        {
            // Field and placeholder are searched for together, so a short placeholder such as "OS"
            // is not replaced elsewhere in the address. If the pair does not occur, the address
            // stays as it is.
            var field = $"entry.{1000000001 + i}=";
            // Escaping the whole value would turn each plus into %2B, so only the pieces between
            // them are escaped: "unit1+12+30" stays as it is, while "a b" becomes "a%20b".
            address = address.Replace(field + placeholder, field + string.Join('+', value.Split('+').Select(Uri.EscapeDataString)));
        }
        // Has to come before CollectRefresh, which asks whether the mission is completed and can
        // then switch the row from going to collecting.
        UserHelper.SetGenericMissionDone(id);
        UserInfo.Get().MissionsStatusManager.SetSaveDependentDirty();
        CollectRefresh();
        // An address without a host lies on the game's own server.
        GameManager.OpenUrl(address.StartsWith('/') ? NetworkHelper.instance.baseRegistryUrl + address : address);
    }

    static string Number(int value) => value.ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// Follows the "id+lvl" of the placeholders: a hero with id 12 at level 30 gives "12+30".
    /// </summary>
    static string GetUnitString(PlayableUnitConfig hero) => $"{hero.unitData!.internalId}+{hero.level}";
}
