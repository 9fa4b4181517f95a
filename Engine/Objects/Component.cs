using System.Collections;

namespace Tarnwick.Engine;

/// A piece of behaviour that lives on a <see cref="SceneObject"/>. Override the hooks that are needed; a hook that is not overridden costs nothing.
public abstract class Component
{
    SceneObject? holder;
    bool enabled = true;
    internal readonly Hooks hooks;
    internal Life life;
    internal List<Routine>? routines;
    List<(Action Undo, bool WhenDisabled)>? undos;

    protected Component() => hooks = HookTable.Of(GetType());

    /// The object that carries this component. Reading it before the component has been added to one is a fault.
    public SceneObject owner
    {
        get => holder ?? throw new InvalidOperationException($"{GetType().Name} is not on an object yet");
        internal set => holder = value;
    }

    public bool HasOwner => holder != null;

    /// Whether the component takes part in frames. Its object may still be inactive: see <see cref="IsRunning"/>.
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;
            enabled = value;
            if (holder is { IsAwake: true, ActiveInHierarchy: true })
                Lifecycle.SetRunning(this, value);
        }
    }

    /// Enabled, on an object that is active in the hierarchy, and alive.
    public bool IsRunning => (life & Life.Running) != 0;

    internal bool IsGone => (life & Life.Gone) != 0 || holder is { IsGone: true };

    /// Runs once, when the object becomes active in a scene for the first time.
    protected virtual void OnCreate() { }

    /// Runs inside the call that makes the component active, every time.
    protected virtual void OnEnable() { }

    /// Runs once, before the component's first frame. By then every object created beside it exists.
    protected virtual void OnStart() { }

    protected virtual void OnFrame() { }

    /// Animators and skeletons move here, after frame steps, routines and tweens.
    protected virtual void OnAnimate() { }

    /// Cameras and followers move here, when everything else stands where it will be drawn.
    protected virtual void OnAfterAnimation() { }

    protected virtual void OnDisable() { }

    /// Runs once, at the end, only if <see cref="OnCreate"/> ran. The fields of all components around it can still be read.
    protected virtual void OnDestroy() { }

    /// The window was minimised (true) or restored (false).
    protected virtual void OnPause(bool paused) { }

    protected virtual void OnFocus(bool focused) { }

    protected virtual void OnQuit() { }

    /// Undoes something right before <see cref="OnDestroy"/>: takes off a listener, gives back a loan.
    public void WhenDestroyed(Action undo) => (undos ??= []).Add((undo, false));

    /// The same right before the next <see cref="OnDisable"/>, for what <see cref="OnEnable"/> began.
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

    /// Starts a routine that ends with this component or when its object is deactivated. Its first step runs inside this call.
    public Routine StartRoutine(IEnumerator steps) => Routines.Start(this, steps);

    public void StopRoutine(Routine? routine) => routine?.Stop();

    public void StopRoutines()
    {
        if (routines == null)
            return;
        for (var i = routines.Count - 1; i >= 0 && i < routines.Count; i--)
            routines[i].Stop();
    }

    /// Calls an operation once after some seconds of game time. Calling it again for the same operation re-arms it.
    public void Delay(Action operation, float seconds) => Timers.Add(this, operation, seconds, 0, false);

    /// The same in real time, which goes on while the game is paused.
    public void DelayReal(Action operation, float seconds) => Timers.Add(this, operation, seconds, 0, true);

    /// Calls an operation after <paramref name="first"/> seconds and then every <paramref name="every"/> seconds of game time.
    public void Repeat(Action operation, float first, float every) => Timers.Add(this, operation, first, every, false);

    public void Cancel(Action operation) => Timers.Cancel(this, operation);

    public bool IsPlanned(Action operation) => Timers.IsPlanned(this, operation);

    public T? Get<T>()
        where T : class => owner.Get<T>();

    /// Takes this component off its object at the end of the frame. It counts as gone from now on.
    public void Destroy() => Lifecycle.DestroyLater(this);

    /// What the life cycle calls; the hooks themselves belong to subclasses.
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

    /// Knows which hooks a component class overrides, so that a frame only visits those that have something to do.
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
