using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Guild;
using Tarnwick.Main.Menus.Minigames;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Home;

/// The gatehouse: the doors for which there is no room at home.
public sealed class ConciergerieMenu : MenuWithUnlockButtons
{
    /// What lies behind each door, and what counts on it. A door without a room behind it is not there.
    static readonly (ScreenType Room, string Icon, string Key, BadgeUpdaterBase? Rule)[] doors =
    [
        (ScreenType.GUILD_HALL_MENU, "menus/Guild", "GUILD_HALL", null),
        (ScreenType.INBOX, "mailbox", "GATEHOUSE_INBOX", new InboxBadgeUpdater()),
        (ScreenType.MINIGAME_LIST, "modes/Minigame", "MINIGAME_TITLE", new MinigameBadgeUpdater()),
        (ScreenType.CRUSH_MACHINE_MENU, "menus/CrushMachine", "CRUSH_MACHINE_HEADER", null),
        (ScreenType.LINKED_LVL_MENU, "modes/CelestialTemple", "LINKED_LVL_TITLE", null),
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

    static IEnumerable<(ScreenType Room, string Icon, string Key, BadgeUpdaterBase? Rule)> Open =>
        doors.Where(d => MenuLoader.GetMenuPrefab(d.Room) != null);

    /// The way in, with the sum of what waits there.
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

    static SceneObject Door(ScreenType room, string icon, string key, BadgeUpdaterBase? rule)
    {
        var door = new SceneObject(
            key,
            Skin.Middle(280, 316),
            new Piece("panel-paper"),
            new Button(() => MenuLoader.BasicMenuOpen(room)),
            new GenericButtonSFX(GenericButtonSfxEnum.Open)
        )
        {
            Skin.Art("warm-glow", Skin.At(20, 10, 240, 240)),
            new SceneObject("Icon", Skin.At(60, 40, 160, 160), new Piece(icon) { raycastTarget = false, preserveAspect = true }),
            Skin.Text(Skin.Print("", 34, smallest: 22), Skin.At(16, 220, 248, 76), key),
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

    /// The doors hang in the hall, and those who keep the house stand below.
    [Template("menu/CONCIERGERIE")]
    static SceneObject Create() =>
        new("Gatehouse", RectTransform.Fill(), new ConciergerieMenu())
        {
            GuildHallLook.Room(
                Anchor.LowerCenter,
                665,
                480,
                ("jamb", 330, 800, 0.9f, false),
                ("thimble", 600, 820, 0.9f, false),
                ("honk", 1030, 820, 0.95f, true),
                ("tad", 1280, 800, 0.9f, true)
            ),
            new SceneObject(
                "Doors",
                new RectTransform
                {
                    anchorMin = new(0.5f, 0),
                    anchorMax = new(0.5f, 1),
                    offsetMin = new(-780, 456),
                    offsetMax = new(780, -108),
                },
                new GridLayout
                {
                    cellSize = new(280, 316),
                    spacing = new(28, 24),
                    childAlignment = Anchor.MiddleCenter,
                }
            ).With([.. Open.Select(d => Door(d.Room, d.Icon, d.Key, d.Rule))]),
        };
}
