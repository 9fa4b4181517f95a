/*
 * Pulls from Audio.Play, after each frame's animation, as many samples as the frame's unscaled
 * time is worth, and appends them to a WAV file of floats. The header is then rewritten in place,
 * so its sizes match the data so far. Start installs the recorder, and destroying it closes the
 * file.
 */
using System.Runtime.InteropServices;
using Tarnwick.Engine;

namespace Tarnwick.Tests.Play;

/// Takes the place of the sound device, and writes what it would have played into a WAV file.
sealed class Recorder : Component
{
    const int Channels = 2;
    const int HeaderSize = 44;

    /// Not buffered, so that the file is complete however the program ends.
    readonly FileStream file;
    /// <summary>
    /// Sample frames due but not yet written; between updates only a fraction below one remains. At
    /// a rate of 22050 and steps of 1/60 s, 367.5 are owed: 367 are written, then 368.
    /// </summary>
    double owed;

    Recorder(string path)
    {
        file = new(path, FileMode.Create, FileAccess.Write, FileShare.Read, bufferSize: 0);
        file.Write(new byte[HeaderSize]);
    }

    public static void Start(string path)
    {
        World.First<Recorder>()?.owner.DestroyNow();
        Audio.HasDevice = true;
        var recorder = new SceneObject("Recorder", new Recorder(path));
        Scenes.Active.Add(recorder);
        recorder.KeepAcrossScenes();
    }

    protected override void OnAfterAnimation()
    {
        owed += Clock.UnscaledStep * (double)Audio.Rate;
        var samples = new float[(int)owed * Channels];
        owed -= (int)owed;
        Audio.Play(samples);
        file.Write(MemoryMarshal.AsBytes(samples.AsSpan()));
        WriteHeader();
    }

    void WriteHeader()
    {
        const int floats = 3;
        var end = file.Position;
        using var header = new BinaryWriter(new MemoryStream(HeaderSize));
        header.Write("RIFF"u8);
        header.Write((int)end - 8);
        header.Write("WAVEfmt "u8);
        header.Write(16);
        header.Write((short)floats);
        header.Write((short)Channels);
        header.Write(Audio.Rate);
        header.Write(Audio.Rate * Channels * sizeof(float));
        header.Write((short)(Channels * sizeof(float)));
        header.Write((short)(8 * sizeof(float)));
        header.Write("data"u8);
        header.Write((int)end - HeaderSize);
        file.Position = 0;
        file.Write(((MemoryStream)header.BaseStream).ToArray());
        // Back to the end, or the next samples would overwrite the first ones.
        file.Position = end;
    }

    protected override void OnDestroy() => file.Dispose();
}
