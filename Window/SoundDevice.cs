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
        SoundFiles.DecodeAll();
        return new();
    }

    /// Linux drivers print many errors when there is no sound device, so they are not asked in that case.
    static bool HasLoudspeakers =>
        !OperatingSystem.IsLinux()
        || Directory.Exists("/proc/asound/card0")
        || Environment.GetEnvironmentVariable("PULSE_SERVER") != null
        || File.Exists(Path.Combine(Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") ?? "/run/user/0", "pulse/native"));

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Fill(void* buffer, uint frames) => Audio.Play(new Span<float>(buffer, (int)frames * 2));

    public void Dispose()
    {
        Audio.HasDevice = false;
        Raylib.UnloadAudioStream(stream);
        Raylib.CloseAudioDevice();
    }
}
