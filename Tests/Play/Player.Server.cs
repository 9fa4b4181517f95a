using System.Diagnostics;
using System.Globalization;
using Tarnwick.Main.Network;
using Tarnwick.Records.Core;
using Tarnwick.Server;

namespace Tarnwick.Tests.Play;

/// What happens at the server: clocks, presents, accidents.
sealed partial class Player
{
    static Order[] AtServer =>
        [
            new("begin NAME", "new accounts begin with what the content names so, such as \"demo\"", (p, w) =>
                Screens.BeginWith(p.Server, w.Text)
            ),
            new("won BATTLE", "new accounts have won this battle and all of its mode before it, and no other of that mode", (p, w) =>
                Screens.HaveWon(p.Server, w.Text)
            ),
            new("day 2027-01-04", "the server's clock stands at noon of that day; before \"enter\"", (p, w) => p.SetDay(w.Text)),
            new("later HOURS", "the server's clock goes forward, and the game hears of it", (p, w) => p.Forward(w.Number(0))),
            new("give AMOUNT ITEM", "the player is given something, as by a victory", (p, w) => Screens.Give(p.Server, w.Text)),
            new("grown LEVEL", "all own heroes have that level, and the stars for it", (p, w) => Screens.Grow(p.Server, (int)w.Number(0))),
            new("lesson NAME", "is given again; who begins in the middle has had them all", (p, w) => Screens.Forget(p.Server, w.Text)),
            new("floor NUMBER", "the castle is climbed as far as that; before it is entered again", (p, w) =>
                Screens.Climb(p.Server, (int)w.Number(0))
            ),
            new("letters", "one of each kind arrives", (p, _) => Post.Bring(p.Server)),
            new("trouble KIND PATH [COUNT]", "the next calls to that path are \"Slow\", or an \"Error\", a \"Drop\" …", (p, w) =>
                p.PlanTrouble(w)
            ),
            new("repairs", "the server is closed for them, or open again", (p, _) => p.Server.Services.Faults.Maintenance ^= true),
            new("die", "ends the program as a power cut does", (_, _) => Process.GetCurrentProcess().Kill()),
            new("compare", "what the game believes of the account must be what the server knows", (p, _) => p.Compare()),
        ];

    GameServer Server => session.Server!;

    void SetDay(string day) =>
        SetDay(DateTime.Parse(day, CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal));

    void SetDay(DateTime start) => Server.Services.Clock.Offset = start.AddHours(12) - DateTime.UtcNow;

    /// So that a script means the same at any hour. At midnight the errands of a new day would come in its middle.
    public void BeginAtNoon() => SetDay(DateTime.UtcNow.Date);

    void Forward(float hours)
    {
        var clock = Server.Services.Clock;
        clock.Offset += TimeSpan.FromHours(hours);
        TimeSyncManager.Update(clock.Milliseconds);
    }

    void PlanTrouble(Words words) =>
        Server.Services.Faults.Plan(
            new()
            {
                ["kind"] = words[0],
                ["path"] = words[1],
                ["count"] = words.Count(2, 1),
            }
        );

    void Compare()
    {
        robot.WaitUntil(() => NetworkHelper.instance!.IsIdle);
        if (Ledger.Differences(Screens.Own(Server)) is { Count: > 0 } differences)
            throw new InvalidOperationException(string.Join('\n', differences));
    }
}
