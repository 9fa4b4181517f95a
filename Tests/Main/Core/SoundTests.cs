/*
 * Drives SoundManager with a small hand-built AudioMixer and checks volumes, limits on equal
 * sounds, fades between pieces, jingles, window mixes and sounds that load late. xUnit builds a
 * new instance for every test, so the constructor gives each one a fresh manager below root. A
 * typical test hands over the mixer with UseMixer, starts something, lets game time go by with
 * Pass, and then reads which AudioSources play or how many decibels a mixer group has.
 * Preferences, Assets and BattleSounds are static and outlive a test; the two tests that register
 * a loader therefore end with Assets.Use(null).
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Tests.Client;
using Xunit;

namespace Tarnwick.Tests.Main.Core;

public sealed class SoundTests : CoreFixture
{
    /// <summary>
    /// The cache size of 2 is no ceiling on what sounds at once: the test of the group attack
    /// expects three sources to play together.
    /// </summary>
    readonly SoundManager sounds = new() { audioPlayerCacheSize = 2 };

    /// <summary>
    /// The snapshots at the end map group names to decibels. Fadeout takes Musics to -80 and Window
    /// takes it to -6, while Default names no group and leaves it at 0; the tests tell by these
    /// numbers which snapshot is in force.
    /// </summary>
    readonly AudioMixer mixer = new(
        new(
            "Master",
            new("Musics", new AudioGroup("MusicTracks", new AudioGroup("One"), new AudioGroup("Two"))) { volumeParameter = "MusicVolume" },
            new("Jingles"),
            new("Sounds", new("Menus SFX"), new AudioGroup("Battles SFX") { pitchParameter = "BattleSfxPitch" })
            {
                volumeParameter = "SfxVolume",
            }
        )
        {
            // Master reaches the groups below it through their Gain, so one change here shows in
            // both Musics and Sounds.
            volumeParameter = "Volume",
        },
        [
            new("Default", new Dictionary<string, float>()),
            new("Fadeout", new Dictionary<string, float> { ["Musics"] = -80 }),
            new("Window", new Dictionary<string, float> { ["Musics"] = -6 }),
        ]
    );

    public SoundTests()
    {
        Preferences.Close();
        root.Add(new DLCManager());
        root.Add(sounds);
    }

    /// <summary>
    /// Only name and length matter to the tests, so the samples stay zero. At 100 samples a second
    /// a clip of 0.5 s has 50 samples and one of 60 s has 6000.
    /// </summary>
    static AudioClip Clip(string name, float seconds) => new(name, 100, 1, new short[(int)(seconds * 100)]);

    /// <summary>
    /// Clips of the music players that are running, in the order of the manager's children. A piece
    /// that is fading out still counts, which lets the tests see when the old one really stops.
    /// </summary>
    AudioClip?[] Music =>
        [
            .. sounds
                .owner.Children.Where(c => c.name.StartsWith("musicPlayer"))
                .Select(c => c.Get<AudioSource>()!)
                .Where(s => s.IsPlaying)
                .Select(s => s.clip),
        ];

    /// <summary>
    /// The points fit 50 * log10(volume): 0.1 gives -50 and 1 gives 0. Zero has no logarithm and
    /// ends at the floor of -80.
    /// </summary>
    [Theory]
    [InlineData(0, -80)]
    [InlineData(0.1f, -50)]
    [InlineData(1, 0)]
    public void Volumes_are_decibels(float volume, float decibels) =>
        Assert.Equal(decibels, SoundManager.computeVolumeTrueValue(volume), 0.01f);

    [Fact]
    public void Each_volume_changes_its_own_sounds_and_is_saved()
    {
        sounds.UseMixer(mixer);
        (float, float) Decibels() => (Of("Musics"), Of("Sounds"));
        // Gain is a linear factor that includes the parents' share, so it is turned back into
        // decibels and rounded to hide the fraction.
        float Of(string group) => MathF.Round(20 * MathF.Log10(mixer.FindGroups(group)[0].Gain));
        sounds.SetMusicVolume(0.1f);
        sounds.SetSfxVolume(1);
        Assert.Equal((-50, 0), Decibels());
        // 50 * log10(0.4) is about -19.9, which is added to each group: -50 becomes -70 and 0
        // becomes -20.
        sounds.SetMasterVolume(0.4f);
        Assert.Equal((-70, -20), Decibels());
        // Volumes lists the keys in the order master, music, effects. The saved values are the
        // plain 0 to 1 settings, not decibels.
        Assert.Equal([0.4f, 0.1f, 1], UserHelper.Volumes.Select(v => Preferences.GetFloat(v)));
    }

    [Fact]
    public void A_sound_plays_at_most_twice_at_once()
    {
        sounds.UseMixer(mixer);
        var click = new MenuSound { clip = Clip("click", 0.5f) };
        sounds.PlayMenuSound(click);
        sounds.PlayMenuSound(click);
        Assert.False(click.CanPlay());
        // 0.6 s outlasts the clip of 0.5 s, so both plays have ended and the sound may start
        // again.
        Pass(0.6f);
        Assert.True(click.CanPlay());
    }

    [Fact]
    public void Music_waits_for_a_mixer_fades_over_and_keeps_running_when_only_the_mix_differs()
    {
        AudioClip strings = Clip("strings", 60),
            drums = Clip("drums", 60),
            flute = Clip("flute", 60);
        sounds.PlayMusic(new MusicConfig { tracks = [strings, drums] });
        Pass(0.1f);
        // Without a mixer nothing sounds, but the request is kept: UseMixer alone starts it, with
        // no second call of PlayMusic.
        Assert.Empty(Music);
        sounds.UseMixer(mixer);
        Pass(0.1f);
        Assert.Equal([strings, drums], Music);

        var player = sounds.owner.Children.First(c => c.name == "musicPlayer 0").Get<AudioSource>()!;
        sounds.PlayMusic(new MusicConfig { tracks = [strings, drums], snapshotConfigName = "Fadeout" });
        Pass(1.5f);
        // The place is about 1.6 s, made of 0.1 s before the second call and 1.5 s after it. Had
        // the same tracks been started again, it could not have passed 1.5 s.
        Assert.True(player.Position > 1.5f);

        sounds.PlayMusic(new MusicConfig { tracks = [flute] });
        // The new piece waits for the old one to fade. After 0.5 s only the old tracks run, and
        // after 1.2 s in all only the flute does.
        Pass(0.5f);
        Assert.Equal([strings, drums], Music);
        Pass(0.7f);
        Assert.Equal([flute], Music);
    }

    [Fact]
    public void Music_goes_on_through_the_mixer_of_the_content()
    {
        sounds.LoadStartingAudioMixer();
        sounds.PlayMusic(new MusicConfig { tracks = [Clip("strings", 60)], snapshotConfigName = "Calm" });
        Pass(0.5f);
        var player = sounds.owner.Children.First(c => c.name == "musicPlayer 0").Get<AudioSource>()!;
        var arrived = GameMixer.Read("""{ "Default": {}, "Calm": { "Track1": -14 } }"""u8.ToArray());
        sounds.UseMixer(arrived);
        // The running source is moved to a group of the new mixer. Its position shows that the
        // clip went on, as a restart would stand near 0.
        Assert.Contains(player.group, arrived.FindGroups("Track1"));
        Assert.True(player.Position > 0.3f);
    }

    [Fact]
    public void A_piece_is_repeated_and_begins_anew_when_it_comes_back()
    {
        sounds.UseMixer(mixer);
        var home = new MusicConfig { tracks = [Clip("strings", 6), Clip("drums", 6)] };
        // Checks all music players, so the tracks of one piece must also keep step with each
        // other.
        void IsAt(float place) =>
            Assert.All(sounds.owner.Children.Where(c => c.name.StartsWith("musicPlayer")), c =>
                Assert.Equal(place, c.Get<AudioSource>()!.Position, 0.3f)
            );
        sounds.PlayMusic(home);
        // The clips last 6 s, so 9 s of playing end at 3 s of the second round.
        Pass(9);
        IsAt(3);
        sounds.PlayMusic(new MusicConfig { tracks = [Clip("battle", 60)] });
        Pass(5);
        sounds.PlayMusic(home);
        // The battle music needs about a second to fade, so the returning piece has only just
        // begun. Had its place been remembered, it would stand beyond 3 s.
        Pass(1.1f);
        IsAt(0);
    }

    [Fact]
    public void A_new_piece_begins_in_its_own_mix_although_a_window_has_opened()
    {
        sounds.UseMixer(mixer);
        sounds.PlayMusic(new MusicConfig { tracks = [Clip("calm", 60)] });
        sounds.PlayMusic(new MusicConfig { tracks = [Clip("market", 60)] });
        Pass(0.5f);
        sounds.SetPopupMusicSnapshot("Window");
        // The old piece goes on fading.
        Pass(0.3f);
        // 0.8 s into the change the old piece must still sink. If the window's mix took hold now,
        // the group would head for -6 instead.
        Assert.True(mixer.FindGroups("Musics")[0].decibels < -50);
        Pass(0.5f);
        // The new piece has started at 0 dB, the level of its own mix, and not at the window's -6.
        Assert.Equal(("market", 0), (Assert.Single(Music)!.Name, mixer.FindGroups("Musics")[0].decibels));
    }

    [Fact]
    public void The_music_makes_room_for_a_jingle_at_any_volume()
    {
        sounds.UseMixer(mixer);
        sounds.PlayMusic(new MusicConfig { tracks = [Clip("calm", 60)] });
        // The jingle is silent at this volume, yet it must still push the music down to -80.
        sounds.SetSfxVolume(0);
        sounds.PlayJingle(new() { clip = Clip("victory", 5) });
        Pass(1);
        Assert.Equal(-80, mixer.FindGroups("Musics")[0].decibels);
    }

    [Fact]
    public void The_blows_of_a_group_attack_are_heard_together_each_recording_at_most_twice()
    {
        sounds.UseMixer(mixer);
        BattleAudio first = new() { clip = Clip("hit-1", 0.5f) },
            second = new() { clip = Clip("hit-2", 0.5f) };
        // The third play of the first sound is dropped because two are running; the second sound
        // has its own count and is not held back.
        foreach (var sound in new[] { first, first, second, first })
            sounds.PlayBattleSound(sound);
        var heard = sounds.owner.Children.Select(c => c.Get<AudioSource>()).Where(s => s!.IsPlaying).Select(s => s!.clip!.Name);
        Assert.Equal(["hit-1", "hit-1", "hit-2"], heard.Order());
    }

    [Fact]
    public void Music_stays_quiet_until_a_jingle_has_ended()
    {
        sounds.UseMixer(mixer);
        sounds.PlayMusic(new MusicConfig { tracks = [Clip("calm", 60)] });
        Pass(0.1f);
        sounds.PlayJingle(new() { clip = Clip("victory", 2) });
        Pass(0.5f);
        // As after a popup with a mix of its own.
        sounds.RestoreCurrentMusicSnapshot();
        // The jingle of 2 s is now 1.5 s old, so the restored snapshot must not have raised the
        // music yet. The 3 s that follow leave time for its end and the fade back.
        Pass(1);
        var music = mixer.FindGroups("Musics")[0];
        Assert.Equal(-80, music.decibels);
        Pass(3);
        Assert.Equal(0, music.decibels);

        // Who closes the window of a victory does not wait for the end of its jingle.
        sounds.PlayJingle(new() { clip = Clip("victory", 60) });
        Pass(1.5f);
        Assert.Equal(-80, music.decibels);
        sounds.StopJingle();
        Pass(1.5f);
        Assert.Equal(0, music.decibels);
    }

    [Fact]
    public void A_window_with_a_mix_of_its_own_leaves_the_music_as_it_was()
    {
        sounds.UseMixer(mixer);
        sounds.PlayMusic(new MusicConfig { tracks = [Clip("calm", 60)] });
        var music = mixer.FindGroups("Musics")[0];
        sounds.SetPopupMusicSnapshot("Fadeout");
        Pass(1.5f);
        Assert.Equal(-80, music.decibels);
        // Goes back to the mix of the running piece. Its config names no snapshot, and the level
        // returns to 0.
        sounds.RestoreCurrentMusicSnapshot();
        Pass(1.5f);
        Assert.Equal(0, music.decibels);
    }

    [Fact]
    public void A_button_and_the_window_that_it_opens_are_both_heard()
    {
        sounds.UseMixer(mixer);
        // One clip for each enum value, in the order of the values and named after them, so a
        // wrong pairing would show in the names below.
        sounds.genericButtonAudioClips =
        [
            .. Enum.GetValues<GenericButtonSfxEnum>().Select(s => new MenuSound { clip = Clip($"{s}", 0.1f) }),
        ];
        sounds.PlayGenericButtonSound(GenericButtonSfxEnum.PopupOpening);
        sounds.PlayGenericButtonSound(GenericButtonSfxEnum.Select);
        var heard = sounds.owner.Children.Select(c => c.Get<AudioSource>()).Where(s => s is { IsPlaying: true }).Select(s => s!.clip!.Name);
        Assert.Equal(["PopupOpening", "Select"], heard);
    }

    [Fact]
    public void A_sound_that_is_still_loading_plays_when_it_is_there()
    {
        sounds.UseMixer(mixer);
        Publish(["sounds/bell"]);
        // The clip lasts 5 s so that it is still playing when the loop below looks.
        Assets.Register(source => Clip(source.Key, 5));
        // Play takes the short name, while the asset's key carries the prefix "sounds/". It
        // returns before the clip is there.
        SoundAssets.Play("bell");
        bool IsPlaying() => sounds.owner.Children.Any(c => c.Get<AudioSource>() is { IsPlaying: true, clip.Name: "sounds/bell" });
        Assert.False(IsPlaying());
        Settles(IsPlaying);
        Assets.Use(null);
    }

    [Fact]
    public void New_content_brings_new_sounds_for_battles()
    {
        var made = "old";
        // The loader captures the variable and not its value, so it names a clip after whatever
        // made holds when the load runs.
        Assets.Register(_ => Clip(made, 1));
        void Hears(string name)
        {
            // The assignment inside the argument list happens before Publish is called, so a load
            // begun by it already sees the new name.
            Publish(["sounds/gong"], made = name);
            BattleSounds.Renew();
            Settles(() => BattleSounds.First("gong")?.clip?.Name == name);
        }
        Hears("old");
        Hears("new");
        Assets.Use(null);
    }

    [Fact]
    public void Asking_for_the_present_music_again_during_a_fade_keeps_it()
    {
        var calm = new MusicConfig { tracks = [Clip("calm", 60)] };
        sounds.UseMixer(mixer);
        sounds.PlayMusic(calm);
        sounds.PlayMusic(new MusicConfig { tracks = [Clip("wild", 60)] });
        // No time passes between these calls. Asking for calm again cancels the pending change to
        // wild, and calm is the one piece left after the fade.
        sounds.PlayMusic(calm);
        Pass(2.5f);
        Assert.Equal("calm", Assert.Single(Music)!.Name);

        // Of several others the last one comes.
        foreach (var name in new[] { "wild", "merry", "sad" })
            sounds.PlayMusic(new MusicConfig { tracks = [Clip(name, 60)] });
        Pass(2.5f);
        Assert.Equal("sad", Assert.Single(Music)!.Name);
    }

    [Fact]
    public void The_volumes_are_the_same_after_a_restart()
    {
        sounds.UseMixer(mixer);
        sounds.SetMasterVolume(0.2f);
        sounds.SetMusicVolume(0.3f);
        sounds.SetSfxVolume(0.4f);
        // A second manager stands for the restarted game. It is handed no volumes, so it must read
        // the saved ones; the short Pass lets it start.
        var next = new SoundManager();
        root.Add(new SceneObject("Next start", next));
        Pass(0.1f);
        Assert.Equal((0.2f, 0.3f, 0.4f), (next.MasterVolume, next.MusicVolume, next.SfxVolume));
    }
}
