namespace Tarnwick.Engine;

/// Mixes all sounds. The window reads the samples on the thread of the sound device; without a device the clock advances the players
/// silently.
public static class Audio
{
    public const int Rate = 44100;
    const int MostVoices = 40;

    static readonly Lock gate = new();
    static readonly List<AudioSource> playing = [];
    static readonly List<AudioSource> starting = [];
    static readonly Comparison<AudioSource> byPriority = static (a, b) => a.priority.CompareTo(b.priority);
    static readonly Limiter limiter = new();

    /// Set while a sound device reads the samples.
    public static bool HasDevice { get; set; }

    /// Set while nobody should hear the game, such as in a minimised window. All sounds go on silently.
    public static bool IsMuted { get; set; }

    internal static void Start(AudioSource source)
    {
        lock (gate)
        {
            source.frame = 0;
            // A loop may begin in the middle of a note.
            source.gain = source.loop ? 0 : -1;
            source.IsPlaying = true;
            if (!playing.Contains(source) && !starting.Contains(source))
                starting.Add(source);
        }
    }

    internal static void Stop(AudioSource source)
    {
        if (!source.IsPlaying)
            return;
        lock (gate)
        {
            playing.Remove(source);
            starting.Remove(source);
            (source.IsPlaying, source.frame) = (false, 0);
        }
    }

    /// Called once a frame: starts all sounds of the frame together.
    internal static void Step()
    {
        AudioMixer.StepAll();
        if (playing.Count + starting.Count == 0)
            return;
        lock (gate)
        {
            if (!HasDevice)
                for (var i = playing.Count - 1; i >= 0; i--)
                    Advance(playing[i], Clock.UnscaledStep * playing[i].clip!.Rate * PitchOf(playing[i]));
            playing.AddRange(starting);
            starting.Clear();
            if (playing.Count > MostVoices)
                playing.Sort(byPriority);
        }
    }

    static float PitchOf(AudioSource source) => Math.Max(0.01f, source.pitch * (source.group?.Pitch ?? 1));

    static void Advance(AudioSource source, double frames)
    {
        var length = source.clip!.Seconds * source.clip.Rate;
        source.frame += frames;
        if (source.frame < length)
            return;
        if (source.loop && length > 0)
            source.frame %= length;
        else
        {
            (source.IsPlaying, source.frame) = (false, 0);
            playing.Remove(source);
        }
    }

    /// Fills a buffer of the sound device with stereo samples: the mix, within the device's range.
    public static void Play(Span<float> stereo)
    {
        Render(stereo);
        limiter.Apply(stereo, IsMuted);
    }

    /// Mixes all sounds into a buffer of stereo samples.
    public static void Render(Span<float> stereo)
    {
        stereo.Clear();
        lock (gate)
        {
            for (var i = playing.Count - 1; i >= 0; i--)
            {
                var source = playing[i];
                if (i < MostVoices)
                    Mix(source, stereo);
                else
                    Advance(source, stereo.Length / 2 * (source.clip!.Rate / (double)Rate) * PitchOf(source));
            }
        }
    }

    static void Mix(AudioSource source, Span<float> stereo)
    {
        var clip = source.clip!;
        var step = clip.Rate / (double)Rate * PitchOf(source);
        var frames = stereo.Length / 2;
        if (clip.Samples is not { } samples)
        {
            Advance(source, frames * step);
            return;
        }
        var channels = clip.Channels;
        var length = samples.Length / channels;
        var wanted = source.volume * (source.group?.Gain ?? 1) / short.MaxValue;
        // The gain changes gradually over the buffer, against clicks.
        var gain = source.gain < 0 ? wanted : source.gain;
        var change = (wanted - gain) / frames;
        var at = source.frame;
        for (var i = 0; i < frames; i++, at += step, gain += change)
        {
            var index = (int)at;
            if (index >= length)
            {
                if (!source.loop)
                    break;
                at -= length;
                index = (int)at;
            }
            var next =
                index + 1 < length ? index + 1
                : source.loop ? 0
                : index;
            var share = (float)(at - index);
            int a = index * channels,
                b = next * channels;
            var left = samples[a] + (samples[b] - samples[a]) * share;
            var right = channels == 1 ? left : samples[a + 1] + (samples[b + 1] - samples[a + 1]) * share;
            stereo[i * 2] += left * gain;
            stereo[i * 2 + 1] += right * gain;
        }
        source.gain = wanted;
        Advance(source, frames * step);
    }

    internal static void Reset()
    {
        lock (gate)
        {
            playing.Clear();
            starting.Clear();
        }
        IsMuted = false;
    }
}
