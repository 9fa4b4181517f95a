namespace Tarnwick.Engine;

/// Plays the states of a controller on its object: units, graves, effects, cameras and screens. The game sets parameters; the transitions
/// of the controller react to them.
public sealed partial class Animator : Component
{
    /// More transitions within one frame mean that the controller runs in a circle.
    const int MostSteps = 100;

    readonly Dictionary<string, float> parameters = [];
    readonly Dictionary<AnimatorState, StateBehaviour[]> behaviours = [];
    readonly List<ClipEvent> passed = [];
    AnimatorState? current;
    AnimationClip? shown;
    Playhead head;
    bool entered;
    bool wasAway;

    /// Counts how often state or time were set from outside, also by a listener in the middle of a step.
    int jumps;

    /// A new controller starts at its first state; the parameters stay.
    public AnimatorController? controller
    {
        get;
        set
        {
            field = value;
            behaviours.Clear();
            if (value != null)
                foreach (var state in value.states)
                    behaviours[state] = [.. state.behaviours.Select(make => make())];
            Restart();
        }
    }

    /// Clips that replace those of the controller, by name.
    public IReadOnlyDictionary<string, AnimationClip>? overrides;

    /// Gets the poses. Without one, the first figure on the object or below it does.
    public IClipTarget? figure;

    /// 0 freezes the state.
    public float speed = 1;

    /// Events of clips, in order, each once a pass.
    public event Action<ClipEvent>? Event;

    /// Gives the same value for a text on every machine.
    public static int Hash(string text)
    {
        var hash = 2166136261;
        foreach (var letter in text)
            hash = (hash ^ letter) * 16777619;
        return (int)hash;
    }

    public StateInfo State =>
        current == null ? default : new(current.NameHash, current.PathHash, (float)head.at, shown?.Length ?? 0, shown?.loop ?? false);

    /// The position in the clip of the current state. Setting it skips the events between.
    public float normalizedTime
    {
        get => (float)head.at;
        set
        {
            jumps++;
            head.Jump(value);
        }
    }

    public List<T> Behaviours<T>()
        where T : StateBehaviour => [.. behaviours.Values.SelectMany(list => list).OfType<T>()];

    /// The clips of all states, as they play on this object.
    public IEnumerable<AnimationClip> Clips => controller?.states.Select(s => s.Clip).OfType<AnimationClip>().Distinct().Select(Own) ?? [];

    public AnimationClip? Clip(string name) => Clips.FirstOrDefault(c => c.Name == name) ?? overrides?.GetValueOrDefault(name);

    AnimationClip Own(AnimationClip clip) => overrides?.GetValueOrDefault(clip.Name) ?? clip;

    /// The trigger stays set until a transition uses it.
    public void SetTrigger(string name)
    {
        // It would stay set for ever, and so would everything that waits for it to be used.
        if (controller != null && !controller.Uses(name))
            Log.Warning($"{this} has no use for the trigger \"{name}\"");
        else
            parameters[name] = 1;
    }

    public void ResetTrigger(string name) => parameters.Remove(name);

    public bool IsTriggerSet(string name) => GetBool(name);

    public void SetBool(string name, bool value) => parameters[name] = value ? 1 : 0;

    public void SetInt(string name, int value) => parameters[name] = value;

    public void SetFloat(string name, float value) => parameters[name] = value;

    public bool GetBool(string name) => parameters.GetValueOrDefault(name) != 0;

    public float GetFloat(string name) => parameters.GetValueOrDefault(name);

    /// Switches to a state and shows it at once. The time counts in passes of its clip: 1 is the end.
    public void Play(string state, float time = 0)
    {
        if (controller?.Find(state) is not { } found)
            Log.Warning($"{this} has no state \"{state}\"");
        else
            Play(found, time);
    }

    void Play(AnimatorState state, float time)
    {
        Enter(state, time);
        Show();
    }

    void Restart()
    {
        jumps++;
        current = controller?.states[0];
        entered = false;
        head.Jump(0);
        Choose();
    }

    protected override void OnEnable()
    {
        if (wasAway)
            Restart();
        wasAway = false;
    }

    /// An animator that is disabled while its object stays active only pauses.
    protected override void OnDisable() => wasAway = !owner.ActiveInHierarchy;

    protected override void OnAnimate() => Advance(Clock.Step);
}
