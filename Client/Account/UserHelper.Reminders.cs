namespace Tarnwick.Client;

/// What the player can be reminded of, and whether reminders continue after the game is closed.
public enum Reminder
{
    FreeWish,
    IdleFull,
    CastleReset,
    Missions,
    WhenClosed,
}

public static partial class UserHelper
{
    static string KeyOf(Reminder reminder) =>
        reminder switch
        {
            Reminder.FreeWish => OfAccount(FREE_FROG_NOTIFICATION_DISABLED),
            Reminder.IdleFull => OfAccount(IDLE_NOTIFICATION_DISABLED),
            Reminder.CastleReset => OfAccount(CASTLE_RESET_NOTIFICATION_DISABLED),
            Reminder.Missions => MISSION_NOTIFICATION_DISABLED,
            _ => CLOSED_NOTIFICATION_DISABLED,
        };

    /// Reminders are on by default. Only after the game is closed the player has to want them, because a process stays for them.
    public static bool IsReminded(Reminder reminder) => GetUserKeyIntValue(KeyOf(reminder), reminder == Reminder.WhenClosed ? 1 : 0) == 0;

    public static void SetReminded(Reminder reminder, bool on) => SetUserKeyValue(KeyOf(reminder), on ? 0 : 1);
}
