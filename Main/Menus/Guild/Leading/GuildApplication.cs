using Tarnwick.Main.Menus.Units;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Guild;

/// Somebody who asks to come in.
public sealed partial class GuildApplication : PlayerListItem
{
    public Action<IPlayerData>? ClickCallback { get; set; }

    public string? ID => owner.ActiveSelf ? player?.UserId : null;

    public void OnClick()
    {
        if (player != null)
            ClickCallback?.Invoke(player);
    }
}
