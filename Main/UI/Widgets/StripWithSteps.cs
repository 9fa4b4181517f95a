using System.Globalization;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Steps in a row, joined by paths: those that are done, the present one, and those to come.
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
        steps.Add((path, step));
        callback?.Invoke(step);
    }

    public static void Refresh((StripPath? Path, StripStep Step) step, bool validated, bool last, bool current)
    {
        step.Path?.owner.SetActive(true);
        step.Path?.ChangeState(validated);
        step.Step.owner.SetActive(true);
        step.Step.Reset(StripStep.GetState(last ? StripStep.StepState.EMPTY_LAST : StripStep.StepState.EMPTY, validated), current);
    }

    public static SceneObject Create(RectTransform rect, out StripWithSteps strip)
    {
        var row = new SceneObject("Steps", rect, new Row { childAlignment = Anchor.MiddleCenter });
        row.Add(strip = new() { container = row });
        return row;
    }
}

/// Leads to a step; filled once that step is done.
public sealed class StripPath : Component
{
    public required Image fill;

    public void ChangeState(bool filled) => fill.color = filled ? Skin.Leaf : Skin.Dusk;

    public static StripPath Create()
    {
        var fill = new Image { color = Skin.Dusk, raycastTarget = false };
        var path = new StripPath { fill = fill };
        return new SceneObject("Path", Skin.Middle(56, 18), new Image { color = Skin.Outline, raycastTarget = false })
        {
            new SceneObject("Fill", RectTransform.Fill(0, 0, 4, 4), fill),
        }.Add(path);
    }
}

/// A numbered step. The last one stands out, and so does the present one.
public class StripStep : Component
{
    public enum StepState
    {
        FIRST,
        VALIDATE,
        EMPTY,
        EMPTY_LAST,
        VALIDATE_LAST,
    }

    public required Image face;
    public required SceneObject ring;
    public required Label number;

    public StepState State { get; private set; }

    public void Init(StepState state, string text, bool isCurrent)
    {
        number.text = text;
        Reset(state, isCurrent);
    }

    public void Reset(StepState state, bool isCurrent)
    {
        ChangeState(state);
        SetCurrent(isCurrent);
    }

    public void ChangeState(StepState state)
    {
        State = state;
        Show(state);
    }

    protected virtual void Show(StepState state)
    {
        face.color = state switch
        {
            StepState.FIRST or StepState.VALIDATE or StepState.VALIDATE_LAST => Skin.Leaf,
            StepState.EMPTY_LAST => Skin.Rose,
            _ => Skin.Dusk,
        };
        owner.localScale = new(state is StepState.EMPTY_LAST or StepState.VALIDATE_LAST ? 1.2f : 1);
    }

    public void SetCurrent(bool isCurrent) => ring.SetActive(isCurrent);

    public static StepState GetState(StepState state, bool validated) =>
        state switch
        {
            StepState.FIRST => state,
            StepState.EMPTY_LAST or StepState.VALIDATE_LAST => validated ? StepState.VALIDATE_LAST : StepState.EMPTY_LAST,
            _ => validated ? StepState.VALIDATE : StepState.EMPTY,
        };

    public static StripStep Create()
    {
        var face = new RoundImage { raycastTarget = false };
        var number = Skin.Words("", 34);
        SceneObject ring = new("Current", RectTransform.Fill(-8, -8, -8, -8), new RoundImage { color = Skin.Honey, raycastTarget = false });
        var step = new StripStep
        {
            face = face,
            ring = ring,
            number = number,
        };
        return new SceneObject("Step", Skin.Middle(68, 68))
        {
            ring,
            new SceneObject("Rim", RectTransform.Fill(), new RoundImage { color = Skin.Outline, raycastTarget = false }),
            new SceneObject("Face", RectTransform.Fill(5, 5, 5, 5), face),
            Skin.Text(number, RectTransform.Fill()),
        }.Add(step);
    }
}
