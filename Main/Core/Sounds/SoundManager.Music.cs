/*
 * Takes a piece of music from the request to the players. PlayMusic hands it to Switch, which
 * waits for a mixer, changes only the mix, starts the piece at once, or lets FadeToNext silence
 * the old one first; StartNextMusic then puts the tracks on the players. While nextMusic is set a
 * fade is under way, and ApplySnapshot holds back. Pieces loaded by reference keep their handle in
 * loadedMusic until ReleaseMusic gives it back.
 */
using System.Collections;
using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// Music: all tracks of a piece play together. Changing between pieces with the same tracks only changes the mix.
public sealed partial class SoundManager
{
    readonly List<AudioSource> musicPlayers = [];
    AudioSnapshot? defaultSnapshot;
    AudioSnapshot? fadeoutSnapshot;

    /// The mix of the music, or of the popup that opened after it began.
    AudioSnapshot? currentMusicSnapshot;
    MusicConfig? currentMusic;
    MusicConfig? nextMusic;
    MusicConfig? waitingMusic;
    /// <summary>
    /// The reference asked for last: asking for it again does nothing, and a load that finishes
    /// late can tell that it was overtaken.
    /// </summary>
    AssetReference? currentLoadedMusic;
    readonly Dictionary<MusicConfig, AssetHandle<MusicConfig>> loadedMusic = [];

    public void PlayMusic(MusicConfigAssetReference? reference)
    {
        if (reference is not { IsSet: true } || ReferenceEquals(reference, currentLoadedMusic))
            return;
        currentLoadedMusic = reference;
        var loading = Assets.Load<MusicConfig>(reference);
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
                // One handle is kept per piece; if the piece is already held, the extra handle
                // goes back at once.
                if (!loadedMusic.TryAdd(music, loading))
                    loading.Release();
                Switch(music);
            }
        };
    }

    public void PlayMusic(MusicConfig music)
    {
        currentLoadedMusic = null;
        Switch(music);
    }

    void Switch(MusicConfig music)
    {
        if (audioMixer == null)
        {
            // One routine is enough: it reads waitingMusic when the mixer is there, so the last
            // request wins.
            var isWaiting = waitingMusic != null;
            waitingMusic = music;
            if (!isWaiting)
                StartRoutine(PlayOnceThereIsAMixer());
            return;
        }
        // A running fade ends with `nextMusic`, or with the current music if that is null.
        if (nextMusic != null && nextMusic != music)
            ReleaseMusic(nextMusic);
        if (currentMusic != null && currentMusic.HasSameTracks(music))
        {
            // Leaves a running fade without a target, and must come before the mix is restored,
            // because ApplySnapshot does nothing while this is set.
            nextMusic = null;
            if (currentMusic != music)
                ReleaseMusic(currentMusic);
            currentMusic = music;
            RestoreCurrentMusicSnapshot();
        }
        else if (currentMusic == null)
        {
            nextMusic = music;
            StartNextMusic();
        }
        else
        {
            // A fade that already has a target just gets a new one: if A plays, B is asked for at
            // 0 s and C at 0.5 s, C starts at 1 s.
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
    }

    void StartNextMusic()
    {
        if (currentMusic != null && currentMusic != nextMusic)
            ReleaseMusic(currentMusic);
        (currentMusic, nextMusic) = (nextMusic, null);
        var tracks = currentMusic?.tracks ?? [];
        while (musicPlayers.Count < tracks.Length)
        {
            var player = NewPlayer($"musicPlayer {musicPlayers.Count}");
            player.priority = 0;
            player.loop = true;
            musicPlayers.Add(player);
        }
        RouteMusic();
        for (var i = 0; i < musicPlayers.Count; i++)
        {
            musicPlayers[i].Stop();
            // Players without a track also let go of their last one, which takes up to 13 MB.
            musicPlayers[i].clip = tracks.ElementAtOrDefault(i);
            musicPlayers[i].Play();
        }
        // nextMusic is null by now, so the snapshot applies at once and lifts the fade-out, unless
        // a jingle is running.
        currentMusicSnapshot = SnapshotOf(currentMusic);
        ApplySnapshot(0);
    }

    /// <summary>
    /// Player i uses track group i, and players beyond the last group share it: with four groups,
    /// the fifth and sixth player both use the fourth.
    /// </summary>
    void RouteMusic()
    {
        for (var i = 0; i < musicPlayers.Count; i++)
            musicPlayers[i].group =
                musicMixerGroups.Count == 0 ? musicMixerGroup : musicMixerGroups[Math.Min(i, musicMixerGroups.Count - 1)];
    }

    void ReleaseMusic(MusicConfig music)
    {
        // A piece without an entry is left alone, so a second call for the same piece releases
        // nothing.
        if (music.shouldReleaseOnSwitch && loadedMusic.Remove(music, out var handle))
            handle.Release();
    }

    /// <summary>
    /// Falls back to the default snapshot if the mixer lacks the name. If that is missing too the
    /// result is null, and TransitionTo leaves the mix as it is.
    /// </summary>
    AudioSnapshot? SnapshotOf(MusicConfig? music) => audioMixer?.FindSnapshot(music?.snapshotConfigName ?? "") ?? defaultSnapshot;

    void TransitionTo(AudioSnapshot? snapshot, float seconds)
    {
        if (snapshot == null)
            return;
        audioMixer?.TransitionTo(snapshot, seconds);
        ApplyVolumes();
    }

    /// During a jingle the snapshot waits until that has ended. While the music fades, the next piece brings its own.
    void ApplySnapshot(float seconds)
    {
        if (!jingleRunning && nextMusic == null)
            TransitionTo(currentMusicSnapshot, seconds);
    }

    /// Sets a snapshot for an open popup.
    public void SetPopupMusicSnapshot(string name)
    {
        if (audioMixer?.FindSnapshot(name) is not { } snapshot)
            return;
        // Stored even when ApplySnapshot holds back, so that the end of a jingle brings it up.
        currentMusicSnapshot = snapshot;
        ApplySnapshot(popupSnaphotTransitionTime);
    }

    public void RestoreCurrentMusicSnapshot()
    {
        currentMusicSnapshot = SnapshotOf(currentMusic);
        ApplySnapshot(musicSnaphotTransitionTime);
    }
}
