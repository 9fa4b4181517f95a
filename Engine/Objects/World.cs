using System.Diagnostics;

namespace Tarnwick.Engine;

/// Runs the frames in a fixed order, and searches all loaded scenes.
public static class World
{
    static bool focused = true;

    /// Whether the window is minimised. Then game time stands still, also in a battle, but frames continue: reminders and calls need them.
    public static bool IsPaused { get; private set; }

    /// The window was minimised (true) or restored (false).
    public static event Action<bool>? Paused;

    /// The window got (true) or lost (false) the focus.
    public static event Action<bool>? Focused;

    /// The program ends after this frame.
    public static event Action? Quitting;

    public static bool IsQuitting { get; private set; }

    /// Memory is low: caches should free what is not in use.
    public static event Action? LowMemory;

    public static void RaiseLowMemory() => LowMemory?.Invoke();

    /// The start time of the current frame, for work that can be postponed to a shorter one.
    public static long FrameBegan { get; private set; }

    /// Advances the game by the given real time. Nothing else does.
    public static void Frame(float seconds)
    {
        FrameBegan = Stopwatch.GetTimestamp();
        Clock.Advance(seconds, IsPaused);
        MainThread.Step();
        Scenes.Step();
        Lifecycle.StartPending();
        Pointer.Step();
        Focus.Step();
        Lifecycle.frames.Step();
        Timers.Step();
        Routines.Step(endOfFrame: false);
        Motion.Step();
        Lifecycle.animations.Step();
        Lifecycle.StartPending();
        Lifecycle.followers.Step();
        Lifecycle.DestroyPending();
        Layout.Step();
        Routines.Step(endOfFrame: true);
        Audio.Step();
        Input.EndFrame();
    }

    public static void SetPaused(bool value)
    {
        if (IsPaused == value)
            return;
        IsPaused = value;
        Tell(value ? Component.Hook.Pause : Component.Hook.Resume);
        Paused?.Invoke(value);
    }

    public static void SetFocused(bool value)
    {
        if (focused == value)
            return;
        focused = value;
        Tell(value ? Component.Hook.Focus : Component.Hook.Blur);
        Focused?.Invoke(value);
    }

    public static void Quit()
    {
        if (IsQuitting)
            return;
        IsQuitting = true;
        Tell(Component.Hook.Quit);
        Quitting?.Invoke();
    }

    static void Tell(Action<Component> hook)
    {
        foreach (var component in All<Component>())
            if ((component.hooks & Hooks.Application) != 0 && component.IsActiveAndEnabled)
                Lifecycle.Call(component, hook);
    }

    static IEnumerable<SceneObject> Roots => Scenes.Loaded.Append(Scenes.Persistent).SelectMany(s => s.Roots);

    /// The first active object with a name in all loaded scenes.
    public static SceneObject? Find(string name) => Search(o => o.name == name);

    public static List<SceneObject> FindTagged(string tag)
    {
        var found = new List<SceneObject>();
        Search(o =>
        {
            if (o.tag == tag)
                found.Add(o);
            return false;
        });
        return found;
    }

    static SceneObject? Search(Predicate<SceneObject> wanted)
    {
        foreach (var root in Roots)
            if (Search(root, wanted) is { } found)
                return found;
        return null;
    }

    static SceneObject? Search(SceneObject o, Predicate<SceneObject> wanted)
    {
        if (!o.Active || o.IsGone)
            return null;
        if (wanted(o))
            return o;
        foreach (var child in o.Children)
            if (Search(child, wanted) is { } found)
                return found;
        return null;
    }

    /// The first component of a class among the active objects of all scenes.
    public static T? First<T>()
        where T : class
    {
        foreach (var root in Roots)
            if (root.GetBelow<T>() is { } found)
                return found;
        return null;
    }

    public static List<T> All<T>(bool inactive = false)
        where T : class
    {
        var all = new List<T>();
        foreach (var root in Roots)
            root.Collect(all, inactive);
        return all;
    }

    /// Resets everything to the state of a program that has just started. For tests.
    public static void Reset()
    {
        Scenes.Reset();
        Lifecycle.Reset();
        Routines.Reset();
        Timers.Reset();
        Motion.Reset();
        Dice.Reset();
        MainThread.Reset();
        Clock.Reset();
        Input.Reset();
        Pointer.Reset();
        Focus.Reset();
        Layout.Reset();
        Audio.Reset();
        IsPaused = false;
        focused = true;
        IsQuitting = false;
        Paused = null;
        Focused = null;
        Quitting = null;
        LowMemory = null;
    }
}
