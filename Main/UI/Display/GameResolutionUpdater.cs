using Tarnwick.Client;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

public enum PerfCategory
{
    LOW,
    HIGH,
}

/// A class of machines by processors and memory in megabytes. Each of the two that matches counts by its weight.
public sealed record DevicePerfCategory(
    PerfCategory perfCategory,
    (int From, int To) processorCount,
    (int From, int To) memorySize,
    int processorCountWeight = 1,
    int memorySizeWeight = 1
)
{
    public int GetValueOfDevice(int processors, int memory) =>
        (IsInRange(processors, processorCount) ? processorCountWeight : 0) + (IsInRange(memory, memorySize) ? memorySizeWeight : 0);

    static bool IsInRange(int value, (int From, int To) range) => value >= range.From && value <= range.To;
}

/// Sets the resolution and the full-screen mode, as the player chose.
public sealed class GameResolutionUpdater : Manager<GameResolutionUpdater>
{
    const int targetHeight = 720;

    /// The first one wins if two match equally well.
    readonly List<DevicePerfCategory> devicePerf =
    [
        new(PerfCategory.HIGH, (2, int.MaxValue), (2000, int.MaxValue)),
        new(PerfCategory.LOW, (0, 1), (0, 1999)),
    ];

    bool isFullScreenSaved;

    public bool IsSlow(int processors, int memory) =>
        devicePerf.MaxBy(c => c.GetValueOfDevice(processors, memory)) is { perfCategory: PerfCategory.LOW };

    public bool IsLowResActive() => Screen.MostLines > 0;

    protected override void OnStart()
    {
        var memory = GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20;
        var isSlow = IsSlow(Environment.ProcessorCount, (int)Math.Min(memory, int.MaxValue));
        // What the first start finds also holds for later ones.
        SetLowResMode(UserHelper.GetVideoResolution(isSlow));
        isFullScreenSaved = UserHelper.GetUserKeyIntValue(UserHelper.fullScreenKey) == 1;
        if (isFullScreenSaved)
            Screen.FullScreen = true;
    }

    /// The window has keys for full screen, which count like the setting.
    protected override void OnFrame()
    {
        if (Screen.FullScreen == isFullScreenSaved)
            return;
        isFullScreenSaved = Screen.FullScreen;
        UserHelper.SetUserKeyValue(UserHelper.fullScreenKey, isFullScreenSaved ? 1 : 0);
    }

    public void SetLowResMode(bool mode)
    {
        Screen.MostLines = mode ? targetHeight : 0;
        UserHelper.SetVideoResolution(mode);
    }
}
