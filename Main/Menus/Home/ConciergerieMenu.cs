/*
 * Shows the rooms of one static table as a grid of doors, and offers a button that leads here from
 * elsewhere. Create makes the menu and has Door turn each table entry into a door with its badge.
 * Doors with an unlocking battle are also entered in the inherited modes list. Tile reads the same
 * table, so a new entry with a Rule gets a door and is counted in the button's sum without further
 * changes.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Guild;
using Tarnwick.Main.Menus.Minigames;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Home;

/// The gatehouse: ways to the rooms that have no button on the home screen.
public sealed class ConciergerieMenu : MenuWithUnlockButtons
{
    sealed record Room(ScreenType Screen, string Picture, string Key)
    {
        /// What its badge counts.
        public BadgeUpdaterBase? Rule { get; init; }

        /// The battle that unlocks it, below 0 none.
        public int Battle { get; init; } = -1;
    }

    /// <summary>
    /// The order here is the order of the doors. The updaters are created once and shared: the
    /// door's badge and the tile's sum each wrap the same instance through BadgeOf, so a rule must
    /// not keep state that belongs to a single badge.
    /// </summary>
    static readonly Room[] rooms =
    [
        new(ScreenType.GUILD_HALL_MENU, "room/guild", "GUILD_HALL") { Rule = new RequestsBadgeUpdater() },
        new(ScreenType.INBOX, "room/letters", "GATEHOUSE_INBOX") { Rule = new InboxBadgeUpdater() },
        new(ScreenType.MINIGAME_LIST, "room/games", "MINIGAME_TITLE") { Rule = new MinigameBadgeUpdater() },
        new(ScreenType.CRUSH_MACHINE_MENU, "room/crusher", "CRUSH_MACHINE_HEADER") { Battle = GameConstants.crusherBattleId },
        new(ScreenType.LINKED_LVL_MENU, "room/temple", "LINKED_LVL_TITLE") { Battle = GameConstants.templeBattleId },
    ];

    /// <summary>
    /// Both the tile's sum and the door badges get this list. A rule whose count changes with some
    /// other notification needs that type added here.
    /// </summary>
    static readonly Notification.Type[] news =
    [
        Notification.Type.UNIT_INVENTORY_UPDATE,
        Notification.Type.ACCOUNT_LOADED,
        Notification.Type.INBOX_UPDATE,
        Notification.Type.GUILD_REQUESTS,
    ];

    ConciergerieMenu()
    {
        // The gatehouse itself is always open.
        modeLockedId = -1;
        headers = [new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT), new(HeaderEnum.TITLE, HeaderSide.LEFT)];
    }

    public override void InitHeader()
    {
        // The title is set after the base has run, and is skipped when there is no header
        // instance.
        base.InitHeader();
        headerInstance?.SetTitle(TextProvider.GetText("CONCIERGERIE_HEADER"));
    }

    /// The home screen's button for the gatehouse. Its badge is the sum of the badges within.
    public static SceneObject Tile(RectTransform rect)
    {
        var badge = new Badge();
        // Rooms without a Rule are filtered out before BadgeOf, which relies on the Rule being
        // there. With the present table three of the five rooms are tracked.
        var counter = new ConciergerieBadge
        {
            badge = badge,
            tracked = [.. rooms.Where(r => r.Rule != null).Select(BadgeOf)],
            notifs = news,
        };
        return Skin.Tile("menus/Concierge", "HOME_CONCIERGE", () => Navigation.BasicMenuOpen(ScreenType.CONCIERGERIE), rect)
            .With(Badge.Create(RectTransform.At(Anchor.UpperRight, 14, 12, 0, 0), badge), new SceneObject("Counter", counter));
    }

    /// <summary>
    /// The room must have a Rule. Its battle goes along, -1 for rooms that need none.
    /// </summary>
    static DynamicBadge BadgeOf(Room room) => new() { updater = room.Rule!, battleID = room.Battle };

    /// <summary>
    /// The place is the room's index in the table, and is handed on to the door's ComesInTurn.
    /// </summary>
    SceneObject Door(Room room, int place)
    {
        var door = new GatehouseDoor(room.Screen, room.Picture, room.Key);
        // Rooms whose battle is -1 stay out of modes, so they are not tied to any battle.
        if (room.Battle >= 0)
            modes.Add(new() { battleID = room.Battle, modeButton = door });
        if (room.Rule != null)
            door.owner.Add(
                Badge.Create(RectTransform.At(Anchor.UpperRight, 10, 10, 0, 0), new ButtonBadge { badge = BadgeOf(room), notifs = news })
            );
        door.owner.Add(new ComesInTurn(place));
        return door.owner;
    }

    [Template("menu/CONCIERGERIE")]
    static SceneObject Create()
    {
        // The menu has to exist before its doors, because Door adds to its modes list. The holder
        // of the doors is 1580 wide: five cells take 5 * 288 + 4 * 24 = 1536 and fit in one row,
        // while six would need 1848.
        var menu = new ConciergerieMenu();
        return new("Gatehouse", RectTransform.Fill(), menu)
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
            ).With([.. rooms.Select(menu.Door)]),
        };
    }
}
