namespace Tarnwick.Engine;

/// Keeps its object when scenes change.
public sealed class DontDestroy : Component
{
    protected override void OnCreate() => owner.KeepAcrossScenes();
}
