using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// What happens to the player and to the session, for the screens' managers, which the game connects at its start.
public sealed partial class User
{
    /// An account has been loaded. The screens hear of it a little later, with `ACCOUNT_LOADED`.
    public Action? SessionBegan;

    /// The account has been left, so everything about it has to be forgotten.
    public Action? SessionEnded;

    /// Another device has taken the account over. What covers the screen has to go, because the player must read it.
    public Action? LockedOut;

    /// The player will not get into the game for now.
    public Action? LoginCancelled;

    /// From the old level to the new one.
    public Action<int, int>? LevelRaised;

    /// Called with the hero's id before the hero joins.
    public Action<int>? HeroComes;

    /// Called with the item's id after the player has got it.
    public Action<int>? ItemCame;

    /// A new day has brought rewards: the response, and the calendars before it.
    public Action<UpdateAccountResponse, IReadOnlyDictionary<int, DailyLoginStatus>>? NewDayCame;

    /// More letters are unread than before.
    public Action? LetterArrived;

    /// Gains that were held back for a screen can be shown.
    public Action? GainsReleased;

    /// The castle of the event that the player enters is a new one.
    public Action? CastleRebuilt;
}
