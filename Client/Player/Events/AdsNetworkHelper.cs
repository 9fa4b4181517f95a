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
                result.Tell("ADS_ERROR_TITLE");
                failed();
                return;
            }
            if (answer.boost != null)
                UserInfo.Get().BoostManager.UpdateBoost(adId, answer.boost);
            succeeded(answer);
        });
}
