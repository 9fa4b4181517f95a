/*
 * Sends the player's tags, an empty JSON object, with the app and player ids in a single request,
 * and only logs whether it succeeded.
 */
using Tarnwick.Engine;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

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
        // The id is escaped because it follows a slash: a "/" inside it turns into %2F and cannot
        // start another segment.
        NetworkHelper.instance.ExecuteImmediately(
            new NetworkConnection<StoredResponse>(Calls.UploadSegments, request)
            {
                getAdditionalData = "/" + Uri.EscapeDataString(request.playerId),
            },
            result =>
            {
                if (result.error == null)
                    Log.Info("[SEGMENT] Segment update succeeded");
                else
                    Log.Error("[SEGMENT] Segment update failed");
            },
            displayLoading: false,
            canRetry: false
        );
    }
}
