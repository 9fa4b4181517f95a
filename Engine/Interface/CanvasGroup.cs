namespace Tarnwick.Engine;

/// Fades, blocks or switches off everything on its object and below.
public sealed class CanvasGroup : Component, INeedsRect
{
    public float alpha = 1;

    /// Off lets presses through to what lies behind.
    public bool blocksRaycasts = true;

    bool works = true;

    /// Counts up when controls somewhere may have gone on or off.
    internal static int Changes { get; private set; }

    /// Off makes every control below answer as if it were off.
    public bool interactable
    {
        get => works;
        set
        {
            if (works != value)
                Changes++;
            works = value;
        }
    }

    public bool ignoreParentGroups;

    protected override void OnEnable() => Changes++;

    protected override void OnDisable() => Changes++;

    internal static CanvasGroup? On(SceneObject o)
    {
        foreach (var component in o.components)
            if (component is CanvasGroup { IsRunning: true } group)
                return group;
        return null;
    }

    /// Whether the groups above let the controls of an object work.
    public static bool LetsWork(SceneObject o)
    {
        for (SceneObject? at = o; at != null; at = at.Parent)
        {
            if (On(at) is not { } group)
                continue;
            if (!group.interactable)
                return false;
            if (group.ignoreParentGroups)
                return true;
        }
        return true;
    }
}
