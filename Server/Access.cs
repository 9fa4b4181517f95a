namespace Tarnwick.Server;

/// What a call needs: nothing, an allowed version of the game, a session, the session that holds the account's lock, or a token for the
/// chat.
enum Access
{
    Open,
    Version,
    Session,
    Account,
    Chat,
}
