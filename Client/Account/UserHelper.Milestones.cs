namespace Tarnwick.Client;

public static partial class UserHelper
{
    /// Events that are only reported once on this machine.
    public enum Milestone
    {
        Interaction,
        DownloadStarted,
        DownloadCompleted,
        Purchase,
    }

    static string NameOf(Milestone milestone) =>
        milestone switch
        {
            Milestone.Interaction => FIRST_INTERACTION,
            Milestone.DownloadStarted => FIRST_DLC_LOAD,
            Milestone.DownloadCompleted => FIRST_DLC_COMPLETION,
            _ => FIRST_PURCHASE,
        };

    /// Returns true only the first time.
    public static bool TakeFirst(Milestone milestone) => TakeFirst(NameOf(milestone));

    /// The same for the adverts of a placement.
    public static bool TakeFirstAdvert(string placement) => TakeFirst($"{FIRST_ADSPLACEMENT_INTERACTION}_{placement}");

    static bool TakeFirst(string name)
    {
        if (!IsFirst(name))
            return false;
        SetDone(name);
        return true;
    }

    public static bool IsFirst(string name) => GetUserKeyIntValue(name) == 0;

    public static void SetDone(string name) => SetUserKeyValue(name, 1);
}
