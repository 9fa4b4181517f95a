using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Finds the templates of menus. The key of a template, such as "menu/SHOP", contains the screen type.
public static class MenuLoader
{
    public static Template? GetMenuPrefab(ScreenType screen) =>
        Template.Find(
            "menu/"
                + screen switch
                {
                    ScreenType.EDIT_TEAM_CASTLE => ScreenType.EDIT_TEAM,
                    ScreenType.FIND_GEAR => ScreenType.FIND_SHARD,
                    _ => screen,
                }
        );

    /// False for screens that are not opened again when the player returns from another scene.
    internal static bool IsRecreated(ScreenType screen) =>
        screen
            is not (
                ScreenType.START
                or ScreenType.EDIT_TEAM
                or ScreenType.EDIT_TEAM_CASTLE
                or ScreenType.GACHA_RATES_DETAILS
                or ScreenType.CRUSH_MACHINE_MENU
            )
        && GetMenuPrefab(screen) != null;
}
