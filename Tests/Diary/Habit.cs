namespace Tarnwick.Diary;

/// How a simulated player plays: at which hours, on which days, and which activities besides the story.
sealed record Habit(string Name, string Plays, int[] Hours)
{
    public bool OnlySundays { get; init; }

    /// Plays everything besides the story: errands, offers, Glassmere, the beanstalk, fairs and mines, the temple, a guild.
    public bool Errands { get; init; }

    /// Watches every advert that brings a reward.
    public bool Adverts { get; init; }

    /// Fights on the map only until the castle is open, and while waiting for free tea.
    public bool OnlyCastles => !Errands;

    public static readonly IReadOnlyList<Habit> All =
    [
        new("daily", "plays in the morning and in the evening", [8, 20]) { Errands = true },
        new("sundays", "plays on Sundays, from the afternoon on", [14, 17, 20]) { OnlySundays = true, Errands = true },
        new("castles", "wants only castles", [13, 20]),
        new("everything", "presses everything, three times a day", [8, 14, 21]) { Errands = true, Adverts = true },
    ];
}
