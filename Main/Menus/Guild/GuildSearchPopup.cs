/*
 * Puts a GuildSearchPanel without its button for a new guild into a popup with a title and a
 * cross; the panel does the searching and listing itself.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Guild;

/// The list of guilds for players who have one.
public sealed class GuildSearchPopup : BasePopup
{
    [Template("popup/GUILD_SEARCH_POPUP")]
    static SceneObject Create() =>
        new("Other guilds", RectTransform.Fill(), new GuildSearchPopup())
        {
            new GuildSearchPanel(canFound: false).owner,
            Skin.Text(Skin.Words("", 46, align: HorizontalAlignment.Left), Skin.At(48, 22, 800, 76), "GUILD_OTHERS"),
            Skin.Cross(Skin.AtRight(24, 16, 96, 88), 38),
        };
}
