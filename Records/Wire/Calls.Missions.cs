/*
 * Declares the calls that collect mission and chest rewards; both answer with BaseLootResponse and
 * leave Part at its default, so a lost answer makes the game read the account again.
 */
using static Tarnwick.Records.Wire.ApiEndpoint;
using static Tarnwick.Records.Wire.NetworkMethod;

namespace Tarnwick.Records.Wire;

public static partial class Calls
{
    /// Also for achievements.
    public static readonly Call<MissionCollectRequest, BaseLootResponse> CollectMissions = new(
        POST,
        ACCOUNT_COLLECT_MISSION,
        "/accounts/completeMission"
    );
    public static readonly Call<ChestCollectRequest, BaseLootResponse> CollectChests = new(
        POST,
        ACCOUNT_COLLECT_CHEST,
        "/accounts/collectChest"
    );
}
