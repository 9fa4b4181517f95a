namespace Tarnwick.Records.Wire;

public enum NetworkMethod
{
    GET,
    POST,
    PUT,
}

/// One kind of call: its number, its verb and its address behind that of the server. {0} takes what the sender adds.
public abstract class WireCall(NetworkMethod method, ApiEndpoint endpoint, string path)
{
    public NetworkMethod Method => method;
    public ApiEndpoint Endpoint => endpoint;
    public string Path => path;
}

/// A call with what it asks and what it answers.
public sealed class Call<TRequest, TResponse>(NetworkMethod method, ApiEndpoint endpoint, string path) : WireCall(method, endpoint, path)
    where TRequest : BaseRequest, new()
    where TResponse : BaseResponse;
