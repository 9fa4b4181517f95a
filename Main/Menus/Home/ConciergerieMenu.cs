using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Guild;
using Tarnwick.Main.Menus.Minigames;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Home;

/// The gatehouse: ways to the rooms that have no button on the home screen.
public sealed class ConciergerieMenu : MenuWithUnlockButtons
{
    /// The rooms, with what counts on their badges. Rooms without a screen are left out.
    static readonly (ScreenType Room, string Picture, string Key, BadgeUpdaterBase? Rule)[] doors =
    [
        (ScreenType.GUILD_HALL_MENU, "room/guild", "GUILD_HALL", null),
        (ScreenType.INBOX, "room/letters", "GATEHOUSE_INBOX", new InboxBadgeUpdater()),
        (ScreenType.MINIGAME_LIST, "room/games", "MINIGAME_TITLE", new MinigameBadgeUpdater()),
        (ScreenType.CRUSH_MACHINE_MENU, "room/crusher", "CRUSH_MACHINE_HEADER", null),
        (ScreenType.LINKED_LVL_MENU, "room/temple", "LINKED_LVL_TITLE", null),
    ];

    static readonly Notification.Type[] news =
    [
        Notification.Type.UNIT_INVENTORY_UPDATE,
        Notification.Type.ACCOUNT_LOADED,
        Notification.Type.INBOX_UPDATE,
    ];

    public ConciergerieMenu() => headers = [new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT), new(HeaderEnum.TITLE, HeaderSide.LEFT)];

    public override void InitHeader()
    {
        base.InitHeader();
        headerInstance?.SetTitle(TextProvider.GetText("CONCIERGERIE_HEADER"));
    }

    static IEnumerable<(ScreenType Room, string Picture, string Key, BadgeUpdaterBase? Rule)> Open =>
        doors.Where(d => MenuLoader.GetMenuPrefab(d.Room) != null);

    /// The home screen's button for the gatehouse. Its badge is the sum of the badges within.
    public static SceneObject Tile(RectTransform rect)
    {
        var badge = new Badge();
        var counter = new ConciergerieBadge
        {
            badge = badge,
            tracked = [.. Open.Where(d => d.Rule != null).Select(d => new DynamicBadge { updater = d.Rule! })],
            notifs = news,
        };
        return Skin.Tile("menus/Concierge", "HOME_CONCIERGE", () => MenuLoader.BasicMenuOpen(ScreenType.CONCIERGERIE), rect)
            .With(Badge.Create(RectTransform.At(Anchor.UpperRight, 14, 12, 0, 0), badge), new SceneObject("Counter", counter));
    }

    static SceneObject Door(ScreenType room, string picture, string key, BadgeUpdaterBase? rule, int place)
    {
        var door = new SceneObject(
            key,
            Skin.Middle(288, 288),
            new Piece("panel-paper"),
            new Button(() => MenuLoader.BasicMenuOpen(room)),
            new GenericButtonSFX(GenericButtonSfxEnum.Open),
            new ComesInTurn(place)
        )
        {
            Skin.Framed(
                Skin.At(12, 12, 264, 200),
                new SceneObject("Room", RectTransform.Fill(), new Piece(picture) { raycastTarget = false })
            ),
            Skin.Text(Skin.Print("", 34, smallest: 22), Skin.At(14, 216, 260, 58), key),
        };
        if (rule != null)
            door.Add(
                Badge.Create(
                    RectTransform.At(Anchor.UpperRight, 10, 10, 0, 0),
                    new ButtonBadge
                    {
                        badge = new() { updater = rule },
                        notifs = news,
                    }
                )
            );
        return door;
    }

    [Template("menu/CONCIERGERIE")]
    static SceneObject Create() =>
        new("Gatehouse", RectTransform.Fill(), new ConciergerieMenu())
        {
            GuildHallLook.Room(
                Anchor.LowerCenter,
                665,
                480,
                ("jamb", 290, 800, 1.15f, false),
                ("thimble", 560, 842, 1.15f, false),
                ("honk", 1050, 842, 1.2f, true),
                ("tad", 1320, 806, 1.15f, true)
            ),
            new SceneObject(
                "Doors",
                new RectTransform
                {
                    anchorMin = new(0.5f, 0),
                    anchorMax = new(0.5f, 1),
                    offsetMin = new(-790, 472),
                    offsetMax = new(790, -116),
                },
                new GridLayout
                {
                    cellSize = new(288, 288),
                    spacing = new(24, 24),
                    childAlignment = Anchor.MiddleCenter,
                }
            ).With([.. Open.Select((d, place) => Door(d.Room, d.Picture, d.Key, d.Rule, place))]),
        };
}
