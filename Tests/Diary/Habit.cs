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
    public bool OnlyCastles { get; init; }

    /// Only plays the story, with the heroes that it brings. Looks into a mine when one is open, and into the market only for what is free.
    public bool OnlyStory { get; init; }

    /// Neither looks at the power of the enemies nor learns from defeats.
    public bool IsStubborn { get; init; }

    /// Spends each week's pocket money in the store.
    public bool PocketMoney { get; init; }

    /// Simulated unless the command line names others.
    public static readonly IReadOnlyList<Habit> Usual =
    [
        new("daily", "plays in the morning and in the evening", [8, 20]) { Errands = true },
        new("sundays", "plays on Sundays, from the afternoon on", [14, 17, 20]) { OnlySundays = true, Errands = true },
        new("castles", "wants only castles", [13, 20]) { OnlyCastles = true },
        new("everything", "presses everything, three times a day", [8, 14, 21]) { Errands = true, Adverts = true },
    ];

    public static readonly IReadOnlyList<Habit> All =
    [
        .. Usual,
        new("newcomer", "follows the story, in the evening", [20, 21]) { OnlyStory = true },
        new("stubborn", "plays daily, and tries each battle with the same team until it is won", [8, 20])
        {
            Errands = true,
            IsStubborn = true,
        },
        new("spender", "plays daily, and spends the pocket money", [8, 20]) { Errands = true, PocketMoney = true },
    ];
}
