using System.Diagnostics;
using Tarnwick.Engine;
using Tarnwick.Records.Core;
using Tarnwick.Window;

namespace Tarnwick.Tests.Play;

/// Plays the real program by a script with one order a line, and takes pictures.
sealed partial class Player(GameWindow window, Session session)
{
    readonly Stopwatch watch = Stopwatch.StartNew();

    static readonly Order[] orders = [.. Ways, .. Hands, .. AtServer, .. Measures];

    public static string Help =>
        $"""
            Play SCRIPT|- [--data FOLDER] [--content FOLDER] [--server ADDRESS] [--size 1600x900]
            With LANG=fr_FR.UTF-8 before it the game speaks French; the scripts need not.

            A script has one order a line:
            {string.Join('\n', orders.Select(o => $"  {o.Form, -24} {o.Help}"))}
            """;

    readonly Robot robot = new()
    {
        Pass = SlowFrames.Pass,
        Rest = () =>
        {
            Tale.Listen();
            Sounds.Listen();
            Pace.Keep();
        },
    };

    /// Returns false after the first order that fails; failed.png then shows the screen.
    public bool Play(string script)
    {
        foreach (var line in script.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            if (line.StartsWith('#'))
                continue;
            var (name, rest) = line.Split(' ', 2) is [var first, var others] ? (first, others) : (line, "");
            try
            {
                var order = Array.Find(orders, o => o.Name == name) ?? throw new FormatException("There is no such order");
                order.Do(this, new(rest));
                Console.WriteLine($"{watch.Elapsed.TotalSeconds, 6:0.0}  {line}");
            }
            catch (Exception error)
                when (error
                        is InvalidOperationException
                            or FormatException
                            or ArgumentException
                            or IndexOutOfRangeException
                            or KeyNotFoundException
                )
            {
                Console.WriteLine($"{watch.Elapsed.TotalSeconds, 6:0.0}  {line}\n        {error.Message}");
                TakePicture("failed.png");
                return false;
            }
        }
        return true;
    }

    /// Scripts contain English texts or keys; this is the text in the current language. On the title only the texts of the start screen are
    /// known.
    string Spoken(string words)
    {
        if (TextProvider.GetText(words) is var text && text != words)
            return text;
        if (TextProvider.instance is not { CurrentKey: not "en" } texts)
            return words;
        var english = texts.defaultLoca.GetIdsTable("en")!.Concat(TextProvider.CatalogueLoca()?.GetIdsTable("en") ?? []);
        return english.Where(t => Name(t.Value) == words).Select(t => Name(texts.Translate(t.Key))).FirstOrDefault(robot.Sees) ?? words;

        // Names of battles begin with a number.
        static string Name(string text) => text.Replace("{0} ", "");
    }
}
