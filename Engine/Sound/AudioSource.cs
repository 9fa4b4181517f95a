namespace Tarnwick.Engine;

/// Plays a clip through a mixer group. Sources started in the same frame are exactly in time with each other.
public sealed class AudioSource : Component
{
    public AudioClip? clip;
    public AudioGroup? group;
    public float volume = 1;
    public float pitch = 1;
    public bool loop;

    /// 0 is the most important; 256 is dropped first when too many sounds play at once.
    public int priority = 128;

    internal double frame;
    internal float gain = -1;

    public bool IsPlaying { get; internal set; }

    /// Seconds since the start of the clip; 0 after its end.
    public float Position => clip == null ? 0 : (float)(frame / clip.Rate);

    protected override void OnDisable() => Stop();

    public void Play()
    {
        if (clip == null)
            return;
        Audio.Start(this);
    }

    public void Stop() => Audio.Stop(this);
}
