using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;
using Tarnwick.Engine;

namespace Tarnwick.Window;

/// Plays the mixer's sound. Without a device the game runs silently.
sealed unsafe class SoundDevice : IDisposable
{
    /// A device that has read nothing for so many milliseconds was unplugged. From then on another one is looked for after each such pause.
    const int Patience = 2000;

    static long lastRead;
    AudioStream stream;
    Task closing = Task.CompletedTask;

    public static SoundDevice? Open()
    {
        var device = new SoundDevice();
        if (!device.Start())
            return null;
        SoundFiles.DecodeAll();
        return device;
    }

    bool Start()
    {
        lastRead = Environment.TickCount64;
        if (!HasLoudspeakers)
            return false;
        Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady())
            return false;
        Raylib.SetAudioStreamBufferSizeDefault(1024);
        stream = Raylib.LoadAudioStream(Audio.Rate, 32, 2);
        Raylib.SetAudioStreamCallback(stream, &Fill);
        Raylib.PlayAudioStream(stream);
        return Audio.HasDevice = true;
    }

    /// Called once a frame.
    public void ReplaceWhenUnplugged()
    {
        if (Environment.TickCount64 - Volatile.Read(ref lastRead) < Patience || !closing.IsCompleted)
            return;
        if (Audio.HasDevice)
            Close();
        else
            Start();
    }

    /// In the background, because it waits for an answer, and a sound server that has crashed gives none.
    void Close()
    {
        Audio.HasDevice = false;
        closing = Task.Run(() =>
        {
            Raylib.UnloadAudioStream(stream);
            Raylib.CloseAudioDevice();
        });
    }

    /// Linux drivers print many errors when there is no sound device, so they are not asked in that case.
    static bool HasLoudspeakers =>
        !OperatingSystem.IsLinux()
        || Directory.Exists("/proc/asound") && Directory.EnumerateDirectories("/proc/asound", "card*").Any()
        || Environment.GetEnvironmentVariable("PULSE_SERVER") != null
        || File.Exists(Path.Combine(Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") ?? "/run/user/0", "pulse/native"));

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Fill(void* buffer, uint frames)
    {
        Volatile.Write(ref lastRead, Environment.TickCount64);
        Audio.Play(new Span<float>(buffer, (int)frames * 2));
    }

    public void Dispose()
    {
        if (Audio.HasDevice)
            Close();
        closing.Wait(Patience);
    }
}
