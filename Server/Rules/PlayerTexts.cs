using System.Globalization;
using System.Text.RegularExpressions;
using Tarnwick.Records;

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

    /// The most lines of a text. More would leave the paper, and look as if somebody else had written them.
    const int lines = 8;

    [GeneratedRegex(@"\n\s*\n")]
    private static partial Regex Gap();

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
        return PlainName.IsMatch(name) ? name : throw new Refusal("ERR_NAME_HAS_TAG");
    }

    /// Refuses texts that are too long, rude or contain tags.
    public static string Text(string asked, int longest)
    {
        var text = Visible(asked);
        if (text.Length > longest || RudeWordIn(text) != null)
            throw new Refusal("ERR_NAME_IS_BAD");
        return Tag().IsMatch(text) ? throw new Refusal("ERR_NAME_HAS_TAG") : text;
    }

    /// Removes invisible characters, and all but a few line breaks.
    public static string Visible(string text)
    {
        var visible = string.Concat(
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
        var parts = Gap().Replace(visible, "\n\n").Split('\n', lines);
        parts[^1] = parts[^1].Replace('\n', ' ');
        return string.Join('\n', parts);
    }
}
