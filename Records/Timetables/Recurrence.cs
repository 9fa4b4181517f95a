/*
 * Turns a rule in words into a first start, a step and a length, and computes occurrences from
 * these on demand instead of storing them. Parse fills the fields once; Between then picks the
 * earliest turn that can matter and walks forward through Start. TimetableData.Opening parses its
 * texts after it is read, and Timetable asks for the occurrences, widening the range by its own
 * margins.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Tarnwick.Records;

/// When something recurs, in words: "every other Friday at 18:00 for 3 days", "every 4 weeks from 12 January 2026 for 1 week", "every 21
/// December for 14 days", "always". Without a length, it lasts until it starts again.
public sealed partial class Recurrence
{
    /// Intervals without a first date are counted from this Monday.
    static readonly DateTime epoch = new(2026, 1, 5, 0, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// The index is the number that the word stands for, so "other" is 2 and "sixth" is 6.
    /// </summary>
    static readonly string[] ordinals = ["", "", "other", "third", "fourth", "fifth", "sixth"];

    DateTime first;
    TimeSpan step;
    TimeSpan length;

    /// Recurs each year on the date of <see cref="first"/>.
    bool isYearly;

    /// <summary>
    /// If set, the other fields keep their defaults and Between yields nothing, so callers must
    /// check this first, as Timetable does.
    /// </summary>
    public bool IsAlways { get; private init; }

    [GeneratedRegex(
        @"^every (?:(?<nth>\w+) )?(?:(?<unit>days?|weeks?)|(?<weekday>\w+day)|(?<month>[A-Z]\w+))(?: from (?<from>\d+ \w+ \d{4}))?(?: at (?<at>\d\d:\d\d))?(?: for (?<for>\d+ \w+))?$"
    )]
    private static partial Regex Sentence { get; }

    [GeneratedRegex(@"^(?<count>[1-9]\d*) (?<unit>hour|day|week)s?$")]
    private static partial Regex Length { get; }

    /// Throws a <see cref="FormatException"/> with an explanation if the text cannot be understood.
    public static Recurrence Parse(string text)
    {
        if (text == "always")
            return new() { IsAlways = true };
        if (Sentence.Match(text) is not { Success: true } words)
            throw new FormatException(
                $"\"{text}\" is no time that I know; \"every other Friday at 18:00 for 3 days\", \"every 21 December for 1 week\" and \"always\" are"
            );
        var result = new Recurrence
        {
            first = words.Groups["from"] is { Success: true, Value: var date } ? Date(date, "d MMMM yyyy") : epoch,
            isYearly = words.Groups["month"].Success,
        };
        // The 365 days only serve as the default and greatest length; Start moves by calendar
        // years, so leap years don't shift the date.
        if (result.isYearly)
            (result.first, result.step) = (
                Date($"{words.Groups["nth"]} {words.Groups["month"]} 2026", "d MMMM yyyy"),
                TimeSpan.FromDays(365)
            );
        else
        {
            // A weekday leaves the unit empty and so counts in weeks: "every other Friday" gives a
            // step of 14 days.
            var days = words.Groups["unit"].Value.StartsWith("day") ? 1 : 7;
            result.step = TimeSpan.FromDays(days * Nth(words.Groups["nth"].Value));
            if (words.Groups["weekday"] is { Success: true, Value: var name })
            {
                if (!Enum.TryParse<DayOfWeek>(name, out var weekday))
                    throw new FormatException($"\"{name}\" is no day of the week");
                // Moves to the first such weekday on or after the starting date: from Monday, 5
                // January 2026, Friday gives 9 January.
                while (result.first.DayOfWeek != weekday)
                    result.first = result.first.AddDays(1);
            }
        }
        if (words.Groups["at"] is { Success: true, Value: var hour })
            result.first += TimeSpan.Parse(hour, CultureInfo.InvariantCulture);
        result.length = words.Groups["for"] is { Success: true, Value: var length } ? ParseLength(length) : result.step;
        // Equal values pass, so occurrences may touch but not overlap: "every week for 8 days" is
        // refused.
        if (result.length > result.step)
            throw new FormatException($"\"{text}\" begins anew before it ends");
        return result;
    }

    static int Nth(string word)
    {
        if (word == "")
            return 1;
        // Strips endings such as "nd", so "2nd" and "2" both give 2. Words like "third" don't
        // become numbers this way and are looked up whole.
        var digits = word.TrimEnd('s', 't', 'n', 'd', 'r', 'h');
        return int.TryParse(digits, out var number) && number > 0 ? number
            : Array.IndexOf(ordinals, word) is > 0 and var place ? place
            : throw new FormatException($"\"every {word}\" is no interval that I know");
    }

    /// <summary>
    /// Both styles are needed to read the text as UTC and keep it so, rather than convert it to
    /// local time.
    /// </summary>
    static DateTime Date(string text, string form) =>
        DateTime.TryParseExact(
            text,
            form,
            CultureInfo.InvariantCulture,
            DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal,
            out var date
        )
            ? date
            : throw new FormatException($"\"{text}\" is no date");

    /// "3 days", "12 hours", "1 week"; zero for an empty text.
    public static TimeSpan ParseLength(string text)
    {
        if (text == "")
            return TimeSpan.Zero;
        if (Length.Match(text) is not { Success: true } words)
            throw new FormatException($"\"{text}\" is no length of time such as \"3 days\"");
        var count = int.Parse(words.Groups["count"].Value, CultureInfo.InvariantCulture);
        return words.Groups["unit"].Value switch
        {
            "hour" => TimeSpan.FromHours(count),
            "day" => TimeSpan.FromDays(count),
            _ => TimeSpan.FromDays(7 * count),
        };
    }

    /// All occurrences that overlap the time between two dates, both included.
    public IEnumerable<(DateTime Start, DateTime End)> Between(DateTime from, DateTime to)
    {
        if (IsAlways)
            yield break;
        // Starts early enough to catch an occurrence still running at `from`; the loop drops those
        // that ended before it. With weekly turns of 7 days from 5 January, a `from` of 19 January
        // gives (14 - 7) / 7 = 1, the turn from 12 to 19 January. Yearly rules begin one year back
        // for the same reason.
        var turn = isYearly ? from.Year - first.Year - 1 : (int)Math.Floor((from - first - length) / step);
        for (var start = Start(turn); start <= to; start = Start(++turn))
            if (start + length >= from)
                yield return (start, start + length);
    }

    /// <summary>
    /// Turns may be negative, so `first` sets the rhythm and is not a lower limit.
    /// </summary>
    DateTime Start(int turn) => isYearly ? first.AddYears(turn) : first + turn * step;
}
