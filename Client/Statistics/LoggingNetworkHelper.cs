/*
 * Uploads a battle in three calls, each started by the answer to the one before: get an address,
 * send the battle there, confirm it by its key. A step that fails ends the chain without a retry.
 */
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

public static class LoggingNetworkHelper
{
    /// Sends the log of a battle in the background.
    public static void SendBattleLog(object battle) =>
        Calls.GetUploadAddress.Send(
            new(),
            place =>
            {
                if (place.Succeeded(out GenerateUploadURLResponse? upload))
                    Upload(battle, upload);
            },
            displayLoading: false,
            canRetry: false
        );

    static void Upload(object battle, GenerateUploadURLResponse place) =>
        NetworkHelper.instance.Execute(
            new NetworkConnection<BaseResponse>(Calls.UploadBattle, new UploadDataRequest { battle = battle }) { targetUrl = place.url },
            done =>
            {
                // Confirmed only after an upload without error, so that no key is confirmed for
                // data that did not arrive.
                if (done.error == null)
                    Calls.ConfirmUpload.Send(new() { key = place.key, logType = "BattleIssue" }, displayLoading: false, canRetry: false);
            },
            displayLoading: false,
            canRetry: false
        );
}
