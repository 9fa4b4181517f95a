/*
 * Times a call from the creation of its record to Process, which adds the duration to static
 * totals shared by all calls. NetworkConnection.Execute creates the record just before sending and
 * fills in sizes and text before it calls Process.
 */
using Tarnwick.Engine;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// Measures the duration of a call. The average of all calls shows the quality of the connection.
public sealed class NetworkDebugLog(ApiEndpoint endPoint)
{
    public readonly ApiEndpoint endPoint = endPoint;
    public double SendTime { get; set; } = Clock.FixedNow;
    public double CompletionTime { get; set; }
    public float SentSize { get; set; }
    public float ReceivedSize { get; set; }
    public string Response { get; set; } = "";
    /// <summary>
    /// Only meaningful once Process has set CompletionTime.
    /// </summary>
    public float Delta => (float)(CompletionTime - SendTime);

    public static float AverageCount { get; set; }
    public static float AverageSum { get; set; }
    public static NetworkDebugLog? Worst { get; set; }

    /// 0 before the first measurement.
    public static float AverageDelta => AverageCount == 0 ? 0 : AverageSum / AverageCount;

    public static void Process(NetworkDebugLog record)
    {
        record.CompletionTime = Clock.FixedNow;
        if (Worst == null || record.Delta > Worst.Delta)
            Worst = record;
        // Both limits are exclusive, and Worst ignores them. After calls of 2 and 4 seconds the
        // average is 3; with a maximum of 10, one of 12 seconds can become Worst but leaves the
        // average at 3.
        if (
            record.Delta <= NetworkHelper.instance.MinTresholdResponseTime
            || record.Delta >= NetworkHelper.instance.MaxTresholdResponseTime
        )
            return;
        AverageSum += record.Delta;
        AverageCount++;
    }
}
