/*
 * Makes the look and the action of a button change together. Create builds a plain button, clears
 * its own click action and prepares the states; ChangeState then picks one by the number of the
 * common state and hands it to the MultiStateButton, which holds the same button. Create itself
 * applies none of them.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A button with the common states: basic, locked, hidden and owned.
public class ButtonBase(MultiStateButton multiState) : Component
{
    public readonly MultiStateButton multiState = multiState;

    /// By <see cref="MultiStateButton.CommonState"/>.
    public MultiStateButton.ButtonState?[] states = new MultiStateButton.ButtonState?[4];

    public void ChangeState(MultiStateButton.CommonState state) => multiState.ChangeState(states[(int)state]);

    /// A button that can be hidden, or locked with a reason.
    public static SceneObject Create(
        string key,
        Tone tone,
        Action press,
        Action locked,
        RectTransform rect,
        out ButtonBase made,
        float size = 42
    )
    {
        var shown = Skin.Button(key, tone, () => { }, rect, size);
        var (button, look) = (shown.Need<Button>(), shown.Need<Piece>());
        button.onClick.Clear();
        var multi = new MultiStateButton { button = button };
        made = new(multi);

        MultiStateButton.ButtonState State(Tone colour, Action? click) =>
            new()
            {
                changes = () =>
                {
                    // A state without a click action hides the button. The third state is built
                    // that way; the first two hide it only if press or locked is null.
                    shown.Active = click != null;
                    Skin.Dress(button, look, colour);
                },
                onClick = click,
            };

        made.states = [State(tone, press), State(Tone.Off, locked), State(Tone.Off, null), null];
        shown.Add(multi);
        shown.Add(made);
        return shown;
    }
}
