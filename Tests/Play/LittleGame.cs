using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Minigames;
using Tarnwick.Records;

namespace Tarnwick.Tests.Play;

/// Plays a little game: drags and taps what it asks for.
sealed class LittleGame(Robot robot)
{
    static MinigameManager? Runner => MinigameManager.instance is { } runner && runner.IsAlive() ? runner : null;

    /// A step is waiting for the player, and no animation is running.
    public static bool IsWaiting => Runner is { ResultIsLaunch: false } && Next != null && Screens.IsOpen;

    /// It has not ended yet.
    public static bool IsOn => Runner != null && (Runner.ResultIsLaunch || Next != null);

    static MinigameStructure? Step => Runner?.GetMinigameActionSequences().Find(n => !n.SequenceIsValidated() && n.minigameAction != null);

    static MinigameAction? Next => Step?.minigameAction;

    /// Steps refer to objects by name, and the game ignores missing ones, so they are checked here.
    static void Check(MinigameStructure step)
    {
        foreach (var result in step.minigameActionResults)
        foreach (
            var name in (string[])
                [
                    result.animationNodeName,
                    result.timelineName,
                    result.disappearObjectName,
                    result.fxObjectPlacementName,
                    result.animatorObjectName,
                    result.colliderObjectName,
                ]
        )
            if (name.Length > 0 && World.Find(name) == null)
                throw new InvalidOperationException($"The room has no \"{name}\"");
    }

    /// Does the next step.
    public void Touch()
    {
        robot.WaitUntil(() => IsWaiting || !IsOn, 20).Wait(0.3f);
        if (!IsWaiting || Step is not { minigameAction: { } action } step)
            return;
        Check(step);
        Console.WriteLine($"        {action.actionType} {action.dragObject}{action.tapObject} {action.targetObject}");
        switch (action.actionType)
        {
            case MinigameInteractionType.Tap:
                robot.Press(World.Find(action.tapObject)!);
                break;
            case MinigameInteractionType.DragDrop:
                robot.Drag(World.Find(action.dragObject)!, World.Find(action.targetObject)!, 0.5f);
                break;
            case MinigameInteractionType.DropOutOfBox:
                var grip = robot.Grip(World.Find(action.dragObject)!);
                var above = Camera.Main!.WorldToScreen(World.Find(action.targetObject)!.Get<Shape>()!.Bounds.Max + new Vector2(0, 0.5f));
                robot.Drag(grip, grip with { Y = above.Y }, 0.5f);
                break;
        }
        robot.Wait(0.1f);
    }
}
