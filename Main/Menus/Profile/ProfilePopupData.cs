using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Guilds;

namespace Tarnwick.Main.Menus.Profile;

/// Without a player it is one's own profile. What is known of the guild says what can be done there.
public sealed class ProfilePopupData(IPlayerData? playerData = null, ProfilePopupData.IGuild? guildData = null)
    : NavigationLayerData(SceneType.MENU, ScreenType.PROFILE_POPUP)
{
    public interface IGuild;

    /// Somebody from a guild's book.
    public sealed record Guild(GuildInfo guild, GuildInfo.Role role) : IGuild;

    /// Somebody who asks to be let in.
    public sealed record Application(Action<bool> onClick, bool full) : IGuild;

    public readonly IPlayerData? playerData = playerData;
    public readonly IGuild? guildData = guildData;
}
