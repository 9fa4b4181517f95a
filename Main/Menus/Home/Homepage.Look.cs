using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Home.Map;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home;

public sealed partial class Homepage
{
    /// The other ways to play stand below one another at the left edge.
    static RectTransform ModePlace(int index) => Skin.At(24, 136 + index * 128, 120, 116);

    SceneObject OpenedBy(int battleID, UiHomeButton button)
    {
        modes.Add(new() { battleID = battleID, modeButton = button });
        return button.owner;
    }

    /// At the right edge: the medals of what goes on, and the way to all of it.
    SceneObject Events()
    {
        var column = new SceneObject(
            "Events",
            Skin.AtRight(24, 116, 380, 560),
            new Column { spacing = 10, childAlignment = Anchor.UpperRight }
        );
        var fairs = new SceneObject("Fairs", Skin.Middle(380, 124), new Column { spacing = 10 });
        var medals = new EventButtonsManager { container = fairs };
        foreach (var record in GameDataManager.Current?.registryEventData.Records.OfType<HeroEventData>() ?? [])
        {
            column.Add(HeroEventButton.Create(record, out var medal));
            medals.heroes.Add(medal);
        }
        column.Add(fairs);
        column.Add(
            OpenedBy(
                battleIdToUnlockEvents,
                new(ScreenType.EVENTS_MENU, BattleModeEnum.SPECIAL, Skin.Middle(120, 116), "menus/Events", "MENU_EVENT_HOMEPAGE_BUTTON")
            )
        );
        column.Add(medals);
        return column;
    }

    /// The map fills the screen; the buttons keep to its corners.
    [Template("menu/HOME")]
    static SceneObject Create()
    {
        var home = new Homepage { comebackSound = SoundAssets.Sound("comeback") };
        Label battleName = Skin.Words("", 32, smallest: 20),
            landName = Skin.Words("", 78);
        var nameGroup = new CanvasGroup { alpha = 0, blocksRaycasts = false };
        var map = new MapUi
        {
            battleTitle = battleName,
            regionText = landName,
            regionTextGroup = nameGroup,
            crownAppearSound = SoundAssets.Sound("crown"),
        };
        var idle = IdleButton.Create(Skin.AtBottom(24, 16, 190, 190), home.OnIdleButton);
        map.fadeIn = new() { fadeTime = 0.3f };
        map.interfacePanel = new("Interface", RectTransform.Fill(), new CanvasGroup(), map.fadeIn)
        {
            home.OpenedBy(home.modeLockedId, new HomeCastleButton(ModePlace(0))).Called(ScreenPart.CastleButton),
            home.OpenedBy(home.modeLockedId, new(ScreenType.MIRROR, BattleModeEnum.MIRROR, ModePlace(1))),
            home.OpenedBy(home.modeLockedId, new(ScreenType.MAGIC_BEAN, BattleModeEnum.MAGIC_BEAN, ModePlace(2))),
            home.Events(),
            idle,
            new SceneObject("Menus", Skin.AtBottom(240, 20, 700, 116), new Row { spacing = 16 })
            {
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
                Skin.Tile("menus/Missions", "MISSIONS_TITLE", () => MenuLoader.BasicMenuOpen(ScreenType.MISSIONS), Skin.Middle(120, 116))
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
            new SceneObject("Battle", Skin.AtBottomRight(24, 20, 368, 198))
            {
                Skin.Art("panel-glass", Skin.At(0, 0, 368, 66)),
                new SceneObject("Name", Skin.At(12, 6, 344, 50), battleName),
                Skin.Button("BUTTON_BATTLE", Tone.Honey, map.OnBattleButton, Skin.At(0, 70, 368, 128), 68, "menus/Battle")
                    .Called(ScreenPart.BattleButton),
            },
        };
        return new("Home", RectTransform.Fill(), map, home)
        {
            map.interfacePanel,
            new SceneObject("Land", Skin.Middle(1200, 120, 0, -160), nameGroup)
            {
                Skin.Art("ribbon", Skin.Middle(860, 130)),
                new SceneObject("Name", Skin.Middle(700, 90, 0, -6), landName),
            },
        };
    }
}
