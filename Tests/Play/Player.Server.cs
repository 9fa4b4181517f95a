/*
 * Lets a script change the session's own server: its clock, its stored account and the failures it
 * plans. Every order but "die" reaches it through the Server property, which throws when the
 * session has none, and Play reports that as a failed order. SetDay moves only the server's clock,
 * while Forward tells the game the new time too. Compare serves both its own order and the end of
 * Walk.
 */
using System.Diagnostics;
using System.Globalization;
using Tarnwick.Client;
using Tarnwick.Records.Core;
using Tarnwick.Server;

namespace Tarnwick.Tests.Play;

/// Orders that change the server: its clock, the account, and errors.
sealed partial class Player
{
    static Order[] AtServer =>
        [
            new("begin NAME", "new accounts begin with a named start of the content, such as \"demo\"", (p, w) =>
                Screens.BeginWith(p.Server, w.Text)
            ),
            new("won BATTLE", "new accounts have won the battles of that mode up to this one", (p, w) => Screens.HaveWon(p.Server, w.Text)),
            new("day 2027-01-04", "sets the server's clock to noon of that day; to be used before \"enter\"", (p, w) => p.SetDay(w.Text)),
            new("later HOURS", "advances the clocks of server and game", (p, w) => p.Forward(w.Number(0))),
            new("give AMOUNT ITEM", "gives the player an item", (p, w) => Screens.Give(p.Server, w.Text)),
            new("grown LEVEL", "raises all heroes to that level, with the stars for it", (p, w) =>
                Screens.Grow(p.Server, (int)w.Number(0))
            ),
            new("lesson NAME", "allows a lesson again; accounts that begin in the middle have had all of them", (p, w) =>
                Screens.Forget(p.Server, w.Text)
            ),
            new(
                "floor NUMBER",
                "moves the player to that floor of the castle, which must have been entered before; shown when it is entered again",
                (p, w) => Screens.Climb(p.Server, (int)w.Number(0))
            ),
            new("letters", "sends the player one letter of each kind", (p, _) => Post.Bring(p.Server)),
            new(
                "trouble KIND PATH [COUNT] [SECONDS]",
                "the next calls to that path fail: KIND is \"Slow\", \"Error\", \"Drop\" …",
                (p, w) => p.PlanTrouble(w)
            ),
            new("repairs", "closes the server for maintenance, or opens it again", (p, _) => p.Server.Services.Faults.Maintenance ^= true),
            new("die", "kills the program, as a power cut would", (_, _) => Process.GetCurrentProcess().Kill()),
            new("compare", "checks that game and server have the same account", (p, _) => p.Compare()),
        ];

    /// <summary>
    /// Program tests session.Server itself before it calls BeginAtNoon, because that call lies
    /// outside Play, where nothing would catch this exception.
    /// </summary>
    GameServer Server =>
        session.Server ?? throw new InvalidOperationException("With --server only orders work that do not change the server");

    /// <summary>
    /// Reads the text as UTC, whatever the machine's time zone. A time of day in it counts too:
    /// 06:00 becomes 18:00. Text that is no date gives a FormatException, which Play catches.
    /// </summary>
    void SetDay(string day) =>
        SetDay(DateTime.Parse(day, CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal));

    /// <summary>
    /// Expects midnight, so that twelve hours more are noon.
    /// </summary>
    void SetDay(DateTime start) => Server.Services.Clock.Now = start.AddHours(12);

    /// Starts at noon, so that a script does the same at any hour, and no new day begins in its middle.
    public void BeginAtNoon() => SetDay(DateTime.UtcNow.Date);

    void Forward(float hours)
    {
        var clock = Server.Services.Clock;
        clock.Offset += TimeSpan.FromHours(hours);
        // The clock is read after its offset has grown, so the game gets the server's new time.
        // Fractions work: 0.5 hours add 30 minutes.
        TimeSyncManager.Update(clock.Milliseconds);
    }

    /// <summary>
    /// A missing fourth word reads as "" and gives 0.3 seconds; the count falls back to 1. "Error
    /// PATH 2" thus plans a count of 2 with 0.3 seconds.
    /// </summary>
    void PlanTrouble(Words words) =>
        Server.Services.Faults.Plan(
            new()
            {
                ["kind"] = words[0],
                ["path"] = words[1],
                ["count"] = words.Count(2, 1),
                ["seconds"] = words[3] == "" ? 0.3 : words.Number(3),
            }
        );

    /// <summary>
    /// Polls for up to ten rounds, each waiting for an idle network before it compares, and
    /// succeeds at the first round without differences.
    /// </summary>
    void Compare()
    {
        if (!User.instance.IsAccountLoaded())
            throw new InvalidOperationException("No account is loaded");
        // After a lost answer the game asks every few seconds until it knows.
        List<string> differences = [];
        for (var waited = 0; waited < 10; waited++)
        {
            // A call still under way may have changed one side only, which would look like a
            // difference.
            robot.WaitUntil(() => NetworkHelper.instance.IsIdle);
            // Replaced in each round, so the exception names only what still differed in the last
            // one.
            differences = Ledger.Differences(Screens.Own(Server));
            if (differences.Count == 0)
                return;
            robot.Wait(1);
        }
        throw new InvalidOperationException(string.Join('\n', differences));
    }
}
