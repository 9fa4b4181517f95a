/*
 * Lets players search for guilds, see them, found, join and leave them, and holds the helpers that
 * the calls for leading a guild use too. Lasting state sits in the GuildRegister, and handlers
 * read a guild again after changing it so that the answer shows the new state. Entry by Join, by
 * an accepted application or by HearAnswer ends in Welcome, which adds the member and notes it,
 * while Create adds its founder as master by itself. Notes go to the guild through Note, and
 * letters to single players through Tell and Write.
 */
using System.Text.Json;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Guilds;
using Tarnwick.Records.Wire;
using Tarnwick.Server.Company;
using Tarnwick.Server.Guilds;
using static Tarnwick.Records.Guilds.GuildInfo;

namespace Tarnwick.Server.Rules;

/// Finding, founding, joining and leaving guilds. The acting player is always that of the session, whatever the request says.
static partial class Guilds
{
    const int mostFound = 20;

    [Rules]
    static void AddTo(Routes routes)
    {
        routes.On(Calls.SearchGuilds, Access.Session, (call, request) => new() { list = Search(call, request.name.Trim()) });
        routes.On(Calls.GetGuild, Access.Session, (call, _) => new() { guild = Named(call) });
        routes.On(Calls.GetGuildMembers, Access.Session, (call, _) =>
            new() { list = Register(call).Members(Named(call).id).ConvertAll(m => new Member(m.Player.ToString(), m.Role)) }
        );
        routes.On(Calls.GetGuildStatus, Access.Session, Status);
        routes.On(Calls.CreateGuild, Access.Account, Create);
        routes.On(Calls.JoinGuild, Access.Account, Join);
        routes.On(Calls.LeaveGuild, Access.Account, Leave);
        routes.On(Calls.CancelApplication, Access.Account, (call, _) =>
        {
            // A player without an application gets the same answer, since the statement then
            // deletes nothing.
            call.Store.Execute("DELETE FROM guild_applications WHERE player = $1", Me(call));
            return new();
        });
        AddLeading(routes);
    }

    static GuildRegister Register(Call call) => call.Services.Guilds;

    static long Me(Call call) => Sessions.UserNumberOf(call.AccountId);

    /// <summary>
    /// Uses the account that the call has already touched, and loads one only if there is none.
    /// Without an account or a language setting it falls back to English.
    /// </summary>
    static string Language(Call call) =>
        call.TouchedAccount?.config.langKey ?? call.Services.LoadAccount(call.AccountId)?.config.langKey ?? "en";

    static GuildInfo Find(Call call, long id) => Register(call).Find(id, Language(call)) ?? throw new Refusal("ERR_GUILD_NOT_FOUND", 404);

    /// <summary>
    /// An argument that is not a number gets the same 404 as a guild that does not exist.
    /// </summary>
    static GuildInfo Named(Call call) =>
        long.TryParse(call.Argument, out var id) ? Find(call, id) : throw new Refusal("ERR_GUILD_NOT_FOUND", 404);

    /// Without a text, guilds that one can join come first.
    static List<GuildInfo> Search(Call call, string text)
    {
        // The sort key is a bool and false comes first, so guilds that are neither locked nor full
        // lead the list. With a text, a guild matches by part of its name or by its exact id.
        var all = Register(call).All(Language(call));
        return
        [
            .. (
                text.Length == 0
                    ? all.OrderBy(g =>
                        g.settings.verification == VerificationMode.LOCKED || g.memberCount >= GameConstants.guildMemberLimit
                    )
                    : all.Where(g =>
                        Typed(g.name).Contains(Typed(text), StringComparison.CurrentCultureIgnoreCase) || g.id.ToString() == text
                    )
            ).Take(mostFound),
        ];
    }

    /// Keyboards have only the straight apostrophe.
    static string Typed(string text) => text.Replace('’', '\'');

    static GuildStatusResponse Status(Call call, StatusRequest request)
    {
        // A missing or unreadable playerId means the caller. For other players the answer keeps
        // joinTime at 0 and leaves out the application.
        var player = long.TryParse(request.playerId, out var id) ? id : Me(call);
        // This must come before the register is read, so that an answer that has fallen due shows
        // up in this very response.
        HearAnswer(call, player);
        var (register, mine) = (Register(call), player == Me(call));
        return register.Of(player) is { } place
            ? new()
            {
                guild = Find(call, place.Guild),
                role = place.Role,
                joinTime = mine ? register.JoinTime(player) : 0,
            }
            : new() { app = mine ? register.ApplicationOf(player) : null, joinTime = mine ? register.JoinTime(player) : 0 };
    }

    /// Guilds with a made-up master accept applications after a while.
    public static void HearAnswer(Call call, long player)
    {
        // The pattern needs exactly one application. Each failed condition leaves it in place to
        // be tried at the next call: the answer is not due yet, the master is not one that
        // IsReader accepts, or the guild is full. Nothing waits in the background; the answer
        // takes effect when someone asks.
        var register = Register(call);
        if (
            call.Store.Rows("SELECT guild, time FROM guild_applications WHERE player = $1", player) is not [[long guild, long time]]
            || CompanyGuild.AnswerTo(player, DateTimeOffset.FromUnixTimeMilliseconds(time).UtcDateTime) > call.Now
            || !register.Members(guild).Exists(m => m.Role == Role.MASTER && GuildRegister.IsReader(m.Player))
            || register.IsFull(guild)
        )
            return;
        Welcome(call, guild, player);
        Tell(call, player, "GUILD_ACCEPTED", Find(call, guild), Role.MEMBER);
        if (player == Me(call))
            Letters.FromTheHouse(call, "guild");
    }

    /// <summary>
    /// Checks nothing itself. Join, Answer and HearAnswer each make sure first that the guild has
    /// room.
    /// </summary>
    static void Welcome(Call call, long guild, long player)
    {
        Register(call).Add(guild, player, Role.MEMBER, call.ServerTime);
        Note(call, guild, "JOIN", player);
    }

    /// <summary>
    /// PROMOTE and DEMOTE pass a role, while other notes leave the default. ANNOUNCEMENT names no
    /// player, which gives 0.
    /// </summary>
    static void Note(Call call, long guild, string what, long player = 0, Role role = Role.KICK) =>
        Register(call).Note(guild, call.ServerTime, what, player, role);

    /// <summary>
    /// JoinTime is the moment from which the player may enter a guild, in server time. While it
    /// lies ahead, both founding and joining are refused.
    /// </summary>
    static void MayEnter(Call call)
    {
        if (Register(call).Of(Me(call)) != null)
            throw new Refusal("ERR_PLAYER_HAS_GUILD");
        if (Register(call).JoinTime(Me(call)) > call.ServerTime)
            throw new Refusal("ERR_JOIN_ON_COOLDOWN");
    }

    static GuildCreateResponse Create(Call call, CreateRequest request)
    {
        MayEnter(call);
        var name = PlayerTexts.Name(request.name);
        if (Register(call).IsNameTaken(name))
            throw new Refusal("ERR_USED_NAME");
        var icon = Emblem(call, request.icon);
        Pay(call, GameConstants.guildCreationGemsCost);
        // Found yields the id that the next steps need. The founder must then be added as MASTER,
        // or nobody could pass Require for this guild.
        var id = Register(call).Found(name, icon, Sound(request.settings));
        Register(call).Add(id, Me(call), Role.MASTER, call.ServerTime);
        Note(call, id, "CREATE", Me(call));
        return call.Changes.In(
            new GuildCreateResponse
            {
                baseSource = ReceivableSourceEnum.PLAYER_DETAILS_SPENDING,
                guild = Find(call, id),
                joinTime = Register(call).JoinTime(Me(call)),
            }
        );
    }

    /// <summary>
    /// The currency is looked up as an item, because Changes.Pay takes pairs of item and amount.
    /// </summary>
    static void Pay(Call call, long gems)
    {
        if (call.Catalogue.GetCurrencyItemData(CurrencyEnum.HARD) is { } purse)
            call.Changes.Pay([(purse, gems)]);
    }

    static GuildJoinResponse Join(Call call, GuildRequest request)
    {
        var (register, me) = (Register(call), Me(call));
        // MayEnter repeats this check, but only after the guild is found. Asking here first tells
        // a member of a guild so, even when the wanted one does not exist.
        if (register.Of(me) != null)
            throw new Refusal("ERR_PLAYER_HAS_GUILD");
        var guild = Find(call, request.guildId);
        MayEnter(call);
        if (guild.settings.verification == VerificationMode.LOCKED)
            throw new Refusal("ERR_GUILD_IS_CLOSED_TO_JOIN");
        if (call.Player.level < guild.settings.minLvl)
            throw new Refusal("ERR_MIN_LVL");
        // This stands before the branch for applications, so a full guild takes neither members
        // nor applications.
        if (guild.memberCount >= GameConstants.guildMemberLimit)
            throw new Refusal("ERR_GUILD_IS_FULL");
        if (guild.settings.verification == VerificationMode.VERIFICATION)
        {
            // Whoever asks again and again would fill the chat, which forgets its oldest lines.
            if (!call.Services.Chat.Knows(guild.id, $"KNOCK;{me}", call.ServerTime - TimeUnit.HOUR_IN_MS))
                Note(call, guild.id, "KNOCK", me);
            // The application goes to the register on each request, also when the KNOCK note was
            // held back because the chat knows one from the last hour.
            return new() { application = register.Apply(guild.id, me), joinTime = register.JoinTime(me) };
        }
        Welcome(call, guild.id, me);
        Letters.FromTheHouse(call, "guild");
        return new()
        {
            guild = Find(call, guild.id),
            role = Role.MEMBER,
            joinTime = register.JoinTime(me),
        };
    }

    static BaseResponse Leave(Call call, APIRequest _)
    {
        var (register, me) = (Register(call), Me(call));
        var place = register.Of(me) ?? throw new Refusal("ERR_MEMBER_NOT_FOUND");
        // Sets the moment from which MayEnter lets the player in again: now plus the GuildRest
        // option.
        register.Rest(me, call.ServerTime + (long)call.Services.Options.GuildRest.TotalMilliseconds);
        // The result is the member who takes over as master, or null if nobody has to.
        var heir = register.Remove(place);
        // The guild may be gone with its last member, and then there is nobody to note it for. The
        // register is asked directly because Find would throw; the language is irrelevant, as only
        // existence counts.
        if (register.Find(place.Guild, "en") == null)
            return new();
        Note(call, place.Guild, "LEAVE", me);
        if (heir is { } next)
        {
            Note(call, place.Guild, "LEAD", next.Player);
            Tell(call, next.Player, "GUILD_PROMOTED", Find(call, place.Guild), Role.MASTER);
        }
        return new();
    }

    /// Checks an emblem and drops whatever else the text holds.
    static string Emblem(Call call, string text)
    {
        // Text that cannot be parsed is the sender's mistake and becomes a refusal. Exceptions of
        // other types pass through.
        try
        {
            var icon = Icon.Parse(text);
            var library = call.Catalogue.guildIcons;
            return library.GetBackground(icon.bg) != null && library.GetFront(icon.front) != null
                ? icon.Serialize()
                : throw new Refusal("BAD_REQUEST");
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException or FormatException)
        {
            throw new Refusal("BAD_REQUEST");
        }
    }

    /// <summary>
    /// Copies only these four settings into a new object. A level is corrected, 1500 to 999 and -3
    /// to 0, but an undeclared verification mode is refused, as no value is nearest to it.
    /// </summary>
    static Settings Sound(Settings asked) =>
        new()
        {
            minLvl = Math.Clamp(asked.minLvl, 0, 999),
            verification = Enum.IsDefined(asked.verification) ? asked.verification : throw new Refusal("BAD_REQUEST"),
            introduction = PlayerTexts.Text(asked.introduction, GameConstants.guildTextLimit),
            lang = PlayerTexts.Text(asked.lang, 8),
        };

    /// Sends a letter about a player's membership.
    static void Tell(Call call, long player, string what, GuildInfo guild, Role role) =>
        Write(
            call,
            player,
            new()
            {
                kind = "GUILD",
                title = what + "_TITLE",
                content = what + "_TEXT",
                payload = Json.Write(
                    new
                    {
                        guild.name,
                        guild.id,
                        role = (int)role,
                    }
                ),
            }
        );

    /// Letters to made-up players are dropped.
    static void Write(Call call, long player, InboxMessage letter)
    {
        if (Sessions.AccountOf(player.ToString()) is not { } id)
            return;
        // The caller's account is already at hand in the call. Another player's must be loaded,
        // given the letter and saved, in that order; if it cannot be loaded, the letter is
        // dropped.
        if (id == call.AccountId)
            Letters.Send(call.Account, call.Now, letter);
        else if (call.Services.LoadAccount(id) is { } account)
        {
            Letters.Send(account, call.Now, letter);
            call.Services.SaveAccount(account);
        }
    }
}
