using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Something that a part of a screen does when a lesson asks for it.
public abstract class TutorialScriptHolder : Component
{
    public Action? changes;

    public abstract float TimeToWait { get; }
}

/// Lets a part grow into its place.
public sealed class TutorialScriptHolderScaling : TutorialScriptHolder
{
    public Func<float, float> ease = Engine.Ease.Linear;
    public float fromScale;
    public float toScale = 1;
    public float timeToScale = 0.4f;

    public TutorialScriptHolderScaling() => changes = () => Scale(owner);

    public override float TimeToWait => timeToScale;

    public void Scale(SceneObject? target)
    {
        if (target.IsAlive())
            _ = new Tween(this, fromScale, toScale, timeToScale, size => target.localScale = new(size)) { ease = ease };
    }
}
