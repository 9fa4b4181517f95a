namespace Tarnwick.Main.UI;

/// Says that something is free, or new.
public sealed class TextBadge : MultiStateUI
{
    public enum BadgeState
    {
        NOTHING,
        FREE,
        NEW,
    }

    /// By <see cref="BadgeState"/>.
    public required State[] states;

    public void ChangeState(BadgeState state) => ChangeState(states[(int)state]);
}
