using Tarnwick.Engine;
using Tarnwick.Records.Guilds;

namespace Tarnwick.Main.Menus.Guild;

/// Shows or hides objects depending on the role.
public sealed class RoleExclusives
{
    public sealed class GOList(params SceneObject[] things)
    {
        readonly List<SceneObject> list = [.. things];

        /// False for things that are hidden for that role.
        public bool active = true;

        public void Show() => Set(active);

        public void Hide() => Set(!active);

        void Set(bool on)
        {
            foreach (var thing in list)
                thing.Active = on;
        }
    }

    /// For no role, master, officers and members.
    public GOList[] roleExclusive = [new(), new(), new(), new()];
    int last = -1;

    public void Init(GuildInfo.Role role)
    {
        if (last >= 0)
            roleExclusive[last].Hide();
        last = GuildMemberPanel.GetIndexOfRole(role);
        roleExclusive[last].Show();
    }
}
