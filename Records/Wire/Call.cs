namespace Tarnwick.Records.Wire;

public enum NetworkMethod
{
    GET,
    POST,
    PUT,
}

/// What the game reads again when the answer of a call is lost, because the server may have changed it.
public enum Part
{
    Nothing,
    Account,

    /// The guild, and with it the account.
    Guild,

    /// The inbox reads its letters itself.
    Letters,
}

/// <param name="path">the address on the server; {0} is replaced by what the sender adds</param>
public abstract class WireCall(NetworkMethod method, ApiEndpoint endpoint, string path, Part changes)
{
    public NetworkMethod Method => method;
    public ApiEndpoint Endpoint => endpoint;
    public string Path => path;
    public Part Changes => changes;

    /// The answer contains something that the account does not, such as the token of a battle. After it got lost, the next call that
    /// requests the same gets it.
    public bool IsAnswerNeeded { get; init; }
}

/// A call with the type of its answer.
public abstract class WireCall<TResponse>(NetworkMethod method, ApiEndpoint endpoint, string path, Part changes)
    : WireCall(method, endpoint, path, changes)
    where TResponse : BaseResponse;

/// A call with the types of its request and its answer. It changes the player's account, unless it says otherwise.
public class Call<TRequest, TResponse>(NetworkMethod method, ApiEndpoint endpoint, string path, Part changes = Part.Account)
    : WireCall<TResponse>(method, endpoint, path, changes)
    where TRequest : BaseRequest, new()
    where TResponse : BaseResponse;

/// A call that changes the player's guild.
public sealed class GuildCall<TRequest, TResponse>(NetworkMethod method, ApiEndpoint endpoint, string path)
    : Call<TRequest, TResponse>(method, endpoint, path, Part.Guild)
    where TRequest : BaseRequest, new()
    where TResponse : BaseResponse;

/// A call that leaves the account as it is.
public sealed class Query<TRequest, TResponse>(NetworkMethod method, ApiEndpoint endpoint, string path)
    : Call<TRequest, TResponse>(method, endpoint, path, Part.Nothing)
    where TRequest : BaseRequest, new()
    where TResponse : BaseResponse;
