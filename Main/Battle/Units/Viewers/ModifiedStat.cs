using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Battle;

/// A hero's value, such as the level. It has another colour if it comes from the shared level.
public sealed class ModifiedStat : MultiStateUI
{
    public enum Type
    {
        BASIC,
        LINKED_LVL,
    }

    /// By `Type`.
    public State[] states = [new(), new()];

    /// The parent of the label.
    public Label? text;

    public void SetState(Type type) => ChangeState(states[(int)type]);

    public void Set(string value, bool linked)
    {
        SetState(linked ? Type.LINKED_LVL : Type.BASIC);
        if (text != null)
            text.text = value;
    }

    /// Uses the colour of shared levels while the hero is linked.
    public static ModifiedStat Of(Label label, Color? lent = null)
    {
        var own = label.color;
        return new()
        {
            text = label,
            states = [new() { changes = () => label.color = own }, new() { changes = () => label.color = lent ?? Skin.Lent }],
        };
    }
}
