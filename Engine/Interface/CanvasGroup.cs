namespace Tarnwick.Engine;

/// Fades, blocks or disables everything on its object and below.
public sealed class CanvasGroup : Component, INeedsRect
{
    public float alpha = 1;

    /// If off, presses reach what lies behind.
    public bool blocksRaycasts = true;

    /// Increases when controls may have become interactable or not.
    internal static int Changes { get; private set; }

    /// If off, all controls below are disabled.
    public bool interactable
    {
        get;
        set
        {
            if (field != value)
                Changes++;
            field = value;
        }
    } = true;

    protected override void OnEnable() => Changes++;

    protected override void OnDisable() => Changes++;

    internal static CanvasGroup? On(SceneObject o)
    {
        foreach (var component in o.components)
            if (component is CanvasGroup { IsActiveAndEnabled: true } group)
                return group;
        return null;
    }

    /// Whether all groups above an object are interactable.
    public static bool LetsWork(SceneObject o)
    {
        for (SceneObject? at = o; at != null; at = at.Parent)
        {
            if (On(at) is not { } group)
                continue;
            if (!group.interactable)
                return false;
        }
        return true;
    }
}
