using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Shows and hides objects that may be null or destroyed.
public static class NullCheck
{
    public static void SetActive(SceneObject? sceneObject, bool active)
    {
        if (sceneObject.IsAlive())
            sceneObject.Active = active;
    }

    public static void SetActive(Component? component, bool active)
    {
        if (component.IsAlive() && component.HasOwner)
            component.owner.Active = active;
    }
}
