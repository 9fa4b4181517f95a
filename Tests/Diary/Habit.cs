namespace Tarnwick.Diary;

/// How somebody plays: at which hours, on which days, and what they do beside the story.
sealed record Habit(string Name, string Plays, int[] Hours)
{
    public bool OnlySundays { get; init; }

    /// Missions, wishes and the market's offers, Glassmere and the beanstalk, the mines.
    public bool Errands { get; init; }
    public bool Castles { get; init; } = true;

    /// Fairs and their stalls, the moon's tower, bedtime games, the temple, a guild.
    public bool Events { get; init; }

    /// Watches whatever there is to be had for a minute of patience.
    public bool Adverts { get; init; }

    /// Fights on the map only until the castle's gate opens, and whenever the castle has nothing left.
    public bool StoryLast { get; init; }

    public static readonly IReadOnlyList<Habit> All =
    [
        new("daily", "plays in the morning and in the evening", [8, 20]) { Errands = true, Events = true },
        new("sundays", "plays on Sundays, from the afternoon on", [14, 17, 20])
        {
            OnlySundays = true,
            Errands = true,
            Events = true,
        },
        new("castles", "wants only castles", [13, 20]) { StoryLast = true },
        new("everything", "presses everything, three times a day", [8, 14, 21])
        {
            Errands = true,
            Events = true,
            Adverts = true,
        },
    ];
}
