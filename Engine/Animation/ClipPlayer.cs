namespace Tarnwick.Engine;

/// Plays single clips on demand. Where clips follow one another by rules, see <see cref="Animator"/>.
public sealed class ClipPlayer : Component
{
    readonly List<ClipEvent> passed = [];
    Playhead head;
    AnimationClip? current;

    public AnimationClip[] clips = [];

    public event Action<ClipEvent>? Event;

    /// A clip that does not loop has reached its end.
    public event Action<AnimationClip>? Finished;

    public bool IsPlaying { get; private set; }

    public void Play(int index = 0)
    {
        if ((uint)index < (uint)clips.Length)
            Play(clips[index]);
        else
            Log.Warning($"{this} has no clip {index}");
    }

    public void Play(AnimationClip clip)
    {
        current = clip;
        IsPlaying = true;
        head.Jump(0);
        clip.Show(0, null);
    }

    /// Shows the last moment of the clip and raises the remaining events.
    public void SkipToEnd()
    {
        if (IsPlaying)
            Move(Math.Floor(head.at) + 1);
    }

    protected override void OnAnimate()
    {
        if (!IsPlaying)
            return;
        Move(current!.Length > 0 ? head.at + Clock.Step / current.Length : 1);
    }

    void Move(double to)
    {
        var clip = current!;
        var ends = !clip.loop && to >= 1;
        if (ends)
            to = 1;
        head.Move(clip, to, passed);
        clip.Show(head.Time(clip), null);
        if (ends)
            IsPlaying = false;
        if (passed.Count > 0)
        {
            // A listener may play the next clip, which has events of its own.
            ClipEvent[] events = [.. passed];
            passed.Clear();
            foreach (var e in events)
                Tell(Event, e);
        }
        if (ends)
            Tell(Finished, clip);
    }

    void Tell<T>(Action<T>? listeners, T what)
    {
        try
        {
            listeners?.Invoke(what);
        }
        catch (Exception error)
        {
            Log.Error(this, error);
        }
    }
}
