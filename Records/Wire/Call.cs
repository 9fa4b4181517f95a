namespace Tarnwick.Records.Wire;

public enum NetworkMethod
{
    GET,
    POST,
    PUT,
}

/// <param name="path">the address on the server; {0} is replaced by what the sender adds</param>
public abstract class WireCall(NetworkMethod method, ApiEndpoint endpoint, string path)
{
    public NetworkMethod Method => method;
    public ApiEndpoint Endpoint => endpoint;
    public string Path => path;
}

/// A call with the type of its answer.
public abstract class WireCall<TResponse>(NetworkMethod method, ApiEndpoint endpoint, string path) : WireCall(method, endpoint, path)
    where TResponse : BaseResponse;

/// A call with the types of its request and its answer.
public sealed class Call<TRequest, TResponse>(NetworkMethod method, ApiEndpoint endpoint, string path)
    : WireCall<TResponse>(method, endpoint, path)
    where TRequest : BaseRequest, new()
    where TResponse : BaseResponse;
