using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Guilds;

namespace Tarnwick.Main.Menus.Profile;

/// Opens a profile; without a player the own one. <paramref name="guildData"/> decides what can be done there.
public sealed class ProfilePopupData(IPlayerData? playerData = null, ProfilePopupData.IGuild? guildData = null)
    : NavigationLayerData(SceneType.MENU, ScreenType.PROFILE_POPUP)
{
    public interface IGuild;

    /// A member of a guild.
    public sealed record Guild(GuildInfo guild, GuildInfo.Role role) : IGuild;

    /// A player who applies to the own guild.
    public sealed record Application(Action<bool> onClick, bool full) : IGuild;

    public readonly IPlayerData? playerData = playerData;
    public readonly IGuild? guildData = guildData;
}
