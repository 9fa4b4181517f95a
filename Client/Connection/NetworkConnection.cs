/*
 * Turns one call into a web request, sends it and reduces what comes back to a NetworkResult.
 * NetworkHelper starts Execute as a routine, which builds the request, parses the response and
 * hands the result to the callback. Each run makes one attempt: NetworkHelper then reads
 * GetNumRetriesLeft and decides whether to run the same object again. The counters, the request
 * number and readBefore must outlive an attempt, so repeating a call means reusing its object.
 */
using System.Collections;
using System.Globalization;
using System.Text.RegularExpressions;
using Tarnwick.Engine;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// One call to a server and the record that it answers with. It may be sent several times: a repetition carries the same "Request-Id", so
/// the server acts once. Most calls need none of its options: <see cref="CallExtensions.Send"/> makes and queues them.
public sealed class NetworkConnection<T>(WireCall<T> call, BaseRequest? requestData = null) : INetworkConnection
    where T : BaseResponse
{
    /// <summary>
    /// Drawn once per object. NetworkHelper.Open swaps in the lost object when the contents match,
    /// because a new one would draw its own number.
    /// </summary>
    readonly int idempotencyTag = RandomHelper.GetNext(0, int.MaxValue);
    ApiEndpoint endpoint => call.Endpoint;
    int currentTry;
    /// <summary>
    /// ResetRetryCount leaves this alone. After two lost attempts and a retry chosen by the player,
    /// the next attempt goes out without a wait, but as number 3.
    /// </summary>
    int idempotencyCount;

    /// How often the account had been loaded when the first attempt was sent.
    int? readBefore;

    /// How many further attempts a lost connection may use.
    public int numRetries { get; init; } = 1;
    public Dictionary<string, string>? headers { get; init; }
    public bool idempotencyEnabled { get; init; } = true;

    /// The player's own number goes along in place of the account's.
    public bool requireUserId { get; init; }

    /// Takes the place of {0} in the address.
    public string getAdditionalData { get; init; } = "";

    /// A full address that takes the place of the server's.
    public string? targetUrl { get; init; }

    public ApiEndpoint GetEndPoint() => endpoint;

    public Part Changes => call.Changes;

    /// <summary>
    /// Such calls stay in NetworkHelper's list of lost calls even after the account has been
    /// loaded, so making one again still repeats the first.
    /// </summary>
    public bool IsAnswerNeeded => call.IsAnswerNeeded;

    /// Excludes the random number that each purchase request contains.
    public string Content =>
        Regex.Replace(
            $"{endpoint} {getAdditionalData} {Json.Write(requestData)}",
            $"\"{nameof(PurchaseRequest.transaction_id)}\":-?[0-9]+",
            ""
        );

    /// <summary>
    /// Can fall below zero, because currentTry includes the attempt just made. NetworkHelper
    /// repeats a lost connection from 0 upwards: with numRetries 1, the first attempt leaves 0 and
    /// is repeated, the second leaves -1 and is not.
    /// </summary>
    public int GetNumRetriesLeft() => numRetries - currentTry;

    public void ResetRetryCount() => currentTry = 0;

    /// The last attempt does not count: it only learned that the session had ended.
    public void DecrementCurrentTry() => (currentTry, idempotencyCount) = (Math.Max(0, currentTry - 1), Math.Max(0, idempotencyCount - 1));

    /// <summary>
    /// Waits as many seconds as there were counted attempts, so numRetries 3 gives up to four
    /// attempts with pauses of 1, 2 and 3 seconds.
    /// </summary>
    public IEnumerator Execute(NetworkCallback callback)
    {
        // Also while the game is paused.
        if (currentTry > 0)
            yield return Wait.RealSeconds(currentTry);
        currentTry++;
        var read = NetworkHelper.instance.Session?.ReadCount;
        readBefore ??= read;
        using var request = CreateWebRequest();
        var record = new NetworkDebugLog(endpoint);
        NetworkResult? answer = null;
        request.Answered = () => answer = Parse(request);
        yield return request.Send();
        var result = answer ?? Parse(request);
        // True if the account was loaded between the first attempt and this one, for example a
        // count of 4 then and 5 now. NetworkHelper.Close then has the account loaded again.
        result.isAgeUnknown = read != readBefore;
        // Failures with retries left are not measured: with numRetries 3, those of the first two
        // attempts.
        if (result.error == null || GetNumRetriesLeft() <= 0)
        {
            record.SentSize = request.BytesSent;
            // A missing header, or one with anything but digits, counts as 0.
            record.ReceivedSize = long.TryParse(
                request.GetHeader("Content-Length"),
                NumberStyles.None,
                CultureInfo.InvariantCulture,
                out var size
            )
                ? size
                : 0;
            // NetworkDebugLog.Worst can hold on to the record, so the answers of these endpoints
            // are kept out of it, as are texts of 2000 characters or more.
            record.Response =
                endpoint
                    is ApiEndpoint.FEDERATED_AUTH
                        or ApiEndpoint.GET_CHAT_TOKEN
                        or ApiEndpoint.ACCOUNT_GENRATE_UPLOAD_URL
                        or ApiEndpoint.DIRECT_URL
                    ? "Secret"
                : result.rawResponseData.Length < 2000 ? result.rawResponseData
                : "Too long";
            NetworkDebugLog.Process(record);
        }
        callback(result);
    }

    /// <summary>
    /// Runs anew for each attempt, so a repetition after a renewal carries the token that is
    /// current by then.
    /// </summary>
    WebRequest CreateWebRequest()
    {
        var request = new WebRequest(call.Method.ToString(), NetworkHelper.GetUrl(targetUrl, endpoint, getAdditionalData));
        if (requestData != null && call.Method != NetworkMethod.GET)
            request.Body = Json.WriteBytes(requestData);
        request.SetHeader("content-type", "application/json; charset=utf-8");
        request.SetHeader("accept", "application/json;");
        request.SetHeader("x-zq-appid", GameConstants.appId);
        request.SetHeader("x-zq-app-ver", Versioning.GetGameVersionWithoutPatch());
        if (idempotencyEnabled)
        {
            request.SetHeader("Request-Id", idempotencyTag.ToString(CultureInfo.InvariantCulture));
            request.SetHeader("Request-Attempt", (++idempotencyCount).ToString(CultureInfo.InvariantCulture));
        }
        if (!NetworkHelper.IsWithoutSession(endpoint))
        {
            if (UserHelper.HasZQToken())
            {
                request.SetHeader("Authorization", "Bearer " + UserHelper.GetZQToken());
                request.SetHeader("account-id", requireUserId ? UserHelper.GetUserId() : UserHelper.GetAccountId());
            }
            request.SetHeader("platform", "android");
        }
        foreach (var (name, value) in headers ?? [])
            request.SetHeader(name, value);
        return request;
    }

    NetworkResult Parse(WebRequest request)
    {
        if (request.IsConnectionError)
            return new NetworkResult<T> { error = ServerError.NO_CONNECTION_ERROR };
        var result = new NetworkResult<T>
        {
            responseCode = request.Status,
            rawResponseData = request.Text,
            responseMetadata = Read<BaseResponseMetadata>(request.GetHeader("BO-Metadata")),
        };
        // A status below 400 with an empty or unreadable body leaves both error and responseData
        // null. NetworkHelper.End treats that as a lost response, not as a success.
        if (request.Status >= 400)
            result.error = ErrorOf(request, result.rawResponseData);
        else if ((result.responseData = Read<T>(result.rawResponseData)) is { } answer)
            answer.readBefore = readBefore;
        return result;
    }

    /// <summary>
    /// The result steers NetworkHelper.Handle: TTL_ERROR renews the session, LOCK_ERROR and
    /// INVALID_GAME_VERSION drop its calls. The three endpoints excepted from the 401 rule report
    /// the code in their body instead. A 503 without a readable code becomes UNKOWN_ERROR, as does
    /// any status not listed.
    /// </summary>
    string ErrorOf(WebRequest request, string body) =>
        request.Status switch
        {
            401
                when endpoint
                    is not (ApiEndpoint.REGISTRY_FIND_ENVIRONMENT or ApiEndpoint.API_BIND_SNS or ApiEndpoint.API_SCHEDULER_SEARCH) =>
                ServerError.TTL_ERROR,
            403 when request.GetHeader("X-ZQ-Forbid") == "account_locked" => ServerError.LOCK_ERROR,
            400 or 401 or 403 or 404 or 500 or 503 => Read<ServerError>(body)?.error is { Length: > 0 } code
                ? code
                : ServerError.UNKOWN_ERROR,
            412 => ServerError.INVALID_GAME_VERSION,
            _ => ServerError.UNKOWN_ERROR,
        };

    /// <summary>
    /// Returns null instead of throwing on bad JSON, so unreadable metadata does not fail a call
    /// whose body is fine.
    /// </summary>
    TRecord? Read<TRecord>(string? text)
        where TRecord : class
    {
        if (string.IsNullOrEmpty(text))
            return null;
        try
        {
            return Json.Read<TRecord>(text);
        }
        catch (JsonRecordException error)
        {
            Log.Warning($"{endpoint} answered with something unreadable: {error.Message}");
            return null;
        }
    }
}
