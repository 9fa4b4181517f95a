using System.Collections;

namespace Tarnwick.Engine;

/// The base of everything that an object does. Override the hooks that are needed; other hooks cost nothing.
public abstract class Component
{
    SceneObject? holder;
    internal readonly Hooks hooks;
    internal Life life;
    internal List<Routine>? routines;
    List<(Action Undo, bool WhenDisabled)>? undos;

    protected Component() => hooks = HookTable.Of(GetType());

    /// The object that has this component. Reading it earlier than that is an error.
    public SceneObject owner
    {
        get => holder ?? throw new InvalidOperationException($"{GetType().Name} is not on an object yet");
        internal set => holder = value;
    }

    public bool HasOwner => holder != null;

    /// Whether the component is switched on. It may still be inactive with its object: see <see cref="IsActiveAndEnabled"/>.
    public bool Enabled
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (holder is { IsAwake: true, ActiveInHierarchy: true })
                Lifecycle.SetRunning(this, value);
        }
    } = true;

    /// Whether the component is enabled, on an object that is active in the hierarchy, and not destroyed.
    public bool IsActiveAndEnabled => (life & Life.Running) != 0;

    internal bool IsGone => (life & Life.Gone) != 0 || holder is { IsGone: true };

    /// Runs once, when the object becomes active in a scene for the first time.
    protected virtual void OnCreate() { }

    /// Runs inside the call that activates the component, every time.
    protected virtual void OnEnable() { }

    /// Runs once, before the component's first frame. All objects created together with it exist by then.
    protected virtual void OnStart() { }

    protected virtual void OnFrame() { }

    /// For animators and skeletons: runs after <see cref="OnFrame"/>, routines and tweens.
    protected virtual void OnAnimate() { }

    /// For cameras and followers: runs when everything else has its final place in the frame.
    protected virtual void OnAfterAnimation() { }

    protected virtual void OnDisable() { }

    /// Runs once, at the end, only if <see cref="OnCreate"/> ran. The components around it still have their fields.
    protected virtual void OnDestroy() { }

    /// The window was minimised (true) or restored (false).
    protected virtual void OnPause(bool paused) { }

    protected virtual void OnFocus(bool focused) { }

    protected virtual void OnQuit() { }

    /// Adds clean-up that runs right before <see cref="OnDestroy"/>, such as removing a listener.
    public void WhenDestroyed(Action undo) => (undos ??= []).Add((undo, false));

    /// Adds clean-up that runs right before the next <see cref="OnDisable"/>, for what <see cref="OnEnable"/> started.
    public void WhenDisabled(Action undo) => (undos ??= []).Add((undo, true));

    void Undo(bool destroyed)
    {
        for (var i = (undos?.Count ?? 0) - 1; i >= 0; i--)
        {
            var (undo, whenDisabled) = undos![i];
            if (!destroyed && !whenDisabled)
                continue;
            undos.RemoveAt(i);
            undo();
        }
    }

    /// Starts a routine. It ends with this component or when its object is deactivated. Its first step runs inside this call.
    public Routine StartRoutine(IEnumerator steps) => Routines.Start(this, steps);

    public void StopRoutine(Routine? routine) => routine?.Stop();

    public void StopRoutines()
    {
        if (routines == null)
            return;
        for (var i = routines.Count - 1; i >= 0 && i < routines.Count; i--)
            routines[i].Stop();
    }

    /// Calls an operation once after some seconds of game time. Another call for the same operation restarts the time.
    public void Delay(Action operation, float seconds) => Timers.Add(this, operation, seconds, 0, false);

    /// The same in real time, which continues while the game is paused.
    public void DelayReal(Action operation, float seconds) => Timers.Add(this, operation, seconds, 0, true);

    /// Calls an operation after <paramref name="first"/> seconds and then every <paramref name="every"/> seconds of game time.
    public void Repeat(Action operation, float first, float every) => Timers.Add(this, operation, first, every, false);

    public void Cancel(Action operation) => Timers.Cancel(this, operation);

    public T? Get<T>()
        where T : class => owner.Get<T>();

    /// Removes this component from its object at the end of the frame. <see cref="Alive.IsAlive(Component?)"/> is false from now on.
    public void Destroy() => Lifecycle.DestroyLater(this);

    /// Calls the hooks for <see cref="Lifecycle"/>; the hooks themselves are protected.
    internal static class Hook
    {
        public static readonly Action<Component> Create = c => c.OnCreate();
        public static readonly Action<Component> Enable = c => c.OnEnable();
        public static readonly Action<Component> Start = c => c.OnStart();
        public static readonly Action<Component> Frame = c => c.OnFrame();
        public static readonly Action<Component> Animate = c => c.OnAnimate();
        public static readonly Action<Component> Follow = c => c.OnAfterAnimation();
        public static readonly Action<Component> Disable = c => c.OnDisable();
        public static readonly Action<Component> Destroy = c => c.OnDestroy();
        public static readonly Action<Component> Quit = c => c.OnQuit();
        public static readonly Action<Component> Pause = c => c.OnPause(true);
        public static readonly Action<Component> Resume = c => c.OnPause(false);
        public static readonly Action<Component> Focus = c => c.OnFocus(true);
        public static readonly Action<Component> Blur = c => c.OnFocus(false);
        public static readonly Action<Component> UndoDisabled = c => c.Undo(false);
        public static readonly Action<Component> UndoAll = c => c.Undo(true);
    }

    public override string ToString() => $"{GetType().Name} on \"{holder?.name}\"";

    /// Knows which hooks a component class overrides, so that a frame only visits components that need it.
    static class HookTable
    {
        static readonly System.Collections.Concurrent.ConcurrentDictionary<Type, Hooks> table = new();

        public static Hooks Of(Type type) =>
            table.GetOrAdd(type, static t =>
                Has(t, nameof(Component.OnFrame), Hooks.Frame)
                | Has(t, nameof(Component.OnAnimate), Hooks.Animate)
                | Has(t, nameof(Component.OnAfterAnimation), Hooks.AfterAnimation)
                | Has(t, nameof(Component.OnStart), Hooks.Start)
                | Has(t, nameof(Component.OnPause), Hooks.Application)
                | Has(t, nameof(Component.OnFocus), Hooks.Application)
                | Has(t, nameof(Component.OnQuit), Hooks.Application)
            );

        static Hooks Has(Type type, string name, Hooks hook)
        {
            for (var t = type; t != null && t != typeof(Component); t = t.BaseType)
                foreach (
                    var method in t.GetMember(
                        name,
                        System.Reflection.MemberTypes.Method,
                        System.Reflection.BindingFlags.Instance
                            | System.Reflection.BindingFlags.Public
                            | System.Reflection.BindingFlags.NonPublic
                            | System.Reflection.BindingFlags.DeclaredOnly
                    )
                )
                    if (((System.Reflection.MethodInfo)method).GetBaseDefinition().DeclaringType == typeof(Component))
                        return hook;
            return Hooks.None;
        }
    }
}

[Flags]
enum Life : byte
{
    None = 0,
    Created = 1,
    Running = 2,
    Started = 4,
    Gone = 8,
    Listed = 16,
}

[Flags]
enum Hooks : byte
{
    None = 0,
    Frame = 1,
    Animate = 2,
    AfterAnimation = 4,
    Start = 8,
    Application = 16,
}
