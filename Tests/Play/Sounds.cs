/*
 * Compares each audio source with its state in the frame before to find the sounds that have just
 * begun. Tell sets the zero of the printed times, and Listen stays silent until then.
 */
using System.Globalization;
using Tarnwick.Engine;

namespace Tarnwick.Tests.Play;

/// Prints the sounds that begin, with one line for each frame.
static class Sounds
{
    static readonly Dictionary<AudioSource, (AudioClip? Clip, float Position)> playing = [];
    static double start;
    static bool tells;

    public static void Tell()
    {
        (tells, start) = (true, Clock.UnscaledNow);
        // The result is dropped: this only notes what is already playing, so that Listen does not
        // report it as new.
        Begun();
    }

    /// To be called once a frame.
    public static void Listen()
    {
        if (tells && Begun() is { Count: > 0 } begun)
            Console.WriteLine(
                string.Create(CultureInfo.InvariantCulture, $"        ♪ {Clock.UnscaledNow - start:0.00} {string.Join(", ", begun)}")
            );
    }

    static List<string> Begun()
    {
        var begun = new List<string>();
        foreach (var source in World.All<AudioSource>())
        {
            // A stopped source counts as having no clip, so the same clip is reported again when
            // it restarts.
            var now = (source.IsPlaying ? source.clip : null, source.Position);
            var before = playing.GetValueOrDefault(source);
            // A position that jumps back, say from 1.2 to 0.1, means that the clip was started
            // again, unless the source loops.
            if (now.Item1 != null && (now.Item1 != before.Clip || now.Position < before.Position && !source.loop))
                begun.Add(now.Item1.Name);
            playing[source] = now;
        }
        return begun;
    }
}
