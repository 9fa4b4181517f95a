using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

public static class LoggingNetworkHelper
{
    /// Sends the log of a battle in the background, and then tells whether it has arrived.
    public static void SendBattleLog(object battle, Action<bool>? told = null) =>
        Calls.GetUploadAddress.Send(
            new(),
            place =>
            {
                if (place.Succeeded(out GenerateUploadURLResponse? upload))
                    Upload(battle, upload, told);
                else
                    told?.Invoke(false);
            },
            displayLoading: false,
            canRetry: false
        );

    static void Upload(object battle, GenerateUploadURLResponse place, Action<bool>? told) =>
        NetworkHelper.instance.Execute(
            new NetworkConnection<BaseResponse>(Calls.UploadBattle, new UploadDataRequest { battle = battle }) { targetUrl = place.url },
            done =>
            {
                if (done.error == null)
                    Calls.ConfirmUpload.Send(
                        new() { key = place.key, logType = "BattleIssue" },
                        confirmed => told?.Invoke(confirmed.error == null),
                        displayLoading: false,
                        canRetry: false
                    );
                else
                    told?.Invoke(false);
            },
            displayLoading: false,
            canRetry: false
        );
}
