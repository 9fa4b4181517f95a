/*
 * Decides when the hooks of components run. Refresh and Wake lead through Create to SetRunning,
 * which enters a component in the queue for its start and in the frame lists. StartPending must
 * then mark it as started before a FrameList calls its per-frame hook. Destruction has two steps:
 * DestroyLater only marks and queues, and DestroyPending later runs the last hooks and takes
 * things apart. The flags in Component.life record how far each component has come and keep
 * repeated or nested calls from running a hook twice.
 */
namespace Tarnwick.Engine;

/// Creates, enables, starts, disables and destroys components. An error in one hook is logged with the object's name and ends only that
/// hook.
static class Lifecycle
{
    /// <summary>
    /// A component that is disabled and enabled again before its start is in here twice; the
    /// Started flag makes the second entry harmless.
    /// </summary>
    static readonly List<Component> toStart = [];
    static readonly List<SceneObject> toDestroy = [];
    static readonly List<Component> componentsToDestroy = [];

    public static readonly FrameList frames = new(Hooks.Frame, Component.Hook.Frame);
    public static readonly FrameList animations = new(Hooks.Animate, Component.Hook.Animate);
    public static readonly FrameList followers = new(Hooks.AfterAnimation, Component.Hook.Follow);

    public static void Call(Component component, Action<Component> hook)
    {
        try
        {
            hook(component);
        }
        catch (Exception error)
        {
            Log.Error(component, error);
        }
    }

    /// Updates a subtree after it was added, moved, activated or deactivated.
    public static void Refresh(SceneObject top)
    {
        if (top.IsGone)
            return;
        // An object is active if its own switch is on and its parent is active; one without a
        // parent needs a scene instead.
        var active = top.Active && (top.Parent?.ActiveInHierarchy ?? top.Scene != null);
        if (active == top.ActiveInHierarchy)
            return;
        // The components are collected before any hook runs, because hooks may change the tree.
        var changed = new List<Component>();
        Mark(top, active, changed);
        // All are created before the first is enabled, so OnEnable can rely on OnCreate of the
        // others in the subtree.
        if (active)
            foreach (var component in changed)
                Create(component);
        // An earlier hook may have changed it again.
        foreach (var component in changed)
            if (component.HasOwner && component.owner.ActiveInHierarchy == active)
                SetRunning(component, active && component.Enabled);
    }

    static void Mark(SceneObject o, bool active, List<Component> changed)
    {
        if (o.IsGone || o.ActiveInHierarchy == active)
            return;
        o.ActiveInHierarchy = active;
        if (active)
            o.IsAwake = true;
        changed.AddRange(o.Components);
        // A child that is switched off was inactive before and stays so, with everything below it.
        foreach (var child in o.Children)
            if (child.Active)
                Mark(child, active, changed);
    }

    /// Creates a component that was added to an active object.
    public static void Wake(Component component)
    {
        // Nothing is lost by returning: Refresh creates the component once its object becomes
        // active.
        if (!component.owner.ActiveInHierarchy)
            return;
        // OnCreate runs even for a disabled component; only OnEnable waits.
        Create(component);
        if (component.Enabled)
            SetRunning(component, true);
    }

    static void Create(Component component)
    {
        if ((component.life & (Life.Created | Life.Gone)) != 0)
            return;
        // The flag is set before the hook, so a hook that activates its own component does not run
        // OnCreate again.
        component.life |= Life.Created;
        Call(component, Component.Hook.Create);
    }

    public static void SetRunning(Component component, bool running)
    {
        // A component that is gone can still be stopped, which destruction needs, but not set
        // running again.
        if (running == component.IsActiveAndEnabled || running && component.IsGone)
            return;
        if (running)
        {
            // Another component's OnCreate may enable this one before its own turn, so it is
            // created here if necessary.
            Create(component);
            component.life |= Life.Running;
            if ((component.life & Life.Started) == 0)
                toStart.Add(component);
            // Listed stays set while the component is disabled, because the frame lists keep its
            // place. Without this test, enabling it again would add it twice and call its hooks
            // twice a frame.
            if ((component.life & Life.Listed) == 0)
            {
                component.life |= Life.Listed;
                frames.Add(component);
                animations.Add(component);
                followers.Add(component);
            }
            if (component is Renderer shown)
                Picture.Add(shown);
            Call(component, Component.Hook.Enable);
        }
        else
        {
            // Cleared before the hooks, so that a hook which disables the component again returns
            // at once.
            component.life &= ~Life.Running;
            if (component is Renderer hidden)
                Picture.Remove(hidden);
            Call(component, Component.Hook.UndoDisabled);
            Call(component, Component.Hook.Disable);
            // Switching off only the component lets its routines go on; deactivating its object or
            // destroying either one stops them.
            if (!component.owner.ActiveInHierarchy || component.IsGone)
                component.StopRoutines();
        }
    }

    /// Starts everything that was enabled since the last call, including what is created meanwhile.
    public static void StartPending()
    {
        // The count is read anew each time because OnStart may enable more components, which are
        // appended and started in this same pass.
        for (var i = 0; i < toStart.Count; i++)
        {
            var component = toStart[i];
            // A component disabled before its start is dropped here without the flag, so enabling
            // it again queues it anew.
            if ((component.life & Life.Started) != 0 || component.IsGone || !component.IsActiveAndEnabled)
                continue;
            // Set even without an OnStart hook, since FrameList.Step passes over components that
            // lack it.
            component.life |= Life.Started;
            if ((component.hooks & Hooks.Start) != 0)
                Call(component, Component.Hook.Start);
        }
        toStart.Clear();
    }

    public static void DestroyLater(SceneObject o)
    {
        if (o.IsGone)
            return;
        // The whole subtree is marked at once, so destroying a child of it later queues nothing
        // more.
        MarkGone(o);
        toDestroy.Add(o);
    }

    public static void DestroyLater(Component component)
    {
        if (component.IsGone)
            return;
        component.life |= Life.Gone;
        componentsToDestroy.Add(component);
    }

    static void MarkGone(SceneObject o)
    {
        o.IsGone = true;
        foreach (var child in o.Children)
            MarkGone(child);
    }

    public static void DestroyPending()
    {
        // Loops by index, since the hooks may queue more while it runs.
        for (var i = 0; i < componentsToDestroy.Count; i++)
            End(componentsToDestroy[i]);
        componentsToDestroy.Clear();
        for (var i = 0; i < toDestroy.Count; i++)
            DestroyNow(toDestroy[i]);
        toDestroy.Clear();
    }

    public static void DestroyNow(SceneObject o)
    {
        // Skips an object that has already been taken apart, for example one that was queued and
        // then destroyed directly.
        if (o.Scene == null && o.Parent == null && o.IsGone && !o.IsAwake)
            return;
        MarkGone(o);
        var all = new List<Component>();
        Gather(o, all);
        // Everything is disabled before the first OnDestroy of this pass, and the tree is detached
        // only after both loops, so hooks still find it in place.
        foreach (var component in all)
            SetRunning(component, false);
        foreach (var component in all)
            Destroyed(component);
        o.Detach();
        Clear(o);
    }

    static void Gather(SceneObject o, List<Component> all)
    {
        all.AddRange(o.Components);
        foreach (var child in o.Children)
            Gather(child, all);
    }

    static void Clear(SceneObject o)
    {
        o.Scene = null;
        o.IsAwake = false;
        o.ActiveInHierarchy = false;
        foreach (var child in o.Children)
            Clear(child);
    }

    static void Destroyed(Component component)
    {
        component.StopRoutines();
        Timers.CancelAll(component);
        Call(component, Component.Hook.UndoAll);
        // A component whose object was never active had no OnCreate and gets no OnDestroy.
        if ((component.life & Life.Created) != 0)
            Call(component, Component.Hook.Destroy);
        // Replaces all flags: without Created, OnDestroy cannot run again, and Gone makes the
        // frame lists drop the component.
        component.life = Life.Gone;
    }

    /// Removes one component from an object that continues to exist.
    static void End(Component component)
    {
        // The second condition covers a component that was already destroyed together with its
        // object.
        if (!component.HasOwner || (component.life & Life.Created) == 0 && component.owner.IsGone)
            return;
        SetRunning(component, false);
        Destroyed(component);
        // Comes last, because SetRunning and the hooks still need the owner.
        component.owner.Forget(component);
    }

    /// <summary>
    /// Empties the queues and lists without calling any hook.
    /// </summary>
    public static void Reset()
    {
        toStart.Clear();
        toDestroy.Clear();
        componentsToDestroy.Clear();
        frames.Clear();
        animations.Clear();
        followers.Clear();
    }
}

/// The active components with one of the per-frame hooks, in the order in which they were enabled.
sealed class FrameList(Hooks hook, Action<Component> step)
{
    readonly List<Component?> list = [];

    public void Add(Component component)
    {
        if ((component.hooks & hook) != 0)
            list.Add(component);
    }

    /// Calls the hook of every started component. Components added meanwhile wait for the next frame.
    public void Step()
    {
        // Components added by a hook lie beyond this count and are not visited in this pass.
        var count = list.Count;
        // Compacts the list while walking it: with A, B and C, where B is gone, C moves to index 1
        // and one entry is removed from index 2. Later additions move up behind it.
        var kept = 0;
        for (var i = 0; i < count; i++)
        {
            var component = list[i]!;
            if ((component.life & Life.Gone) != 0)
                continue;
            list[kept++] = component;
            // Disabled components, and those whose object is gone but not yet taken apart, keep
            // their place but are not called.
            if ((component.life & (Life.Running | Life.Started)) == (Life.Running | Life.Started) && !component.IsGone)
                Lifecycle.Call(component, step);
        }
        if (kept < count)
            list.RemoveRange(kept, count - kept);
    }

    public void Clear() => list.Clear();
}
