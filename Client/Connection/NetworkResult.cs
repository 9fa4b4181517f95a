using System.Collections;
using System.Diagnostics.CodeAnalysis;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

public delegate void NetworkCallback(NetworkResult result);

/// How a call ended. No error and no data means that the answer could not be read, which is a failure, too.
public abstract class NetworkResult
{
    public string? error;
    public long responseCode;
    public BaseResponse? responseData;
    public BaseResponseMetadata? responseMetadata;
    public string rawResponseData = "";

    /// The response was lost, and the account has been loaded since: the game's state is the server's, so nothing must be reverted.
    public bool isAccountRead;

    /// The player was asked whether to try again, and has cancelled.
    public bool isCancelled;

    /// The account has been loaded between two attempts, so nobody knows whether it includes what the call has done.
    public bool isAgeUnknown;

    /// The text for a lost response after which the account has been loaded.
    public const string AnswerLost = "ANSWER_LOST";

    /// What the player reads of a failure. An answer that cannot be read has no code of its own.
    public string Reason => isAccountRead ? AnswerLost : error ?? ServerError.UNKOWN_ERROR;

    /// Tells the player of a failure, with <paramref name="text"/> in place of the reason. Then <paramref name="then"/> follows.
    public void Tell(TextProvider.LocaInfo title, TextProvider.LocaInfo? text = null, Action? then = null)
    {
        text ??= Reason;
        if (then != null)
            Screens.Tell(title, text, then);
        else
            Screens.Tell(title, text);
    }

    /// The same for failures without a message of their own. Whoever has cancelled knows of them, but not what the account tells after a
    /// lost answer.
    public void TellNews(TextProvider.LocaInfo title, Action? then = null)
    {
        if (!isCancelled || isAccountRead)
            Tell(title, then: then);
        else
            then?.Invoke();
    }

    public T? GetResponse<T>()
        where T : BaseResponse => responseData as T;
}

/// The same with the type of the answer.
public sealed class NetworkResult<T> : NetworkResult
    where T : BaseResponse
{
    /// The answer, when the call did what it should. Without one somebody else has answered, such as a network's login page.
    public bool Succeeded([NotNullWhen(true)] out T? response)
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
    Part Changes { get; }

    /// The endpoint with all arguments. Two calls with the same content request the same.
    string Content { get; }

    bool IsAnswerNeeded { get; }
    int GetNumRetriesLeft();
    void ResetRetryCount();
    void DecrementCurrentTry();
}
