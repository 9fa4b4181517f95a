/*
 * Draws a step as a round face with a number, and a ring around it while it is the present one.
 * The state decides colour and size, while the ring is switched separately, so a step can be
 * present in any state. GetState only works out a state; the result takes effect through
 * ChangeState, Reset or Init. Create gives a step without text or a look for its state, so Init
 * should follow.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A numbered step. The last one and the present one look different.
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

    /// <summary>
    /// State is already set when this runs, so an override can rely on it.
    /// </summary>
    protected virtual void Show(StepState state)
    {
        face.color = state switch
        {
            StepState.FIRST or StepState.VALIDATE or StepState.VALIDATE_LAST => Skin.Leaf,
            StepState.EMPTY_LAST => Skin.Rose,
            _ => Skin.Dusk,
        };
        // Set for each state, so a step that is no longer last shrinks back to 1. The whole object
        // is scaled, ring and number included: 68 becomes 81.6.
        owner.localScale = new(state is StepState.EMPTY_LAST or StepState.VALIDATE_LAST ? 1.2f : 1);
    }

    public void SetCurrent(bool isCurrent) => ring.Active = isCurrent;

    /// <summary>
    /// Keeps the position and changes only the validation: EMPTY_LAST with true becomes
    /// VALIDATE_LAST, and VALIDATE with false goes back to EMPTY. FIRST stays as it is either way.
    /// </summary>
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
        // The ring reaches 8 beyond the step on each side and the face is inset by 5, so sizes of
        // 84, 68 and 58 leave both ring and rim visible.
        return new SceneObject("Step", Skin.Middle(68, 68))
        {
            ring,
            new SceneObject("Rim", RectTransform.Fill(), new RoundImage { color = Skin.Outline, raycastTarget = false }),
            new SceneObject("Face", RectTransform.Fill(5, 5, 5, 5), face),
            Skin.Text(number, RectTransform.Fill()),
        }.Add(step);
    }
}
