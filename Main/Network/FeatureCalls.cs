/*
 * Sends the requests of several game features to the server and holds the records that go out and
 * come back. The static helpers wrap a request in a NetworkConnection and give it to
 * NetworkHelper.instance, which must exist by then; the outcome arrives later through a callback.
 * Most of this is a single call, but the battle log is a chain of three, each started from the
 * callback of the one before. The records hold no logic beyond defaults, and the loot answers name
 * their source when they are made.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Player;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Network;

public sealed class CollectIdleRewardsResponse : BaseLootResponse
{
    public IdleManager? idleManager;

    /// <summary>
    /// Runs after the base constructor, so a new answer names idle mode as its loot's source before
    /// anything is read into it.
    /// </summary>
    public CollectIdleRewardsResponse() => baseSource = ReceivableSourceEnum.IDLE_MODE_REWARD;
}

public static class IdleModeNetworkHelper
{
    public static void CollectRewards(NetworkCallback callback) => IdleRequest(callback, ApiEndpoint.ACCOUNT_COLLECT_IDLE_REWARDS);

    public static void ActivateBoost(NetworkCallback callback) => IdleRequest(callback, ApiEndpoint.ACCOUNT_IDLE_BOOST_ADS_REWARDED);

    /// <summary>
    /// Both idle calls send a bare BaseRequest, so the endpoint alone tells the server what is
    /// wanted. The two flags cover the screen until the answer and let the player be asked to try
    /// again when the connection fails.
    /// </summary>
    static void IdleRequest(NetworkCallback callback, ApiEndpoint endpoint) =>
        NetworkHelper.instance!.Execute(
            new NetworkConnection<CollectIdleRewardsResponse>(NetworkMethod.POST, endpoint, new BaseRequest()),
            callback,
            true,
            true,
            AnswerReaders.Changes
        );
}

public class TutorialSequenceRequest : BaseRequest
{
    public string tutorialSequenceName = "";
}

/// <summary>
/// A step request is a sequence request too, so the compiler also accepts it in
/// CompleteTutorialSequence. The method called, not the type passed, decides which endpoint hears
/// of it.
/// </summary>
public sealed class TutorialStepRequest : TutorialSequenceRequest
{
    public string tutorialStepName = "";
}

public static class FtueNetworkHelper
{
    public static void CompleteFtue(NetworkCallback callback) => Send(ApiEndpoint.ACCOUNT_FTUE_COMPLETE, new BaseRequest(), callback);

    public static void CompleteTutorialSequence(TutorialSequenceRequest request, NetworkCallback callback) =>
        Send(ApiEndpoint.ACCOUNT_TUTORIAL_SAVE_SEQUENCE, request, callback);

    public static void SaveTutorialCurrentStep(TutorialStepRequest request, NetworkCallback callback) =>
        Send(ApiEndpoint.ACCOUNT_TUTORIAL_SAVE_STEP, request, callback);

    /// <summary>
    /// Leaves out the flags, so the defaults of NetworkHelper.Execute hold: the screen is covered,
    /// and the player may be asked to retry.
    /// </summary>
    static void Send(ApiEndpoint endpoint, BaseRequest request, NetworkCallback callback) =>
        NetworkHelper.instance!.Execute(new NetworkConnection<BaseResponse>(NetworkMethod.POST, endpoint, request), callback);
}

public sealed class GenerateUploadURLResponse : BaseResponse
{
    public int key;
    public string url = "";
}

public sealed class UploadDataRequest : BaseRequest
{
    public object? battle;
}

public sealed class NotifyUploadDoneRequest : BaseRequest
{
    public int key;
    public string logType = "";
}

public static class LoggingNetworkHelper
{
    /// Sends the record of a battle that went wrong. Nobody waits for it; a failed step ends it.
    public static void SendBattleLog(object battle)
    {
        // The calls are nested because each needs the one before: first an address and a key, then
        // the record sent to that address, then the same key to report it. A step joins the line
        // only when the last one has closed, so calls queued meanwhile go first. If the session is
        // cleared on the way, the open call's callback never runs and the chain stops there.
        var queue = NetworkHelper.instance!;
        queue.Execute(
            new NetworkConnection<GenerateUploadURLResponse>(NetworkMethod.POST, ApiEndpoint.ACCOUNT_GENRATE_UPLOAD_URL, new BaseRequest()),
            place =>
            {
                if (!place.Succeeded(out GenerateUploadURLResponse? upload))
                    return;
                // Without canRetry a failure raises no question and goes to the callback. A lost
                // connection is still tried again first, as long as the connection has retries
                // left.
                queue.Execute(
                    new NetworkConnection<BaseResponse>(
                        NetworkMethod.PUT,
                        ApiEndpoint.DIRECT_URL,
                        new UploadDataRequest { battle = battle }
                    )
                    {
                        targetUrl = upload.url,
                    },
                    done =>
                    {
                        // Only an upload without an error is reported, so the server is not told
                        // of a record that failed to arrive. The report itself has no callback,
                        // and its outcome goes unheard.
                        if (done.error == null)
                            queue.Execute(
                                new NetworkConnection<BaseResponse>(
                                    NetworkMethod.POST,
                                    ApiEndpoint.ACCOUNT_NOTIFY_UPLOAD_DONE,
                                    new NotifyUploadDoneRequest { key = upload.key, logType = "BattleIssue" }
                                ),
                                null,
                                false,
                                false
                            );
                    },
                    false,
                    false
                );
            },
            false,
            false,
            AnswerReaders.Changes
        );
    }
}

public sealed class SegmentUploadRequest : BaseRequest
{
    public string Tags = "",
        appId = "",
        playerId = "";
}

public static class SegmentHelper
{
    public static string GetPlayerTags() => "{}";

    public static void UploadSegments()
    {
        var request = new SegmentUploadRequest
        {
            Tags = GetPlayerTags(),
            appId = User.appId,
            playerId = UserHelper.GetUserId(),
        };
        // Runs beside the line, so it neither waits for queued calls nor holds them up. The id is
        // escaped because it becomes part of the address: "a/b" turns into "a%2Fb" and stays one
        // segment, while the body keeps it as it is.
        NetworkHelper.instance!.ExecuteImmediately(
            new NetworkConnection<BaseResponse>(
                NetworkMethod.PUT,
                ApiEndpoint.SEGMENT_UPLOAD,
                request,
                getAdditionalData: "/" + Uri.EscapeDataString(request.playerId)
            ),
            result =>
            {
                if (result.error == null)
                    Log.Info("[SEGMENT] Segment update succeeded");
                else
                    Log.Error("[SEGMENT] Segment update failed");
            },
            false,
            false
        );
    }
}

/// <summary>
/// Has no constructor without parameters, so LostCall.SendOnce, which demands new() of its request
/// type, cannot take it.
/// </summary>
public sealed class ProfileRenameRequest(string newName) : PurchaseRequest
{
    public string newName = newName;
}

public sealed class ProfilePictureRequest : BaseRequest
{
    public int pictureId;
}

public sealed class ProfanityCheckRequest : BaseRequest
{
    /// <summary>
    /// The @ only lets a C# keyword serve as a name; to reflection the field is called namespace.
    /// </summary>
    public string @namespace = "",
        text = "";
    public bool generateCensoredText;
}

public sealed class ProfanityCheckResponse : BaseResponse
{
    public bool isProfane;
    public string profanity = "",
        censoredText = "";
}

public sealed class MinigameEndRequest : BaseRequest
{
    public int minigameId;
}

public sealed class MinigameRequestResponse : BaseLootResponse
{
    /// <summary>
    /// Stays false unless the answer sets it, whatever NetworkResult.error says.
    /// </summary>
    public bool success;

    public MinigameRequestResponse() => baseSource = ReceivableSourceEnum.MINIGAME;
}

public sealed class UpdateAccountRequest : BaseRequest
{
    public string platform = "";
}

public sealed class UpdateAccountResponse : BaseLootResponse
{
    public AccountDailyLoginManager? dailyLoginManager;

    /// <summary>
    /// Loot that comes with an account update counts as the daily login's.
    /// </summary>
    public UpdateAccountResponse() => baseSource = ReceivableSourceEnum.DAILY_LOGIN;
}
