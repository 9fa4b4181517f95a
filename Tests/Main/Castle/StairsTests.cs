/*
 * Follows a player from the end of one floor to the next, and through a restart of the game. The
 * lower floor is cleared by calls to the server without any menu, then the castle is opened and
 * the stairs are pressed on the map. Run and BoostedFloor show two different things on the way:
 * the floor of the current run, and the one in the player's facts.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Castle;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Xunit;

namespace Tarnwick.Tests.Main.Castle;

/// A castle whose lower floor contains only chests.
public sealed class StairsTests : CastleGame
{
    protected override string Floors => "\"attic\", \"roof\"";

    static AccountCastle Run => History.castles[castle];

    static int BoostedFloor => PlayerFacts.Current.GetCastleFloor(castle);

    /// <summary>
    /// Sends a call and waits for its answer, which comes later through the callback. No menu
    /// handles the answer here, so its loots must be passed to UserInfo by hand.
    /// </summary>
    void Do<T>(Action<Action<NetworkResult<T>>> call)
        where T : BaseLootResponse
    {
        NetworkResult<T>? answer = null;
        call(r => answer = r);
        Until(() => answer != null);
        Assert.True(answer!.Succeeded(out var news), answer.error);
        UserInfo.Get().TakeLoots(news);
    }

    [Fact]
    public void The_next_floor_begins_at_the_stairs()
    {
        EnterGame();
        var begun = false;
        History.StartCastle(castle, () => begun = true);
        Until(() => begun);
        foreach (var (line, type) in new[] { (2, CastleCellType.CHEST), (3, CastleCellType.CHEST), (4, CastleCellType.FLOOR_END_CHEST) })
        {
            Assert.Equal(0, BoostedFloor);
            Do<CastleMoveToCellResponse>(done =>
                Calls.MoveToCell.Send(
                    new()
                    {
                        castleId = castle,
                        castlePosition = new(1, 1, line),
                        actionData = new() { actionId = (int)type },
                    },
                    done
                )
            );
        }
        // The end chest raises the floor in the player's facts at once, while the run stays on
        // floor 0 until the stairs are taken.
        Assert.Equal((0, 1), (Run.GetFloorId(), BoostedFloor));

        // The server notes the stairs, so that the player is still upstairs after the game was closed.
        var below = Open();
        below.mapUi.MapCamera.SnapTo(1f);
        var stairs = World.First<CastleCellStairs>()!.owner;
        robot.Wait(0.5f).Press(below.mapUi.MapCamera.MyCamera.WorldToScreen(stairs.Need<Tarnwick.Engine.Shape>().Bounds.Center));
        // The upper floor comes in a new menu, so being ready is not enough: the old one is ready
        // too.
        Until(() => Menu is { IsReadyForDisplay: true } upstairs && upstairs != below && SceneFieldManager.instance.fading!.IsInStandBy());
        Assert.Contains("2/2", CastleMapView.GetHeaderTitle());
        Assert.Equal("1-1 1-2", Hands);
        Start();
        EnterGame();
        Assert.Equal((1, 0, 4, 1), (Run.GetFloorId(), Run.GetCurrentColumn(), Run.selectedCellHistory.Count, BoostedFloor));
    }
}
