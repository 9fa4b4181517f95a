/*
 * Gives AudioClip a decoder that turns Ogg data into interleaved 16-bit samples through raylib;
 * DecodeAll only installs it.
 */
using Raylib_cs;
using Tarnwick.Engine;

namespace Tarnwick.Window;

/// Decodes sounds, which takes much memory. So it is switched on only where they are heard or recorded.
public static unsafe class SoundFiles
{
    public static void DecodeAll() => AudioClip.Decoder = Decode;

    static AudioClip Decode(string name, ReadOnlySpan<byte> ogg)
    {
        fixed (byte* data = ogg)
        fixed (byte* type = ".ogg\0"u8)
        {
            // Raylib picks its decoder by the file extension, a C string that must end in zero.
            var wave = Raylib.LoadWaveFromMemory((sbyte*)type, data, ogg.Length);
            if (wave.Data == null)
                throw new InvalidDataException($"The sound \"{name}\" cannot be read");
            try
            {
                // The copy below reads shorts, so other sample sizes are converted in place first.
                if (wave.SampleSize != 16)
                    Raylib.WaveFormat(&wave, (int)wave.SampleRate, 16, (int)wave.Channels);
                // SampleCount counts per channel: 1000 in stereo make 2000 shorts. ToArray copies
                // them before the wave is freed.
                return new(
                    name,
                    (int)wave.SampleRate,
                    (int)wave.Channels,
                    new ReadOnlySpan<short>(wave.Data, (int)(wave.SampleCount * wave.Channels)).ToArray()
                );
            }
            finally
            {
                Raylib.UnloadWave(wave);
            }
        }
    }
}
