using System.Buffers.Binary;

namespace Tarnwick.Engine;

/// A recorded sound. Without a decoder (no sound device, tests) only its length is known, which is all that the game's logic needs.
public sealed class AudioClip
{
    public AudioClip(string name, int rate, int channels, short[] samples)
    {
        Name = name;
        Rate = rate;
        Channels = channels;
        Samples = samples;
        Seconds = samples.Length / (float)channels / rate;
    }

    AudioClip(string name, float seconds)
    {
        Name = name;
        Seconds = seconds;
        Rate = 44100;
        Channels = 2;
    }

    public string Name { get; }
    public float Seconds { get; }
    public int Rate { get; }
    public int Channels { get; }
    internal short[]? Samples { get; }

    /// Decodes Ogg Vorbis files. Set by the window; called on any thread.
    public static Func<string, ReadOnlySpan<byte>, AudioClip>? Decoder { get; set; }

    /// Reads an Ogg Vorbis file. Long ones take a tenth of a second, so call it in the background.
    public static AudioClip Read(string name, ReadOnlySpan<byte> ogg) => Decoder?.Invoke(name, ogg) ?? new(name, Length(name, ogg));

    /// The last page of the file has the number of samples, the first one the rate.
    static float Length(string name, ReadOnlySpan<byte> ogg)
    {
        var first = ogg.IndexOf("\u0001vorbis"u8);
        var last = ogg.LastIndexOf("OggS"u8);
        if (first < 0 || last < 0 || first + 16 > ogg.Length || last + 14 > ogg.Length)
            throw new InvalidDataException($"The sound \"{name}\" is no Ogg Vorbis file");
        var rate = BinaryPrimitives.ReadInt32LittleEndian(ogg[(first + 12)..]);
        var samples = BinaryPrimitives.ReadInt64LittleEndian(ogg[(last + 6)..]);
        return rate > 0 ? samples / (float)rate : 0;
    }
}
