using System.Collections;
using System.Diagnostics.CodeAnalysis;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Network;

public delegate void NetworkCallback(NetworkResult result);

/// How a call ended. No error and no data means that the answer could not be read: whoever needs the data treats it as a failure.
public sealed class NetworkResult
{
    public string? error;
    public long responseCode;
    public BaseResponse? responseData;
    public BaseResponseMetadata? responseMetadata;
    public string rawResponseData = "";

    /// The answer was lost, and the account has been read since: the game shows what the server knows, and there is nothing to take back.
    public bool isAccountRead;

    /// The answer was lost, and whether the thing was done can be seen on the screen.
    public const string AnswerLost = "ANSWER_LOST";

    /// What the player reads of a failure. An answer that cannot be read has no code of its own.
    public string Reason => isAccountRead ? AnswerLost : error ?? ServerError.UNKOWN_ERROR;

    public T? GetResponse<T>()
        where T : BaseResponse => responseData as T;

    /// The answer, when the call did what it should.
    public bool Succeeded<T>([NotNullWhen(true)] out T? response)
        where T : BaseResponse
    {
        response = error == null ? responseData as T : null;
        return response != null;
    }
}

/// One call as the queue sees it, whatever it answers with.
public interface INetworkConnection
{
    IEnumerator Execute(NetworkCallback callback);
    ApiEndpoint GetEndPoint();

    /// What is asked. Two calls with the same content want the same.
    string Content { get; }

    /// The answer holds more than the account tells, such as the token of a battle.
    bool isAnswerNeeded { get; }
    int GetNumRetriesLeft();
    void ResetRetryCount();
    void DecrementCurrentTry();
}
