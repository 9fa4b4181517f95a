using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// The camera of the battle. It can look closer at one thing for a while.
public partial class PlayerCamera : Component
{
    public virtual void StartFocus(SceneObject target, float zoom, float time) { }

    public virtual void EndFocus(float time) { }
}
