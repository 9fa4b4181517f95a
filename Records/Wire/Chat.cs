namespace Tarnwick.Records.Wire;

/// Lets a player into the chat until a moment in seconds since 1970.
public sealed class ChatResponse : BaseResponse
{
    public string token = "";
    public long exp;
}

/// One line as the chat service tells it.
public sealed class GuildLine
{
    /// Who writes for the guild itself. Players cannot be called so.
    public const string Owner = "CHAT_OWNER_USER";

    public enum Kind
    {
        Regular,
        Ephemeral,

        /// What was not taken, with the reason as its text.
        Error,

        /// The line of that number has been taken back.
        Deleted,
    }

    public string id = "";
    public string text = "";
    public string author = "";
    public Kind type;

    /// Milliseconds since 1970.
    public long time;

    /// What happened, to whom, and what they are now, with semicolons between: "PROMOTE;100000007;OFFICER".
    public string? content;
}

/// Some lines, the oldest first.
public sealed class GuildLines : BaseResponse
{
    public List<GuildLine> lines = [];

    /// From here on the next lines are new.
    public string cursor = "";

    /// Until when the player may not write: 0 for nobody who was banned, −1 for always.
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
