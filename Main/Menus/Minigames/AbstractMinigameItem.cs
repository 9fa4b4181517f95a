using Tarnwick.Engine;

namespace Tarnwick.Main.Menus.Minigames;

/// A thing of a room with which something is to be done.
public abstract class AbstractMinigameItem : Component
{
    /// What becomes of it when that was done.
    public bool itemDisapearOnValidation,
        hitboxDisapearOnValidation;

    protected static MinigameController? Controller =>
        MinigameManager.instance is { } runner && runner.IsAlive() ? runner.minigameController : null;

    public virtual void Validation()
    {
        if (itemDisapearOnValidation)
            owner.SetActive(false);
    }
}
