namespace Tarnwick.Engine;

/// How an animator advances by a frame: from one transition to the next, raising every event between.
public sealed partial class Animator
{
    /// Advances this animator alone.
    public void Advance(float seconds)
    {
        if (current == null)
            return;
        if (!entered)
        {
            entered = true;
            Tell(current, static (b, a, state) => b.OnEnter(a, state));
        }
        seconds *= Math.Max(0, speed);
        for (var step = 0; step < MostSteps; step++)
        {
            if (OpenWay() is { } way)
            {
                Take(way);
                continue;
            }
            var jump = jumps;
            var exit = Move(ref seconds);
            Tell(current, static (b, a, state) => b.OnUpdate(a, state));
            // A listener may have changed the state or the parameters.
            if (exit != null && jump == jumps && Open(exit))
                Take(exit);
            else if (seconds <= 0)
                return;
        }
        Log.Warning($"{this} runs in a circle at \"{current.Name}\"");
    }

    /// Moves on in the current clip, at most to the first open transition with an exit time, which is returned.
    Transition? Move(ref float seconds)
    {
        Choose();
        var jump = jumps;
        var length = shown?.Length ?? 0;
        var pace = length > 0 ? current!.speed / length : 0;
        // A clip without length ends at once.
        var to = length > 0 ? head.at + seconds * pace : Math.Max(1, head.at);
        if (shown is not { loop: true })
            to = Math.Min(to, Math.Max(1, head.at));
        var exit = NextExit(ref to);
        if (exit == null)
            seconds = 0;
        else if (length > 0)
            seconds -= (float)((to - head.at) / pace);
        if (shown != null)
            head.Move(shown, to, passed);
        else
            head.at = to;
        Show();
        Raise(jump);
        return exit;
    }

    void Raise(int jump)
    {
        if (passed.Count == 0)
            return;
        // The list is copied because a listener may advance the animator itself.
        ClipEvent[] events = [.. passed];
        passed.Clear();
        foreach (var e in events)
        {
            if (jump != jumps)
                return;
            try
            {
                Event?.Invoke(e);
            }
            catch (Exception error)
            {
                Log.Error(this, error);
            }
        }
    }

    void Show()
    {
        Choose();
        if (shown == null)
            return;
        if (shown.pose != null && (figure == null || figure is Component { IsGone: true }))
            figure = owner.GetBelow<IClipTarget>(inactive: true);
        shown.Show(head.Time(shown), figure);
    }

    void Choose() => shown = current?.Clip is { } clip ? Own(clip) : null;

    void Take(Transition way)
    {
        foreach (var condition in way.Conditions)
            if (condition.Test == Test.Trigger)
                parameters.Remove(condition.Parameter);
        if (controller!.Find(way.To) is { } next)
            Enter(next, 0);
        else
            throw new InvalidOperationException($"{this} has no state \"{way.To}\"");
    }

    void Enter(AnimatorState state, float time)
    {
        if (entered && current != null)
            Tell(current, static (b, a, info) => b.OnExit(a, info));
        jumps++;
        current = state;
        entered = true;
        head.Jump(time);
        Choose();
        Tell(state, static (b, a, info) => b.OnEnter(a, info));
    }

    /// The first transition that can be taken now.
    Transition? OpenWay()
    {
        if (current == null)
            return null;
        foreach (var way in controller!.fromAny)
            // A transition from any state to the current one would be taken in every frame. Only a trigger may repeat it.
            if (way.exit == null && Open(way) && (!current.IsCalled(way.To) || Array.Exists(way.Conditions, c => c.Test == Test.Trigger)))
                return way;
        foreach (var way in current.ways)
            if ((way.exit is not { } exit || shown is not { loop: true } && head.at >= exit) && Open(way))
                return way;
        return null;
    }

    /// Shortens a move to the first exit time whose conditions hold.
    Transition? NextExit(ref double to)
    {
        Transition? first = null;
        foreach (var way in current!.ways)
        {
            if (way.exit is not { } exit)
                continue;
            var moment = (double)exit;
            if (shown is { loop: true })
                moment += Math.Max(0, Math.Floor(head.at - exit) + 1);
            if (moment <= head.at || moment > to || first != null && moment == to || !Open(way))
                continue;
            (first, to) = (way, moment);
        }
        return first;
    }

    bool Open(Transition way)
    {
        foreach (var condition in way.Conditions)
            if (!Holds(condition))
                return false;
        return true;
    }

    bool Holds(Condition condition) => condition.Holds(parameters.GetValueOrDefault(condition.Parameter));

    void Tell(AnimatorState state, Action<StateBehaviour, Animator, StateInfo> hook)
    {
        foreach (var behaviour in behaviours[state])
            try
            {
                hook(behaviour, this, State);
            }
            catch (Exception error)
            {
                Log.Error(this, error);
            }
    }
}
