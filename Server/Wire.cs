using System.Text.Json;
using System.Text.Json.Nodes;
using Tarnwick.Engine;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server;

/// How records travel and are stored: as the game itself writes and reads them.
public static class Wire
{
    static readonly RecordReader[] readers = [new BattleHistorySummaryConverter(), new AccountShopRecordConverter()];

    public static readonly JsonSerializerOptions Options = new()
    {
        Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    public static JsonNode? ToNode<T>(T value) => JsonNode.Parse(Json.WriteBytes(value));

    public static T? Read<T>(byte[] json) => Json.Read<T>(json, readers);

    /// A date as the client reads it; an empty text is no bound.
    public static string Date(DateTime utc) => TimeSyncManager.ToServerTimeString(utc.Ticks) ?? "";
}
