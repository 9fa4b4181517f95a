/*
 * Keeps one guild's data: its texts, member list, entry settings and icon, with the types for
 * roles and join requests. Update writes new values into the existing object, so all holders of
 * the reference see them without fetching the guild again. Equals and the two operators compare
 * content rather than identity.
 */
namespace Tarnwick.Records.Guilds;

/// A guild. All screens share one object per guild, and it changes in place.
public sealed partial class GuildInfo
{
    /// The numbers are sent over the wire; a smaller number has more rights.
    public enum Role
    {
        KICK = 0,
        MASTER = 1,
        OFFICER = 500,
        MEMBER = 1000,
    }

    public enum VerificationMode
    {
        AUTO,
        VERIFICATION,
        LOCKED,
    }

    /// <summary>
    /// KICK has no entry, so indexing with it throws; use TryGetValue where that role can occur.
    /// </summary>
    public static readonly IReadOnlyDictionary<Role, string> roleLoca = new Dictionary<Role, string>
    {
        [Role.MASTER] = "GUILD_ROLE_MASTER_TEXT",
        [Role.OFFICER] = "GUILD_ROLE_OFFICER_TEXT",
        [Role.MEMBER] = "GUILD_ROLE_MEMBER_TEXT",
    };

    public long id = -1;
    public string name = "";
    public int memberCount;
    public List<Member>? members;
    public string announcement = "";
    public Settings settings = new();
    public Icon icon = new();

    /// Copies everything that can change; the identity stays.
    public void Update(GuildInfo other)
    {
        // The members list is not touched here and keeps what this guild already held.
        name = other.name;
        memberCount = other.memberCount;
        announcement = other.announcement;
        // Settings is a class, so afterwards both guilds refer to the same object.
        settings = other.settings;
        icon = other.icon;
    }

    /// <summary>
    /// Members must match in order as well as in content, and a null list equals only another null
    /// list, not an empty one.
    /// </summary>
    public override bool Equals(object? other) =>
        ReferenceEquals(this, other)
        || other is GuildInfo guild
            && (members == null ? guild.members == null : guild.members != null && members.SequenceEqual(guild.members))
            && (id, name, memberCount, announcement) == (guild.id, guild.name, guild.memberCount, guild.announcement)
            && settings.Equals(guild.settings)
            && icon.Equals(guild.icon);

    /// By reference, because the values can change.
    public override int GetHashCode() => System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(this);

    public static bool operator ==(GuildInfo? a, GuildInfo? b) => a is null ? b is null : a.Equals(b);

    public static bool operator !=(GuildInfo? a, GuildInfo? b) => !(a == b);

    /// Who can join, and how.
    public sealed record Settings
    {
        public int minLvl;
        public VerificationMode verification;
        public string introduction = "";
        public string lang = "";

        public Settings() { }

        /// <summary>
        /// This is the record's copy constructor, so a with expression runs it too. A new field
        /// must be added here or copies lose it; null gives the defaults.
        /// </summary>
        public Settings(Settings? other)
        {
            other ??= new();
            minLvl = other.minLvl;
            verification = other.verification;
            introduction = other.introduction;
            lang = other.lang;
        }

        public bool HasChanged(Settings previous) => !Equals(previous);
    }

    public sealed record Member
    {
        public string id = "";
        /// <summary>
        /// Starts at 0, which is KICK, until a role is set.
        /// </summary>
        public Role role;

        public Member() { }

        public Member(string id, Role role) => (this.id, this.role) = (id, role);
    }

    /// A request to join the guild.
    public sealed class Application
    {
        public long id = -1;
        public long guildId = -1;
        public string player = "";
    }
}
