using System.Text.RegularExpressions;

namespace Tarnwick.Records;

/// Which characters the names of players and guilds may have. The game says it while the player types, and the server has the last word.
public static partial class PlainName
{
    /// Latin or Cyrillic letters, which the game's fonts have. Never both, because some of them look alike.
    [GeneratedRegex($@"^({Latin}(({Latin}|{Between})*{Latin})?|{Cyrillic}(({Cyrillic}|{Between})*{Cyrillic})?)$")]
    private static partial Regex Rule();

    const string Latin = @"[\p{L}\p{N}-[\u0250-\uFFFF]]";
    const string Cyrillic = @"[0-9\u0400-\u045F\u0490-\u04FF]";
    const string Between = "[ '’_.-]";

    public static bool IsMatch(string name) => Rule().IsMatch(name);
}
