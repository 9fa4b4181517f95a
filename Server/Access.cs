namespace Tarnwick.Server;

/// Who may make a call: anybody, whoever runs an allowed version, a session, or the session that holds the account's lock.
enum Access
{
    Open,
    Version,
    Session,
    Account,
}
