/*
 * Sends the calls for idle mode and leaves rewards, boost and errors to the callback.
 */
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

public static class IdleModeNetworkHelper
{
    public static void CollectRewards(NetworkCallback callback) => Calls.CollectIdle.Send(new(), callback);

    public static void ActivateBoost(NetworkCallback callback) => Calls.BoostIdle.Send(new(), callback);
}
