/*
 * Plays three minigames of the real content to their end and checks the states in which their
 * animated things are left. Publish joins the real minigames file to a small test world. The
 * theory then starts one game, asks its manager for the first step not yet validated and lets Do
 * act it out as a tap or a drag. After each round Ends reads the animators, and the last reading
 * before the room disappears is compared with the expected text.
 */
using System.Text.RegularExpressions;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Minigames;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Main.Minigames;

/// The little games of the real content, without their pictures.
public sealed class RoomTests : OnlineGame
{
    static readonly string games = Path.GetFullPath("../../../../../Content/World/minigames.json", AppContext.BaseDirectory);

    /// <summary>
    /// The pattern stops at the end of a line, so the small world loses the rest of each line from
    /// a minigame key on before the real file is added.
    /// </summary>
    protected override void Publish(string revision) =>
        SmallWorld.Publish(
            Path.Combine(folder, "published"),
            "60035600356e",
            SmallWorld.Heroes,
            Regex.Replace(SmallWorld.Places, "\"minigame .*", ""),
            File.ReadAllText(games),
            """
            {
                "battle thornwood-5": { "id": 20 }, "hero tuft": { "id": 8 }, "event item new-chapter": {},
                "event item gems": {}, "event item tuft-shard": {}, "event item dimity-shard": {},
            }
            """
        );

    /// What the things of the room do in the end.
    static string Ends() =>
        string.Join(
            ", ",
            from machine in World.All<Animator>()
            let state = machine.controller!.states.First(s => machine.State.IsName(s.Name)).Name
            where state != "Rest"
            orderby machine.owner.name
            select $"{machine.owner.name} {state}"
        );

    /// <summary>
    /// A step that is neither a tap nor a drag onto a target becomes a drag from the object's place
    /// to the point (0, 3).
    /// </summary>
    void Do(MinigameAction step)
    {
        if (step.actionType == MinigameInteractionType.Tap)
            robot.Press(World.Find(step.tapObject)!);
        else if (step.actionType == MinigameInteractionType.DragDrop)
            robot.Drag(World.Find(step.dragObject)!, World.Find(step.targetObject)!);
        else
            robot.Drag(MinigameTests.Seen(MinigameTests.PlaceOf(step.dragObject)), MinigameTests.Seen(new(0, 3)));
    }

    [Theory]
    [InlineData("snack", "Wish Gone")]
    [InlineData("sleepless", "Bed Cover, Catching Catch, LeftLamp On, RightLamp On, Snore On, SocksWish Gone, Window Here, Wish Gone")]
    [InlineData("hang-the-moon", "FirstStar On, Hook Moon, SecondStar On, ThirdStar On, Wish Gone")]
    public void Each_room_comes_to_its_happy_end(string game, string end)
    {
        EnterGame();
        SceneFieldManager.instance.StartMinigame(GameDataManager.Current!.names.Find<MinigameData>(game)!, true);
        Until(() => World.Find("Room") != null && SceneFieldManager.instance.fading!.IsInStandBy());
        var (play, seen) = (MinigameManager.instance!, "");
        // At most 60 rounds of half a second, so a game that gets stuck still reaches the
        // comparison. A step that was not validated is done again in the next round.
        for (var i = 0; i < 60 && World.Find("Room") != null; i++)
        {
            if (!play.ResultIsLaunch && play.GetMinigameActionSequences().Find(s => !s.SequenceIsValidated()) is { } step)
                Do(step.minigameAction!);
            robot.Wait(0.5f);
            // Once the room is gone there is nothing left to read, so the text of the round before
            // is kept.
            seen = World.Find("Room") == null ? seen : Ends();
        }
        Assert.Equal(end, seen);
    }
}
