/*
 * Builds a row of numbered steps in which a step after the first can be preceded by a path. Create
 * makes the row, Add appends one step per call, and the steps list keeps each pair so that Refresh
 * can restyle it later. StripPath is a bar whose fill changes colour with the validated flag.
 */
using System.Globalization;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Steps in a row, connected by paths.
public sealed class StripWithSteps : Component
{
    public required SceneObject container;
    public Func<StripPath>? pathPrefab = StripPath.Create;
    public Func<StripStep> stepPrefab = StripStep.Create;

    /// The first step has no path before it.
    public readonly List<(StripPath? Path, StripStep Step)> steps = [];

    public void Add(bool validated, bool last, bool current, Action<StripStep>? callback = null)
    {
        StripPath? path = null;
        // The new step is not in the list yet, so a count of 0 means the first one; a null
        // pathPrefab leaves out the paths altogether.
        if (steps.Count > 0 && pathPrefab != null)
        {
            path = pathPrefab();
            container.Add(path.owner);
            path.ChangeState(validated);
        }
        var step = stepPrefab();
        container.Add(step.owner);
        step.Init(
            steps.Count == 0
                ? StripStep.StepState.FIRST
                : StripStep.GetState(last ? StripStep.StepState.EMPTY_LAST : StripStep.StepState.EMPTY, validated),
            (steps.Count + 1).ToString(CultureInfo.CurrentCulture),
            current
        );
        // Must follow Init, which takes the state and the number from the old count: with two
        // steps present, the new one is labelled 3.
        steps.Add((path, step));
        callback?.Invoke(step);
    }

    /// <summary>
    /// The tuple is a copy, but it holds references, so the changes reach the objects in the row.
    /// </summary>
    public static void Refresh((StripPath? Path, StripStep Step) step, bool validated, bool last, bool current)
    {
        step.Path?.owner.Active = true;
        step.Path?.ChangeState(validated);
        step.Step.owner.Active = true;
        step.Step.Reset(StripStep.GetState(last ? StripStep.StepState.EMPTY_LAST : StripStep.StepState.EMPTY, validated), current);
    }

    public static SceneObject Create(RectTransform rect, out StripWithSteps strip)
    {
        var row = new SceneObject("Steps", rect, new Row { childAlignment = Anchor.MiddleCenter });
        row.Add(strip = new() { container = row });
        return row;
    }
}

/// The path before a step. It is filled when the step is done.
public sealed class StripPath : Component
{
    readonly Image fill = new() { color = Skin.Dusk, raycastTarget = false };

    public void ChangeState(bool filled) => fill.color = filled ? Skin.Leaf : Skin.Dusk;

    public static StripPath Create()
    {
        var path = new StripPath();
        // Add hands back the component it receives, so the caller gets the path and reaches the
        // scene object through its owner.
        return new SceneObject("Path", Skin.Middle(56, 18), new Image { color = Skin.Outline, raycastTarget = false })
        {
            new SceneObject("Fill", RectTransform.Fill(0, 0, 4, 4), path.fill),
        }.Add(path);
    }
}
