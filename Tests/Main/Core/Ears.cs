/*
 * Registers a silent clip for every sound asset, and compares in each frame what every audio
 * source plays with what it played in the frame before. The list that Open returns keeps growing
 * while the game runs.
 */
using Tarnwick.Engine;

namespace Tarnwick.Tests.Main.Core;

/// Gives a running game some silent sounds, and notes each that begins.
sealed class Ears : Component
{
    readonly Dictionary<AudioSource, AudioClip?> playing = [];
    readonly List<string> heard = [];

    public static List<string> Open(params ReadOnlySpan<string> sounds)
    {
        Assets.Register(source => new AudioClip(source.Key, 100, 1, new short[100]));
        foreach (var name in sounds)
            Assets.Catalogue!.Assets.TryAdd("sounds/" + name, 0);
        var ears = new Ears();
        Scenes.Persistent.Add(new SceneObject("Ears", ears));
        return ears.heard;
    }

    protected override void OnFrame()
    {
        foreach (var source in World.All<AudioSource>())
        {
            var clip = source.IsPlaying ? source.clip : null;
            // A clip that goes on is noted once; after a silent frame it counts again.
            if (clip != null && clip != playing.GetValueOrDefault(source))
                heard.Add(clip.Name["sounds/".Length..]);
            playing[source] = clip;
        }
    }
}
