using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

public static class SceneObjects
{
    /// Adds children, and returns the object itself.
    public static SceneObject With(this SceneObject parent, params ReadOnlySpan<SceneObject?> children)
    {
        foreach (var child in children)
            parent.Add(child);
        return parent;
    }

    public static SceneObject Scaled(this SceneObject part, float size)
    {
        part.localScale = new(size);
        return part;
    }

    public static SceneObject Hidden(this SceneObject part)
    {
        part.Active = false;
        return part;
    }

    /// In degrees, counterclockwise.
    public static SceneObject Turned(this SceneObject part, float degrees)
    {
        part.localRotation = degrees;
        return part;
    }

    /// Names the object, so that lessons can point at it.
    public static SceneObject Called(this SceneObject part, ScreenPart name)
    {
        part.name = name.ToString();
        return part;
    }
}
