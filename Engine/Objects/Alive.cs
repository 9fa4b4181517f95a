using System.Diagnostics.CodeAnalysis;

namespace Tarnwick.Engine;

/// Tests whether an object still exists. False for null, for destroyed objects, and for those that will be destroyed at the end of the
/// frame.
public static class Alive
{
    public static bool IsAlive([NotNullWhen(true)] this SceneObject? sceneObject) => sceneObject is { IsGone: false };

    public static bool IsAlive([NotNullWhen(true)] this Component? component) => component is { IsGone: false };
}
