/*
 * Sends tutorial progress to the server; each method passes its result straight to the caller's
 * callback, which must handle errors and update any local state.
 */
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

public static class FtueNetworkHelper
{
    public static void CompleteFtue(NetworkCallback callback) => Calls.CompleteFtue.Send(new(), callback);

    public static void CompleteTutorialSequence(TutorialSequenceRequest request, NetworkCallback callback) =>
        Calls.SaveTutorialSequence.Send(request, callback);

    public static void SaveTutorialCurrentStep(TutorialStepRequest request, NetworkCallback callback) =>
        Calls.SaveTutorialStep.Send(request, callback);
}
