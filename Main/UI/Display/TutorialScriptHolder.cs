using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// An action of a part of a screen that a lesson can start.
public abstract class TutorialScriptHolder : Component
{
    public Action? changes;

    public abstract float TimeToWait { get; }
}

/// Scales a part up.
public sealed class TutorialScriptHolderScaling : TutorialScriptHolder
{
    public Func<float, float> ease = Engine.Ease.Linear;
    public float fromScale;
    const float toScale = 1;
    public float timeToScale = 0.4f;

    public TutorialScriptHolderScaling() => changes = () => Scale(owner);

    public override float TimeToWait => timeToScale;

    public void Scale(SceneObject? target)
    {
        if (target.IsAlive())
            _ = new Tween(this, fromScale, toScale, timeToScale, size => target.localScale = new(size)) { ease = ease };
    }
}
