using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Battle;

/// A number of a hero that looks different when it follows from the level that heroes share.
public sealed class ModifiedStat : MultiStateUI
{
    public enum Type
    {
        BASIC,
        LINKED_LVL,
    }

    /// By `Type`.
    public State[] states = [new(), new()];

    /// Where the number stands.
    public Label? text;

    public void SetState(Type type) => ChangeState(states[(int)type]);

    public void Set(string value, bool linked)
    {
        SetState(linked ? Type.LINKED_LVL : Type.BASIC);
        if (text != null)
            text.text = value;
    }

    /// Written in the colour of lent levels while it is linked.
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
