/*
 * Publishes a small world whose first steps lend the hero wanderer, id 8, for one battle, and
 * tries to start battles with that hero on a test server. The hero is accepted in the lending
 * battle, in the team that the step names, and no longer after completeFtue. That last refusal
 * repeats a request that succeeded before, so it can only come from the end of the first steps.
 */
using System.Net;
using System.Text.Json.Nodes;
using Tarnwick.Tests.Client;
using Xunit;

namespace Tarnwick.Tests.Server;

/// Heroes that are lent for a battle of the first steps.
public sealed class LentHeroTests
{
    /// <summary>
    /// The null in units is an empty place, which a request writes as 0: the team 8, 0 fits this
    /// step and 8, 7 does not.
    /// </summary>
    const string steps = """
        {
            "hero wanderer": { "id": 8, "classes": "Defender", "races": "Royal" },
            "first steps evening": { "steps": [{ "kind": "battle", "step": "hedge", "isLoginRequired": true, "battle": "second", "units": [{ "unitData": "wanderer" }, null] }] },
        }
        """;

    [Fact]
    public async Task Heroes_of_the_first_steps_are_lent_for_one_battle_only()
    {
        var folder = Directory.CreateTempSubdirectory("tarnwick-server").FullName;
        SmallWorld.Publish(
            Path.Combine(folder, "published"),
            "1e471e471e47",
            SmallWorld.Heroes,
            SmallWorld.Places.Replace("\"starts\":", "\"firstSteps\": \"evening\", \"starts\":"),
            steps
        );
        // The block ends the server before its folder is deleted.
        await using (var server = await TestServer.Start(folder))
        {
            using var player = await Caller.SignIn(server.Address);
            async Task<JsonObject> Begin(int battle, params int[] team) =>
                (
                    await player.Post(
                        "/accounts/startBattle",
                        new() { ["battleId"] = battle, ["unitIds"] = new JsonArray([.. team.Select(id => (JsonNode)id)]) }
                    )
                ).Answer;
            Assert.Equal("UNIT_NOT_OWNED", (string?)(await Begin(3, 8, 0))["error"]);
            Assert.Equal("UNIT_NOT_OWNED", (string?)(await Begin(4, 8, 7))["error"]);
            // Begin runs while the body is being built, so the battle is open and its token known
            // before endBattle is sent.
            var (status, won) = await player.Post(
                "/accounts/endBattle",
                new()
                {
                    ["isVictory"] = true,
                    ["battleId"] = 4,
                    ["battleToken"] = (int?)(await Begin(4, 8, 0))["battleToken"],
                    ["unitIds"] = new JsonArray(8),
                    ["aliveUnitIds"] = new JsonArray(8),
                }
            );
            Assert.True(status == HttpStatusCode.OK, won.ToJsonString());
            Assert.Equal(1070, await player.Gold());
            await player.Post("/accounts/completeFtue", []);
            Assert.Equal("UNIT_NOT_OWNED", (string?)(await Begin(4, 8, 0))["error"]);
        }
        Directory.Delete(folder, true);
    }
}
