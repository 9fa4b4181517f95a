using System.Diagnostics.CodeAnalysis;

namespace Tarnwick.Engine;

/// The one test for objects that may be gone. It is false for null, for what was destroyed, and for what will be destroyed at the end of the frame.
public static class Alive
{
    public static bool IsAlive([NotNullWhen(true)] this SceneObject? sceneObject) => sceneObject is { IsGone: false };

    public static bool IsAlive([NotNullWhen(true)] this Component? component) => component is { IsGone: false };
}
