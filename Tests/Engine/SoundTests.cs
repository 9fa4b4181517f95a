/*
 * Checks playback by looking at the samples that Audio.Render or Audio.Play leaves in a buffer.
 * Play puts a source into the active scene and starts it; World.Frame then brings sources and mix
 * up to date, and the next render shows the result. Steady samples of 0.5 make a value in the
 * buffer half of the total gain. Dispose switches the static device flag off again, so that the
 * next test begins without a device.
 */
using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Engine;

public sealed class SoundTests : IDisposable
{
    /// <summary>
    /// Shared by all tests of this class, so those that change its volume or mix set it back at
    /// their end.
    /// </summary>
    static readonly AudioGroup music = new("Music") { volumeParameter = "MusicVolume" };
    readonly AudioMixer mixer = new(
        new AudioGroup("Master", music),
        new AudioSnapshot("default", new Dictionary<string, float>()),
        new AudioSnapshot("quiet", new Dictionary<string, float> { ["Music"] = -20 })
    );

    public SoundTests() => World.Reset();

    public void Dispose()
    {
        Audio.HasDevice = false;
        World.Reset();
    }

    /// Constant samples of 0.5, so that the output shows the gain.
    static AudioClip Steady(float seconds) =>
        new("steady", Audio.Rate, 1, Enumerable.Repeat((short)(short.MaxValue / 2), (int)(seconds * Audio.Rate)).ToArray());

    static AudioSource Play(AudioClip clip, bool loop = false)
    {
        var source = new AudioSource
        {
            clip = clip,
            group = music,
            loop = loop,
        };
        Scenes.Active.Add(new("sound", source));
        source.Play();
        return source;
    }

    [Fact]
    public void A_group_s_volume_and_the_mix_multiply_and_a_mix_changes_over_time()
    {
        Audio.HasDevice = true;
        Play(Steady(10));
        mixer.SetFloat("MusicVolume", -20);
        World.Frame(0.1f);
        var buffer = new float[512];
        Audio.Render(buffer);
        // -20 decibels are a factor of 0.1, and 0.5 x 0.1 = 0.05.
        Assert.Equal(0.05f, buffer[0], 3);
        mixer.TransitionTo(mixer.FindSnapshot("quiet")!, 1);
        for (var i = 0; i < 5; i++)
            World.Frame(0.1f);
        Audio.Render(buffer);
        // Halfway the mix adds -10 decibels, since it moves evenly in decibels and not in gain:
        // -30 in all, or 0.5 x 0.0316 = 0.0158. At the end -40 give 0.005.
        Assert.Equal(0.0158f, buffer[^1], 3);
        for (var i = 0; i < 6; i++)
            World.Frame(0.1f);
        Audio.Render(buffer);
        Audio.Render(buffer);
        Assert.Equal(0.005f, buffer[^1], 4);
        mixer.SetFloat("MusicVolume", 0);
        mixer.TransitionTo(mixer.FindSnapshot("default")!, 0);
    }

    [Theory]
    [InlineData(true, 0, 0.5f)]
    [InlineData(false, 0.5f, 0)]
    public void A_sound_shorter_than_a_buffer_goes_on_only_in_a_loop_which_rises_from_silence(bool loops, float begin, float end)
    {
        Audio.HasDevice = true;
        Play(Steady(0.001f), loops);
        World.Frame(0.01f);
        var buffer = new float[512];
        Audio.Render(buffer);
        Assert.Equal(begin, buffer[0], 3);
        Assert.Equal(end, buffer[^1], 2);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_player_ends_and_returns_to_the_start_with_a_device_and_without(bool device)
    {
        Audio.HasDevice = device;
        var once = Play(Steady(0.5f));
        var again = Play(Steady(0.5f), loop: true);
        World.Frame(0.1f);
        for (var i = 0; i < 6; i++)
        {
            // With a device, rendering moves the position: a tenth of a second for two channels.
            // Without one, the frame has to do it. Six rounds make 0.6 seconds, so the loop of 0.5
            // stands at 0.1.
            if (device)
                Audio.Render(new float[Audio.Rate / 10 * 2]);
            World.Frame(0.1f);
        }
        Assert.False(once.IsPlaying);
        Assert.Equal(0, once.Position);
        Assert.True(again.IsPlaying);
        Assert.Equal(0.1f, again.Position, 2);
    }

    [Fact]
    public void Among_too_many_sounds_the_important_ones_are_heard()
    {
        Audio.HasDevice = true;
        // These are silent and come first, so they take the places without adding to the output.
        // What is heard is the jingle alone.
        for (var i = 0; i < 60; i++)
            Play(Steady(5)).volume = 0;
        var jingle = Play(Steady(5));
        jingle.priority = 0;
        World.Frame(0.02f);
        var buffer = new float[64];
        Audio.Render(buffer);
        Assert.Equal(0.5f, buffer[0], 2);
        // It ends with its object.
        jingle.owner.Active = false;
        // No frame passes in between, so hiding the object must silence the player by itself.
        Audio.Render(buffer);
        Assert.Equal(0, buffer[0]);
    }

    [Fact]
    public void A_new_mix_begins_at_the_present_volume()
    {
        Audio.HasDevice = true;
        Play(Steady(10));
        float Volume(float seconds)
        {
            for (var i = 0; i < seconds * 10; i++)
                World.Frame(0.1f);
            var buffer = new float[64];
            Audio.Render(buffer);
            Audio.Render(buffer);
            return buffer[^1];
        }
        mixer.TransitionTo(mixer.FindSnapshot("quiet")!, 1);
        var half = Volume(0.5f);
        mixer.TransitionTo(mixer.FindSnapshot("default")!, 1);
        Assert.InRange(half, 0.1f, 0.2f);
        // From -10 decibels a tenth of the way back to 0 gives -9, about 1.12 times as loud.
        // Starting again from either mix would leave this range.
        Assert.InRange(Volume(0.1f), half, half * 1.3f);
        mixer.TransitionTo(mixer.FindSnapshot("default")!, 0);
    }

    [Fact]
    public void Tracks_started_in_one_frame_stay_together()
    {
        Audio.HasDevice = true;
        var first = Play(Steady(5), loop: true);
        // No frame has passed since Play, so this must not move the first track, or it would stay
        // ahead of the second.
        Audio.Render(new float[1024]);
        var second = Play(Steady(5), loop: true);
        World.Frame(0.02f);
        Audio.Render(new float[1024]);
        Assert.Equal(first.Position, second.Position);
        Assert.True(first.Position > 0);
    }

    [Theory]
    [InlineData(0.05f, false, 0.05f, 0.05f)]
    [InlineData(8, false, 0.3f, 0.8f)]
    [InlineData(0.2f, true, 0, 0)]
    public void The_device_gets_loud_sounds_within_its_range_quiet_ones_unchanged_and_none_while_muted(
        float volume,
        bool isMuted,
        float least,
        float most
    )
    {
        Audio.HasDevice = true;
        var buffer = new float[Audio.Rate * 2];
        // What others have left in the limiter.
        for (var i = 0; i < 5; i++)
            Audio.Play(buffer);
        // Doubling makes up for the samples of 0.5, so the level before the limiter equals the
        // volume given.
        Play(Steady(10)).volume = volume * 2;
        Audio.IsMuted = isMuted;
        World.Frame(0.1f);
        Audio.Play(buffer);
        // Taken from the first second, where the loud sound sets in; the last sample of the next
        // one shows the settled level.
        var loudest = buffer.Max();
        Audio.Play(buffer);
        // Static, so it is put back before an assertion can end the test.
        Audio.IsMuted = false;
        Assert.InRange(buffer[^1], least - 0.001f, most + 0.001f);
        Assert.InRange(loudest, 0, 0.801f);
    }
}
