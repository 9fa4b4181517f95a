using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// Requests the rewards for adverts in events.
public static class AdsNetworkHelper
{
    /// Stores the boost. The caller applies the other changes of the response. Errors have been shown to the player when
    /// <paramref name="failed"/> is called.
    public static void RequestBoost(int adId, Action<AdsBoostResponse> succeeded, Action failed) =>
        Calls.TakeAdvertBoost.Send(new() { adsId = adId }, result =>
        {
            if (!result.Succeeded(out AdsBoostResponse? answer))
            {
                // Who has cancelled does not know yet that the clip has to be watched again.
                Screens.Tell("ADS_ERROR_TITLE", result.IsKnown ? "ADS_ERROR_REWARDED" : result.Reason);
                failed();
                return;
            }
            if (answer.boost != null)
                UserInfo.Get().BoostManager.UpdateBoost(adId, answer.boost);
            succeeded(answer);
        });
}
