using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Network;

/// What an event gives for a watched advert.
public static class AdsNetworkHelper
{
    /// The boost is noted; what the answer grants besides is the caller's to take. Whoever failed has read why.
    public static void RequestBoost(int adId, Action<AdsBoostResponse> succeeded, Action failed) =>
        Calls.TakeAdvertBoost.Send(new() { adsId = adId }, result =>
        {
            if (!result.Succeeded(out AdsBoostResponse? answer))
            {
                GenericErrorPopup.ShowError("ADS_ERROR_TITLE", result.Reason, true, null);
                failed();
                return;
            }
            if (answer.boost != null)
                UserInfo.Get().BoostManager.UpdateBoost(adId, answer.boost);
            succeeded(answer);
        });
}
