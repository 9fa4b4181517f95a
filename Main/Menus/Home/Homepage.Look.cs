/*
 * Builds the object tree of the home screen around one new Homepage and its map. Create puts the
 * mode buttons, event buttons, idle button, menu row and battle launcher into the map's interface
 * panel, and the region's name on a ribbon beside it. While the tree is being built, OpenedBy also
 * records which battle belongs to which button, so building the screen fills the modes list as
 * well.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home;

public sealed partial class Homepage
{
    /// The other game modes, below one another at the left edge.
    static RectTransform ModePlace(int index) => Skin.At(24, 136 + index * 128, 120, 116);

    /// <summary>
    /// Registers the button and returns its owner, so that the call can stand inside the tree. A
    /// mode button added without it would be missing from modes and have no battle ID there.
    /// </summary>
    SceneObject OpenedBy(int battleID, UiHomeButton button)
    {
        modes.Add(new() { battleID = battleID, modeButton = button });
        return button.owner;
    }

    /// <summary>
    /// Each call makes a separate Homepage with its own MapUi. Handlers such as OnIdleButton and
    /// OnBattleButton are therefore bound to the instance that is attached to this tree.
    /// </summary>
    [Template("menu/HOME")]
    static SceneObject Create()
    {
        // The page must exist before the tree, because the buttons below take their handlers and
        // lock IDs from it. ModePlace moves 128 down for each index: index 2 starts at 136 + 2 *
        // 128 = 392, which leaves 12 between buttons 116 high. The events button is registered
        // with battleIdToUnlockEvents before its owner goes to the EventButtonsManager; the three
        // modes at the left use modeLockedId.
        var home = new Homepage();
        var map = home.mapUi;
        return new("Home", RectTransform.Fill(), map, home)
        {
            map.interfacePanel.With(
                home.OpenedBy(home.modeLockedId, new HomeCastleButton(ModePlace(0))).Called(ScreenPart.CastleButton),
                home.OpenedBy(home.modeLockedId, new(ScreenType.MIRROR, BattleModeEnum.MIRROR, ModePlace(1))),
                home.OpenedBy(home.modeLockedId, new(ScreenType.MAGIC_BEAN, BattleModeEnum.MAGIC_BEAN, ModePlace(2))),
                new EventButtonsManager(
                    Skin.AtRight(24, 116, 380, 560),
                    home.OpenedBy(
                        battleIdToUnlockEvents,
                        new(
                            ScreenType.EVENTS_MENU,
                            BattleModeEnum.SPECIAL,
                            Skin.Middle(120, 116),
                            "menus/Events",
                            "MENU_EVENT_HOMEPAGE_BUTTON"
                        )
                    )
                ).owner,
                IdleButton.Create(Skin.AtBottom(24, 16, 190, 190), home.OnIdleButton),
                new SceneObject("Menus", Skin.AtBottom(240, 20, 700, 116), new Row { spacing = 16 })
                {
                    // The row takes its children in the order written here. Four tiles of 120, one
                    // of 132 and four gaps of 16 make 676 of the 700 available, so another tile
                    // needs a wider row or smaller tiles.
                    UIShopShortcut.Create(Skin.Middle(120, 116)),
                    Skin.Tile("menus/Heroes", "HEADER_HEROES", OnHeroesButton, Skin.Middle(120, 116))
                        .With(
                            Badge.Create(
                                RectTransform.At(Anchor.UpperRight, 14, 12, 0, 0),
                                new ButtonBadge
                                {
                                    badge = new() { updater = new HeroesBadgeUpdater() },
                                    notifs = HeroesBadgeUpdater.News,
                                }
                            )
                        )
                        .Called(ScreenPart.HeroesButton),
                    Skin.Tile("menus/Shop", "SHOP_TITLE", MenuShop.Open, Skin.Middle(120, 116))
                        .With(Badge.Create(RectTransform.At(Anchor.UpperRight, 14, 12, 0, 0), new ShopBadge()))
                        .Called(ScreenPart.ShopButton),
                    Skin.Tile(
                            "menus/Missions",
                            "MISSIONS_TITLE",
                            () => Navigation.BasicMenuOpen(ScreenType.MISSIONS),
                            Skin.Middle(120, 116)
                        )
                        .With(
                            Badge.Create(
                                RectTransform.At(Anchor.UpperRight, 14, 12, 0, 0),
                                new ButtonBadge
                                {
                                    badge = new() { updater = new MissionBadgeUpdater() },
                                    notifs = MissionBadgeUpdater.News,
                                }
                            )
                        ),
                    ConciergerieMenu.Tile(Skin.Middle(132, 116)),
                },
                map.Launcher(
                    Skin.Button("BUTTON_BATTLE", Tone.Honey, map.OnBattleButton, Skin.At(0, 70, 368, 128), 68, "menus/Battle")
                        .Called(ScreenPart.BattleButton)
                )
            ),
            new SceneObject("Land", Skin.Middle(1200, 120, 0, -160), map.regionTextGroup)
            {
                Skin.Art("ribbon", Skin.Middle(860, 130)),
                new SceneObject("Name", Skin.Middle(700, 90, 0, -6), map.regionText),
            },
        };
    }
}
