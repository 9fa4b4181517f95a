using System.Globalization;
using System.Text.RegularExpressions;

namespace Tarnwick.Server.Rules;

/// Checks texts that other players can read.
static partial class PlayerTexts
{
    /// Whole words only: "crapaud" and "scrap" are allowed, and so is the French "retard".
    [GeneratedRegex($@"(?<!\p{{L}})({English}|{French})(?!\p{{L}})", RegexOptions.IgnoreCase)]
    private static partial Regex RudeWords();

    const string English =
        "(mother)?fuck(s|ed|ers?|ing)?|(bull)?shit(s|ty)?|bitch(es|y)?|cunts?|(ass|arse)holes?|bastards?|dickheads?|whores?|sluts?"
        + "|wankers?|twats?|nigg(er|a)s?|fag(got)?s?|damn|crap|idiots?";
    const string French =
        "merd(e|eux|ique)s?|conn(ard|asse|e)s?|encul[ée](r|s|es)?|put(e|ain)s?|salop(e|ard|erie)s?|salauds?|niqu(e|er|é)|couilles?|foutre"
        + "|p[ée]d[ée]s?|b[âa]tards?|gouines?|n[èe]gres?|ta gueule|idiote?s?";

    [GeneratedRegex(@"^[\p{L}\p{N}]([\p{L}\p{N} '’_.-]*[\p{L}\p{N}])?$")]
    private static partial Regex PlainName();

    [GeneratedRegex("<.*>")]
    private static partial Regex Tag();

    public static string? RudeWordIn(string text) => RudeWords().Match(text) is { Success: true } word ? word.Value : null;

    public static string Censor(string text) => RudeWords().Replace(text, word => new('*', word.Length));

    /// Refuses bad names of players and guilds.
    public static string Name(string asked)
    {
        var name = asked.Trim();
        if (name.Length is < 3 or > 20 || RudeWordIn(name) != null)
            throw new Refusal("ERR_NAME_IS_BAD");
        return PlainName().IsMatch(name) ? name : throw new Refusal("ERR_NAME_HAS_TAG");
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
