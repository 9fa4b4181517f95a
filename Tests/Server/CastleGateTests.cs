/*
 * Checks that winning a story battle unlocks a castle: Live takes the steps in order, and Enter
 * sends the same request before and after battle 5.
 */
using Xunit;

namespace Tarnwick.Tests.Server;

/// The castle is locked until a battle of the story is won.
public sealed class CastleGateTests()
    : SmallServer(
        """
        "castle tower": { "id": 1, "floors": ["cellar"] }, "castle floor cellar": { "mapString": "s b E", "battles": [{}, {}, {}] },
        "battle gate": { "id": 5, "enemy1": { "unit": "gnaw" } }, "region kettledown": { "id": 2, "battles": ["battle gate"] },
        "region list story": { "regions": ["kettledown"] }, "game mode normal": { "mode": "NORMAL", "regions": "story" },
        "timetable year": { "opens": { "castle tower": "every Monday" } },
        """
    )
{
    /// <summary>
    /// The timetable already has the castle open, so the first refusal comes from the story and not
    /// from the calendar.
    /// </summary>
    [Fact]
    public Task The_castle_opens_with_a_battle_of_the_story() =>
        Live(("too early", Enter, "CASTLE_CLOSED"), ("the battle", () => Fight(5), null), ("now it is open", Enter, null));

    Task<string?> Enter() => Refusal("castle/startCastle", """{ "castleId": 1 }""");
}
