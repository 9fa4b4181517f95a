/*
 * Turns the shortcuts and battles in the navigation data into a list of panels. Init shows the
 * item and fills the list; shop, event and account news, and a return to this screen, fill it
 * again. ReloadPanelList throws the old panels away and decides anew what is open, with PanelsOf
 * translating a shortcut into zero or more panels. Locked battles are collected apart and put at
 * the end as plain notices.
 */
using Tarnwick.Client;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Find;

/// Lists where an item can be obtained: first the open places, then battles that are still locked.
public sealed partial class FindShortcutMenu : BaseMenu
{
    /// <summary>
    /// The position in this array is the position in the list, whatever the order of the enum. A
    /// kind missing here would get index -1 and come first.
    /// </summary>
    static readonly ShortcutEnum[] order =
    [
        ShortcutEnum.Shop,
        ShortcutEnum.Section,
        ShortcutEnum.Battle,
        ShortcutEnum.Achievement,
        ShortcutEnum.Event,
    ];
    /// <summary>
    /// News that can open or close a place while the menu is on the screen.
    /// </summary>
    static readonly Notification.Type[] news =
    [
        Notification.Type.SHOP_REMOVE,
        Notification.Type.SHOP_UPDATE,
        Notification.Type.EVENT_UPDATE,
        Notification.Type.ACCOUNT_LOADED,
    ];

    /// <summary>
    /// The open places of the latest reload; locked battles are not among them.
    /// </summary>
    readonly List<ShortcutPanel> shortcutPanels = [];

    public new FindShortcutData Data => (FindShortcutData)data!;

    FindShortcutMenu()
    {
        allowDLCUpdateCheck = true;
        headers =
        [
            new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT),
            new(HeaderEnum.TITLE, HeaderSide.LEFT),
            new(HeaderEnum.GOLD, HeaderSide.RIGHT),
            new(HeaderEnum.HARD_CURRENCY, HeaderSide.RIGHT),
        ];
    }

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        soughtImage.LoadIcon(Data.icon);
        if (Data.hero is { } hero)
            ShowHero(hero);
        ReloadPanelList();
    }

    /// Shows the hero on the podium, with a shard in front.
    void ShowHero(PlayableUnitData hero)
    {
        // The item shrinks to 156 and moves aside, so that it does not cover the figure.
        podium.Add(Skin.Figure(hero.unitNameReference, Skin.Middle(0, 0), 1.6f));
        (soughtImage.owner.rect!.sizeDelta, soughtImage.owner.rect.anchoredPosition) = (new(156), new(138, -222));
    }

    public override void InitHeader()
    {
        base.InitHeader();
        headerInstance?.SetTitle(TextProvider.GetText(Data.title), Data.icon);
    }

    protected override void OnStart()
    {
        // Arriving here ends a detour: replacers left by a battle panel would otherwise still
        // redirect the navigation.
        Navigation.ClearNavigationReplacer();
        this.Listen(OnNews, news);
    }

    void OnNews(Notification notification) => ReloadPanelList();

    /// After a visit to the shop, the missions or a battle other places may be open.
    protected override void OnEnable()
    {
        base.OnEnable();
        // The menu can be enabled before it has data; Init then does the first load.
        if (data != null)
            ReloadPanelList();
    }

    public void ReloadPanelList()
    {
        // The first child is the title.
        var list = ways.content.owner;
        // Copied to a list first, because destroying a child while walking the children could
        // disturb the walk.
        foreach (var old in list.Children.Where(c => c != displayListText).ToList())
            old.Destroy();
        shortcutPanels.Clear();
        var history = UserInfo.Get().BattleHistoryManager;
        // An id of -1 means that no battle is required. With id 12, the shortcut waits for battle
        // 12 if battleMustBeCompleted is set, and is shown at once if not.
        foreach (var shortcut in Data.shortcuts)
            if (shortcut.requireBattleId == -1 || !shortcut.battleMustBeCompleted || history.IsBattleFinished(shortcut.requireBattleId))
                shortcutPanels.AddRange(PanelsOf(shortcut));
        List<BattleData> locked = [];
        // Battles that the registry does not know come back as null and are dropped by OfType.
        foreach (var battle in Data.battleShortcuts.Select(GameDataManager.Current!.registryBattleData.Find).OfType<BattleData>())
        {
            history.RegisterRegion(battle.regionDataId);
            // Only mirrors reward the item again.
            if (
                battle.mode != BattleModeEnum.MIRROR
                && history.GetBattleHistorySummaryIfBattleCompleted(battle.regionDataId, battle.internalId) != null
            )
                continue;
            // A story battle counts as open even while locked, since its button leads to the home
            // screen and not into the battle. The locked list thus holds other modes.
            if (battle.mode == BattleModeEnum.NORMAL || history.IsUnlocked(battle))
                shortcutPanels.Add(new BattleShortcut(this, battle));
            else
                locked.Add(battle);
        }
        // The sort is stable: panels of one kind keep the order in which they were added. An event
        // added before a shop offer still ends up below it.
        list.With([
            .. shortcutPanels.OrderBy(p => Array.IndexOf(order, p.Kind)).Select(p => p.Build()),
            .. locked.Select(ShortcutLockedPanel.Create),
        ]);
        // Locked battles count as content too, so the empty message appears when both lists are
        // empty.
        var isEmpty = shortcutPanels.Count + locked.Count == 0;
        displayListText.Active = !isEmpty;
        noListText.Active = isEmpty;
    }

    /// <summary>
    /// A closed mission or section yields nothing, while an event yields a panel even when it is
    /// not running.
    /// </summary>
    IEnumerable<ShortcutPanel> PanelsOf(IShortcutData shortcut)
    {
        switch (shortcut)
        {
            case AchievementShortcutData mission when AchievementShortcut.IsOpen(mission):
                yield return new AchievementShortcut(this, mission);
                break;
            case PurchaseShortcutData purchase:
                // An unknown shop gives no tabs and so no panels.
                var tabs = ShopManager.instance.GetMenuShop(purchase.menuShopId)?.tabs ?? [];
                // One shortcut can give several panels, one for each offer that some tab has
                // available. The tabs are asked in order up to the first that returns a section,
                // and the id of that section goes with the purchase.
                foreach (var offer in purchase.shopDatas)
                    if (tabs.Select(t => t.IsShopDataAvailable(offer)).FirstOrDefault(s => s != null) is { } section)
                        yield return new OfferShortcut(this, offer, section.internalId);
                break;
            case ShopShortcutData place when IsOpen(place):
                yield return new SectionShortcut(this, place);
                break;
            case EventShortcutData way:
                yield return new EventShortcut(this, way);
                break;
        }
    }

    /// Searches the tab that the shortcut names, or all tabs.
    static bool IsOpen(ShopShortcutData place) =>
        !place.section.IsEmpty()
        && place.section.IsAvailable()
        && place
            .menuShopData.tabs.Where((_, i) => place.tab == -1 || place.tab == i)
            .Any(t => t.GetState() == TabShopData.State.BASIC && t.sections.Contains(place.section));
}
