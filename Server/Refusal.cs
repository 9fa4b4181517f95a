using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tarnwick.Server;

/// Ends a call that the rules forbid. Its changes are undone, and the game gets the code.
public class Refusal(string code, int status = 400) : Exception(code)
{
    public string Code { get; } = code;
    public int Status { get; } = status;

    public virtual byte[] Answer => JsonSerializer.SerializeToUtf8Bytes(new JsonObject { ["error"] = Code });
}
