using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Guild;

/// The banners of the others, for who has a guild.
public sealed class GuildSearchPopup : BasePopup
{
    [Template("popup/GUILD_SEARCH_POPUP")]
    static SceneObject Create() =>
        new("Other guilds", RectTransform.Fill(), new GuildSearchPopup())
        {
            new GuildSearchPanel(canFound: false).owner,
            Skin.Cross(Skin.AtRight(24, 16, 96, 88), 38),
        };
}
