/*
 * Shows the average and the longest duration of server calls, rewritten by a repeating call that
 * runs from Enable to Disable.
 */
using System.Globalization;
using Tarnwick.Client;
using Tarnwick.Engine;

namespace Tarnwick.Main.Developer;

/// The duration of calls to the server.
public sealed class NetworkDebugWindow : Component, IDebugWindow
{
    public readonly Label textMesh = DebugMenu.Words("");

    public void Enable()
    {
        // Fills the label at once instead of waiting for the first repetition.
        Write();
        Repeat(Write, 1, 1);
    }

    public void Disable() => Cancel(Write);

    /// <summary>
    /// Deltas are in seconds: 0.25 is shown as 250 ms.
    /// </summary>
    void Write() =>
        textMesh.text = NetworkDebugLog.Worst is { } worst
            ? string.Create(
                CultureInfo.InvariantCulture,
                $"Calls: {NetworkDebugLog.AverageDelta * 1000:0} ms; at most {worst.Delta * 1000:0} ms, {worst.endPoint}"
            )
            : "Calls: none yet";
}
