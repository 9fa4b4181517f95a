using Tarnwick.Engine;

namespace Tarnwick.Main.Menus.Minigames;

/// An object of a room that takes part in an action.
public abstract class AbstractMinigameItem : Component
{
    /// Whether the object disappears when its action was done.
    public bool itemDisapearOnValidation;

    /// Whether it can no longer be touched then.
    public bool hitboxDisapearOnValidation;

    protected static MinigameController? Controller =>
        MinigameManager.instance is { } runner && runner.IsAlive() ? runner.minigameController : null;

    public virtual void Validation()
    {
        if (itemDisapearOnValidation)
            owner.Active = false;
    }
}
