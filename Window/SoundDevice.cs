using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;
using Tarnwick.Engine;

namespace Tarnwick.Window;

/// Plays the mixer's sound. Without a device the game runs silently.
sealed unsafe class SoundDevice : IDisposable
{
    readonly AudioStream stream;

    SoundDevice()
    {
        Raylib.SetAudioStreamBufferSizeDefault(1024);
        stream = Raylib.LoadAudioStream(Audio.Rate, 32, 2);
        Raylib.SetAudioStreamCallback(stream, &Fill);
        Raylib.PlayAudioStream(stream);
        Audio.HasDevice = true;
    }

    public static SoundDevice? Open()
    {
        if (!HasLoudspeakers)
            return null;
        Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady())
            return null;
        // Only set with a device, because decoded music takes much memory.
        AudioClip.Decoder = Decode;
        return new();
    }

    /// Linux drivers print many errors when there is no sound device, so they are not asked in that case.
    static bool HasLoudspeakers =>
        !OperatingSystem.IsLinux()
        || Directory.Exists("/proc/asound/card0")
        || Environment.GetEnvironmentVariable("PULSE_SERVER") != null
        || File.Exists(Path.Combine(Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") ?? "/run/user/0", "pulse/native"));

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Fill(void* buffer, uint frames) => Audio.Render(new Span<float>(buffer, (int)frames * 2));

    static AudioClip Decode(string name, ReadOnlySpan<byte> ogg)
    {
        fixed (byte* data = ogg)
        fixed (byte* type = ".ogg\0"u8)
        {
            var wave = Raylib.LoadWaveFromMemory((sbyte*)type, data, ogg.Length);
            if (wave.Data == null)
                throw new InvalidDataException($"The sound \"{name}\" cannot be read");
            try
            {
                if (wave.SampleSize != 16)
                    Raylib.WaveFormat(&wave, (int)wave.SampleRate, 16, (int)wave.Channels);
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

    public void Dispose()
    {
        Audio.HasDevice = false;
        Raylib.UnloadAudioStream(stream);
        Raylib.CloseAudioDevice();
    }
}
