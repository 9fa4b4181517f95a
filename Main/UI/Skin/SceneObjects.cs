using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

public static class SceneObjects
{
    /// The object itself with more children: for parts that come from a function.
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

    /// Not to be seen until somebody shows it.
    public static SceneObject Hidden(this SceneObject part)
    {
        part.SetActive(false);
        return part;
    }

    /// In degrees, against the clock.
    public static SceneObject Turned(this SceneObject part, float degrees)
    {
        part.localRotation = degrees;
        return part;
    }

    /// Lessons point at it by this name.
    public static SceneObject Called(this SceneObject part, ScreenPart name)
    {
        part.name = name.ToString();
        return part;
    }
}
