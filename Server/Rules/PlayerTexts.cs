using System.Globalization;
using System.Text.RegularExpressions;

namespace Tarnwick.Server.Rules;

/// Checks texts that other players can read.
static partial class PlayerTexts
{
    /// Whole words only: "crapaud" and "scrap" are allowed.
    [GeneratedRegex(@"(?<!\p{L})(damn|crap|idiot|merde|connard)s?(?!\p{L})", RegexOptions.IgnoreCase)]
    private static partial Regex RudeWords();

    [GeneratedRegex(@"^[\p{L}\p{N}][\p{L}\p{N} '_.-]{1,18}[\p{L}\p{N}]$")]
    private static partial Regex GoodName();

    [GeneratedRegex("<.*>")]
    private static partial Regex Tag();

    public static string? RudeWordIn(string text) => RudeWords().Match(text) is { Success: true } word ? word.Value : null;

    public static string Censor(string text) => RudeWords().Replace(text, word => new('*', word.Length));

    /// Refuses bad names of players and guilds.
    public static string Name(string asked)
    {
        var name = asked.Trim();
        return GoodName().IsMatch(name) && RudeWordIn(name) == null ? name : throw new Refusal("ERR_NAME_IS_BAD");
    }

    /// Refuses texts that are too long, rude or contain tags.
    public static string Text(string asked, int longest)
    {
        var text = Visible(asked);
        if (text.Length > longest || RudeWordIn(text) != null)
            throw new Refusal("ERR_NAME_IS_BAD");
        return Tag().IsMatch(text) ? throw new Refusal("ERR_NAME_HAS_TAG") : text;
    }

    /// Removes invisible characters except for line breaks.
    public static string Visible(string text) =>
        string.Concat(
                text.Where(c =>
                    c == '\n'
                    || CharUnicodeInfo.GetUnicodeCategory(c)
                        is not (
                            UnicodeCategory.Control
                            or UnicodeCategory.Format
                            or UnicodeCategory.LineSeparator
                            or UnicodeCategory.ParagraphSeparator
                        )
                )
            )
            .Trim();
}
