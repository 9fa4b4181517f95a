/*
 * Hands the row's player to ClickCallback on a click, and gives an ID only while the row is
 * active, so hidden rows count as having none.
 */
using Tarnwick.Main.Menus.Units;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Guild;

/// A player who applies to the guild.
public sealed partial class GuildApplication : PlayerListItem
{
    public Action<IPlayerData>? ClickCallback { get; set; }

    public string? ID => owner.Active ? player?.UserId : null;

    public void OnClick()
    {
        if (player != null)
            ClickCallback?.Invoke(player);
    }
}
