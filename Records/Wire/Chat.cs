namespace Tarnwick.Records.Wire;

/// The token for the chat, valid until `exp` in seconds since 1970.
public sealed class ChatResponse : BaseResponse
{
    public string token = "";
    public long exp;
}

/// One line of the chat.
public sealed class GuildLine
{
    /// The author of the guild's own notes.
    public const string Owner = "CHAT_OWNER_USER";

    public enum Kind
    {
        Regular,
        Ephemeral,

        /// A refused line. The text is the reason.
        Error,

        /// The line with that id was deleted.
        Deleted,
    }

    public string id = "";
    public string text = "";
    public string author = "";
    public Kind type;

    /// Milliseconds since 1970.
    public long time;

    /// For the guild's notes: what happened, to whom, and the new role, as in "PROMOTE;100000007;OFFICER".
    public string? content;
}

/// Lines of the chat, the oldest first.
public sealed class GuildLines : BaseResponse
{
    public List<GuildLine> lines = [];

    /// Ask with it for newer lines.
    public string cursor = "";

    /// Server milliseconds; 0 for players who are not banned, −1 for a ban without end.
    public long bannedUntil;
}

public sealed class GuildSpeech : BaseRequest
{
    public long guild;
    public string text = "";
    public string id = "";
}

/// A refusal of the chat service.
public sealed class ChatRefusal
{
    /// The player does not belong to that guild.
    public const int NotAMember = 70;

    public int code;
}
