/*
 * Drives a game through six days in a row and notes which event buttons the home screen shows,
 * from top to bottom. The override supplies the events and their schedules, the clock is set
 * before the game is entered, and the loop then reads the buttons and moves the time on by a day.
 * The notes are compared only at the end, so a failure shows the whole course of the week.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Events;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Records;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Core;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Main.Home;

/// Three fairs at the same time, of which each ends a day later than the one before, and the castle of a hero on Tuesday.
public sealed class FairTests : OnlineGame
{
    /// <summary>
    /// The fairs begin on the same Monday and last 5, 3 and 4 days. They are listed in another
    /// order than that of their ends, so the expected order cannot come from the order of the data.
    /// </summary>
    protected override SmallWorld.More More =>
        new(
            """
            {
                "event item points": { "isScore": true }, "event item lamp": {}, "refresh energy": { "item": "lamp", "limit": 5 }, "region meadow": { "mode": "SPECIAL" },
                "regional event long": { "id": 2, "schedulerId": 20, "eventKey": "LONG", "scoreItem": "points", "energy": { "config": "energy" }, "difficulties": [{ "region": "meadow" }] },
                "regional event short": { "id": 5, "schedulerId": 50, "eventKey": "SHORT", "scoreItem": "points", "energy": { "config": "energy" }, "difficulties": [{ "region": "meadow" }] },
                "regional event middle": { "id": 6, "schedulerId": 60, "eventKey": "MIDDLE", "scoreItem": "points", "energy": { "config": "energy" }, "difficulties": [{ "region": "meadow" }] },
                "castle moon-tower": { "id": 2, "castleType": "EVENT", "floors": ["cellar"] },
                "hero event moon": { "id": 3, "schedulerId": 30, "eventKey": "MOON", "castle": "moon-tower" },
            }
            """,
            "\"regional event long\": \"every Monday for 5 days\", \"regional event short\": \"every Monday for 3 days\", \"regional event middle\": \"every Monday for 4 days\", \"hero event moon\": { \"when\": \"every Tuesday for 1 day\", \"stays\": \"1 day\" }"
        );

    [Fact]
    public void Home_shows_the_hero_above_the_two_fairs_that_end_first()
    {
        // This is a Monday at noon, half a day into the three fairs.
        server.Services.Clock.Now = new DateTime(2027, 1, 4, 12, 0, 0, DateTimeKind.Utc);
        EnterGame();
        Write("EVENT_HERO_BUTTON_END {0}");
        Until(() => robot.Reaches("REGIONAL_SHORT_NAME"));
        robot.Press("REGIONAL_SHORT_NAME");
        Arrive<EventDifficultyMenu>().Back();
        Arrive<Homepage>();
        List<string> seen = [];
        for (var day = 0; day < 6; day++)
        {
            robot.Wait(6);
            // The highest button comes first. Hidden buttons are left out, so a day without events
            // gives an empty string.
            seen.Add(
                string.Join(
                    " / ",
                    World
                        .All<EventButton>()
                        .Where(b => b.owner.ActiveInHierarchy)
                        .OrderByDescending(b => b.owner.position.Y)
                        .Select(b => b.owner.Words())
                )
            );
            // Only those who have been in the castle hear of its end.
            if (day == 1)
                UserInfo.Get().EventHistoryManager.StartEvent(GameDataManager.Current!.registryEventData.Find(3)!, (_, _) => { });
            // Requests under way are finished before the clock jumps.
            Until(() => NetworkHelper.instance.IsIdle);
            Later(TimeSpan.FromDays(1));
        }
        // On Monday noon the short fair has until midnight before Thursday, so 2 d 11 h are shown.
        // The long fair has no place until the short one has ended on day 3, and by Saturday, day
        // 5, it is over as well.
        Assert.Equal(
            [
                "2 d 11 h | REGIONAL_SHORT_NAME / 3 d 11 h | REGIONAL_MIDDLE_NAME",
                "12:00 | EVENT_HERO_MOON_NAME / 1 d 11 h | REGIONAL_SHORT_NAME / 2 d 11 h | REGIONAL_MIDDLE_NAME",
                "12:00 | EVENT_HERO_BUTTON_END EVENT_HERO_MOON_NAME / 12:00 | REGIONAL_SHORT_NAME / 1 d 11 h | REGIONAL_MIDDLE_NAME",
                "12:00 | REGIONAL_MIDDLE_NAME / 1 d 11 h | REGIONAL_LONG_NAME",
                "12:00 | REGIONAL_LONG_NAME",
                "",
            ],
            seen
        );
    }
}
