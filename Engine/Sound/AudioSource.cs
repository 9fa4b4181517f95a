namespace Tarnwick.Engine;

/// Plays a clip through a mixer group. Sources that start in the same frame stay together to the sample.
public sealed class AudioSource : Component
{
    public AudioClip? clip;
    public AudioGroup? group;
    public float volume = 1;
    public float pitch = 1;
    public bool loop;

    /// Starts as soon as the object is active.
    public bool playOnCreate;

    /// 0 is heard first, 256 is the first to fall silent when too much plays at once.
    public int priority = 128;

    internal double frame;
    internal float gain = -1;

    public bool IsPlaying { get; internal set; }

    /// Seconds into the clip; back at 0 when it has ended.
    public float Position
    {
        get => clip == null ? 0 : (float)(frame / clip.Rate);
        set => Audio.Change(() => frame = clip == null ? 0 : Math.Clamp(value, 0, clip.Seconds) * clip.Rate);
    }

    protected override void OnEnable()
    {
        if (playOnCreate)
            Play();
    }

    protected override void OnDisable() => Stop();

    public void Play()
    {
        if (clip == null)
            return;
        Audio.Start(this);
    }

    public void Stop() => Audio.Stop(this);
}
