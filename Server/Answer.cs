using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tarnwick.Server;

/// A finished answer, ready to be sent and to be sent again.
sealed record Answer(int Status, byte[] Body)
{
    /// Another session holds the account.
    public bool Locked { get; init; }

    static readonly JsonSerializerOptions options = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public static byte[] Error(string code) => JsonSerializer.SerializeToUtf8Bytes(new JsonObject { ["error"] = code });

    public static byte[] Success(JsonObject result, long time)
    {
        result["serverTime"] = time;
        return JsonSerializer.SerializeToUtf8Bytes(result, options);
    }
}
