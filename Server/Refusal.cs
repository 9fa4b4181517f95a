namespace Tarnwick.Server;

/// A call that the rules forbid. Whatever the call had changed is undone; the player gets the code.
public sealed class Refusal(string code, int status = 400) : Exception(code)
{
    public string Code { get; } = code;
    public int Status { get; } = status;
}
