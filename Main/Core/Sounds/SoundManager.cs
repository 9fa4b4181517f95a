/*
 * Plays short sounds and jingles and passes volumes to the mixer. UseMixer builds the pool of
 * sources on its first call, and later calls move the music and the jingle source to the new
 * mixer. The menu and battle methods wait for a loading clip, ask CanPlay, and let Play take a
 * source, which EndOfPlay puts back or destroys. A jingle sets jingleRunning, which holds back the
 * music's snapshots until EndJingle. The volume setters also save their values, which OnCreate
 * reads again.
 */
using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// Plays all sounds: short sounds from a pool of sources, jingles, and music. Applies the player's volumes.
public sealed partial class SoundManager : Manager<SoundManager>
{
    public enum SoundType
    {
        MENU,
        BATTLE,
        JINGLE,
    }

    /// <summary>
    /// The values are indexes into battleAudioPriorities, so both must keep the same order:
    /// INTERACTION is 1 and gets 32, BACKGROUND is 4 and gets 192.
    /// </summary>
    public enum AudioPriority
    {
        NONE,
        INTERACTION,
        EFFECT,
        ANIMATION,
        BACKGROUND,
    }

    /// The content's mixer, which replaces that of the start screen.
    readonly AssetReference audioMixerRef = new("mixer");
    readonly AudioMixer splashScreenAudioMixer = GameMixer.CreateForStart();
    /// <summary>
    /// How many idle sources are kept. It does not limit how many sounds play at once, since Play
    /// creates more when the pool is empty.
    /// </summary>
    public int audioPlayerCacheSize = 32;
    const float musicSnaphotTransitionTime = 1;
    const float popupSnaphotTransitionTime = 1;
    const float musicFadeoutTime = 1;
    const float preJingleFadeoutTime = 0.2f;
    const float postJingleFadeoutTime = 1;
    const string defaultSnapshotName = "Default";
    const string fadeoutSnapshotName = "Fadeout";

    /// By `AudioPriority`. If too many sounds play at once, those with the highest value are stopped first.
    readonly int[] battleAudioPriorities = [128, 32, 64, 96, 192];

    /// By `GenericButtonSfxEnum`.
    public MenuSound[] genericButtonAudioClips = [];

    readonly Queue<AudioSource> availableSources = [];
    readonly List<AudioSource> battleSoundsPlaying = [];
    AudioMixer? audioMixer;
    AudioGroup? menuSfxMixerGroup;
    AudioGroup? battleSfxMixerGroup;
    AudioGroup? jingleMixerGroup;
    AudioGroup? musicMixerGroup;
    List<AudioGroup> musicMixerGroups = [];
    AudioSource? jingleSource;
    Routine? jingleRoutine;
    /// <summary>
    /// True from PlayJingle to EndJingle, also while the music is still fading out.
    /// </summary>
    bool jingleRunning;
    /// <summary>
    /// True at first and again before each content update, so that the mixer is loaded once for
    /// each.
    /// </summary>
    bool shouldReloadMixer = true;

    public float MasterVolume { get; private set; } = 1;
    public float MusicVolume { get; private set; } = 0.5f;
    public float SfxVolume { get; private set; } = 0.5f;

    protected override void OnCreate()
    {
        base.OnCreate();
        // The present value serves as the default if nothing is saved. The mixer gets these
        // volumes later, in UseMixer.
        MasterVolume = Preferences.GetFloat("masterVolume", MasterVolume);
        MusicVolume = Preferences.GetFloat("musicVolume", MusicVolume);
        SfxVolume = Preferences.GetFloat("sfxVolume", SfxVolume);
    }

    protected override void OnStart()
    {
        var content = DLCManager.instance;
        content.OnDlcUpdateStartPreparation += ExpectMixer;
        content.OnDlcStepDownloadCompleted += OnContentArrived;
        content.OnDlcUpdateEnd += OnContentComplete;
    }

    protected override void OnPause(bool paused) => Audio.IsMuted = paused;

    void ExpectMixer() => shouldReloadMixer = true;

    /// <summary>
    /// Lets the mixer load as soon as its own part has arrived, without waiting for the end of the
    /// whole update.
    /// </summary>
    void OnContentArrived() => OnContentComplete(DLCManager.instance.IsTagDownloaded("audiomixer"));

    void OnContentComplete(bool success)
    {
        if (!shouldReloadMixer || !success || !Assets.IsKnown(audioMixerRef))
            return;
        // Cleared before loading, so that further content events do not start a second load. If
        // loading fails, the present mixer stays in use.
        shouldReloadMixer = false;
        var loading = Assets.Load<AudioMixer>(audioMixerRef);
        loading.Completed += () =>
        {
            if (loading.Result is { } mixer)
                UseMixer(mixer);
            else
                Log.Warning($"The mixer cannot be loaded: {loading.Error}");
            loading.Release();
        };
    }

    public void LoadStartingAudioMixer() => UseMixer(splashScreenAudioMixer);

    /// Sounds that are playing continue through the new mixer.
    public void UseMixer(AudioMixer mixer)
    {
        audioMixer = mixer;
        musicMixerGroup = mixer.FindGroups("Musics").FirstOrDefault();
        musicMixerGroups = [.. mixer.FindGroups("MusicTracks").Skip(1)];
        jingleMixerGroup = mixer.FindGroups("Jingles").FirstOrDefault();
        menuSfxMixerGroup = mixer.FindGroups("Menus SFX").FirstOrDefault();
        battleSfxMixerGroup = mixer.FindGroups("Battles SFX").FirstOrDefault();
        (defaultSnapshot, fadeoutSnapshot) = (mixer.FindSnapshot(defaultSnapshotName), mixer.FindSnapshot(fadeoutSnapshotName));
        // No jingle source means that this is the first mixer. No music can be playing then,
        // because Switch waits for a mixer. Later, groups and snapshots must be looked up again,
        // as the old ones belong to the previous mixer.
        if (jingleSource == null)
        {
            for (var i = 0; i < audioPlayerCacheSize; i++)
                Keep(NewPlayer("sound"));
            jingleSource = NewPlayer("jinglePlayer");
            jingleSource.priority = 0;
        }
        else
        {
            RouteMusic();
            currentMusicSnapshot = SnapshotOf(currentMusic);
            ApplySnapshot(0);
        }
        SetAudioSource(jingleSource, SoundType.JINGLE);
        // ApplyVolumes covers only music and sounds, so the master volume is set here.
        SetMasterVolume(MasterVolume);
        ApplyVolumes();
    }

    public void SetAudioSource(AudioSource source, SoundType type) =>
        source.group = type switch
        {
            SoundType.BATTLE => battleSfxMixerGroup,
            SoundType.JINGLE => jingleMixerGroup,
            _ => menuSfxMixerGroup,
        };

    AudioSource NewPlayer(string name)
    {
        var player = new AudioSource();
        // Each source sits on an object of its own, so that Keep can switch it off without
        // touching the others.
        owner.Add(new SceneObject(name, player));
        return player;
    }

    void Keep(AudioSource player)
    {
        player.owner.Active = false;
        availableSources.Enqueue(player);
    }

    public void SetMasterVolume(float volume) => SetVolume("Volume", "masterVolume", MasterVolume = volume);

    public void SetMusicVolume(float volume) => SetVolume("MusicVolume", "musicVolume", MusicVolume = volume);

    public void SetSfxVolume(float volume) => SetVolume("SfxVolume", "sfxVolume", SfxVolume = volume);

    /// <summary>
    /// Without a mixer the value is still saved, and UseMixer applies it later.
    /// </summary>
    void SetVolume(string parameter, string key, float volume)
    {
        audioMixer?.SetFloat(parameter, computeVolumeTrueValue(volume));
        Preferences.Set(key, volume);
    }

    /// Snapshots change the volumes of the groups; the player's volumes are applied on top.
    void ApplyVolumes()
    {
        SetMusicVolume(MusicVolume);
        SetSfxVolume(SfxVolume);
    }

    /// <summary>
    /// Turns a volume into decibels: 1 gives 0, 0.5 about -15, and 0.1 gives -50. Zero needs its
    /// own case because its logarithm is minus infinity.
    /// </summary>
    public static float computeVolumeTrueValue(float volume) => volume == 0 ? -80 : 50 * MathF.Log10(volume);

    public void SetBattleFxPitch(float pitch) => audioMixer?.SetFloat("BattleSfxPitch", pitch);

    public void PlayGenericButtonSound(GenericButtonSfxEnum sound)
    {
        // Before LoadButtons the array is empty and nothing sounds. Afterwards None, with the
        // value 9, meets the last entry, which has no clip, so CanPlay refuses it.
        if ((int)sound < genericButtonAudioClips.Length)
            PlayMenuSound(genericButtonAudioClips[(int)sound]);
    }

    public void PlayMenuSound(MenuSound? sound)
    {
        sound = sound?.Any;
        // A null sound makes the comparison false, so nothing happens. While the clip is loading
        // TryWait returns true and calls this method again later; after a failed load CanPlay
        // finds no clip.
        if (sound?.TryWait(() => PlayMenuSound(sound)) == false && sound.CanPlay())
            Play(sound, 0, SoundType.MENU);
    }

    public void PlayBattleSound(BattleAudio? sound)
    {
        if (sound?.clip == null)
            Log.Warning("A sound not set try to be player");
        else if (sound.CanPlay())
            battleSoundsPlaying.Add(Play(sound, battleAudioPriorities[(int)sound.priority], SoundType.BATTLE));
    }

    public void PlayBattleSound(BattleAudio? sound, float delay)
    {
        // The whole delay begins anew once the clip is there: with 0.3 s of loading and a delay of
        // 0.5 s, the sound comes after about 0.8 s.
        if (sound?.TryWait(() => PlayBattleSound(sound, delay)) == true)
            return;
        if (sound?.clip == null)
            Log.Warning("A sound not set try to be played");
        else if (delay <= 0)
            PlayBattleSound(sound);
        else
            Delay(() => PlayBattleSound(sound), delay);
    }

    AudioSource Play(MenuSound sound, int priority, SoundType type)
    {
        var player = availableSources.TryDequeue(out var idle) ? idle : NewPlayer("sound");
        player.owner.Active = true;
        // Set for each play, because a pooled source may last have served another type of sound or
        // an earlier mixer.
        SetAudioSource(player, type);
        player.priority = priority;
        player.clip = sound.clip;
        player.pitch = sound.GetRandomPitch();
        player.volume = sound.GetRandomVolume();
        player.Play();
        StartRoutine(EndOfPlay(player, sound));
        return player;
    }

    IEnumerator EndOfPlay(AudioSource player, MenuSound sound)
    {
        // Paired with StopSound below: CanPlay compares these counts with the limits of the sound.
        sound.PlaySound();
        while (player.IsPlaying)
            yield return null;
        // Does nothing for menu sounds, which are not in this list.
        battleSoundsPlaying.Remove(player);
        sound.StopSound();
        // With 40 sounds at once and a size of 32, eight sources are created in addition. The
        // first 32 to end go into the pool, and the last eight are destroyed.
        if (availableSources.Count < audioPlayerCacheSize)
            Keep(player);
        else
            player.owner.Destroy();
    }

    /// The music is silent while the jingle plays.
    public void PlayJingle(MenuSound? sound)
    {
        if (sound?.TryWait(() => PlayJingle(sound)) == true || sound?.clip == null || jingleSource == null)
            return;
        jingleSource.clip = sound.clip;
        jingleSource.pitch = sound.GetRandomPitch();
        jingleSource.volume = sound.GetRandomVolume();
        jingleSource.Play();
        // A jingle that starts during another takes over its source. The running routine then
        // waits for the new one too, and the music is not faded a second time.
        if (jingleRunning)
            return;
        jingleRunning = true;
        jingleRoutine = StartRoutine(JingleRoutine());
    }

    IEnumerator JingleRoutine()
    {
        TransitionTo(fadeoutSnapshot, preJingleFadeoutTime);
        // Even after a very short jingle the music stays away for at least this time.
        yield return Wait.RealSeconds(musicFadeoutTime);
        while (jingleSource!.IsPlaying)
            yield return null;
        EndJingle();
    }

    public void StopJingle()
    {
        if (!jingleRunning)
            return;
        jingleSource!.Stop();
        // Otherwise the routine would see the stopped source and end the jingle a second time.
        StopRoutine(jingleRoutine);
        EndJingle();
    }

    void EndJingle()
    {
        // Must come first, because ApplySnapshot does nothing while a jingle is running. If the
        // music is fading at this moment, StartNextMusic applies the snapshot instead.
        jingleRunning = false;
        ApplySnapshot(postJingleFadeoutTime);
    }
}
