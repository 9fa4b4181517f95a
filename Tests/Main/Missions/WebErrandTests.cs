/*
 * Opens the web form of an errand and checks the address that the game builds for it, then that
 * the errand can be collected. The address comes from the parameters of the objective, in which
 * the game fills in the player's account and the values of a hero.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Main.Missions;

/// An errand that leads to a form on the web.
public sealed class WebErrandTests : OnlineGame
{
    protected override SmallWorld.More More =>
        new(
            """
            {
                "missions life": { "id": 10, "missions": [
                    { "id": 1, "enabled": true, "clientTrusted": true, "loots": ["5 gold"], "go": "WEBSITE", "objectives": [
                        { "type": "WEBSITE", "goal": 1, "parameters": [1], "strParams": ["/letters?entry.1000000002=userid&entry.1000000005=unit1+id+lvl"] },
                    ] },
                ] },
            }
            """,
            "\"missions life\": \"always\""
        );

    [Fact]
    public void The_form_knows_the_player_and_opening_it_completes_the_errand()
    {
        EnterGame();
        Navigation.BasicMenuOpen(ScreenType.MISSIONS);
        Until(() => robot.Reaches("ACHIEVEMENT_SHORCUT"));
        // Without a browser the game copies the address.
        var path = Environment.GetEnvironmentVariable("PATH");
        // With only the test's folder to search, no browser is found. The variable holds for the
        // whole process, so it is put back before anything is compared.
        Environment.SetEnvironmentVariable("PATH", folder);
        robot.Press("ACHIEVEMENT_SHORCUT");
        Environment.SetEnvironmentVariable("PATH", path);
        // "userid" became the id of the account, and in "unit1+id+lvl" the last two words became 7
        // and 1.
        Assert.Equal(
            $"{server.Address}/letters?entry.1000000002={UserHelper.LoadAccountUid()}&entry.1000000005=unit1+7+1",
            Input.ReadClipboard()
        );
        Until(() => robot.Reaches("ACHIEVEMENT_COLLECT"));
    }
}
