namespace Tarnwick.Server;

/// What a call needs: nothing, an allowed version of the game, a session, or the session that holds the account's lock.
enum Access
{
    Open,
    Version,
    Session,
    Account,
}
