/*
 * Serves the guild calls that need a rank. AddLeading binds each call to a handler, which passes
 * Require to prove the caller's membership and role before it changes the register, and then
 * leaves a note in the guild or letters to players where they should learn of it. Ranks compare by
 * number: a smaller Role value stands higher, so Require accepts the given role and those above
 * it. A request that repeats the present name, emblem or settings writes nothing and leaves no
 * note.
 */
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Tarnwick.Server.Guilds;
using static Tarnwick.Records.Guilds.GuildInfo;

namespace Tarnwick.Server.Rules;

/// Leading a guild. Officers may answer applications, write notices and letters, and remove members; everything else is for the master.
static partial class Guilds
{
    static void AddLeading(Routes routes)
    {
        routes.On(Calls.RenameGuild, Access.Account, Rename);
        routes.On(Calls.ChangeGuildIcon, Access.Account, (call, request) =>
        {
            Require(call, request.guildId, Role.MASTER);
            var icon = Emblem(call, request.icon);
            // Emblem returns the serialized form, so both sides compare as the same kind of text.
            // An unchanged emblem stops here, before the write and the note.
            if (Find(call, request.guildId).icon.Serialize() == icon)
                return new();
            Register(call).Paint(request.guildId, icon);
            Note(call, request.guildId, "EMBLEM", Me(call));
            return new();
        });
        routes.On(Calls.ChangeGuildSettings, Access.Account, (call, request) =>
        {
            Require(call, request.guildId, Role.MASTER);
            var settings = Sound(request.settings);
            // Sound runs before the comparison, so a value that it corrects can count as equal:
            // asking for level 1500 when 999 is stored, with the rest the same, changes nothing.
            if (Json.Write(Find(call, request.guildId).settings) == Json.Write(settings))
                return new();
            Register(call).Set(request.guildId, settings);
            Note(call, request.guildId, "SETTINGS", Me(call));
            return new();
        });
        routes.On(Calls.AnnounceInGuild, Access.Account, (call, request) =>
        {
            Require(call, request.guildId, Role.OFFICER);
            Register(call).Announce(request.guildId, PlayerTexts.Text(request.ann, GameConstants.guildTextLimit));
            Note(call, request.guildId, "ANNOUNCEMENT");
            return new();
        });
        routes.On(Calls.ChangeGuildRole, Access.Account, ChangeRole);
        routes.On(Calls.WriteToGuild, Access.Account, Mail);
        routes.On(Calls.GetApplications, Access.Session, (call, _) =>
        {
            // The guild is named by the call's argument, not by the request, so Require must still
            // match it to the caller's membership.
            var guild = Named(call).id;
            Require(call, guild, Role.OFFICER);
            return new() { playerIds = Register(call).Applicants(guild).ConvertAll(p => p.ToString()) };
        });
        routes.On(Calls.AcceptApplications, Access.Account, (call, request) => Answer(call, request, isAccepted: true));
        routes.On(Calls.RefuseApplications, Access.Account, (call, request) => Answer(call, request, isAccepted: false));
    }

    /// The player's membership; refuses lower roles.
    static Membership Require(Call call, long guild, Role least) =>
        Register(call).Of(Me(call)) is { } place && place.Guild == guild && place.Role <= least
            ? place
            : throw new Refusal("ERR_FORBIDDEN_BY_ROLE");

    static GuildCreateResponse Rename(Call call, RenameRequest request)
    {
        Require(call, request.guildId, Role.MASTER);
        var name = PlayerTexts.Name(request.name);
        // The guild itself is left out of the check, or a repeat of its present name would be
        // refused as taken.
        if (Register(call).IsNameTaken(name, except: request.guildId))
            throw new Refusal("ERR_USED_NAME");
        // A repeated request does not cost again.
        if (Find(call, request.guildId).name != name)
        {
            // Payment precedes the renaming, so a refusal while paying would leave the name as it
            // was.
            Pay(call, GameConstants.guildRenameGemsCost);
            Register(call).Rename(request.guildId, name);
            Note(call, request.guildId, "RENAME", Me(call));
        }
        return call.Changes.In(
            new GuildCreateResponse
            {
                baseSource = ReceivableSourceEnum.PLAYER_DETAILS_SPENDING,
                guild = Find(call, request.guildId),
                joinTime = Register(call).JoinTime(Me(call)),
            }
        );
    }

    static GuildChangeRoleResponse ChangeRole(Call call, ChangeRoleRequest request)
    {
        var (register, role) = (Register(call), request.member.role);
        // An enum variable can hold a number that has no declared value. Unchecked, it would reach
        // the default branch below and be stored as a role.
        if (!Enum.IsDefined(role))
            throw new Refusal("BAD_REQUEST");
        // Officers get through only to remove someone. Any other wanted role, even a demotion,
        // takes the master.
        var mine = Require(call, request.guildId, role == Role.KICK ? Role.OFFICER : Role.MASTER);
        var other = register.Members(mine.Guild).Find(m => m.Player.ToString() == request.member.id);
        if (other == default)
            throw new Refusal("ERR_MEMBER_NOT_FOUND");
        if (other.Role == role)
            throw new Refusal("ERR_ROLE_EQ_CURRENT");
        // One can only change lower roles than one's own.
        if (other.Role <= mine.Role)
            throw new Refusal("ERR_FORBIDDEN_BY_ROLE");
        var guild = Find(call, mine.Guild);
        switch (role)
        {
            case Role.KICK:
                register.Remove(other);
                register.Refuse(mine.Guild, other.Player);
                Note(call, mine.Guild, "KICK", other.Player);
                Tell(call, other.Player, "GUILD_KICKED", guild, role);
                break;
            case Role.MASTER:
                // Require has made sure above that the caller is the master. The caller steps down
                // before the other rises, so there are not two masters in between, and becomes a
                // plain MEMBER, not an OFFICER.
                register.SetRole(mine.Player, Role.MEMBER);
                register.SetRole(other.Player, Role.MASTER);
                Note(call, mine.Guild, "LEAD", other.Player);
                Tell(call, other.Player, "GUILD_PROMOTED", guild, role);
                break;
            default:
                register.SetRole(other.Player, role);
                // A smaller value ranks higher, so a MEMBER made OFFICER gives PROMOTE. The
                // letter's key adds a D to the same word: GUILD_PROMOTED or GUILD_DEMOTED.
                var what = role < other.Role ? "PROMOTE" : "DEMOTE";
                Note(call, mine.Guild, what, other.Player, role);
                Tell(call, other.Player, $"GUILD_{what}D", guild, role);
                break;
        }
        return new() { member = new(request.member.id, role) };
    }

    static GuildApplicationResponse Mail(Call call, GuildMailRequest request)
    {
        var mine = Require(call, request.guildId, Role.OFFICER);
        var (title, body) = (PlayerTexts.Text(request.title, 60), PlayerTexts.Text(request.body, GameConstants.guildTextLimit));
        if (title.Length == 0 || body.Length == 0)
            throw new Refusal("BAD_REQUEST");
        // Without a playerId the letter goes to all members but its writer; with one, to that
        // member alone.
        var readers = Register(call)
            .Members(mine.Guild)
            .FindAll(m => request.playerId == null ? m.Player != mine.Player : m.Player.ToString() == request.playerId);
        if (readers.Count == 0 && request.playerId != null)
            throw new Refusal("ERR_MEMBER_NOT_FOUND");
        // The limit is asked after the other checks, so a request refused by them does not reach
        // it. It is asked once per request, however many readers there are.
        if (!call.Services.GuildLetters.Take(call.UserId))
            throw new Refusal("ERR_TOO_MANY_LETTERS");
        // The letter is built anew for each reader, because the sender's name depends on the
        // reader's chat language.
        foreach (var reader in readers)
            Write(
                call,
                reader.Player,
                new()
                {
                    kind = "TEXT",
                    title = title,
                    content = body,
                    from = call.Services.NameOf(call.AccountId, call.Services.Chat.Language(reader.Player)),
                    payload = "{}",
                }
            );
        return new();
    }

    static GuildUpdateApplicationResponse Answer(Call call, UpdateApplicationRequest request, bool isAccepted)
    {
        var guild = Require(call, request.guildId, Role.OFFICER).Guild;
        var (register, issues) = (Register(call), new List<GuildUpdateApplicationResponse.Issue>());
        // Keyed by text, as the request names players by text. An id that is malformed or did not
        // apply is simply not found and becomes an issue.
        var applicants = register.Applicants(guild).ToDictionary(p => p.ToString());
        // Distinct matters: the applicants were read once, so a repeated id would still be found
        // and be welcomed twice. Ids after the first 200 are passed over without an issue.
        foreach (var id in request.playerIds.Distinct().Take(200))
        {
            if (!applicants.TryGetValue(id, out var player))
                issues.Add(new() { playerId = id, errMsg = "ERR_NO_APPLICATION_UPDATE_PERFORMED" });
            else if (!isAccepted)
                register.Refuse(guild, player);
            else if (register.IsFull(guild))
                issues.Add(new() { playerId = id, errMsg = "ERR_GUILD_IS_FULL" });
            else
                Welcome(call, guild, player);
            // A failure has just put this id at the end of the issues, so any other last entry
            // means success. With issues for A and then success for B, the last is A and B gets a
            // letter. This relies on the ids being distinct.
            if (issues.LastOrDefault()?.playerId != id)
                Tell(call, player, isAccepted ? "GUILD_ACCEPTED" : "GUILD_REJECTED", Find(call, guild), Role.MEMBER);
        }
        return new() { issues = issues, guild = Find(call, guild) };
    }
}
