/*
 * Passes team edits and removals straight on to Calls; the caller's callback gets the outcome as a
 * NetworkResult.
 */
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Network;

public static class TeamNetworkHelper
{
    public static void EditTeam(EditTeamRequest request, NetworkCallback callback) => Calls.EditTeam.Send(request, callback);

    public static void RemoveTeam(RemoveTeamRequest request, NetworkCallback callback) => Calls.RemoveTeam.Send(request, callback);
}
