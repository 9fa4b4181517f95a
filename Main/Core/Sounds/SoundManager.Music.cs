using System.Collections;
using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// Music: all tracks of a piece play together. Changing between pieces with the same tracks only changes the mix.
public sealed partial class SoundManager
{
    readonly List<AudioSource> musicPlayers = [];
    AudioSnapshot? defaultSnapshot;
    AudioSnapshot? fadeoutSnapshot;

    /// The snapshot of the open popup; empty if there is none.
    string popupSnapshotName = "";

    /// By the name of a piece's first track: where it was left, in seconds.
    readonly Dictionary<string, float> places = [];
    const string other = "/other";
    bool isOthersTurn;
    MusicConfig? currentMusic;
    MusicConfig? nextMusic;
    MusicConfig? waitingMusic;
    AssetReference? currentLoadedMusic;
    readonly Dictionary<MusicConfig, AssetHandle<MusicConfig>> loadedMusic = [];

    public void PlayMusic(MusicConfigAssetReference? reference)
    {
        if (reference is not { IsSet: true } || ReferenceEquals(reference, currentLoadedMusic))
            return;
        (currentLoadedMusic, popupSnapshotName) = (reference, "");
        Load(reference);
    }

    void Load(AssetReference reference)
    {
        var loading = Assets.Load<MusicConfig>(PieceOf(reference));
        loading.Completed += () =>
        {
            if (loading.Result is not { } music)
            {
                Log.Warning($"The music \"{reference}\" cannot be loaded: {loading.Error}");
                // Allows another attempt.
                if (ReferenceEquals(currentLoadedMusic, reference))
                    currentLoadedMusic = null;
            }
            else if (!ReferenceEquals(currentLoadedMusic, reference))
                loading.Release();
            else
            {
                music.shouldReleaseOnSwitch = true;
                if (!loadedMusic.TryAdd(music, loading))
                    loading.Release();
                Switch(music);
            }
        };
    }

    /// Some pieces have another one with which they take turns.
    string PieceOf(AssetReference music) => isOthersTurn && Assets.IsKnown(music.Key + other) ? music.Key + other : music.Key;

    /// Near the end of a piece the other one is loaded, and then fades in.
    protected override void OnFrame()
    {
        if (
            currentMusic is not { tracks: [var track, ..] }
            || track.Seconds - musicPlayers[0].Position > musicFadeoutTime
            || currentLoadedMusic is not { } wanted
            || currentMusic.name != PieceOf(wanted)
            || !Assets.IsKnown(wanted.Key + other)
        )
            return;
        isOthersTurn = !isOthersTurn;
        Load(wanted);
        // On a slow machine that takes longer than the rest of the piece, which must not begin anew.
        musicPlayers.ForEach(p => p.loop = false);
    }

    public void PlayMusic(MusicConfig music)
    {
        (currentLoadedMusic, popupSnapshotName) = (null, "");
        Switch(music);
    }

    void Switch(MusicConfig music)
    {
        if (audioMixer == null)
        {
            var isWaiting = waitingMusic != null;
            waitingMusic = music;
            if (!isWaiting)
                StartRoutine(PlayOnceThereIsAMixer());
            return;
        }
        // A running fade continues with `nextMusic` when it ends, or keeps the current music if that is null.
        if (nextMusic != null && nextMusic != music)
            ReleaseMusic(nextMusic);
        if (currentMusic != null && currentMusic.HasSameTracks(music))
        {
            nextMusic = null;
            if (currentMusic != music)
                ReleaseMusic(currentMusic);
            currentMusic = music;
            ApplySnapshot(musicSnaphotTransitionTime);
        }
        else if (currentMusic == null)
        {
            nextMusic = music;
            StartNextMusic();
        }
        else
        {
            if (nextMusic == null)
                StartRoutine(FadeToNext());
            nextMusic = music;
        }
    }

    IEnumerator PlayOnceThereIsAMixer()
    {
        while (audioMixer == null)
            yield return null;
        var music = waitingMusic!;
        waitingMusic = null;
        Switch(music);
    }

    IEnumerator FadeToNext()
    {
        TransitionTo(fadeoutSnapshot, musicFadeoutTime);
        yield return Wait.RealSeconds(musicFadeoutTime);
        if (nextMusic != null)
            StartNextMusic();
        else
            ApplySnapshot(musicSnaphotTransitionTime);
    }

    void StartNextMusic()
    {
        if (currentMusic is { tracks: [var left, ..] })
            places[left.Name] = left.Seconds - musicPlayers[0].Position > musicFadeoutTime ? musicPlayers[0].Position : 0;
        if (currentMusic != null && currentMusic != nextMusic)
            ReleaseMusic(currentMusic);
        (currentMusic, nextMusic) = (nextMusic, null);
        var tracks = currentMusic?.tracks ?? [];
        var place = currentMusic is { goesOn: true } ? places.GetValueOrDefault(tracks[0].Name) : 0;
        while (musicPlayers.Count < tracks.Length)
        {
            var player = NewPlayer($"musicPlayer {musicPlayers.Count}");
            player.priority = 0;
            musicPlayers.Add(player);
        }
        RouteMusic();
        for (var i = 0; i < musicPlayers.Count; i++)
        {
            musicPlayers[i].Stop();
            // Players without a track also let go of their last one, which takes up to 13 MB.
            musicPlayers[i].clip = tracks.ElementAtOrDefault(i);
            musicPlayers[i].loop = true;
            musicPlayers[i].Play();
            musicPlayers[i].Position = place;
        }
        // In the middle of a piece the music rises from the silence of the fade.
        ApplySnapshot(place > 0 ? musicReturnTime : 0);
    }

    void RouteMusic()
    {
        for (var i = 0; i < musicPlayers.Count; i++)
            musicPlayers[i].group =
                musicMixerGroups.Count == 0 ? musicMixerGroup : musicMixerGroups[Math.Min(i, musicMixerGroups.Count - 1)];
    }

    void ReleaseMusic(MusicConfig music)
    {
        if (music.shouldReleaseOnSwitch && loadedMusic.Remove(music, out var handle))
            handle.Release();
    }

    AudioSnapshot? SnapshotOf(MusicConfig? music) => audioMixer?.FindSnapshot(music?.snapshotConfigName ?? "") ?? defaultSnapshot;

    void TransitionTo(AudioSnapshot? snapshot, float seconds)
    {
        if (snapshot == null)
            return;
        audioMixer?.TransitionTo(snapshot, seconds);
        ApplyVolumes();
    }

    /// The mix of the open popup, or else that of the music.
    AudioSnapshot? currentMusicSnapshot => audioMixer?.FindSnapshot(popupSnapshotName) ?? SnapshotOf(currentMusic);

    /// During a jingle or a fade the snapshot waits until those have ended.
    void ApplySnapshot(float seconds)
    {
        if (!jingleRunning && nextMusic == null)
            TransitionTo(currentMusicSnapshot, seconds);
    }

    /// Sets a snapshot for an open popup.
    public void SetPopupMusicSnapshot(string name)
    {
        if (name.Length == 0 || audioMixer?.FindSnapshot(name) == null)
            return;
        popupSnapshotName = name;
        ApplySnapshot(popupSnaphotTransitionTime);
    }

    public void RestoreCurrentMusicSnapshot()
    {
        popupSnapshotName = "";
        ApplySnapshot(musicSnaphotTransitionTime);
    }
}
