/*
 * Declares the calls for timed events, energy refills and advert boosts. Each is a Call without an
 * explicit Part, so the account is read again when an answer is lost.
 */
using static Tarnwick.Records.Wire.ApiEndpoint;
using static Tarnwick.Records.Wire.NetworkMethod;

namespace Tarnwick.Records.Wire;

/// Timed events.
public static partial class Calls
{
    public static readonly Call<EventStartRequest, EventStartResponse> StartEvent = new(POST, ACCOUNT_EVENT_START, "/accounts/startEvent");
    /// <summary>
    /// Takes the same request as StartEvent, so playerEventId names the event by its id in the
    /// content here, too.
    /// </summary>
    public static readonly Call<EventStartRequest, BaseResponse> EndEvent = new(POST, ACCOUNT_EVENT_END, "/accounts/endEvent");
    public static readonly Call<CastleDifficultyRequest, CastleStartResponse> ChooseCastleDifficulty = new(
        POST,
        CASTLE_DIFFICULTY,
        "/accounts/castle/difficulty"
    );
    public static readonly Call<RefillRequest, RefillResponse> RefillEnergy = new(POST, REFILL_ENERGY, "/accounts/item/refresh");
    public static readonly Call<AdsBoostRequest, AdsBoostResponse> TakeAdvertBoost = new(POST, ADS_BOOST, "/accounts/adsBoost");
}
