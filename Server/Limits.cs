using System.Globalization;
using System.Text.RegularExpressions;

namespace Tarnwick.Server;

/// What one person may ask of the server, so that nobody makes the others wait, or fills memory and disk. All of it is far more than a game
/// needs that is played without a pause.
static class Limits
{
    /// Calls of one account, or of one address without an account, that are answered at the same time. Further ones wait.
    public const int AtOnce = 4;

    /// Files of one address at the same time. They take longer, and keep no calls waiting: friends who share an address all load the world.
    public const int FilesAtOnce = 16;

    /// As many may wait, since a school may share an address.
    public const int Waiting = 200;

    /// Open lines altogether. Each may need a second one of the files that Linux lets a program open, and without any left the server ends.
    public static readonly int AllLines = OpenFiles / 3;

    /// Open lines of one address, also those that ask for nothing. A game that looks at a guild's members has some thirty for a minute.
    public static readonly int Lines = Math.Min(2000, AllLines / 2);

    /// Only Linux tells it.
    static int OpenFiles =>
        File.Exists("/proc/self/limits")
        && Regex.Match(File.ReadAllText("/proc/self/limits"), @"Max open files +(\d+)") is { Success: true } line
            ? int.Parse(line.Groups[1].Value, CultureInfo.InvariantCulture)
            : int.MaxValue;

    /// Bytes of a call. The largest one of the game is a profile with some 5,000.
    public const int Body = 64 << 10;

    /// Bytes of a battle's log. Those of long battles have some 100,000.
    public const int BattleLog = 256 << 10;

    /// A body must have come after this time.
    public static readonly TimeSpan BodyTime = TimeSpan.FromSeconds(10);

    /// New players from one address in a day.
    public const int NewPlayers = 300;

    /// Letters of one player to members of the guild in an hour.
    public const int GuildLetters = 10;

    /// Letters from one address to whoever keeps the server in an hour.
    public const int HouseLetters = 10;

    /// Bytes of an account. After years it has some 60,000, and 200 long letters add 300,000.
    public const int Account = 512 << 10;

    /// Bytes of an account's last answers, which are kept in case that the game asks again. Most have less than 1,000.
    public const int Answers = 64 << 10;
}
