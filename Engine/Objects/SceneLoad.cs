/*
 * Lets a routine wait for a scene to load or unload; Scenes.Step calls Advance until it returns
 * true, then builds the scene and calls Finish.
 */
namespace Tarnwick.Engine;

/// The loading of a scene. With <see cref="allowActivation"/> off it stops at 0.9 until it is allowed.
public sealed class SceneLoad : IPending
{
    int frames;

    internal SceneLoad(string name, SceneTemplate template, bool additive)
    {
        Name = name;
        Template = template;
        Additive = additive;
    }

    public bool allowActivation = true;

    public string Name { get; }
    public bool Additive { get; }
    public Scene? Scene { get; private set; }
    public bool IsDone { get; private set; }
    public float Progress => IsDone ? 1 : Math.Min(0.9f, frames * 0.45f);

    public event Action? Completed;

    internal SceneTemplate Template { get; }

    /// <summary>
    /// The third call is the first that can return true, after progress 0.45 and 0.9.
    /// </summary>
    internal bool Advance() => ++frames > 2 && allowActivation;

    internal void Finish(Scene scene)
    {
        // Set before the event, so that its handlers can already read both.
        Scene = scene;
        IsDone = true;
        Completed?.Invoke();
    }
}

public sealed class SceneUnload : IPending
{
    public bool IsDone { get; internal set; }
}
