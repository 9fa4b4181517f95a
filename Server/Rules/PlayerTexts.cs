using System.Globalization;
using System.Text.RegularExpressions;

namespace Tarnwick.Server.Rules;

/// What players write for others to read: names, notices, letters, lines in the chat.
static partial class PlayerTexts
{
    /// Words, not parts of words: a toad is a "crapaud", and "scrap" is what blacksmiths collect.
    [GeneratedRegex(@"(?<!\p{L})(damn|crap|idiot|merde|connard)s?(?!\p{L})", RegexOptions.IgnoreCase)]
    private static partial Regex RudeWords();

    [GeneratedRegex(@"^[\p{L}\p{N}][\p{L}\p{N} '_.-]{1,18}[\p{L}\p{N}]$")]
    private static partial Regex GoodName();

    [GeneratedRegex("<.*>")]
    private static partial Regex Tag();

    public static string? RudeWordIn(string text) => RudeWords().Match(text) is { Success: true } word ? word.Value : null;

    public static string Censor(string text) => RudeWords().Replace(text, word => new('*', word.Length));

    /// The name of a player or a guild, or a refusal.
    public static string Name(string asked)
    {
        var name = asked.Trim();
        return GoodName().IsMatch(name) && RudeWordIn(name) == null ? name : throw new Refusal("ERR_NAME_IS_BAD");
    }

    /// A longer text: no markup, nothing that cannot be seen, and not without end.
    public static string Text(string asked, int longest)
    {
        var text = Visible(asked);
        if (text.Length > longest || RudeWordIn(text) != null)
            throw new Refusal("ERR_NAME_IS_BAD");
        return Tag().IsMatch(text) ? throw new Refusal("ERR_NAME_HAS_TAG") : text;
    }

    /// Without signs that only steer the writing, but for the ends of lines.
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
