using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Battle;

/// A number of a hero that looks different when it follows from the level that heroes share.
public sealed class ModifiedStat : MultiStateUI
{
    public enum Type { BASIC, LINKED_LVL }

    /// By `Type`.
    public State[] states = [new(), new()];

    public void SetState(Type type) => ChangeState(states[(int)type]);

    /// Written in the colour of lent levels while it is linked.
    public static ModifiedStat Of(Label label)
    {
        var own = label.color;
        return new() { states = [new() { changes = () => label.color = own }, new() { changes = () => label.color = Skin.Lent }] };
    }
}
